namespace Game.Common.Entities;

/// <summary>Base of the links that can end a chain.</summary>
public abstract class SubscriptionBuilder<TEntity>(TypeSubscriptionBuilder<TEntity> typeSubscriptionBuilder)
    where TEntity : class, IEntity
{
    public ListenerContext ListenerContext => typeSubscriptionBuilder.ListenerContext;

    public TEntity? TargetEntity => typeSubscriptionBuilder.TargetEntity;

    public string? RuleName { get; private protected set; }

    public override string ToString() => $"({TypeNameFormatter.GetTypeShortName(typeof(TEntity))})";

    private protected void AddSubscription<TEvent>(Action<Event> callback, Delegate action, params IReadOnlyList<Predicate<Event>> filters)
        where TEvent : Event
    {
        var owner = action.Target as IEntity;
        ListenerContext.Dispatcher.AddSubscription(
            new Subscription(ListenerContext, typeof(TEntity), RuleName, typeof(TEvent), callback, TargetEntity)
            {
                Filters = filters,
                CallbackOwner = ReferenceEquals(owner, ListenerContext.Listener) ? null : owner,
            });
    }
}
