using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Common.Fight.WeaponSystem.AttackDescriptors;

public interface IAttackDescriptorFactory
{
    IAttackDescriptor[] GetDescriptorsForWeapon(ZaridoroWeaponModel weaponModel);

    /// <summary>Gives the descriptors of a weapon its damage and direction of now; their other values stay.</summary>
    void UpdateDescriptorsForWeapon(ZaridoroWeaponModel weaponModel, IAttackDescriptor[] attackDescriptors);
}

public sealed class AttackDescriptorFactory : IAttackDescriptorFactory
{
    public IAttackDescriptor[] GetDescriptorsForWeapon(ZaridoroWeaponModel weaponModel)
    {
        var flags = weaponModel.WeaponDef.AttackTypesFlag;
        var descriptors = new List<IAttackDescriptor>();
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
            // What lies in wait hurts by its own number, from the first shot on.
            descriptor.BaseDamageValue = descriptor is EnemyTrapAttackDescriptor ? weaponModel.DotDamage : weaponModel.Damage;
            if (descriptor is RangePushDescriptor push)
                push.AttackDirection = weaponModel.AttackVector.normalized;
        }
    }

    private static StraightAttackDescriptor Straight(ZaridoroWeaponModel weapon) => new()
    {
        OwnerId = weapon.Profile!.NetId,
        OwnerType = weapon.Player!.ActorType,
        BaseDamageValue = weapon.Damage,
        DotDamage = weapon.DotDamage,
        DotDelay = weapon.DotDelay,
        DotDuration = weapon.DotDuration,
        LifeSteal = weapon.LifeSteal,
    };

    private static RangePushDescriptor Push(ZaridoroWeaponModel weapon) => new()
    {
        OwnerId = weapon.Profile!.NetId,
        OwnerType = weapon.Player!.ActorType,
        BaseDamageValue = weapon.Damage,
        DotDamage = weapon.DotDamage,
        DotDelay = weapon.DotDelay,
        DotDuration = weapon.DotDuration,
        LifeSteal = weapon.LifeSteal,
        AttackDirection = weapon.AttackVector.normalized,
        ThrowOffVelocity = weapon.ThrowOffVelocity,
        ThrowOffDecelerationVelocity = weapon.ThrowOffDecelerationVelocity,
    };

    private static AoeAttackDescriptor Area(ZaridoroWeaponModel weapon) => new()
    {
        OwnerId = weapon.Profile!.NetId,
        OwnerType = weapon.Player!.ActorType,
        BaseDamageValue = weapon.Damage,
        DotDamage = weapon.DotDamage,
        DotDelay = weapon.DotDelay,
        DotDuration = weapon.DotDuration,
        LifeSteal = weapon.LifeSteal,
        ThrowOffVelocity = weapon.ThrowOffVelocity,
        ThrowOffDecelerationVelocity = weapon.ThrowOffDecelerationVelocity,
        AoeSize = weapon.AoeSize,
    };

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
