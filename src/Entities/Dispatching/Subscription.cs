namespace Game.Common.Entities;

/// <summary>One reaction of a listener. It ends with its listener or its target and cannot be ended by hand.</summary>
public sealed class Subscription(
    ListenerContext listenerContext,
    Type forType,
    string? ruleName,
    Type eventType,
    Action<Event> callback,
    IEntity? targetEntity)
{
    private readonly Node? _listenerNode = listenerContext.Listener?.Node;
    private readonly Predicate<Event>[]? _filters;
    private readonly IEntity? _callbackOwner;

    // Most take every event of their list. The lists of a target hold several kinds of events, except those for values.
    private bool _isChoosy = targetEntity is not null && eventType != typeof(ValueChangedEvent);

    public ListenerContext ListenerContext { get; } = listenerContext;

    /// <summary>The entity type watched; events about derived types match too.</summary>
    public Type ForType { get; } = forType;

    public string? RuleName { get; } = ruleName;

    /// <summary>The event class waited for; derived classes match too.</summary>
    public Type EventType { get; } = eventType;

    public Action<Event> Callback { get; } = callback;

    /// <summary>The one entity watched, or nothing for every entity of the type.</summary>
    public IEntity? TargetEntity { get; } = targetEntity;

    /// <summary>All must accept an event; they are asked in order up to the first refusal.</summary>
    public IReadOnlyList<Predicate<Event>> Filters
    {
        get => _filters ?? [];
        init
        {
            _filters = value.Count > 0 ? [.. value] : null;
            _isChoosy |= _filters is not null;
        }
    }

    /// <summary>The entity that the listener's callback belongs to, when that is not the listener itself.</summary>
    public IEntity? CallbackOwner
    {
        get => _callbackOwner;
        init
        {
            _callbackOwner = value;
            _isChoosy |= value is not null;
        }
    }

    public bool Removed { get; private set; }

    /// <summary>Whether it is kept with its target; all others are in the index of the match.</summary>
    internal bool IsPersonal { get; } = targetEntity is not null && eventType.IsDerivedFrom<RuleEvent>();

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
        if (CallbackOwner is { Node.State: NodeState.Destroyed })
            Remove();
        return !Removed
            && (!IsPersonal || EventType.IsInstanceOfType(raised))
            && FiltersCheck(raised)
            && (IsPersonal || TargetEntity is null || TargetEntity == raised.Sender);
    }
}
