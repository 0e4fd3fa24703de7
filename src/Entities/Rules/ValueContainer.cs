namespace Game.Common.Entities;

/// <summary>A rule on one node, with its last value and its subscribers.</summary>
public abstract class ValueContainer
{
    private readonly SubscriptionList _toValue;

    // Reused for all calls of a signal. Null during a delivery, so that a nested call gets its own object.
    private SignalEvent? _called;

    private protected ValueContainer(Rule rule, IEntity entity)
    {
        Rule = rule;
        Node = entity.Node;
        _toValue = Node.Dispatcher.SubscriptionsFor(new EventIndexKey(typeof(ValueChangedEvent), Node.Metatype.Type, rule.Name));
    }

    public Node Node { get; }

    public Rule Rule { get; }

    /// <summary>Subscriptions to the value that target this node's entity.</summary>
    internal SubscriptionList? PersonalToValue { get; private set; }

    /// <summary>Subscriptions to signals and collections that target this node's entity.</summary>
    internal SubscriptionList? PersonalToEvents { get; private set; }

    /// <summary>
    /// Whether a saved value still has to be compared. A nested change of another property that the rule reads must not replace it, or the
    /// outer change would go unnoticed.
    /// </summary>
    private protected bool IsWaiting { get; set; }

    private bool HasSubscribers => _toValue.Count > 0 || PersonalToValue is { Count: > 0 };

    // There were no subscribers when the change began, so no value was saved to compare with.
    private bool IsSkipped { get; set; }

    /// <summary>Saves the current value, to compare it after a change.</summary>
    public abstract void Save();

    /// <summary>Returns whether the value differs from the saved one, and saves the new value.</summary>
    public abstract bool Check(out object? oldValue, out object? newValue);

    internal void Add(Subscription subscription)
    {
        if (subscription.EventType.IsAssignableFrom(typeof(ValueChangedEvent)))
            (PersonalToValue ??= new SubscriptionList()).Add(subscription);
        if (subscription.EventType != typeof(ValueChangedEvent))
            (PersonalToEvents ??= new SubscriptionList()).Add(subscription);
    }

    /// <summary>Whether events of this type may have subscribers. If not, they needn't be created.</summary>
    internal bool HasSubscribersFor<TEvent>()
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
        IsSkipped = !HasSubscribers;
        if (!IsSkipped)
            Save();
    }

    internal void AfterChange(IEntity sender)
    {
        if (!IsSkipped && HasSubscribers)
            Report(sender);
        Discard();
    }

    /// <summary>Notifies the subscribers of the signal that this rule reads.</summary>
    internal void Call<TArgs>(Node caller, TArgs args)
    {
        var called = _called as SignalEvent<TArgs> ?? new SignalEvent<TArgs>(Rule.Name, Node);
        _called = null;
        called.Fill(caller.Entity, args);
        caller.Dispatch(called);
        _called = called;
    }

    /// <summary>Discards the saved value.</summary>
    internal void Discard() => IsWaiting = IsSkipped = false;

    private protected abstract void Report(IEntity sender);

    private protected void Deliver(ValueChangedEvent valueChanged) =>
        Node.Dispatcher.Deliver(valueChanged, PersonalToValue, _toValue);
}

public sealed class ValueContainer<TEntity, TValue>(Rule<TEntity, TValue> rule, TEntity entity) : ValueContainer(rule, entity)
    where TEntity : IEntity
{
    private TValue _oldValue = default!;

    // Reused for all changes. Null during a delivery, so that a nested change gets its own object.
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
