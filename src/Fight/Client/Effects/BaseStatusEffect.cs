using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Client.Fight.StatusEffectsSystem;

/// <summary>An effect on an actor, as the server shows it.</summary>
public abstract partial class BaseStatusEffect : Entity, IBaseStatusEffect
{
    [Sync] public partial byte InitiatorId { get; set; }

    [Sync] public partial Actor? Target { get; set; }

    /// <summary>Ticks.</summary>
    [Sync] public partial int Duration { get; set; }

    [Sync] public partial FightTickTimer DestroyTimer { get; set; }

    public abstract StatusEffectType StatusEffectType { get; }

    public IBaseStatusEffect KillAssistReason => this;

    public byte GetKillAssistNetId(byte victimNetId) => InitiatorId;
}

[ClientSyncedEntity(EntityTypeCode.StatusEffectHolder)]
public sealed partial class StatusEffectHolder : StatusEffectHolderBase;
