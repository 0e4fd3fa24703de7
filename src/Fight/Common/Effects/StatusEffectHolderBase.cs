using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;

namespace Game.Common.Fight.StatusEffectsSystem;

/// <summary>A temporary effect on an actor that changes its abilities or harms it.</summary>
public interface IBaseStatusEffect : IEntity, IKillAssistance<IBaseStatusEffect>
{
    StatusEffectType StatusEffectType { get; }

    /// <summary>The net id of the participant who caused the effect.</summary>
    byte InitiatorId { get; }

    Actor? Target { get; }

    int Duration { get; }

    FightTickTimer DestroyTimer { get; }
}

/// <summary>The active effects of one actor, at most one of each kind.</summary>
public abstract partial class StatusEffectHolderBase : Entity
{
    [Sync] public partial MDictionary<StatusEffectType, IBaseStatusEffect> StatusEffects { get; private set; }

    public virtual void Deactivate(IBaseStatusEffect effect)
    {
    }
}

/// <summary>The appearance of a burning actor.</summary>
public enum BurningStatusEffectViewType : byte
{
    None = 0,
    Invisible = 1,
    Bubble = 2,
}
