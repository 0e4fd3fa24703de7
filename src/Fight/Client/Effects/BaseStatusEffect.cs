/*
 * Holds what the client knows about an effect on an actor: who caused it, whom it affects and how
 * long it lasts. Derived classes supply the effect type.
 */
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Client.Fight.StatusEffectsSystem;

/// <summary>The client's replica of a status effect on an actor.</summary>
public abstract partial class BaseStatusEffect : Entity, IBaseStatusEffect
{
    [Sync] public partial byte InitiatorId { get; set; }

    [Sync] public partial Actor? Target { get; set; }

    /// <summary>The duration in ticks.</summary>
    [Sync] public partial int Duration { get; set; }

    [Sync] public partial FightTickTimer DestroyTimer { get; set; }

    public abstract StatusEffectType StatusEffectType { get; }

    public IBaseStatusEffect KillAssistReason => this;

    /// <summary>
    /// The victim makes no difference: the assist goes to whoever caused the effect.
    /// </summary>
    public byte GetKillAssistNetId(byte victimNetId) => InitiatorId;
}

[ClientSyncedEntity(EntityTypeCode.StatusEffectHolder)]
public sealed partial class StatusEffectHolder : StatusEffectHolderBase;
