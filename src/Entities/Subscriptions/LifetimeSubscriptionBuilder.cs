namespace Game.Common.Entities;

/// <summary>A chain on one step in the life of entities.</summary>
public sealed class LifetimeSubscriptionBuilder<TEntity>(
    TypeSubscriptionBuilder<TEntity> typeSubscriptionBuilder, LifetimeEventType eventType)
    : SubscriptionBuilder<TEntity>(typeSubscriptionBuilder)
    where TEntity : class, IEntity
{
    public void Run(Action<LifetimeEvent> action) =>
        AddSubscription<LifetimeEvent>(
            raised => action((LifetimeEvent)raised), action, raised => ((LifetimeEvent)raised).EventType == eventType);

    /// <summary>Entities that exist already are not told, except a singleton to those who wait for its creation.</summary>
    public void Do(Action<TEntity> action)
    {
        if (eventType == LifetimeEventType.Created
            && typeof(TEntity).IsDerivedFrom<ISingleton>()
            && ListenerContext.Domain.Get<TEntity>() is { } singleton)
        {
            action(singleton);
        }
        AddSubscription<LifetimeEvent>(
            raised => action((TEntity)raised.Sender!), action, raised => ((LifetimeEvent)raised).EventType == eventType);
    }
}
