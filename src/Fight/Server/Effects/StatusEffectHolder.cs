/*
 * Manages the status effects of one actor, with at most one effect per type. ApplyStatusEffect
 * either restarts the active effect or creates a new one, counts the capabilities it blocks and
 * raises the limits for enemies on the AggrTarget. Deactivate takes both back and destroys the
 * effect. It is called by the effect itself when its timer finishes, or by ClearAllEffects. The
 * counts per capability make sure that overlapping effects don't unblock each other's
 * capabilities.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Game.Common.Definitions.Models;
using Game.Common.Fight.Actors;
using Game.Common.Fight.StatusEffectsSystem;
using Game.Server.Fight.StatusEffectsSystem.StatusEffects;

namespace Game.Server.Fight.StatusEffectsSystem;

/// <summary>The status effects on one actor, and the capabilities that they block.</summary>
[ServerSyncedEntity(EntityTypeCode.StatusEffectHolder)]
public sealed partial class StatusEffectHolder : StatusEffectHolderBase
{
    // The number of effects that block each capability, by the index of its bit.
    private readonly int[] _influencedCapabilities = new int[8];

    /// <summary>
    /// Has to be set before effects are applied or cleared, because its capabilities are changed
    /// without a null check.
    /// </summary>
    [Tracked] public partial TargetableActor? Target { get; set; }

    /// <summary>
    /// Optional. It should stay the same while effects are active, since the extra enemies are
    /// added at the start and subtracted at the end.
    /// </summary>
    public IAggrTarget? AggrTarget { get; set; }

    public bool IsAnyActive => StatusEffects.Count > 0;

    /// <summary>Applies an effect for a duration in ticks. If one of the same type is active, it is restarted with the new duration.</summary>
    public void ApplyStatusEffect(
        byte initiatorPlayerId, StatusEffectType statusEffectType, int duration, Action<BaseStatusEffect>? initializer = null)
    {
        // The product is cut to a whole number, but a negative effect lasts at least one tick.
        // With a multiplier of 0.5, 25 ticks become 12, and 1 tick becomes 0 and then 1.
        if (statusEffectType.IsNegative())
            duration = Math.Max(1, (int)(Target!.StatusEffectDurationMultiplier * duration));
        // A restart changes the initiator, target and duration, but neither the counts nor the
        // extra enemies. They were added when the effect was created and are subtracted only once.
        if (StatusEffects.TryGetValue(statusEffectType, out var active))
        {
            var effect = (BaseStatusEffect)active;
            Prepare(effect);
            initializer?.Invoke(effect);
            effect.Apply();
            return;
        }

        var created = CreateStatusEffect(statusEffectType, Prepare);
        // Runs before Apply in both branches, so that the initializer can still change the values
        // with which the effect starts, such as its duration.
        initializer?.Invoke(created);
        StatusEffects[statusEffectType] = created;
        created.Apply();
        // From now on, the finished timer of the effect leads to Deactivate. Without a holder the
        // effect would ignore it.
        created.SetOwnerEffectHolder(this);
        Count(created.BlockedCapabilities, 1);
        AddExtraEnemies(statusEffectType, 1);

        void Prepare(BaseStatusEffect effect)
        {
            effect.InitiatorId = initiatorPlayerId;
            effect.Target = Target;
            effect.Duration = duration;
        }
    }

    public override void Deactivate(IBaseStatusEffect effect)
    {
        // Only an effect that is still managed is subtracted, so that the counts aren't lowered
        // for one that is already on its way out.
        if (effect is BaseStatusEffect { Node.State: NodeState.Managed } managedEffect)
        {
            Count(managedEffect.BlockedCapabilities, -1);
            AddExtraEnemies(managedEffect.StatusEffectType, -1);
        }
        effect.DestroySelf();
    }

    public void ClearAllEffects()
    {
        if (IsAnyActive)
        {
            // Iterates over a copy, because deactivating an effect may change the dictionary.
            foreach (var effect in StatusEffects.Values.ToArray())
                Deactivate(effect);
        }
        Array.Clear(_influencedCapabilities);
        Target!.CurrentCapabilities |= Capabilities.EnabledActionExists;
    }

    public bool IsActive(StatusEffectType type) => StatusEffects.ContainsKey(type);

    public bool IsActiveOneOf(IReadOnlyList<StatusEffectType> types)
    {
        ArgumentNullException.ThrowIfNull(types);
        for (var i = 0; i < types.Count; i++)
        {
            if (IsActive(types[i]))
                return true;
        }
        return false;
    }

    public bool TryGetStatusEffect(StatusEffectType type, [NotNullWhen(true)] out IBaseStatusEffect? effect) =>
        StatusEffects.TryGetValue(type, out effect);

    /// <summary>
    /// A new type needs a case here. The exception for an unknown type comes before anything is
    /// stored or counted.
    /// </summary>
    private BaseStatusEffect CreateStatusEffect(StatusEffectType type, Action<BaseStatusEffect> prepare) => type switch
    {
        StatusEffectType.Bait => this.Create<BaitStatusEffect>(prepare),
        StatusEffectType.FlamethrowerBurning => this.Create<FlamethrowerBurningStatusEffect>(prepare),
        StatusEffectType.Boost => this.Create<BoostStatusEffect>(prepare),
        StatusEffectType.Freeze => this.Create<FreezeStatusEffect>(prepare),
        StatusEffectType.Ink => this.Create<InkStatusEffect>(prepare),
        StatusEffectType.Shield => this.Create<ShieldStatusEffect>(prepare),
        StatusEffectType.ShieldAfterTeleport => this.Create<ShieldAfterTeleportStatusEffect>(prepare),
        StatusEffectType.Stun => this.Create<StunStatusEffect>(prepare),
        StatusEffectType.Wall => this.Create<WallStatusEffect>(prepare),
        StatusEffectType.Mark => this.Create<MarkStatusEffect>(prepare),
        StatusEffectType.Sleep => this.Create<SleepStatusEffect>(prepare),
        StatusEffectType.NetTrap => this.Create<NetTrapStatusEffect>(prepare),
        StatusEffectType.Weaknesses => this.Create<WeaknessesStatusEffect>(prepare),
        StatusEffectType.Vigour => this.Create<VigourStatusEffect>(prepare),
        StatusEffectType.FlagOwner => this.Create<FlagOwnerStatusEffect>(prepare),
        _ => throw new ArgumentException($"Unknown status effect type {type}"),
    };

    // At the end of an effect, a capability stays blocked if another effect blocks it too.
    private void Count(Capabilities capabilities, int change)
    {
        // Collects the capabilities whose blocked state really changes. The change must be 1 or
        // -1.
        var changed = Capabilities.None;
        // Each pass handles the lowest set bit, and left & (left - 1) removes it: 0b0110 gives
        // index 1, then 0b0100 gives index 2. The index must fit into _influencedCapabilities.
        for (var left = (int)capabilities; left != 0; left &= left - 1)
        {
            var bit = BitOperations.TrailingZeroCount(left);
            var count = _influencedCapabilities[bit] += change;
            // Matches a count of 1 when blocking, which is the first effect, and 0 when
            // unblocking, which is the last. With two effects on one capability, the count goes 1,
            // 2, 1, 0, and only the first and the last step change the target.
            if (count == Math.Max(change, 0))
                changed |= (Capabilities)(1 << bit);
        }
        if (change > 0)
            Target!.CurrentCapabilities &= ~changed;
        else
            Target!.CurrentCapabilities |= changed;
    }

    /// <summary>
    /// The factor is 1 at the start of an effect and -1 at its end, so that the two calls cancel
    /// out. Without a target or settings for the type, nothing changes.
    /// </summary>
    private void AddExtraEnemies(StatusEffectType type, int factor)
    {
        if (AggrTarget is not { } target
            || BaseDataFacade.Instance.CommonSettings.Aggr?.StatusEffectsReaggrSettings.GetValueOrDefault(type) is not { } settings)
        {
            return;
        }
        target.ExtraMaxPassiveEnemies += factor * settings.ExtraPassiveEnemies;
        target.ExtraMaxAggressiveEnemies += factor * settings.ExtraAggressiveEnemies;
    }
}
