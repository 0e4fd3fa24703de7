using Game.Common.Definitions.Models.Enemies;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Common.Fight.WeaponSystem.AttackDescriptors;

/// <summary>An attack that a bullet makes when it hits something or ends: its type, the attacker and the values.</summary>
public interface IAttackDescriptor
{
    ActorType OwnerType { get; }

    AttackTypes Type { get; }

    /// <summary>The net id of the attacker.</summary>
    byte OwnerId { get; }

    int BaseDamageValue { get; set; }
}

/// <summary>Performs attacks.</summary>
public interface IAttackDescriptorResolver
{
    void Resolve(IAttackDescriptor attackDescriptor, Vector2 bulletPosition, object?[] suggestedTargets);
}

public abstract class AttackDescriptor : IAttackDescriptor
{
    public abstract AttackTypes Type { get; }

    public ActorType OwnerType { get; set; }

    public byte OwnerId { get; set; }

    public int BaseDamageValue { get; set; }
}

/// <summary>An attack that does immediate damage, and optionally damage over time.</summary>
public abstract class DamagingAttackDescriptor : AttackDescriptor
{
    public int DotDamage { get; set; }

    /// <summary>The ticks between two hits of the damage over time.</summary>
    public int DotDelay { get; set; }

    /// <summary>The duration of the damage over time, in ticks.</summary>
    public int DotDuration { get; set; }

    public float LifeSteal { get; set; }
}

/// <summary>Damages the target that was hit.</summary>
public sealed class StraightAttackDescriptor : DamagingAttackDescriptor
{
    public override AttackTypes Type => AttackTypes.StraightAttack;
}

/// <summary>Damages everything in an area except players, and may push it away.</summary>
public sealed class AoeAttackDescriptor : DamagingAttackDescriptor
{
    public override AttackTypes Type => AttackTypes.AOEAttack;

    public float ThrowOffVelocity { get; init; }

    public float ThrowOffDecelerationVelocity { get; init; }

    /// <summary>The diameter of the area.</summary>
    public float AoeSize { get; init; }
}

/// <summary>Damages the target that was hit, and pushes it away.</summary>
public sealed class RangePushDescriptor : DamagingAttackDescriptor
{
    public override AttackTypes Type => AttackTypes.RangePush;

    public Vector2 AttackDirection { get; set; }

    public float ThrowOffVelocity { get; init; }

    public float ThrowOffDecelerationVelocity { get; init; }
}

/// <summary>Leaves an area that damages everything except players for a while.</summary>
public sealed class EnemyTrapAttackDescriptor : AttackDescriptor
{
    public override AttackTypes Type => AttackTypes.EnemyTrapAttack;

    public int TrapId { get; init; }

    /// <summary>The diameter of the area.</summary>
    public float AoeSize { get; init; }

    /// <summary>The ticks between two hits.</summary>
    public int TickDuration { get; init; }

    /// <summary>The lifetime of the area in ticks.</summary>
    public int TrapLiveTime { get; init; }
}
