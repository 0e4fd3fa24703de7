using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using static Game.Common.Fight.WeaponSystem.WeaponServerStates;

namespace Game.Common.Fight.WeaponSystem;

/// <summary>Controls a player's two weapons according to the input.</summary>
public interface IServerWeaponAdapter
{
    void ClientCheckPlayerInputOnTick();

    void Reset();
}

/// <summary>The authoritative weapon. An attack is a queue of timed states, which are processed tick by tick.</summary>
public abstract class BaseServerWeapon : ZaridoroWeaponModel
{
    private readonly Queue<WeaponServerStates> _statesQueue = new();
    private readonly Dictionary<WeaponServerStates, int> _statesDurationsInTicks = [];
    private int _currentStateTickLeft;

    private static new ILogger Log => field ??= LogManager.GetLogger<BaseServerWeapon>();

    public IWeaponServerStatesInitializer WeaponServerStatesInitializer { get; set; } = null!;

    /// <summary>The number of shots in the current attack so far.</summary>
    public int ShootNumber { get; set; }

    /// <summary>The number of shots in one shooting state: a burst without delays is fired at once.</summary>
    public int BulletsPerFrame { get; set; }

    public override bool IsReadyToNextShoot => _statesQueue.Count == 0;

    public bool IsActing => CurrentServerState is not (Idle or Canceled) || _statesQueue.Count > 0;

    /// <summary>Initializes the weapon. Called once, when the owner's profile creates it.</summary>
    public void InitWeapon(BattleProfileCommon owner, WeaponDef weaponDef, WeaponSkinDef weaponSkinDef, int level)
    {
        WeaponDefId = weaponDef.Id;
        WeaponSkinDefId = weaponSkinDef.Id;
        WeaponLevel = level;
        Profile = owner;
        BulletsPerFrame = BurstDelay == 0 ? BurstCount : 1;
        WeaponServerStatesInitializer = this.GetSingleton<IWeaponServerStatesInitializer>();
        WeaponServerStatesInitializer.InitStatesInfo(this, _statesDurationsInTicks);
        ShootNumber = 0;
        CurrentServerState = Idle;
    }

    public void ConnectPlayer(PlayerCommon player) => Player = player;

    /// <summary>Advances the attack by one tick.</summary>
    public void ServerWeaponUpdate()
    {
        if (CurrentServerState == None || (CurrentServerState.IsTimed() && --_currentStateTickLeft > 0))
            return;
        if (!CurrentServerState.IsTimed() && CurrentServerState is not (Idle or Canceled))
            Log.Error($"Can't resolve weapon state {CurrentServerState}. This state can't last in time or doesn't exists");
        TryOpenNextState();
    }

    /// <summary>Queues an attack. If the delay after the previous one isn't over yet, the new attack waits for its end.</summary>
    public bool ServerPerformMainAttack(bool isAutoShoot, bool isAttackContinues)
    {
        if (Player!.IsBlocked(Capabilities.UseMainWeapon) || !Enqueue(isAutoShoot, isAttackContinues))
            return false;
        AttackVector = Player!.ProfileCommon!.Input!.AttackAxis;
        return true;
    }

    /// <summary>Starts an attack at once and discards what was queued.</summary>
    public bool ServerPerformRageAttack(bool isAutoShoot)
    {
        if (Player!.IsBlocked(Capabilities.UseRage))
            return false;
        _statesQueue.Clear();
        ResetToIdle();
        Enqueue(isAutoShoot, false);
        AttackVector = Player!.ProfileCommon!.Input!.AttackAxis;
        return true;
    }

    /// <summary>Cancels the attack. For one tick the weapon has the state <c>Canceled</c>, so that clients notice it.</summary>
    public void ServerCancelActions()
    {
        _statesQueue.Clear();
        ResetToIdle();
        _statesQueue.Enqueue(Canceled);
    }

    public void ResetToIdle()
    {
        ShootNumber = 0;
        CurrentServerState = Idle;
    }

    /// <summary>Fires a single shot.</summary>
    public abstract void PerformShoot();

    private bool Enqueue(bool isAutoShoot, bool isAttackContinues) =>
        WeaponServerStatesInitializer.EnqueueShootAction(this, _statesQueue, isAutoShoot, isAttackContinues);

    private void TryOpenNextState()
    {
        while (_statesQueue.TryDequeue(out var next))
        {
            CurrentServerState = next;
            if (next == Canceled)
                return;
            if (next == Idle)
                ShootNumber = 0;
            else if (!next.IsTimed())
                Log.Error($"Can't resolve weapon state {next}");
            if (next == Shoot)
                Fire();
            if (next.IsTimed() && _statesDurationsInTicks.TryGetValue(next, out _currentStateTickLeft))
                return;
        }

        if (CurrentServerState != Idle)
            ResetToIdle();
    }

    private void Fire()
    {
        for (var shot = 0; shot < BulletsPerFrame; shot++)
        {
            PerformShoot();
            ShootNumber++;
        }
    }
}
