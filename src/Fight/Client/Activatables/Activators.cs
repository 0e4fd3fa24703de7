/*
 * Mirrors on the client the conditions that lead an activatable object to its next state. Synced
 * fields say where an activator sits, either under a state of its owner or inside a compound
 * parent, and the generic base class turns that position into a typed configuration. The concrete
 * classes add the synced values of their kind, and none of them evaluates its condition here. The
 * owner's Config must be set before the lookup runs.
 */
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level.Activatable.Activator;
using Game.Common.Fight.Actors;

namespace Game.Client.Fight.Actors.Activatables.Activator;

/// <summary>The client's replica of a condition for the next state of an activatable object.</summary>
public abstract partial class ActivatorBase : Entity, IActor
{
    public abstract ActivatorType Type { get; }

    /// <summary>The index of the activator's state in the object's configuration.</summary>
    [Sync] public partial int Index { get; set; }

    [Sync] public partial ActivatableObject? Owner { get; set; }

    /// <summary>The compound activator that contains this one, if any.</summary>
    [Sync] public partial ActivatorCompound? Parent { get; set; }

    /// <summary>
    /// FindConfig reads this only when Parent is set, and Index only when it isn't.
    /// </summary>
    [Sync] public partial int ChildIndex { get; set; }

    public abstract string? ActivatorKey { get; }

    bool IActor.IsDead => Owner!.IsDead;

    bool IActor.Enabled => Owner!.Enabled;

    Vector2 IActor.Position => Owner!.Position;
}

public abstract class ActivatorBase<TConfig> : ActivatorBase, IManagedLifetime
    where TConfig : ActivatorConfigBase
{
    /// <summary>The activator's configuration, looked up on first use: a child may start before its parent does.</summary>
    public TConfig Config => field ??= FindConfig();

    public override string? ActivatorKey => Config.ActivatorKey;

    /// <summary>
    /// Forces the lookup, so that a missing or wrongly typed configuration throws at start and not
    /// at a later read.
    /// </summary>
    public void OnStart() => _ = Config;

    public void OnFinish()
    {
    }

    private TConfig FindConfig()
    {
        // Reading the parent's Config runs the parent's own lookup if needed, so nested compounds
        // resolve from the outside in. ChildIndex 1 under a top-level parent with Index 2 gives
        // Configs[1] of the activator in States[2].
        var candidate = Parent is { } parent ? parent.Config.Configs[ChildIndex] : Owner!.Config!.States[Index].Activator;
        return candidate as TConfig ?? throw new InvalidOperationException(
            $"Config should be of type: {typeof(TConfig).FullName}, but it's {candidate?.GetType().FullName ?? "null"}");
    }
}

[ClientSyncedEntity(EntityTypeCode.ActivatableObjectActivatorHealth)]
public sealed partial class ActivatorHealth : ActivatorBase<ActivatorConfigHealth>, IUniversalImpactApi
{
    [Sync] public partial int Health { get; set; }

    public override ActivatorType Type => ActivatorType.Health;

    ActorType IUniversalImpactApi.ActorType => ActorType.Activatable;

    Vector2 IUniversalImpactApi.Position => Owner!.Position;

    float IUniversalImpactApi.Radius => Config.Radius;

    /// <summary>
    /// Depends on the owner alone; Health isn't consulted.
    /// </summary>
    bool IUniversalImpactApi.CanReceiveDamage => !Owner!.IsDead;

    void IUniversalImpactApi.Impact(IImpactData data) => throw new NotImplementedException("Should never be called.");
}

[ClientSyncedEntity(EntityTypeCode.ActivatableObjectActivatorTime)]
public sealed partial class ActivatorTime : ActivatorBase<ActivatorConfigTime>
{
    [Sync] public partial FightTickTimer Timer { get; set; }

    public override ActivatorType Type => ActivatorType.Time;
}

[ClientSyncedEntity(EntityTypeCode.ActivatableObjectActivatorCompound)]
public sealed partial class ActivatorCompound : ActivatorBase<ActivatorConfigCompound>
{
    /// <summary>
    /// Children find their Config through Parent and ChildIndex, so they don't need this list to be
    /// filled.
    /// </summary>
    [Sync] public partial List<ActivatorBase>? Activators { get; set; }

    public override ActivatorType Type => ActivatorType.Compound;
}

[ClientSyncedEntity(EntityTypeCode.ActivatableObjectActivatorPlayerInZone)]
public sealed partial class ActivatorPlayerInZone : ActivatorBase<ActivatorConfigPlayerInZone>
{
    [Sync] public partial FightTickTimer Timer { get; set; }

    public override ActivatorType Type => ActivatorType.PlayerInZone;
}

[ClientSyncedEntity(EntityTypeCode.ActivatableObjectActivatorPlayerTouch)]
public sealed partial class ActivatorPlayerTouch : ActivatorBase<ActivatorConfigPlayerTouch>
{
    public override ActivatorType Type => ActivatorType.PlayerTouch;
}
