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
    private ServerStraightforwardBulletDescriptor? _descriptor;

    public IGameNodeFactory GameNodeFactory { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public IAttackDescriptorFactory AttackDescriptorFactory { get; set; } = null!;

    public IServerBulletSystem ServerBulletSystem { get; set; } = null!;

    public override float Range => BulletFlyDistance;

    protected ShotPattern Pattern => field ??= new ShotPattern(this);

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
        descriptor.DefDamageValue = Damage;
        descriptor.MaxDistance = ShootDistance;
        (descriptor.StartPosition, descriptor.Velocity) = Pattern.DrawStraight(
            Player!.CurrentStateToView!.Position, AttackVector, ShootNumber % BulletsPerFrame, BulletsPerFrame);
        return descriptor;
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
            attackDescriptors, Profile!.NetId, WeaponDefId, WeaponSkinDefId, Pattern.GetFlightTime(ShootDistance));
        _descriptor.Damage = Damage;
        (_descriptor.StartPosition, _descriptor.TargetPosition) = Pattern.DrawThrow(
            Player!.CurrentStateToView!.Position, _vectorToAimingPoint, ShootNumber % BulletsPerFrame, BulletsPerFrame);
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
            attackDescriptors, Profile!.NetId, WeaponDefId, WeaponSkinDefId, Pattern.GetFlightTime(RangeOfAction));
        _descriptor.EffectPower = Damage;
        _descriptor.TargetPosition = Player!.Position;
        Fire<ServerDelayedEffectBullet>(_descriptor);
    }
}
