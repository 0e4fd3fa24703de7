namespace Game.Common.Entities;

/// <summary>
/// What a match knows about one entity: its id and state, the references from and to other entities, and the rules that are computed from
/// it.
/// </summary>
public sealed partial class Node
{
    private readonly NetPlayerManager _netPlayers;

    public Node(IEntity entity, Domain domain, NetPlayer netPlayer, int id, Container container, Dispatcher dispatcher)
    {
        if (entity.Node is not null)
            throw new ArgumentException("Entity already has node");
        Entity = entity;
        Metatype = Metatype.Of(entity);
        Domain = domain;
        _netPlayers = domain.NetPlayerManager;
        Container = container;
        Dispatcher = dispatcher;
        NetPlayer = netPlayer;
        Id = id;
        _slots = Metatype.Slots;
        dispatcher.NoticeRules();
        netPlayer.Entities.Add(id, entity);
    }

    public IEntity Entity { get; }

    public Metatype Metatype { get; }

    public Domain Domain { get; }

    public Container Container { get; }

    public Dispatcher Dispatcher { get; }

    public NetPlayer NetPlayer { get; private set; }

    /// <summary>The entity's id, unique within its net player.</summary>
    public int Id { get; private set; }

    /// <summary>The name of the property for which a sub-entity was created.</summary>
    public string? Name { get; set; }

    public NodeState State { get; internal set; }

    /// <summary>Whether changes are stored without being reported.</summary>
    public bool SourceChangedDisabled { get; set; }

    public int ChangeVersionId { get; set; }

    public int StateVersionId { get; set; }

    public bool IsValid => State != NodeState.Destroyed;

    /// <summary>Whether this side of the match is the server.</summary>
    public bool IsServer => _netPlayers.CurrentNetPlayer is { NetPlayerId: NetPlayerManager.ServerNetPlayerId };

    /// <summary>Whether the entity belongs to another participant than the current one.</summary>
    public bool IsNetEntity => NetPlayer != _netPlayers.CurrentNetPlayer;

    /// <summary>Whether the entity receives events on this side. Replicas don't, unless their class exists only on clients.</summary>
    public bool IsLifetimeEnabled => !IsNetEntity || Metatype.IsClientSplitEntity;

    public bool CanSendEvents => IsValid && !Dispatcher.SilentMode;

    /// <summary>Whether changes are sent to the other side. A client only sends those of its own controllers.</summary>
    public bool CanSendNetEvents =>
        IsValid
        && !Dispatcher.SilentMode
        && (IsServer
            || (Entity is INetController controller && controller.OwnerId == _netPlayers.CurrentNetPlayer?.NetPlayerId))
        && (Entity is not ISubEntity || IsSubEntityInsideSyncedProp);

    public bool IsSubEntityInsideSyncedProp
    {
        get
        {
            if (Owner is null)
                return false;
            foreach (var subEntity in Owner.SubEntities)
            {
                if (subEntity.Node == this)
                    return subEntity.InProperty.HasSyncAttr;
            }
            return false;
        }
    }

    internal bool IsLeaving { get; set; }

    public bool IsSyncDisabledForProperty(PropertyJointInfo joint) =>
        joint.ShouldSyncToServerOnly && Entity is INetController && IsServer;

    public void Dispatch(Event raised)
    {
        if (CanSendEvents)
            Dispatcher.Dispatch(raised);
    }

    /// <summary>Raises a lifetime event on this side.</summary>
    public void Dispatch(LifetimeEventType step)
    {
        if (CanSendEvents)
            Dispatcher.Dispatch(Entity, step);
    }

    public void NetDispatch(NetEvent netEvent)
    {
        if (CanSendNetEvents)
            Dispatcher.NetDispatch(netEvent);
    }

    /// <summary>Sends a lifetime event to the other side.</summary>
    public void NetDispatch(ContainerEventType step)
    {
        if (CanSendNetEvents)
            Record(step);
    }

    public void IncrementChangeVersion() => ChangeVersionId = Next(ChangeVersionId);

    public void StateVersionIncrement() => StateVersionId = Next(StateVersionId);

    public override int GetHashCode() => Id;

    public override string ToString()
    {
        var name = Name is null ? "" : $" \"{Name}\"";
        var owner = Owner is null ? "" : $" of {Owner}";
        return $"{Metatype.ReadableName} id:{Id}{name}{owner}";
    }

    /// <summary>Sends a lifetime event without checking whether this side may send, for entities that have already left the match.</summary>
    internal void Record(ContainerEventType step) =>
        Dispatcher.NetDispatch(ContainerNetEvent.Take(Container.Pool, step, Id, Entity.GetType()));

    /// <summary>Reactivates an entity from the pool, possibly with another net player and id than before.</summary>
    internal void ReattachNetPlayer(NetPlayer netPlayer, int? id)
    {
        NetPlayer = netPlayer;
        Id = id ?? Id;
        netPlayer.Entities.Add(Id, Entity);
    }

    private static int Next(int version) => version == int.MaxValue ? 1 : version + 1;
}
