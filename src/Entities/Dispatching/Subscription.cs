namespace Game.Common.Entities;

/// <summary>One reaction of a listener. It ends with its listener or its target and cannot be ended by hand.</summary>
public sealed class Subscription
{
    private readonly Delegate _action;
    private readonly Action<Delegate, Event> _call;
    private readonly Predicate<Event>[]? _filters;
    private readonly Node? _listenerNode;

    // The entity that the listener's callback belongs to, when that is not the listener itself.
    private readonly IEntity? _callbackOwner;

    // Most take every event of their list. The lists of a target hold several kinds of events, except those for values.
    private readonly bool _isChoosy;

    /// <param name="listenerContext">Of the listener.</param>
    /// <param name="forType">The entity type watched; events about derived types match too.</param>
    /// <param name="ruleName">Of the value or signal.</param>
    /// <param name="eventType">The event class waited for; derived classes match too.</param>
    /// <param name="action">What the listener wants to have called.</param>
    /// <param name="call">Calls it for an event.</param>
    /// <param name="targetEntity">The one entity watched, or nothing for every entity of the type.</param>
    /// <param name="filters">All must accept an event; they are asked in order up to the first refusal.</param>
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
        (ListenerContext, ForType, RuleName, EventType, TargetEntity) = (listenerContext, forType, ruleName, eventType, targetEntity);
        (_action, _call, _filters, _listenerNode) = (action, call, filters, listenerContext.Listener?.Node);
        var owner = action.Target as IEntity;
        _callbackOwner = ReferenceEquals(owner, listenerContext.Listener) ? null : owner;
        _isChoosy = (targetEntity is not null && eventType != typeof(ValueChangedEvent)) || filters is not null || _callbackOwner is not null;
        IsPersonal = targetEntity is not null && eventType.IsDerivedFrom<RuleEvent>();
    }

    public ListenerContext ListenerContext { get; }

    public Type ForType { get; }

    public string? RuleName { get; }

    public Type EventType { get; }

    public IEntity? TargetEntity { get; }

    public IReadOnlyList<Predicate<Event>> Filters => _filters ?? [];

    public bool Removed { get; private set; }

    /// <summary>Whether it is kept with its target; all others are in the index of the match.</summary>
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

    /// <summary>Ends it at once; the lists that hold it are purged once per tick.</summary>
    internal void Remove()
    {
        if (Removed)
            return;
        Removed = true;
        ListenerContext.Dispatcher.PurgeLater(this);
    }

    internal bool Accepts(Event raised) =>
        !Removed && (!_isChoosy || IsMeant(raised)) && _listenerNode is not { IsLifetimeEnabled: false };

    private bool IsMeant(Event raised)
    {
        if (_callbackOwner is { Node.State: NodeState.Destroyed })
            Remove();
        return !Removed
            && (!IsPersonal || EventType.IsInstanceOfType(raised))
            && FiltersCheck(raised)
            && (IsPersonal || TargetEntity is null || TargetEntity == raised.Sender);
    }
}
