/*
 * Gathers what the controllers report about the sticks and turns it into the InputDTO of the
 * controlled player. The setters store raw values, subject to two locks: one weapon stick excludes
 * the other, and a released shot freezes its state. CalculateInputDTO then resolves automatic aim,
 * obstacles and status effects, writes the result and frees the sticks whose shot was released.
 * Player has to be set, with a profile that has an input, before that call.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.PredictionDependent;
using Game.Common.Fight.WeaponSystem;

namespace Game.Common.Fight.Input;

/// <summary>The current state of the sticks.</summary>
public interface IUserInput : IEntity
{
    Vector2 WalkAxis { get; }

    Vector2 PerkAxis { get; }

    Vector2 AttackAxis { get; }

    ActiveAttackAxis ActiveAttackAxis { get; }

    InputAxisState AttackAxisState { get; }

    InputAxisState PerkAxisState { get; }
}

/// <summary>Sets the state of the sticks, for touches, keys and mouse, or a bot.</summary>
public interface IUserInputController : IEntity
{
    void SetWalkRawAxis(Vector2 value);

    void SetPerkRawAxis(Vector2 value);

    void SetMainWeaponRawAxis(Vector2 value);

    void SetRageWeaponRawAxis(Vector2 value);

    void SetMainWeaponAxisState(InputAxisState state);

    void SetRageWeaponAxisState(InputAxisState state);

    void SetPerkAxisState(InputAxisState state);

    void ResetInputForBot();

    void CalculateInputDTO();
}

/// <summary>
/// Converts the sticks of the controlled player into its input, once per tick. A shot that was released can't be changed until then.
/// </summary>
public partial class InputManagerEntity : Entity, IUserInput, IUserInputController, IPredictionClientInput
{
    /// <summary>
    /// Compared with a squared length, so it corresponds to a stick deflection of about 0.03.
    /// </summary>
    public const float WalkAxisInputSqrGate = 0.001f;

    // A player who walks into an obstacle is turned this far from the direct way into it, so that they run almost along its surface.
    private const float ObstacleDeflectionDegrees = 75f;

    public PlayerCommon? Player { get; set; }

    [Tracked] public partial Vector2 WalkAxis { get; set; }

    [Tracked] public partial Vector2 PerkAxis { get; set; }

    [Tracked] public partial Vector2 AttackAxis { get; set; }

    [Tracked] public partial ActiveAttackAxis ActiveAttackAxis { get; set; }

    [Tracked] public partial InputAxisState AttackAxisState { get; set; }

    [Tracked] public partial InputAxisState PerkAxisState { get; set; }

    public void SetWalkRawAxis(Vector2 value) => WalkAxis = value;

    public void SetPerkRawAxis(Vector2 value)
    {
        // Without this check, a stick that returns to None right after the release would erase the
        // shot before CalculateInputDTO has written it.
        if (!IsOneShot(PerkAxisState))
            PerkAxis = value;
    }

    public void SetMainWeaponRawAxis(Vector2 value) => SetWeaponRawAxis(ActiveAttackAxis.Main, value);

    public void SetRageWeaponRawAxis(Vector2 value) => SetWeaponRawAxis(ActiveAttackAxis.Rage, value);

    /// <summary>
    /// A tutorial match overrides this and passes a forbidden state on as None, which frees the
    /// stick.
    /// </summary>
    public virtual void SetMainWeaponAxisState(InputAxisState state) => SetWeaponAxisState(ActiveAttackAxis.Main, state);

    public void SetRageWeaponAxisState(InputAxisState state) => SetWeaponAxisState(ActiveAttackAxis.Rage, state);

    public void SetPerkAxisState(InputAxisState state)
    {
        if (!IsOneShot(PerkAxisState))
            PerkAxisState = state;
    }

    /// <summary>Resets the weapon and perk sticks before each decision of a bot. Only a main weapon with a held stick continues to fire.</summary>
    public void ResetInputForBot()
    {
        // The resets ignore the lock of a released shot. A shot that CalculateInputDTO hasn't
        // written yet is therefore lost here, so the input has to be calculated between two
        // decisions of a bot.
        if (ActiveAttackAxis == ActiveAttackAxis.Rage || !AttackAxisState.IsHoldAttack())
            ResetWeaponStick();
        if (PerkAxisState != InputAxisState.None)
            ResetPerkStick();
    }

    public void CalculateInput() => CalculateInputDTO();

    /// <summary>
    /// Consumes released shots, so it should run after the setters of the tick and only once: a
    /// second call would overwrite the shot with an idle input.
    /// </summary>
    public virtual void CalculateInputDTO()
    {
        var player = Player!;
        var input = player.ProfileCommon!.Input!;
        // The server clears the input of dead players. It is cleared here as well, so that a stick that is still held after the respawn counts as a
        // change and is sent.
        if (player.IsDead)
            input.Clear();
        else
            WriteInput(player, input);

        // A released shot applies to one tick only.
        if (IsOneShot(AttackAxisState))
            ResetWeaponStick();
        // Like the weapon reset above, this also runs for dead players, so a perk released while
        // dead isn't used after the respawn.
        if (IsOneShot(PerkAxisState))
            ResetPerkStick();
    }

    /// <summary>
    /// The hold states are left out, because they last over many ticks until the stick reports
    /// something else.
    /// </summary>
    private static bool IsOneShot(InputAxisState state) => state is InputAxisState.AutoShoot or InputAxisState.ManualShoot;

    private static bool IsNoDirection(Vector2 axis) => axis.SqrMagnitude() < PlayerCommon.MinDirectionSqrMagnitude;

    private static Vector2 CalculateWeaponAutoAimDirection(PlayerCommon owner, ZaridoroWeaponModel weapon)
    {
        // Picks the nearest target strictly within range. Players, targets that can't receive
        // damage and disabled actors are skipped, but a target that isn't an actor at all is
        // accepted.
        var target = owner.GetAll<IUniversalImpactApi>().WithMin(
            candidate => (candidate.Position - owner.Position).SqrMagnitude(),
            candidate => candidate.ActorType != ActorType.Player
                && candidate is { CanReceiveDamage: true } and not IActor { Enabled: false }
                && (candidate.Position - owner.Position).SqrMagnitude() < weapon.Range * weapon.Range);
        // Zero makes GetWeaponAimDirection fall back to the walking direction.
        if (target is null)
            return Vector2.zero;
        var toTarget = target.Position - owner.Position;
        // For a target at offset (3, 4) and a RangeOfAction of 10, a weapon that throws at a point
        // gets (0.3, 0.4), and others get the unit vector (0.6, 0.8).
        return weapon.AimingType == AimingType.InPointRelease ? toTarget / weapon.RangeOfAction : toTarget.normalized;
    }

    private static Vector2 RedirectAlongObstacle(Vector2 walk, PlayerMovementController? movementController)
    {
        // A missing controller, no contact, or a contact with something other than an obstacle
        // leaves the walk as it is.
        if (movementController?.LastObstacleCollisionInfo is not { CollidedObject: IObstacle } contact
            || Mathf.Approximately(walk.magnitude, 0f))
        {
            return walk;
        }
        var normal = contact.Normal;
        // The signed angle from the surface normal to the walk; above 90 degrees the player is
        // heading into the obstacle. If the normal points left and the walk goes right and
        // slightly up, the angle is about -174, so the way into the obstacle is turned by +75,
        // towards the side the walk leans to.
        var angle = Mathf.Atan2(normal.x * walk.y - normal.y * walk.x, Vector2.Dot(walk, normal)) * Mathf.Rad2Deg;
        return Mathf.Abs(angle) > 90f
            ? ((-normal).AngleInDegrees() - Mathf.Sign(angle) * ObstacleDeflectionDegrees).DegreeToVector2()
            : walk;
    }

    private void WriteInput(PlayerCommon player, InputDTO input)
    {
        // An automatic perk shot has no direction of its own, so the last position of the stick
        // isn't passed on.
        input.PerkAxis = PerkAxisState.IsAutoAttack() ? Vector2.zero : PerkAxis;
        input.PerkAxisState = PerkAxisState;
        CalculateAttack(player, input);
        input.WalkAxis = CalculateWalk(player);
    }

    private Vector2 CalculateWalk(PlayerCommon player)
    {
        var walk = RedirectAlongObstacle(WalkAxis, player.GetMovementController(true) ?? player.GetMovementController(false));
        if (player.StatusEffectHolderBase?.StatusEffects.ContainsKey(StatusEffectType.Ink) == true)
            walk = -walk;
        // The stick gives a direction but no speed: (0.02, 0) is below the gate and becomes zero,
        // while (0.1, 0) becomes (1, 0).
        return walk.SqrMagnitude() > WalkAxisInputSqrGate ? walk.normalized : Vector2.zero;
    }

    private void SetWeaponRawAxis(ActiveAttackAxis stick, Vector2 value)
    {
        // While no stick is active, either one may write the axis, so a direction can arrive
        // before the state that claims the stick.
        if (IsFree(stick))
            AttackAxis = value;
    }

    private void SetWeaponAxisState(ActiveAttackAxis stick, InputAxisState state)
    {
        if (!IsFree(stick))
            return;
        // None gives up the claim, which lets the other stick take over.
        ActiveAttackAxis = state == InputAxisState.None ? ActiveAttackAxis.None : stick;
        AttackAxisState = state;
    }

    // While one weapon stick is in use, the other one is locked. A released shot locks both.
    private bool IsFree(ActiveAttackAxis stick) =>
        (ActiveAttackAxis == ActiveAttackAxis.None || ActiveAttackAxis == stick) && !IsOneShot(AttackAxisState);

    private void CalculateAttack(PlayerCommon player, InputDTO input)
    {
        // Also true while the player only aims, so aiming states are written too. A manual shot
        // without a direction is dropped, whereas an automatic one finds its own.
        var isShot = ActiveAttackAxis != ActiveAttackAxis.None
            && AttackAxisState != InputAxisState.None
            && !(AttackAxisState.IsManualAttack() && IsNoDirection(AttackAxis));
        if (!isShot)
        {
            // The same attack values as in InputDTO.Clear, so idling after a respawn doesn't count
            // as a change.
            input.AttackAxis = Vector2.zero;
            input.AttackAxisCurrentType = ActiveAttackAxis.Main;
            input.AttackAxisState = InputAxisState.None;
            return;
        }

        // Reached only with an active stick, and the player must then have a rage model with the
        // chosen weapon.
        var rageModel = player.GetRageModel()!;
        var weapon = ActiveAttackAxis == ActiveAttackAxis.Rage ? rageModel.RageWeapon! : rageModel.MainWeapon!;
        input.AttackAxis = GetWeaponAimDirection(player, weapon);
        input.AttackAxisCurrentType = ActiveAttackAxis;
        input.AttackAxisState = AttackAxisState;
    }

    private Vector2 GetWeaponAimDirection(PlayerCommon owner, ZaridoroWeaponModel weapon)
    {
        // Tries the target or the stick, then the walking direction, then right, so an attack is
        // never written with a zero direction.
        var direction = AttackAxisState.IsAutoAttack() ? CalculateWeaponAutoAimDirection(owner, weapon) : AttackAxis;
        if (!IsNoDirection(direction))
            return direction;
        return IsNoDirection(WalkAxis) ? Vector2.right : WalkAxis.normalized;
    }

    private void ResetWeaponStick()
    {
        AttackAxis = Vector2.zero;
        ActiveAttackAxis = ActiveAttackAxis.None;
        AttackAxisState = InputAxisState.None;
    }

    private void ResetPerkStick()
    {
        PerkAxis = Vector2.zero;
        PerkAxisState = InputAxisState.None;
    }
}
