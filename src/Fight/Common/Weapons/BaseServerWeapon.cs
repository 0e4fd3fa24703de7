using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using static Game.Common.Fight.WeaponSystem.WeaponServerStates;

namespace Game.Common.Fight.WeaponSystem;

/// <summary>Reads the input of a player and drives its two weapons.</summary>
public interface IServerWeaponAdapter
{
    void ClientCheckPlayerInputOnTick();

    void Reset();
}

/// <summary>A weapon that really fires. An attack is a queue of timed states, played tick by tick.</summary>
public abstract class BaseServerWeapon : ZaridoroWeaponModel
{
    private readonly Queue<WeaponServerStates> _statesQueue = new();
    private readonly Dictionary<WeaponServerStates, int> _statesDurationsInTicks = [];
    private int _currentStateTickLeft;

    private static new ILogger Log => field ??= LogManager.GetLogger<BaseServerWeapon>();

    public IWeaponServerStatesInitializer WeaponServerStatesInitializer { get; set; } = null!;

    /// <summary>Shots of the current attack so far.</summary>
    public int ShootNumber { get; set; }

    /// <summary>How often one state fires: a burst without a pause is one state.</summary>
    public int BulletsPerFrame { get; set; }

    public override bool IsReadyToNextShoot => _statesQueue.Count == 0;

    public bool IsActing => CurrentServerState is not (Idle or Canceled) || _statesQueue.Count > 0;

    /// <summary>Once, when the owner's profile makes its weapons.</summary>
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

    /// <summary>One tick of the attack.</summary>
    public void ServerWeaponUpdate()
    {
        if (CurrentServerState == None || (CurrentServerState.IsTimed() && --_currentStateTickLeft > 0))
            return;
        if (!CurrentServerState.IsTimed() && CurrentServerState is not (Idle or Canceled))
            Log.Error($"Can't resolve weapon state {CurrentServerState}. This state can't last in time or doesn't exists");
        TryOpenNextState();
    }

    /// <summary>Queues an attack; one during the recovery of the last waits for its end.</summary>
    public bool ServerPerformMainAttack(bool isAutoShoot, bool isAttackContinues)
    {
        if (Player!.IsBlocked(Capabilities.UseMainWeapon) || !Enqueue(isAutoShoot, isAttackContinues))
            return false;
        AttackVector = Player!.ProfileCommon!.Input!.AttackAxis;
        return true;
    }

    /// <summary>Attacks at once, whatever was queued.</summary>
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

    /// <summary>Calls the attack off and shows that for one tick.</summary>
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

    /// <summary>Fires once.</summary>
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
