/*
 * Gives pooled actors empty lifecycle hooks, so that a subclass overrides just the ones it needs.
 */
namespace Game.Common.Fight.Actors;

/// <summary>An actor that is pooled.</summary>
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
