namespace Game.Common.Entities.GameNodes;

/// <summary>A short-lived object of a match that is pooled.</summary>
public interface IGameNode
{
    /// <summary>Initializes a new or reused node. Replicas get no descriptor, since the other side sends their values.</summary>
    void Initialize(IGameNodeDescriptor? descriptor);

    void OnReturningToPool();

    void OnReturningToGame();
}

/// <summary>A game node that is an entity of the match.</summary>
public interface IZaridoroGameNode : IGameNode, IEntity;

/// <summary>A game node whose properties are injected when it is created.</summary>
public interface IInjectableGameNode : IZaridoroGameNode
{
    /// <summary>Called once, after the first activation.</summary>
    void OnStart();

    /// <summary>Called when the node is destroyed. Nodes that are in the pool when the match ends don't get this call.</summary>
    void OnFinish();
}

/// <summary>The initial values of a game node.</summary>
public interface IGameNodeDescriptor;

/// <summary>Makes the factory create a replica of another net player's game node.</summary>
public sealed class CommonZaridoroGameNodeDescriptor : IGameNodeDescriptor
{
    public int EntityId { get; set; }

    public required NetPlayer NetPlayer { get; set; }
}

public abstract class BaseZaridoroGameNode : Entity, IZaridoroGameNode
{
    public virtual void Initialize(IGameNodeDescriptor? descriptor)
    {
    }

    public virtual void OnReturningToPool()
    {
    }

    public virtual void OnReturningToGame()
    {
    }
}
