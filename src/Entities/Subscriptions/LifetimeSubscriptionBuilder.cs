namespace Game.Common.Entities;

/// <summary>Subscribes to one step in the life of entities.</summary>
public readonly struct LifetimeSubscriptionBuilder<TEntity>(TypeSubscriptionBuilder<TEntity> typeSubscriptionBuilder, LifetimeEventType eventType)
    where TEntity : class, IEntity
{
    private readonly SubscriptionBuilder<TEntity> _builder = new(typeSubscriptionBuilder, filters: StepFilter.Of(eventType));

    public void Run(Action<LifetimeEvent> action) =>
        _builder.Subscribe<LifetimeEvent>(action, static (action, raised) => ((Action<LifetimeEvent>)action)((LifetimeEvent)raised));

    /// <summary>Existing entities aren't reported, except a singleton to subscribers that wait for its creation.</summary>
    public void Do(Action<TEntity> action)
    {
        if (eventType == LifetimeEventType.Created
            && typeof(TEntity).IsDerivedFrom<ISingleton>()
            && _builder.ListenerContext.Domain.Get<TEntity>() is { } singleton)
        {
            action(singleton);
        }
        _builder.Subscribe<LifetimeEvent>(action, static (action, raised) => ((Action<TEntity>)action)((TEntity)raised.Sender!));
    }

    public override string ToString() => _builder.ToString();
}

/// <summary>Filters that only accept lifetime events of one type.</summary>
file static class StepFilter
{
    private static readonly Predicate<Event>[][] Filters =
    [
        .. Enum.GetValues<LifetimeEventType>().Select(static step => new Predicate<Event>[] { raised => ((LifetimeEvent)raised).EventType == step }),
    ];

    public static Predicate<Event>[] Of(LifetimeEventType step) => Filters[(int)step];
}
