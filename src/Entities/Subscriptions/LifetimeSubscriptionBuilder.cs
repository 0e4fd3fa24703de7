namespace Game.Common.Entities;

/// <summary>A chain on one step in the life of entities.</summary>
public readonly struct LifetimeSubscriptionBuilder<TEntity>(TypeSubscriptionBuilder<TEntity> typeSubscriptionBuilder, LifetimeEventType eventType)
    where TEntity : class, IEntity
{
    private readonly SubscriptionBuilder<TEntity> _builder = new(typeSubscriptionBuilder, filters: StepFilter.Of(eventType));

    public void Run(Action<LifetimeEvent> action) =>
        _builder.Subscribe<LifetimeEvent>(action, static (action, raised) => ((Action<LifetimeEvent>)action)((LifetimeEvent)raised));

    /// <summary>Entities that exist already are not told, except a singleton to those who wait for its creation.</summary>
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

/// <summary>Lets through the events of one step.</summary>
file static class StepFilter
{
    private static readonly Predicate<Event>[][] Filters =
    [
        .. Enum.GetValues<LifetimeEventType>().Select(static step => new Predicate<Event>[] { raised => ((LifetimeEvent)raised).EventType == step }),
    ];

    public static Predicate<Event>[] Of(LifetimeEventType step) => Filters[(int)step];
}
