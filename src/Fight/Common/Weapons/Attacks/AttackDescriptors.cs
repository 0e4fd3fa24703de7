using Game.Common.Definitions.Models.Enemies;
using static Game.Common.Definitions.Models.Inventory.WeaponDef;

namespace Game.Common.Fight.WeaponSystem.AttackDescriptors;

/// <summary>What a bullet does where it ends: one kind of attack, on whose behalf, with what numbers.</summary>
public interface IAttackDescriptor
{
    ActorType OwnerType { get; }

    AttackTypes Type { get; }

    /// <summary>The attacker's net id.</summary>
    byte OwnerId { get; }

    int BaseDamageValue { get; set; }
}

/// <summary>Carries an attack out.</summary>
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

/// <summary>An attack that hurts at once and may leave something burning.</summary>
public abstract class DamagingAttackDescriptor : AttackDescriptor
{
    public int DotDamage { get; set; }

    /// <summary>Ticks.</summary>
    public int DotDelay { get; set; }

    /// <summary>Ticks.</summary>
    public int DotDuration { get; set; }

    public float LifeSteal { get; set; }
}

/// <summary>Hurts what was hit.</summary>
public sealed class StraightAttackDescriptor : DamagingAttackDescriptor
{
    public override AttackTypes Type => AttackTypes.StraightAttack;
}

/// <summary>Hurts everything near, and may push it away.</summary>
public sealed class AoeAttackDescriptor : DamagingAttackDescriptor
{
    public override AttackTypes Type => AttackTypes.AOEAttack;

    public float ThrowOffVelocity { get; init; }

    public float ThrowOffDecelerationVelocity { get; init; }

    /// <summary>The diameter.</summary>
    public float AoeSize { get; init; }
}

/// <summary>Hurts what was hit and pushes it along.</summary>
public sealed class RangePushDescriptor : DamagingAttackDescriptor
{
    public override AttackTypes Type => AttackTypes.RangePush;

    public Vector2 AttackDirection { get; set; }

    public float ThrowOffVelocity { get; init; }

    public float ThrowOffDecelerationVelocity { get; init; }
}

/// <summary>Leaves an area that hurts enemies for a while.</summary>
public sealed class EnemyTrapAttackDescriptor : AttackDescriptor
{
    public override AttackTypes Type => AttackTypes.EnemyTrapAttack;

    public int TrapId { get; init; }

    /// <summary>The diameter.</summary>
    public float AoeSize { get; init; }

    /// <summary>Ticks between two hits.</summary>
    public int TickDuration { get; init; }

    /// <summary>Ticks.</summary>
    public int TrapLiveTime { get; init; }
}
