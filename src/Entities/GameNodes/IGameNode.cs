namespace Game.Common.Entities.GameNodes;

/// <summary>A short-lived object of a match that is used again instead of being made anew.</summary>
public interface IGameNode
{
    /// <summary>Begins a new life. A replica gets no descriptor: its values arrive from the other side.</summary>
    void Initialize(IGameNodeDescriptor? descriptor);

    void OnReturningToPool();

    void OnReturningToGame();
}

/// <summary>A game node that is an entity of the match.</summary>
public interface IZaridoroGameNode : IGameNode, IEntity;

/// <summary>A game node whose properties the container fills when it is made.</summary>
public interface IInjectableGameNode : IZaridoroGameNode
{
    /// <summary>Once, after the first activation.</summary>
    void OnStart();

    /// <summary>Once, when the node is destroyed for good.</summary>
    void OnFinish();
}

/// <summary>What a game node begins its life with.</summary>
public interface IGameNodeDescriptor;

/// <summary>Tells the factory to build the replica of a game node of another net player.</summary>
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
