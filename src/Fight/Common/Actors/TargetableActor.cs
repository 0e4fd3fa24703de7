using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Common.Fight.Actors;

/// <summary>An entity that perks, weapons and enemies can target.</summary>
public interface ITargetableEntity : IEntity
{
    int EntityId { get; }

    bool IsDead { get; }

    bool IsEnabled { get; }

    float BodyRadius { get; }

    Vector2 Position { get; }
}

public interface IStatusEffectsTarget : IEntity
{
    /// <summary>Multiplies the duration of harmful status effects.</summary>
    float StatusEffectDurationMultiplier { get; }

    StatusEffectHolderBase? StatusEffectHolderBase { get; }
}

public abstract partial class TargetableActor : Actor, ITargetableEntity, IStatusEffectsTarget, ICapabilitiesHolder
{
    [Sync] public partial StatusEffectHolderBase? StatusEffectHolderBase { get; set; }

    [Sync] public partial Capabilities CurrentCapabilities { get; set; }

    public int EntityId => Node.Id;

    /// <summary>Whether the actor can currently be targeted.</summary>
    public abstract bool IsEnabled { get; }

    public abstract float BodyRadius { get; }

    public abstract float StatusEffectDurationMultiplier { get; }
}
