using Game.Client.Fight.Actors.Activatables.Activator;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Definitions.Models.Level.Activatable.Logic;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PhysicSystem;

namespace Game.Client.Fight.Actors.Activatables;

/// <summary>A scripted object in the arena. The server switches it from state to state.</summary>
[ClientSyncedEntity(EntityTypeCode.ActivatableObject)]
public sealed partial class ActivatableObject : Actor, IActivatableObject, IListener, IIdentityActor, IClientManagedLifetime
{
    private IPhysicBody? _collider;

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    /// <summary>The index of the object's configuration in the location's list.</summary>
    [Sync] public partial int ConfigId { get; set; }

    /// <summary>The index of the current state, or -1 before the first and after the last one.</summary>
    [Sync] public partial int StateIndex { get; set; } = -1;

    [Sync] public partial ActivatorBase? CurrentActivator { get; set; }

    public IPhysicWorldAdapter PhysicWorldAdapter { get; set; } = null!;

    public ActivatableObjectConfig? Config { get; private set; }

    public ActorType IdentityType => ActorType.Activatable;

    public IEnumerable<IdentityTag>? IdentityTags => Config?.Tags;

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(activatable => activatable.ConfigId).BindToValue(configId =>
        {
            if (configId >= 0 && MatchStaticParameters.GetInteractiveObjectSettings().ActivatableObjects is { } configs)
                Config = configs[configId];
        });
        // Without its own collider, the client would let the player walk through closed doors, and the server would then pull them back.
        context.For(this).On(activatable => activatable.StateIndex).BindToValue(_ => UpdateCollider());
    }

    public void OnStartClient() => UpdateCollider();

    public void OnFinishClient()
    {
        _collider?.Dispose();
        _collider = null;
    }

    private void UpdateCollider()
    {
        OnFinishClient();
        if (Config?.States.ElementAtOrDefault(StateIndex)?.Logic is not LogicConfigCollider config)
            return;
        _collider = PhysicWorldAdapter.CreateRectanglePhysicBody(
            this, config.Size, Position + config.CenterPosition, config.Rotation, LogicalBodyTypes.ObstacleOnlyForBodies);
    }
}
