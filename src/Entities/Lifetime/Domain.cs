/*
 * Keeps the entities of a match findable by type in one shared set, while lookup by id goes
 * through the dictionary of each net player. The container first calls Activate, or ReActivate for
 * a pooled entity, which ties the node to a net player and an id. Manage then adds the entity to
 * the set, so an entity can be found by id before it can be found by type. StopManaging and
 * PauseManaging both undo this through ReleaseNode and differ in the state they leave: Destroyed
 * is final, Idling lets Manage accept the entity again.
 */
using System.Text;

namespace Game.Common.Entities;

/// <summary>The entities of one match, by type and by id.</summary>
public sealed class Domain(Container container, Dispatcher dispatcher, NetPlayerManager netPlayerManager)
{
    private readonly TypeHashSet<IEntity> _entities = new();

    public NetPlayerManager NetPlayerManager { get; } = netPlayerManager;

    public long RndSeed { get; init; } = Random.Shared.Next();

    public void Activate(IEntity entity, int? id, NetPlayer? netPlayer)
    {
        if (netPlayer is null || entity.Node is not null)
            throw new ArgumentException(null);
        // Without an id, the next one after the player's counter is taken: with EntityUK at 7, the
        // node gets 8 and the counter moves to 8. A negative local id such as -3 leaves the
        // counter alone.
        var nodeId = id ?? netPlayer.EntityUK + 1;
        if (nodeId >= 0)
            netPlayer.EntityUK = nodeId;
        if (netPlayer.Entities.TryGetValue(nodeId, out var existing))
            throw new InvalidOperationException($"Entity with id:{nodeId} and netplayer:{netPlayer} already exist:{existing}");
        // The node's constructor also registers the entity in the net player's dictionary.
        entity.Node = new Node(entity, this, netPlayer, nodeId, container, dispatcher);
    }

    /// <summary>
    /// A null id keeps the id that the node had before.
    /// </summary>
    public void ReActivate(IEntity entity, int? id, NetPlayer? netPlayer)
    {
        if (netPlayer is null || entity.Node is null)
            throw new ArgumentException(null);
        entity.Node.ReattachNetPlayer(netPlayer, id);
    }

    public void Manage(IEntity entity)
    {
        if (entity.Node is not { State: NodeState.Idling } node)
            throw new ArgumentException(null);
        // Runs before the entity joins the set, so the lookup can only find an older singleton. If
        // the replacement is refused, the new entity stays Idling and unlisted.
        if (entity is ISingleton && GetSingleton(entity.GetType()) is { } existing)
            Replace(existing, entity);
        _entities.Add(entity);
        node.State = NodeState.Managed;
    }

    public void StopManaging(IEntity entity)
    {
        // The state changes last because a destroyed node no longer dispatches events.
        ReleaseNode(entity, true);
        entity.Node.State = NodeState.Destroyed;
    }

    public void PauseManaging(IEntity entity)
    {
        ReleaseNode(entity, false);
        entity.Node.State = NodeState.Idling;
    }

    public void ReleaseNode(IEntity entity, bool removeSubEntities)
    {
        var node = entity.Node;
        var listeners = container.Pool.GetList(node.DestroyListeners);
        // Loops over a pooled list because each pass removes a listener from the node.
        foreach (var linked in listeners)
        {
            (linked.Entity as IDestroyListener)?.EntityDestroyed(entity);
            node.RemoveDestroyListener(linked);
        }
        container.Pool.Return(listeners);
        if (entity is IListener listener)
            dispatcher.RemoveListener(listener);
        dispatcher.ReleaseTarget(entity);
        if (removeSubEntities)
            node.Cleare();
        else
            node.ClearAffectedOnly();
        _entities.Remove(entity);
    }

    /// <summary>Returns the entities of a type, oldest first. The list is live: copy it before a loop that changes the match.</summary>
    public List<T> All<T>() => _entities.Get<T>();

    public IEnumerable<IEntity> All(Type type) => _entities.Get(type);

    /// <summary>Returns a copy of the list of entities of a type.</summary>
    public List<T> ByInterface<T>() => [.. All<T>()];

    public T? Get<T>()
        where T : class => All<T>() is [var first, ..] ? first : null;

    public IEntity? GetSingleton(Type type) => _entities.First(type);

    public bool TryGetById(int id, NetPlayer netPlayer, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out IEntity? entity) =>
        netPlayer.Entities.TryGetValue(id, out entity);

    public IEntity GetById(int id, NetPlayer netPlayer) =>
        TryGetById(id, netPlayer, out var entity)
            ? entity
            : throw new InvalidOperationException($"Can't find entity with id:{id} netp: {netPlayer}");

    /// <summary>Formats the reference graph, starting with the entities that no other one references.</summary>
    public string StateToString()
    {
        var text = new StringBuilder();
        var written = new HashSet<Node>();
        foreach (var entity in _entities.Get(typeof(IEntity)))
        {
            // Entities that only reference each other in a cycle have no root here, so they are
            // missing from the text.
            if (entity.Node.AffectedCompounds.Length == 0)
                Write(entity.Node, 0);
        }
        return text.ToString();

        void Write(Node node, int depth)
        {
            // A node met again is written with ^ and not expanded, which also ends the recursion
            // on cycles.
            var isNew = written.Add(node);
            text.Append('\t', depth).Append(isNew ? "" : "^").Append(node).Append('\n');
            if (!isNew)
                return;
            foreach (var source in node.Sources)
                Write(source.Node, depth + 1);
        }
    }

    // A client's own singleton is replaced when the server's one arrives.
    private static void Replace(IEntity existing, IEntity entity)
    {
        if (!existing.Node.NetPlayer.IsPlayer || !entity.Node.NetPlayer.IsServer)
            throw new InvalidOperationException(
                $"Can't activate singleton {entity}. Singleton with such type already exist {existing}");
        // Holders are redirected before the old singleton is destroyed. The array is needed
        // because setting a property can change the collection.
        foreach (var (joint, holder) in existing.Node.AffectedCompounds.ToArray())
            joint.SetValue(holder.Entity, entity);
        existing.DestroySelf();
    }
}
