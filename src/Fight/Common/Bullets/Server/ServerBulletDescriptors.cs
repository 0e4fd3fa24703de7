/*
 * Carries the values of a shot from a weapon to the server bullet that is initialized with them.
 * What stays the same for a weapon comes in through the constructor, and what can differ between
 * shots is writable. Straight bullets copy the plain values in InitializeInternal, so changing
 * those for the next shot leaves bullets in flight alone.
 */
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;

namespace Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

// The initial values of bullets. Each weapon reuses one descriptor, and sets only the writable properties before a shot.

public abstract class BaseServerBulletDescriptor(
    int sourceWeaponDefId, int sourceWeaponSkinDefId, IAttackDescriptor[] attackDescriptors, byte ownerNetPlayerId) : IGameNodeDescriptor
{
    public byte OwnerNetPlayerId { get; } = ownerNetPlayerId;

    public int SourceWeaponDefId { get; } = sourceWeaponDefId;

    public int SourceWeaponSkinDefId { get; } = sourceWeaponSkinDefId;

    /// <summary>
    /// Handed to the bullets as the same array, so a BaseDamageValue written while one bullet's hit
    /// is resolved is seen by the others too.
    /// </summary>
    public IAttackDescriptor[] AttackDescriptors { get; } = attackDescriptors;
}

public sealed class ServerStraightforwardBulletDescriptor(
    IAttackDescriptor[] attackDescriptors,
    byte ownerNetPlayerId,
    int sourceWeaponDefId,
    int sourceWeaponSkinDefId,
    IPhysicWorldAdapter physicWorldAdapter,
    float bulletSize,
    float cumulativeDamageMultiplier)
    : BaseServerBulletDescriptor(sourceWeaponDefId, sourceWeaponSkinDefId, attackDescriptors, ownerNetPlayerId)
{
    /// <summary>
    /// Used only when a bullet has to build its physics body; a pooled bullet with a fitting body
    /// does not need it.
    /// </summary>
    public IPhysicWorldAdapter PhysicWorldAdapter { get; } = physicWorldAdapter;

    /// <summary>The radius of the bullet.</summary>
    public float BulletSize { get; } = bulletSize;

    /// <summary>
    /// The damage before any multiplier. The cumulative and the fly-through bullets copy it; the
    /// plain straight bullet leaves the damage to its attack descriptors.
    /// </summary>
    public int DefDamageValue { get; set; }

    /// <summary>
    /// The extra share of the damage at full range. With 0.5, a base damage of 100 becomes 125 at
    /// half the range.
    /// </summary>
    public float CumulativeDamageMultiplier { get; set; } = cumulativeDamageMultiplier;

    /// <summary>
    /// Measured from StartPosition to the front of the bullet, so its centre stops about one radius
    /// earlier.
    /// </summary>
    public float MaxDistance { get; set; }

    public Vector2 StartPosition { get; set; }

    /// <summary>The velocity in units per second.</summary>
    public Vector2 Velocity { get; set; }
}

public sealed class ServerBallisticBulletDescriptor(
    IAttackDescriptor[] attackDescriptors, byte ownerNetPlayerId, int sourceWeaponDefId, int sourceWeaponSkinDefId, float flyDuration)
    : BaseServerBulletDescriptor(sourceWeaponDefId, sourceWeaponSkinDefId, attackDescriptors, ownerNetPlayerId)
{
    /// <summary>The flight time in seconds.</summary>
    public float FlyDuration { get; } = flyDuration;

    public float Damage { get; set; }

    public Vector2 StartPosition { get; set; }

    public Vector2 TargetPosition { get; set; }
}

public sealed class ServerDelayedEffectBulletDescriptor(
    IAttackDescriptor[] attackDescriptors, byte ownerNetPlayerId, int sourceWeaponDefId, int sourceWeaponSkinDefId, float delay)
    : BaseServerBulletDescriptor(sourceWeaponDefId, sourceWeaponSkinDefId, attackDescriptors, ownerNetPlayerId)
{
    /// <summary>The delay in seconds.</summary>
    public float Delay { get; } = delay;

    public float EffectPower { get; set; }

    public Vector2 TargetPosition { get; set; }
}
