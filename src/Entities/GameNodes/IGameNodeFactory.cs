namespace Game.Common.Entities.GameNodes;

/// <summary>Builds game nodes, from their pool where it can, and takes them back.</summary>
public interface IGameNodeFactory
{
    /// <summary>For nodes that implement <see cref="IInjectableGameNode"/>.</summary>
    IGameNode? CreateWithInject(Type type, IGameNodeDescriptor? descriptor);

    T? CreateWithInject<T>(IGameNodeDescriptor? descriptor)
        where T : class, IGameNode;

    T? Create<T>(IGameNodeDescriptor? descriptor)
        where T : class, IGameNode;

    IGameNode? Create(Type type, IGameNodeDescriptor? descriptor);

    void Release(IGameNode? gameNode);
}

/// <summary>The parked game nodes of one match, by type.</summary>
public interface IGameNodeMemoryAllocationPool
{
    bool IsAnyInPool<T>()
        where T : IGameNode => IsAnyInPool(typeof(T));

    bool IsAnyInPool(Type type);

    T? GetFromPool<T>()
        where T : class, IGameNode => (T?)GetFromPool(typeof(T));

    /// <summary>The node that has waited longest.</summary>
    IGameNode? GetFromPool(Type type);

    /// <summary>The first waiting node that the condition accepts.</summary>
    IGameNode? GetFromPool(Type type, Predicate<IGameNode> condition);

    void ReturnToPool(IGameNode gameNode);

    /// <summary>Gives all memory back at the end of the match.</summary>
    void Shrink();
}
