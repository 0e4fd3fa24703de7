using Core.Logging;
using Game.Common.Entities.GameNodes;
using Microsoft.Extensions.Logging;

namespace Game.Common.Entities;

/// <summary>Creates, injects and destroys the entities of one match, and finds its services by type.</summary>
public sealed class Container(IEnumerable<Type>? syncLifetimeTypes = null)
{
    private readonly Dictionary<Type, Func<object?, object?>> _resolvers = [];
    private readonly Dictionary<Type, Func<Type, object>> _ctors = [];
    private readonly List<(Predicate<Type> Accepts, Func<Type, object> Constructor)> _ctorContracts = [];
    private readonly MultiDictionary<Type, InjectionInfo> _singletonInjectionQueue = new();
    private readonly HashSet<Type> _syncLifetimeTypes = [.. syncLifetimeTypes ?? []];

    /// <summary>Pooled objects that this match reuses.</summary>
    public Pool Pool { get; } = new();

    public IGameNodeFactory GameNodeFactory => field ??= GetSingleton<IGameNodeFactory>();

    /// <summary>The current frame. The match sets it before it updates the <see cref="LoopProvider"/>.</summary>
    public int CurrentFrameId { get; set; }

    private static ILogger Log => field ??= LogManager.GetLogger<Container>();

    public void AddCtor<T>(Func<Type, object> constructor) => AddCtor(typeof(T), constructor);

    /// <summary>Registers a constructor. For an abstract type or an interface, it creates all derived types.</summary>
    public void AddCtor(Type type, Func<Type, object> constructor)
    {
        if (type.IsAbstract)
            AddCtors(candidate => candidate.IsDerivedFrom(type), constructor);
        else
            _ctors[type] = constructor;
    }

    public void AddCtors(Predicate<Type> accepts, Func<Type, object> constructor) => _ctorContracts.Add((accepts, constructor));

    /// <summary>Registers a service. The getter receives the entity that is being injected, or null.</summary>
    public void AddResolver<T>(Func<object?, T> getter) => _resolvers[typeof(T)] = requester => getter(requester);

    public Func<Type, object> GetConstructor(Type type)
    {
        if (_ctors.TryGetValue(type, out var constructor))
            return constructor;
        foreach (var contract in _ctorContracts)
        {
            if (contract.Accepts(type))
                return contract.Constructor;
        }
        throw new InvalidOperationException($"Constructor for type:{type.GetReadableName()} not found");
    }

    public object? GetSingleton(Type type) => _resolvers.GetWithException(type)(null);

    public T GetSingleton<T>() => (T)GetSingleton(typeof(T))!;

    public T Create<T>(Action<T>? initializer = null) =>
        (T)CreateInternal(typeof(T), initializer is null ? null : created => initializer((T)created), null, null);

    public object Create(Type type, Action<object>? initializer = null, NetPlayer? netPlayer = null, int? id = null) =>
        CreateInternal(type, initializer, netPlayer, id);

    /// <summary>Adds an entity to the match. If the object isn't an entity, only its initializer and <c>OnStart</c> run.</summary>
    public T Activate<T>(T obj, int? id = null, NetPlayer? netPlayer = null, Action<T>? initializer = null)
        where T : notnull
    {
        if (obj is not IEntity entity)
        {
            initializer?.Invoke(obj);
            (obj as IManagedLifetime)?.OnStart();
            return obj;
        }

        var domain = GetSingleton<Domain>();
        domain.Activate(entity, id, netPlayer ?? domain.NetPlayerManager.CurrentNetPlayer);
        var node = entity.Node;
        var isSynced = NeedsContainerNetEvent(entity);
        if (isSynced)
            node.NetDispatch(ContainerEventType.Activate);
        Enter(entity, domain, () => initializer?.Invoke(obj));
        if (!node.IsNetEntity)
        {
            Start(entity);
            if (isSynced)
                node.NetDispatch(ContainerEventType.Create);
        }
        Listen(entity);

        if (entity is ISingleton && node.IsValid && _singletonInjectionQueue.TryGetValue(entity.GetType(), out var waiting))
        {
            foreach (var info in waiting.ToArray())
                info.PropertyJointInfo.SetValue(info.Entity, entity);
        }
        return obj;
    }

    /// <summary>
    /// Injects the null properties of an entity: from a resolver for their type, or else with a signal, a sub-entity or the match's singleton.
    /// A singleton that doesn't exist yet is injected as soon as it is created, but only into properties of exactly its type.
    /// </summary>
    public void Inject(object obj)
    {
        if (obj is not IEntity entity)
            return;
        foreach (var joint in entity.Node.Metatype.InjectableProperties)
        {
            if (IsEmpty(joint, entity) && Resolve(entity, joint) is { } value)
                joint.SetValue(entity, value);
        }
    }

    public void Destroy(object? obj)
    {
        if (obj is not IEntity entity)
        {
            (obj as IManagedLifetime)?.OnFinish();
            return;
        }
        var node = entity.Node;
        if (!node.IsValid || node.IsLeaving)
            return;
        node.IsLeaving = true;
        try
        {
            if (!node.IsNetEntity)
            {
                (entity as IManagedLifetime)?.OnFinish();
                (entity as IInjectableGameNode)?.OnFinish();
            }

            node.Dispatch(LifetimeEventType.OnDestroyed);
            var isSent = node.CanSendNetEvents && NeedsContainerNetEvent(entity);
            node.Domain.StopManaging(entity);
            _singletonInjectionQueue.RemoveAllValues(entity, static (entity, info) => info.Entity == entity);
            if (isSent)
                node.Record(ContainerEventType.Destroy);
        }
        finally
        {
            node.IsLeaving = false;
        }
    }

    /// <summary>Returns a released entity to the match.</summary>
    public void ActivatePoolable(IPoolableEntity entity)
    {
        if (!entity.IsNeedActivate)
            return;
        var domain = entity.Node.Domain;
        domain.ReActivate(entity, null, domain.NetPlayerManager.CurrentNetPlayer);
        Enter(entity, domain, null);
        if (!entity.Node.IsNetEntity)
            Start(entity);
        Listen(entity);
        entity.IsNeedActivate = false;
    }

    /// <summary>Removes an entity from the match until it is activated again.</summary>
    public void Release(IPoolableEntity entity)
    {
        var node = entity.Node;
        node.Dispatch(LifetimeEventType.OnDestroyed);
        node.Domain.PauseManaging(entity);
        if (node.CanSendNetEvents && NeedsContainerNetEvent(entity))
            node.Record(ContainerEventType.Destroy);
        entity.IsNeedActivate = true;
    }

    /// <summary>Returns a game node to its pool.</summary>
    public void Release(IGameNode gameNode) => GameNodeFactory.Release(gameNode);

    public bool IsDead(object? obj) => obj is IEntity { Node.State: NodeState.Destroyed };

    /// <summary>Whether the creation and destruction of the entity are replicated. Sub-entities are replicated with their owner instead.</summary>
    public bool NeedsContainerNetEvent(IEntity entity) =>
        _syncLifetimeTypes.Contains(entity.GetType()) && entity is not ISubEntity;

    internal void InjectSignals(IEntity entity)
    {
        foreach (var joint in entity.Node.Metatype.InjectableProperties)
        {
            if (joint.IsSignal && IsEmpty(joint, entity))
                joint.SetValue(entity, Resolve(entity, joint));
        }
    }

    internal T? FindSingleton<T>()
        where T : class => _resolvers.TryGetValue(typeof(T), out var resolver) ? resolver(null) as T : null;

    private static bool IsEmpty(PropertyJointInfo joint, IEntity entity)
    {
        try
        {
            return joint.GetValue(entity) is null;
        }
        catch (Exception)
        {
            // A property whose getter throws isn't one to inject.
            return false;
        }
    }

    private static void Start(IEntity entity)
    {
        entity.Node.Dispatch(LifetimeEventType.Created);
        // A subscriber may already have destroyed the new entity.
        if (entity.Node.IsValid)
            (entity as IManagedLifetime)?.OnStart();
        entity.Node.Dispatch(LifetimeEventType.OnStarted);
    }

    private static void Listen(IEntity entity)
    {
        if (entity is IListener listener && entity.Node is { IsValid: true, IsLifetimeEnabled: true })
            entity.Node.Dispatcher.AddListener(listener);
    }

    private void Enter(IEntity entity, Domain domain, Action? initializer)
    {
        entity.Node.Dispatch(LifetimeEventType.Activating);
        Inject(entity);
        domain.Manage(entity);
        entity.Node.Dispatch(LifetimeEventType.Initializing);
        initializer?.Invoke();
    }

    private object CreateInternal(Type type, Action<object>? initializer, NetPlayer? netPlayer, int? id)
    {
        var created = Activate(GetConstructor(type)(type), id, netPlayer, initializer);
        if (created is not IEntity)
            Log.Error($"Object is not entity {created}");
        return created;
    }

    private object? Resolve(IEntity entity, PropertyJointInfo joint)
    {
        var type = joint.PropertyType;
        if (_resolvers.TryGetValue(type, out var resolver))
            return resolver(entity);
        if (joint.IsSignal)
            return joint.CreateSignal(entity.Node);
        if (joint.IsSubEntity)
            return CreateSubEntity(entity, type, joint);
        if (!joint.IsSingleton)
            return null;
        if (entity.Node.Domain.GetSingleton(type) is { } singleton)
            return singleton;
        if (joint.IsLazySingleton)
            return CreateInternal(type, null, entity.Node.NetPlayer, LocalIdUnder(entity.Node, false));
        _singletonInjectionQueue.Add(type, new InjectionInfo(entity, joint));
        return null;
    }

    private object CreateSubEntity(IEntity owner, Type type, PropertyJointInfo joint)
    {
        var id = LocalIdUnder(owner.Node, joint.HasSyncAttr);
        var created = CreateInternal(
            type, created => ((IEntity)created).Node.SetOwnership(owner.Node, joint.OwnsContent), owner.Node.NetPlayer, id);
        var node = ((ISubEntity)created).Node;
        owner.Node.AddSubEntity(joint, node);
        return created;
    }

    // Entities that exist only on this side must not take ids that the other side assigns.
    private static int? LocalIdUnder(Node owner, bool isSynced) =>
        owner.IsNetEntity && (!isSynced || owner.Id < 0) ? owner.NetPlayer.NewLocalId() : null;

    private sealed record InjectionInfo(IEntity Entity, PropertyJointInfo PropertyJointInfo);
}
