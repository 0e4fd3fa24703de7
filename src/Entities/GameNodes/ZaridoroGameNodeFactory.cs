/*
 * Takes game nodes through building, release and reuse. The create methods all end in Build, which
 * takes a node from the pool or constructs it, activates it in the domain and lets Activate
 * inject, manage and initialize it in a fixed order, with events in between. Release goes the
 * other way and hands the node to the pool last. A CommonZaridoroGameNodeDescriptor makes Build
 * treat the node as a replica, which changes its id, its net player and what is sent.
 */
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Game.Common.Entities.GameNodes;

/// <summary>Creates and releases the game nodes of one match, and reports both to the other side, whose own factory creates the replicas.</summary>
public sealed class ZaridoroGameNodeFactory(IGameNodeMemoryAllocationPool allocationPool, Domain domain, Container container)
    : IGameNodeFactory
{
    private readonly PristineValues _pristineValues = new(container);
    /// <summary>
    /// Hands the wanted id to the cached predicate without a closure per call, so Build must set it
    /// before each search by id.
    /// </summary>
    private int _requestedId;

    private static ILogger Log => field ??= LogManager.GetLogger<ZaridoroGameNodeFactory>();

    private Predicate<IGameNode> HasRequestedId => field ??= gameNode => ((IZaridoroGameNode)gameNode).Node.Id == _requestedId;

    public IGameNode? CreateWithInject(Type type, IGameNodeDescriptor? descriptor) => Build(type, descriptor, true);

    public T? CreateWithInject<T>(IGameNodeDescriptor? descriptor)
        where T : class, IGameNode => (T?)Build(typeof(T), descriptor, true);

    public T? Create<T>(IGameNodeDescriptor? descriptor)
        where T : class, IGameNode => (T?)Build(typeof(T), descriptor, false);

    public IGameNode? Create(Type type, IGameNodeDescriptor? descriptor) => Build(type, descriptor, false);

    public void Release(IGameNode? gameNode)
    {
        if (gameNode is not IZaridoroGameNode entity)
        {
            Log.Error($"Can not manage GameNode of type {gameNode?.GetType()} cause it's not inheritor of {typeof(IZaridoroGameNode)}");
            return;
        }

        var node = entity.Node;
        // A second release would put the node into the pool twice, and two owners would share it.
        if (node.State != NodeState.Managed || node.IsLeaving)
        {
            Log.Error("Can not release already released GameNode");
            return;
        }

        // Set before the callbacks, so a nested Release from one of them stops at the check above.
        // If a callback throws, the flag is reset but the node doesn't reach the pool.
        node.IsLeaving = true;
        try
        {
            entity.OnReturningToPool();
            node.Dispatch(LifetimeEventType.OnDestroyed);
            domain.PauseManaging(entity);
        }
        finally
        {
            node.IsLeaving = false;
        }

        if (container.NeedsContainerNetEvent(entity))
            node.Record(ContainerEventType.DestroyPoolable);
        allocationPool.ReturnToPool(entity);
    }

    private IZaridoroGameNode? Build(Type type, IGameNodeDescriptor? descriptor, bool requiredInject)
    {
        if (!type.IsDerivedFrom<IZaridoroGameNode>())
        {
            Log.Error(
                $"Can not create GameNode of type {type} cause {typeof(ZaridoroGameNodeFactory)} "
                + $"can create GameNode if it inheritor of {typeof(IZaridoroGameNode)}");
            return null;
        }

        // A mismatch is only logged: the node is still built, and Activate chooses the injection
        // by the node's type, not by this flag.
        if (requiredInject != type.IsDerivedFrom<IInjectableGameNode>())
            Log.Error($"Incorrect inject game node settings for derived type {type} and required inject {requiredInject}");

        var replica = descriptor as CommonZaridoroGameNodeDescriptor;
        // The ids of sub-entities derive from their owner's. So a replica reuses only the pooled node that had its id, or gets a new one.
        _requestedId = replica?.EntityId ?? 0;
        // For a replica with EntityId 42, only a pooled node whose id is 42 matches; otherwise a
        // new one is constructed and activated with 42.
        var pooled = replica is null ? allocationPool.GetFromPool(type) : allocationPool.GetFromPool(type, HasRequestedId);
        var gameNode = (IZaridoroGameNode)(pooled ?? container.GetConstructor(type)(type));
        var netPlayer = replica is null ? domain.NetPlayerManager.CurrentNetPlayer : replica.NetPlayer;
        if (pooled is null)
        {
            domain.Activate(gameNode, replica?.EntityId, netPlayer);
        }
        else
        {
            domain.ReActivate(gameNode, replica?.EntityId, netPlayer);
            // Must precede Activate, or it would overwrite the values that Initialize sets.
            _pristineValues.Restore(gameNode);
        }

        Activate(gameNode, replica is null ? descriptor : null, pooled is null, replica is null);
        if (IsInGame(gameNode))
            gameNode.OnReturningToGame();
        return gameNode;
    }

    // A subscriber may already have released the new node.
    private static bool IsInGame(IZaridoroGameNode gameNode) => gameNode.Node.State == NodeState.Managed;

    private void Activate(IZaridoroGameNode gameNode, IGameNodeDescriptor? descriptor, bool isNew, bool isOwn)
    {
        var node = gameNode.Node;
        var isSent = isOwn && container.NeedsContainerNetEvent(gameNode);
        if (isSent)
            node.NetDispatch(ContainerEventType.ActivatePoolable);
        node.Dispatch(LifetimeEventType.Activating);
        // A reused node keeps what was injected at its first activation.
        if (isNew)
        {
            if (gameNode is IInjectableGameNode)
                container.Inject(gameNode);
            else
                container.InjectSignals(gameNode);
        }

        domain.Manage(gameNode);
        node.Dispatch(LifetimeEventType.Initializing);
        gameNode.Initialize(descriptor);
        if (!node.IsNetEntity)
        {
            node.Dispatch(LifetimeEventType.Created);
            if (isNew)
                (gameNode as IInjectableGameNode)?.OnStart();
            // If a subscriber to Created has released the node, Release has already handled its
            // destruction event, and a Create sent now would come after it.
            if (isSent && IsInGame(gameNode))
                node.NetDispatch(ContainerEventType.Create);
        }

        // Comes last, so a node released during its own activation isn't registered while it lies
        // in the pool.
        if (gameNode is IListener listener && node.IsLifetimeEnabled && IsInGame(gameNode))
            node.Dispatcher.AddListener(listener);
    }
}
