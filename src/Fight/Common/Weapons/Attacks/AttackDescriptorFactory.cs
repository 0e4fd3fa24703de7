/*
 * Turns a weapon's attack flags and current values into descriptors, which an
 * IAttackDescriptorResolver takes to perform the attacks. GetDescriptorsForWeapon chooses the
 * kinds, and one helper per kind copies the values, the damaging kinds through Fill. The values
 * are a snapshot, so descriptors that are kept for later shots have to go through
 * UpdateDescriptorsForWeapon to get a changed damage or aim. The factory itself holds no state.
 */
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Common.Fight.WeaponSystem.AttackDescriptors;

public interface IAttackDescriptorFactory
{
    IAttackDescriptor[] GetDescriptorsForWeapon(ZaridoroWeaponModel weaponModel);

    /// <summary>
    /// Sets the weapon's current damage and direction in its existing descriptors. Other values aren't updated. Traps have the damage over time only
    /// for the first shot, and the normal damage for all later ones, so both must be the same in the weapon's definition.
    /// </summary>
    void UpdateDescriptorsForWeapon(ZaridoroWeaponModel weaponModel, IAttackDescriptor[] attackDescriptors);
}

public sealed class AttackDescriptorFactory : IAttackDescriptorFactory
{
    public IAttackDescriptor[] GetDescriptorsForWeapon(ZaridoroWeaponModel weaponModel)
    {
        var flags = weaponModel.WeaponDef.AttackTypesFlag;
        var descriptors = new List<IAttackDescriptor>();
        // A push already damages the target that was hit, so it takes the place of the straight
        // attack. Area and trap don't depend on that choice. For example, RangePush,
        // StraightAttack and AOEAttack together give two descriptors, a push and then an area.
        // With none of the four flags the array is empty.
        if (flags.HasFlag(AttackTypes.RangePush))
            descriptors.Add(Push(weaponModel));
        else if (flags.HasFlag(AttackTypes.StraightAttack))
            descriptors.Add(Straight(weaponModel));
        if (flags.HasFlag(AttackTypes.AOEAttack))
            descriptors.Add(Area(weaponModel));
        if (flags.HasFlag(AttackTypes.EnemyTrapAttack))
            descriptors.Add(Trap(weaponModel));
        return [.. descriptors];
    }

    public void UpdateDescriptorsForWeapon(ZaridoroWeaponModel weaponModel, IAttackDescriptor[] attackDescriptors)
    {
        foreach (var descriptor in attackDescriptors)
        {
            descriptor.BaseDamageValue = weaponModel.Damage;
            // Only the push depends on the aim. Its throw-off values are init-only and stay as
            // they were at creation.
            if (descriptor is RangePushDescriptor push)
                push.AttackDirection = weaponModel.AttackVector.normalized;
        }
    }

    private static StraightAttackDescriptor Straight(ZaridoroWeaponModel weapon) => Fill(new StraightAttackDescriptor(), weapon);

    private static RangePushDescriptor Push(ZaridoroWeaponModel weapon) => Fill(
        new RangePushDescriptor
        {
            AttackDirection = weapon.AttackVector.normalized,
            ThrowOffVelocity = weapon.ThrowOffVelocity,
            ThrowOffDecelerationVelocity = weapon.ThrowOffDecelerationVelocity,
        },
        weapon);

    private static AoeAttackDescriptor Area(ZaridoroWeaponModel weapon) => Fill(
        new AoeAttackDescriptor
        {
            ThrowOffVelocity = weapon.ThrowOffVelocity,
            ThrowOffDecelerationVelocity = weapon.ThrowOffDecelerationVelocity,
            AoeSize = weapon.AoeSize,
        },
        weapon);

    /// <summary>Sets the values that all damaging attacks have in common.</summary>
    private static T Fill<T>(T descriptor, ZaridoroWeaponModel weapon)
        where T : DamagingAttackDescriptor
    {
        // The weapon must have its Profile and Player by now, otherwise reading them throws.
        descriptor.OwnerId = weapon.Profile!.NetId;
        descriptor.OwnerType = weapon.Player!.ActorType;
        descriptor.BaseDamageValue = weapon.Damage;
        descriptor.DotDamage = weapon.DotDamage;
        descriptor.DotDelay = weapon.DotDelay;
        descriptor.DotDuration = weapon.DotDuration;
        descriptor.LifeSteal = weapon.LifeSteal;
        return descriptor;
    }

    /// <summary>
    /// Doesn't use Fill, because a trap isn't a DamagingAttackDescriptor. The weapon's damage over
    /// time becomes the rhythm of the trap: with a DotDelay of 10 and a DotDuration of 50, the area
    /// lives for 50 ticks with 10 ticks between two hits.
    /// </summary>
    private static EnemyTrapAttackDescriptor Trap(ZaridoroWeaponModel weapon) => new()
    {
        OwnerId = weapon.Profile!.NetId,
        OwnerType = weapon.Player!.ActorType,
        BaseDamageValue = weapon.DotDamage,
        TrapId = weapon.TrapId,
        AoeSize = weapon.AoeSize,
        TickDuration = weapon.DotDelay,
        TrapLiveTime = weapon.DotDuration,
    };
}
