namespace Game.Common.Entities;

/// <summary>A subscription to events. It ends with the listener, the target or the callback's owner, and can't be ended by hand.</summary>
public sealed class Subscription
{
    private readonly Delegate _action;
    private readonly Action<Delegate, Event> _call;
    private readonly Predicate<Event>[]? _filters;
    private readonly Node? _listenerNode;

    // The entity whose method is the callback, if it isn't the listener itself.
    private readonly IEntity? _callbackOwner;

    // Most subscriptions accept every event of their list. Lists of a target entity hold several kinds of events, except those for values.
    private readonly bool _needsCheck;

    /// <param name="listenerContext">The context of the listener.</param>
    /// <param name="forType">The entity type; events about derived types match too.</param>
    /// <param name="ruleName">The rule of the value or signal; null for lifetime events.</param>
    /// <param name="eventType">The event type; derived types match too.</param>
    /// <param name="action">The listener's callback.</param>
    /// <param name="call">Calls the callback with an event.</param>
    /// <param name="targetEntity">The only entity to watch, or null for all entities of the type.</param>
    /// <param name="filters">All of them must accept an event. They are called in order until one rejects it.</param>
    internal Subscription(
        ListenerContext listenerContext,
        Type forType,
        string? ruleName,
        Type eventType,
        Delegate action,
        Action<Delegate, Event> call,
        IEntity? targetEntity,
        Predicate<Event>[]? filters)
    {
        ListenerContext = listenerContext;
        ForType = forType;
        RuleName = ruleName;
        EventType = eventType;
        TargetEntity = targetEntity;
        _action = action;
        _call = call;
        _filters = filters;
        _listenerNode = listenerContext.Listener?.Node;
        var owner = action.Target as IEntity;
        _callbackOwner = ReferenceEquals(owner, listenerContext.Listener) ? null : owner;
        _needsCheck = (targetEntity is not null && eventType != typeof(ValueChangedEvent)) || filters is not null || _callbackOwner is not null;
        IsPersonal = targetEntity is not null && eventType.IsDerivedFrom<RuleEvent>();
    }

    public ListenerContext ListenerContext { get; }

    public Type ForType { get; }

    public string? RuleName { get; }

    public Type EventType { get; }

    public IEntity? TargetEntity { get; }

    public IReadOnlyList<Predicate<Event>> Filters => _filters ?? [];

    public bool Removed { get; private set; }

    /// <summary>Whether the subscription is stored with its target entity, not in the match's index.</summary>
    internal bool IsPersonal { get; }

    public void Callback(Event raised) => _call(_action, raised);

    public bool FiltersCheck(Event raised)
    {
        foreach (var filter in _filters ?? [])
        {
            if (!filter(raised))
                return false;
        }
        return true;
    }

    /// <summary>Ends the subscription at once. The lists that contain it are cleaned up once per tick.</summary>
    internal void Remove()
    {
        if (Removed)
            return;
        Removed = true;
        ListenerContext.Dispatcher.PurgeLater(this);
    }

    internal bool Accepts(Event raised) =>
        !Removed && (!_needsCheck || IsMatch(raised)) && _listenerNode is not { IsLifetimeEnabled: false };

    private bool IsMatch(Event raised)
    {
        if (_callbackOwner is { Node.State: NodeState.Destroyed })
            Remove();
        return !Removed
            && (!IsPersonal || EventType.IsInstanceOfType(raised))
            && FiltersCheck(raised)
            && (IsPersonal || TargetEntity is null || TargetEntity == raised.Sender);
    }
}
