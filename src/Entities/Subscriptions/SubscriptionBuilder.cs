namespace Game.Common.Entities;

/// <summary>What every link holds that can end a chain.</summary>
/// <param name="typeSubscriptionBuilder">The first link.</param>
/// <param name="ruleName">Of a chain on a value.</param>
/// <param name="filters">All must accept an event; they are asked in order up to the first refusal.</param>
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

    /// <param name="action">What the listener wants to have called.</param>
    /// <param name="call">Calls it for an event. It has to be static, so that all subscriptions share it.</param>
    internal void Subscribe<TEvent>(Delegate action, Action<Delegate, Event> call)
        where TEvent : Event =>
        ListenerContext.Dispatcher.AddSubscription(
            new Subscription(ListenerContext, typeof(TEntity), RuleName, typeof(TEvent), action, call, TargetEntity, filters));
}
