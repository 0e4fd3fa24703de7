namespace Game.Common.Entities;

/// <summary>
/// The record of one entity in its match: identity, state, the entities it holds and those that hold it, and the rules that
/// are computed over it.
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

    /// <summary>Unique among the entities of its net player.</summary>
    public int Id { get; private set; }

    /// <summary>The property that a sub-entity was made for.</summary>
    public string? Name { get; set; }

    public NodeState State { get; internal set; }

    /// <summary>While set, changes are stored and not reported.</summary>
    public bool SourceChangedDisabled { get; set; }

    public int ChangeVersionId { get; set; }

    public int StateVersionId { get; set; }

    public bool IsValid => State != NodeState.Destroyed;

    /// <summary>Whether this process runs the authoritative side.</summary>
    public bool IsServer => _netPlayers.CurrentNetPlayer is { NetPlayerId: NetPlayerManager.ServerNetPlayerId };

    /// <summary>Whether it belongs to another participant than the one this core runs for.</summary>
    public bool IsNetEntity => NetPlayer != _netPlayers.CurrentNetPlayer;

    /// <summary>Whether its entity reacts to events here. Replicas do not, unless their class exists on the client only.</summary>
    public bool IsLifetimeEnabled => !IsNetEntity || Metatype.IsClientSplitEntity;

    public bool CanSendEvents => IsValid && !Dispatcher.SilentMode;

    /// <summary>Whether changes here go to the other side. A client sends only what it controls.</summary>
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

    /// <summary>Tells this side of a step in the entity's life.</summary>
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

    /// <summary>Tells the other side of a step in the entity's life.</summary>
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

    /// <summary>The same without asking who may send: for an entity that has left already.</summary>
    internal void Record(ContainerEventType step) =>
        Dispatcher.NetDispatch(ContainerNetEvent.Take(Container.Pool, step, Id, Entity.GetType()));

    /// <summary>Back from the pool, for a net player and under an id that may be others than before.</summary>
    internal void ReattachNetPlayer(NetPlayer netPlayer, int? id)
    {
        NetPlayer = netPlayer;
        Id = id ?? Id;
        netPlayer.Entities.Add(Id, Entity);
    }

    private static int Next(int version) => version == int.MaxValue ? 1 : version + 1;
}
