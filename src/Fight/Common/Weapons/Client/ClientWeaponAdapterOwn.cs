/*
 * Turns the local player's input into attacks, once per tick. ClientCheckPlayerInputOnTick checks
 * the rage weapon, then the main one, and then advances both predictions. A check that passes sets
 * ShootWasMade in the shared input object and starts the prediction, if there is one. Init must
 * run before the first tick, because it supplies the input, the owner and the weapons.
 */
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;

namespace Game.Common.Fight.WeaponSystem.Weapons.Client;

public interface IPlayerWeaponAdapterOwn : IPlayerWeaponAdapter
{
    WeaponClipController? WeaponClipController { get; }

    /// <summary>Whether the main weapon is still being aimed with a held stick, and doesn't shoot yet.</summary>
    bool IsMainWeaponManualAiming { get; }

    void ResetClip();

    void ClientCheckPlayerInputOnTick();
}

/// <summary>
/// The weapons of the player that this client controls. Decides in each tick whether to shoot, and predicts the shot. The weapons of an embedded
/// bot are the authoritative ones, so there is nothing to predict.
/// </summary>
public sealed partial class ClientWeaponAdapterOwn : BaseClientWeaponAdapter, IPlayerWeaponAdapterOwn
{
    private InputDTO _ownerInput = null!;
    private int _mainWeaponAimDelay;
    private bool _wasManualAiming;
    /// <summary>
    /// Passed to the next main attack as isAttackContinues. It stays true from shot to shot while
    /// the main stick attacks; ResetMain and a rage attack clear it.
    /// </summary>
    private bool _wasMainShooting;

    [Tracked] public partial IPlayer? Owner { get; set; }

    [Tracked] public partial WeaponClipController? WeaponClipController { get; set; }

    /// <summary>The time during which a held stick aims before the weapon shoots.</summary>
    [Tracked] public partial FightTickTimer MainWeaponManualAimingCooldown { get; set; }

    public bool IsMainWeaponManualAiming => MainWeaponManualAimingCooldown.IsInProgress;

    // Both are null for embedded bots.
    [Tracked, Owns] private partial ClientWeaponOwn? PredictedMain { get; set; }

    [Tracked, Owns] private partial ClientWeaponOwn? PredictedRage { get; set; }

    public override void Init(IPlayer player)
    {
        base.Init(player);
        Owner = player;
        var profile = player.Profile!;
        var mainWeapon = player.GetRageModel()!.MainWeapon!;
        if (!profile.IsEmbeddedBot)
        {
            // The predictions replace the weapons that the base class has just set, so views and
            // the checks below see them. They wrap the server's weapons, which is why those are
            // read from the rage model here.
            PredictedMain = this.Create<ClientWeaponOwn>(weapon => weapon.Init(mainWeapon));
            PredictedRage = this.Create<ClientWeaponOwn>(weapon => weapon.Init(player.GetRageModel()!.RageWeapon!));
            MainWeapon = PredictedMain;
            RageWeapon = PredictedRage;
        }

        // Without cells there is no controller, and the clip doesn't limit shooting.
        if (mainWeapon.ClipCells > 0)
        {
            WeaponClipController =
                new WeaponClipController(mainWeapon.ClipCells, mainWeapon.ClipCellRecoverDelay, mainWeapon.ClipCellSuspendTime);
        }
        _ownerInput = profile.Input!;
        _mainWeaponAimDelay = mainWeapon.AimDelay;
    }

    public void ResetClip() => WeaponClipController?.Reset();

    public void ClientCheckPlayerInputOnTick()
    {
        // Cleared first, so that it is true only for a tick in which an attack starts.
        _ownerInput.ShootWasMade = false;
        CheckRage();
        CheckMain();
        // Comes after the checks, so that an idle weapon opens the first state of a new attack in
        // the same tick.
        PredictedMain?.OnClientTick();
        PredictedRage?.OnClientTick();
    }

    private bool IsAttackingWith(ActiveAttackAxis axis) =>
        _ownerInput.AttackAxisCurrentType == axis && _ownerInput.AttackAxisState.IsAttack();

    private void CheckRage()
    {
        if (Owner!.IsDead || Owner.IsBlocked(Capabilities.UseRage))
        {
            Cancel(PredictedRage);
            return;
        }
        // A predicted weapon reports that it is ready as soon as its queue is empty, even if its
        // last state still runs. The test of IsActing makes a new rage attack wait until the
        // prediction has ended.
        if (!IsAttackingWith(ActiveAttackAxis.Rage)
            || !RageWeapon!.IsReadyToNextShoot
            || Owner.GetRageModel()!.IsRageWeaponBlocked
            || PredictedRage is { IsActing: true })
        {
            return;
        }

        PredictedRage?.RunShootSimulation(_ownerInput.AttackAxisState.IsAutoAttack(), false, _ownerInput.AttackAxis);
        Cancel(PredictedMain);
        _wasMainShooting = false;
        _ownerInput.ShootWasMade = true;
    }

    private void CheckMain()
    {
        if (Owner!.IsDead || Owner.IsBlocked(Capabilities.UseMainWeapon))
        {
            Cancel(PredictedMain);
            ResetMain();
            return;
        }
        if (!IsAttackingWith(ActiveAttackAxis.Main))
        {
            ResetMain();
            return;
        }

        CheckManualAiming();
        // The order matters: a clip cell is requested only when aiming is over and the weapon is
        // ready. Without a controller the comparison is null == false, which is false, so the shot
        // passes.
        if (MainWeaponManualAimingCooldown.IsInProgress
            || !MainWeapon!.IsReadyToNextShoot
            || WeaponClipController?.UseCell() == false)
        {
            return;
        }

        PredictedMain?.RunShootSimulation(_ownerInput.AttackAxisState.IsAutoAttack(), _wasMainShooting, _ownerInput.AttackAxis);
        _wasMainShooting = true;
        _ownerInput.ShootWasMade = true;
    }

    /// <summary>
    /// Starts the aiming time once per hold. With an aim delay of 10, the first tick in
    /// ManualShootHold starts a timer of 10 ticks, and the next ones find _wasManualAiming set and
    /// let it run. Another attack state stops the timer, so aiming no longer holds the shot back.
    /// </summary>
    private void CheckManualAiming()
    {
        if (_ownerInput.AttackAxisState != InputAxisState.ManualShootHold)
        {
            _wasManualAiming = false;
            MainWeaponManualAimingCooldown.Stop();
        }
        else if (!_wasManualAiming)
        {
            _wasManualAiming = true;
            if (_mainWeaponAimDelay > 0)
                MainWeaponManualAimingCooldown.Start(_mainWeaponAimDelay);
        }
    }

    private void ResetMain()
    {
        MainWeaponManualAimingCooldown.Stop();
        _wasManualAiming = false;
        _wasMainShooting = false;
    }

    private static void Cancel(ClientWeaponOwn? weapon)
    {
        if (weapon is { IsActing: true })
            weapon.CancelAttack();
    }
}
