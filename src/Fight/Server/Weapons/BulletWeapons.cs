using Game.Common.Definitions.Models;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Server.Fight.WeaponSystem.Weapons;

/// <summary>Fires straight bullets.</summary>
[ServerSyncedEntity(EntityTypeCode.BulletZaridoroWeapon)]
public partial class BulletWeapon : BaseServerWeapon
{
    // Every weapon scatters in the same way, so that clients can foresee it. The last number is never drawn.
    private static readonly int[] SpreadTable =
        [22, 16, 84, 47, 79, 2, 15, 40, 72, 97, 6, 80, 1, 68, 81, 27, 11, 29, 13, 60, 71, 71, 57, 1, 60, 46, 77, 51, 62, 14];

    // So that a bullet without speed does not stay for ever.
    private const float LongestFlight = 60f;

    private int _currentRndIdx;
    private ServerStraightforwardBulletDescriptor? _descriptor;
    private float? _tickFriendlyVelocity;

    public IGameNodeFactory GameNodeFactory { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public IAttackDescriptorFactory AttackDescriptorFactory { get; set; } = null!;

    public IServerBulletSystem ServerBulletSystem { get; set; } = null!;

    public override float Range => BulletFlyDistance;

    /// <summary>Such that the bullet covers its distance in whole ticks.</summary>
    private float TickFriendlyVelocity => _tickFriendlyVelocity ??= CalculateVelocity();

    public override void PerformShoot()
    {
        var descriptor = GetServerBulletDescriptor();
        switch (ProjectileType)
        {
            case ProjectileType.CumulativeBullet:
                Fire<ServerStraightCumulativeBullet>(descriptor);
                break;
            case ProjectileType.PenetratingBullet:
                Fire<ServerStraightFlyThrowBullet>(descriptor);
                break;
            default:
                Fire<ServerStraightforwardBullet>(descriptor);
                break;
        }
    }

    protected void Fire<TBullet>(IGameNodeDescriptor descriptor)
        where TBullet : class, IBulletGameNode => ServerBulletSystem.RegisterBullet(GameNodeFactory.Create<TBullet>(descriptor)!);

    /// <summary>Made for the first shot; later ones renew what can change.</summary>
    protected IAttackDescriptor[] GetAttackDescriptors(BaseServerBulletDescriptor? descriptor)
    {
        if (descriptor is null)
            return AttackDescriptorFactory.GetDescriptorsForWeapon(this);
        AttackDescriptorFactory.UpdateDescriptorsForWeapon(this, descriptor.AttackDescriptors);
        return descriptor.AttackDescriptors;
    }

    /// <summary>Seconds.</summary>
    protected float GetFlightTime(float distance) => Math.Min(distance / BulletVelocity, LongestFlight);

    protected float DrawShift() => StartPositionShiftRange > 0f ? StartPositionShiftRange * (NextRnd() - 0.5f) : 0f;

    /// <summary>Degrees: bullets that leave together make a fan, others scatter.</summary>
    protected float DrawAngle()
    {
        if (BurstCount >= 2 && BulletsPerFrame >= 2)
        {
            var place = ShootNumber % BulletsPerFrame;
            var share = ScatterRnd ? NextRnd() : 1f;
            return BurstAngle * place / (BurstCount - 1) - share * BurstAngle / 2f;
        }
        return BurstCount >= 1 ? BurstAngle * (NextRnd() - 0.5f) : 0f;
    }

    protected static Vector2 Turn(Vector2 direction, float degrees) => Mathf.Approximately(degrees, 0f) ? direction : direction.Rotate(degrees);

    private float NextRnd()
    {
        if (_currentRndIdx >= SpreadTable.Length - 1)
            _currentRndIdx = 0;
        return SpreadTable[_currentRndIdx++] / 100f;
    }

    private ServerStraightforwardBulletDescriptor GetServerBulletDescriptor()
    {
        var attackDescriptors = GetAttackDescriptors(_descriptor);
        var descriptor = _descriptor ??= new ServerStraightforwardBulletDescriptor(
            attackDescriptors,
            Profile!.NetId,
            WeaponDefId,
            WeaponSkinDefId,
            PhysicWorldAdapter,
            BulletRadius,
            CumulativeDamageMultiplier);
        var shift = DrawShift();
        var direction = Turn(AttackVector, DrawAngle());
        descriptor.DefDamageValue = Damage;
        descriptor.MaxDistance = ShootDistance;
        descriptor.StartPosition = Player!.CurrentStateToView!.Position
            + Vector2.up * BulletSpawnOffset.y
            + direction * (shift + BulletSpawnOffset.x);
        descriptor.Velocity = direction * TickFriendlyVelocity;
        return descriptor;
    }

    private float CalculateVelocity()
    {
        var tickMs = GlobalConfiguration.Shared.TickDurationMs;
        var distance = ShootDistance - BulletSpawnOffset.x;
        var ticks = Math.Max(1, Mathf.RoundToInt(GetFlightTime(distance) * 1000f / tickMs));
        return distance / (ticks * tickMs / 1000f);
    }
}

/// <summary>Throws bullets over everything to a point.</summary>
[ServerSyncedEntity(EntityTypeCode.BallisticZaridoroWeapon)]
public sealed partial class BallisticWeapon : BulletWeapon
{
    private ServerBallisticBulletDescriptor? _descriptor;
    private Vector2 _vectorToAimingPoint;

    public override void PerformShoot()
    {
        // A longer burst keeps to the point that it began with.
        if (ShootNumber < 2)
            _vectorToAimingPoint = AttackVector * ShootDistance;
        var attackDescriptors = GetAttackDescriptors(_descriptor);
        _descriptor ??= new ServerBallisticBulletDescriptor(
            attackDescriptors, Profile!.NetId, WeaponDefId, WeaponSkinDefId, GetFlightTime(ShootDistance));
        var way = Turn(_vectorToAimingPoint, DrawAngle());
        _descriptor.Damage = Damage;
        _descriptor.StartPosition = Player!.CurrentStateToView!.Position + Vector2.up * way.normalized * DrawShift();
        _descriptor.TargetPosition = _descriptor.StartPosition + way;
        Fire<ServerBallisticBullet>(_descriptor);
    }
}

/// <summary>Drops something at the shooter's feet that takes effect a little later.</summary>
[ServerSyncedEntity(EntityTypeCode.DelayedEffectZaridoroWeapon)]
public sealed partial class DelayedEffectWeapon : BulletWeapon
{
    private ServerDelayedEffectBulletDescriptor? _descriptor;

    public override void PerformShoot()
    {
        var attackDescriptors = GetAttackDescriptors(_descriptor);
        _descriptor ??= new ServerDelayedEffectBulletDescriptor(
            attackDescriptors, Profile!.NetId, WeaponDefId, WeaponSkinDefId, GetFlightTime(RangeOfAction));
        _descriptor.EffectPower = Damage;
        _descriptor.TargetPosition = Player!.Position;
        Fire<ServerDelayedEffectBullet>(_descriptor);
    }
}
