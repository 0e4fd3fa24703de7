namespace Game.Common.Entities;

/// <summary>One rule on one node: its last value, and those who follow it there.</summary>
public abstract class ValueContainer
{
    private readonly SubscriptionList _toValue;

    // Used for each call of a signal; a nested call while it is on its way takes a new one.
    private SignalEvent? _called;

    private protected ValueContainer(Rule rule, IEntity entity)
    {
        Rule = rule;
        Node = entity.Node;
        _toValue = Node.Dispatcher.SubscriptionsFor(new EventIndexKey(typeof(ValueChangedEvent), Node.Metatype.Type, rule.Name));
    }

    public Node Node { get; }

    public Rule Rule { get; }

    /// <summary>Subscriptions to the value that name this node's entity as their target.</summary>
    internal SubscriptionList? PersonalToValue { get; private set; }

    /// <summary>The same for signals and collections.</summary>
    internal SubscriptionList? PersonalToEvents { get; private set; }

    /// <summary>
    /// A kept value waits for its check. A nested change of something the rule also reads must not replace it, or the outer
    /// change would go unnoticed.
    /// </summary>
    private protected bool IsWaiting { get; set; }

    private bool IsFollowed => _toValue.Count > 0 || PersonalToValue is { Count: > 0 };

    // Nobody followed when the change began: there is nothing to compare with.
    private bool IsSkipped { get; set; }

    /// <summary>Keeps the current value, to compare with it after a change.</summary>
    public abstract void Save();

    /// <summary>Whether the value differs from the one kept; the new value is kept from now on.</summary>
    public abstract bool Check(out object? oldValue, out object? newValue);

    internal void Add(Subscription subscription)
    {
        if (subscription.EventType.IsAssignableFrom(typeof(ValueChangedEvent)))
            (PersonalToValue ??= new SubscriptionList()).Add(subscription);
        if (subscription.EventType != typeof(ValueChangedEvent))
            (PersonalToEvents ??= new SubscriptionList()).Add(subscription);
    }

    /// <summary>Whether anybody here waits for such an event, which need not be made otherwise.</summary>
    internal bool IsAwaited<TEvent>()
        where TEvent : RuleEvent =>
        PersonalToEvents is { Count: > 0 }
        || Node.Dispatcher.SubscriptionsFor(new EventIndexKey(typeof(TEvent), Node.Metatype.Type, Rule.Name)).Count > 0;

    internal void Purge()
    {
        PersonalToValue?.Purge();
        PersonalToEvents?.Purge();
    }

    internal void BeforeChange()
    {
        if (IsWaiting)
            return;
        IsSkipped = !IsFollowed;
        if (!IsSkipped)
            Save();
    }

    internal void AfterChange(IEntity sender)
    {
        if (!IsSkipped && IsFollowed)
            Report(sender);
        Discard();
    }

    /// <summary>Tells those who follow the signal that this rule reads.</summary>
    internal void Call<TArgs>(Node caller, TArgs args)
    {
        var called = _called as SignalEvent<TArgs> ?? new SignalEvent<TArgs>(Rule.Name, Node);
        _called = null;
        called.Fill(caller.Entity, args);
        caller.Dispatch(called);
        _called = called;
    }

    /// <summary>Forgets the kept value.</summary>
    internal void Discard() => IsWaiting = IsSkipped = false;

    private protected abstract void Report(IEntity sender);

    private protected void Deliver(ValueChangedEvent valueChanged) =>
        Node.Dispatcher.Deliver(valueChanged, PersonalToValue, _toValue);
}

public sealed class ValueContainer<TEntity, TValue>(Rule<TEntity, TValue> rule, TEntity entity) : ValueContainer(rule, entity)
    where TEntity : IEntity
{
    private TValue _oldValue = default!;

    // Used for each change; a nested change while it is on its way takes a new one.
    private ValueChangedEvent<TValue>? _valueChanged;

    public override void Save()
    {
        _oldValue = rule.GetValue(entity);
        IsWaiting = true;
    }

    public override bool Check(out object? oldValue, out object? newValue)
    {
        var hasChanged = HasChanged(out var before);
        oldValue = before;
        newValue = _oldValue;
        return hasChanged;
    }

    private protected override void Report(IEntity sender)
    {
        if (!HasChanged(out var before))
            return;
        var valueChanged = _valueChanged ?? new ValueChangedEvent<TValue>(Rule.Name, Node);
        _valueChanged = null;
        valueChanged.Fill(sender, before, _oldValue);
        Deliver(valueChanged);
        _valueChanged = valueChanged;
    }

    private bool HasChanged(out TValue before)
    {
        before = _oldValue;
        IsWaiting = false;
        var value = rule.GetValue(entity);
        if (SameValue<TValue>.Test(before, value))
            return false;
        _oldValue = value;
        return true;
    }
}
