namespace Game.Common.Entities.GameNodes;

/// <summary>Creates game nodes, from the pool if possible, and returns them to it.</summary>
public interface IGameNodeFactory
{
    /// <summary>Creates a node that implements <see cref="IInjectableGameNode"/>.</summary>
    IGameNode? CreateWithInject(Type type, IGameNodeDescriptor? descriptor);

    T? CreateWithInject<T>(IGameNodeDescriptor? descriptor)
        where T : class, IGameNode;

    T? Create<T>(IGameNodeDescriptor? descriptor)
        where T : class, IGameNode;

    IGameNode? Create(Type type, IGameNodeDescriptor? descriptor);

    void Release(IGameNode? gameNode);
}

/// <summary>The pool of game nodes in one match, by type.</summary>
public interface IGameNodeMemoryAllocationPool
{
    bool IsAnyInPool<T>()
        where T : IGameNode => IsAnyInPool(typeof(T));

    bool IsAnyInPool(Type type);

    T? GetFromPool<T>()
        where T : class, IGameNode => (T?)GetFromPool(typeof(T));

    /// <summary>Takes the node that has been in the pool longest, or returns null.</summary>
    IGameNode? GetFromPool(Type type);

    /// <summary>Takes the first node that meets the condition, or returns null.</summary>
    IGameNode? GetFromPool(Type type, Predicate<IGameNode> condition);

    void ReturnToPool(IGameNode gameNode);

    /// <summary>Empties the pool at the end of the match, and disposes its nodes.</summary>
    void Shrink();
}
