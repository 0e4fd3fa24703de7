/*
 * Fires the bullets of straight, ballistic and delayed-effect weapons on the server. PerformShoot
 * refreshes the attack descriptors, puts the damage and positions of the shot into a bullet
 * descriptor, and calls Fire, which creates the bullet node and registers it in the bullet system.
 * Each weapon class builds its bullet descriptor at the first shot and then reuses that instance,
 * so constructor arguments keep their first values while the properties set afterwards change with
 * each shot. Scatter and flight times come from a ShotPattern that belongs to the weapon.
 */
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Server.Fight.WeaponSystem.Weapons;

/// <summary>A weapon that fires straight bullets.</summary>
[ServerSyncedEntity(EntityTypeCode.BulletZaridoroWeapon)]
public partial class BulletWeapon : BaseServerWeapon
{
    private ServerStraightforwardBulletDescriptor? _descriptor;

    public IGameNodeFactory GameNodeFactory { get; set; } = null!;

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public IAttackDescriptorFactory AttackDescriptorFactory { get; set; } = null!;

    public IServerBulletSystem ServerBulletSystem { get; set; } = null!;

    public override float Range => BulletFlyDistance;

    /// <summary>
    /// Created on first use and then kept, because it remembers its place in the spread table and
    /// caches the bullet velocity. A new one per shot would give each shot the same scatter.
    /// </summary>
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

    /// <summary>Returns the attack descriptors. They are created for the first shot, and only updated for later ones.</summary>
    protected IAttackDescriptor[] GetAttackDescriptors(BaseServerBulletDescriptor? descriptor)
    {
        // Later shots update the existing array in place and get the same array back, so the
        // bullet descriptor that holds it needs no new reference.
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
        // Renewed for each shot, unlike the constructor arguments above. With BulletsPerFrame 3,
        // ShootNumber 4 gives index 1. For a BurstCount of 3, a BurstAngle of 30 and no random
        // scatter, indices 0, 1 and 2 turn the aim by -15, 0 and 15 degrees.
        descriptor.DefDamageValue = Damage;
        descriptor.MaxDistance = ShootDistance;
        (descriptor.StartPosition, descriptor.Velocity) = Pattern.DrawStraight(
            Player!.CurrentStateToView!.Position, AttackVector, ShootNumber % BulletsPerFrame, BulletsPerFrame);
        return descriptor;
    }
}

/// <summary>A weapon that throws bullets to a point, over all obstacles.</summary>
[ServerSyncedEntity(EntityTypeCode.BallisticZaridoroWeapon)]
public sealed partial class BallisticWeapon : BulletWeapon
{
    private ServerBallisticBulletDescriptor? _descriptor;
    /// <summary>
    /// An offset from the player, not a point in the world: if the player moves during a burst, the
    /// remaining bullets land shifted by the same movement.
    /// </summary>
    private Vector2 _vectorToAimingPoint;

    public override void PerformShoot()
    {
        // From the third shot on, a burst keeps its target.
        if (ShootNumber < 2)
            _vectorToAimingPoint = AttackVector * ShootDistance;
        var attackDescriptors = GetAttackDescriptors(_descriptor);
        // The flight time is calculated only here, at the first shot: a ShootDistance of 12 at a
        // BulletVelocity of 8 gives 1.5 seconds.
        _descriptor ??= new ServerBallisticBulletDescriptor(
            attackDescriptors, Profile!.NetId, WeaponDefId, WeaponSkinDefId, Pattern.GetFlightTime(ShootDistance));
        _descriptor.Damage = Damage;
        (_descriptor.StartPosition, _descriptor.TargetPosition) = Pattern.DrawThrow(
            Player!.CurrentStateToView!.Position, _vectorToAimingPoint, ShootNumber % BulletsPerFrame, BulletsPerFrame);
        Fire<ServerBallisticBullet>(_descriptor);
    }
}

/// <summary>A weapon that leaves an attack at the player's position, which takes effect after a delay.</summary>
[ServerSyncedEntity(EntityTypeCode.DelayedEffectZaridoroWeapon)]
public sealed partial class DelayedEffectWeapon : BulletWeapon
{
    private ServerDelayedEffectBulletDescriptor? _descriptor;

    public override void PerformShoot()
    {
        var attackDescriptors = GetAttackDescriptors(_descriptor);
        // No bullet travels here, so the time is derived from RangeOfAction instead of a shooting
        // distance: 3 at a BulletVelocity of 2 gives 1.5 seconds, and the result is capped at 60.
        _descriptor ??= new ServerDelayedEffectBulletDescriptor(
            attackDescriptors, Profile!.NetId, WeaponDefId, WeaponSkinDefId, Pattern.GetFlightTime(RangeOfAction));
        _descriptor.EffectPower = Damage;
        _descriptor.TargetPosition = Player!.Position;
        Fire<ServerDelayedEffectBullet>(_descriptor);
    }
}
