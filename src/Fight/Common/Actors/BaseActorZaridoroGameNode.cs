namespace Game.Common.Fight.Actors;

/// <summary>An actor that is used again instead of being made anew.</summary>
public abstract class BaseActorZaridoroGameNode : Actor, IZaridoroGameNode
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
