using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Common.Fight.Actors;

/// <summary>Can be found by perks, weapons and enemies.</summary>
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
    /// <summary>Factor on the duration of effects that others cause.</summary>
    float StatusEffectDurationMultiplier { get; }

    StatusEffectHolderBase? StatusEffectHolderBase { get; }
}

public abstract partial class TargetableActor : Actor, ITargetableEntity, IStatusEffectsTarget, ICapabilitiesHolder
{
    [Sync] public partial StatusEffectHolderBase? StatusEffectHolderBase { get; set; }

    [Sync] public partial Capabilities CurrentCapabilities { get; set; }

    public int EntityId => Node.Id;

    /// <summary>Can be a target now.</summary>
    public abstract bool IsEnabled { get; }

    public abstract float BodyRadius { get; }

    public abstract float StatusEffectDurationMultiplier { get; }
}
