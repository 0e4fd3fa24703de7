using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.StatusEffectsSystem;

namespace Game.Server.Fight.StatusEffectsSystem;

/// <summary>A status effect on an actor. Its holder removes it when its time is over.</summary>
public abstract partial class BaseStatusEffect : Entity, IListener, IBaseStatusEffect
{
    private StatusEffectHolder? _ownerEffectHolder;

    [Sync] public partial byte InitiatorId { get; set; }

    [Sync] public partial Actor? Target { get; set; }

    /// <summary>The duration in ticks.</summary>
    [Sync] public partial int Duration { get; set; }

    [Sync] public partial FightTickTimer DestroyTimer { get; set; }

    public abstract StatusEffectType StatusEffectType { get; }

    /// <summary>The capabilities that the effect blocks.</summary>
    public virtual Capabilities BlockedCapabilities => Capabilities.None;

    public IBaseStatusEffect KillAssistReason => this;

    public byte GetKillAssistNetId(byte victimNetId) => InitiatorId;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(effect => effect.DestroyTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                _ownerEffectHolder?.Deactivate(this);
        });
    }

    /// <summary>Starts or restarts the effect.</summary>
    public virtual void Apply() => DestroyTimer.Start(Duration);

    public void SetOwnerEffectHolder(StatusEffectHolder holder) => _ownerEffectHolder = holder;
}
