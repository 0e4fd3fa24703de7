namespace Game.Common.Entities;

/// <summary>The data of a subscription that is being built.</summary>
/// <param name="typeSubscriptionBuilder">The entities to watch.</param>
/// <param name="ruleName">The rule, in subscriptions to a value or signal.</param>
/// <param name="filters">All of them must accept an event. They are called in order until one rejects it.</param>
public readonly struct SubscriptionBuilder<TEntity>(
    TypeSubscriptionBuilder<TEntity> typeSubscriptionBuilder, string? ruleName = null, Predicate<Event>[]? filters = null)
    where TEntity : class, IEntity
{
    public TypeSubscriptionBuilder<TEntity> TypeSubscriptionBuilder { get; } = typeSubscriptionBuilder;

    public ListenerContext ListenerContext => TypeSubscriptionBuilder.ListenerContext;

    public TEntity? TargetEntity => TypeSubscriptionBuilder.TargetEntity;

    public string? RuleName { get; } = ruleName;

    public IReadOnlyList<Predicate<Event>> Filters => filters ?? [];

    public override string ToString() => $"({TypeNameFormatter.GetTypeShortName(typeof(TEntity))})";

    /// <param name="action">The listener's callback.</param>
    /// <param name="call">Calls the callback with an event. Must be static, so that all subscriptions share it.</param>
    internal void Subscribe<TEvent>(Delegate action, Action<Delegate, Event> call)
        where TEvent : Event =>
        ListenerContext.Dispatcher.AddSubscription(
            new Subscription(ListenerContext, typeof(TEntity), RuleName, typeof(TEvent), action, call, TargetEntity, filters));
}
