namespace Game.Common.Entities;

/// <summary>A chain on the value of a rule.</summary>
public sealed class ValueSubscriptionBuilder<TEntity, TProp> : SubscriptionBuilder<TEntity>
    where TEntity : class, IEntity
{
    private readonly RuleDeclaration _rule;
    private readonly List<Predicate<Event>> _filters = [];

    internal ValueSubscriptionBuilder(TypeSubscriptionBuilder<TEntity> builder, Func<TEntity, TProp> getter, RuleDeclaration rule)
        : base(builder)
    {
        _rule = rule;
        RuleDelegate = getter;
        OfRuleName(rule.Name);
    }

    /// <summary>The getter of this chain. The rule itself keeps the first getter of its name.</summary>
    public Func<TEntity, TProp> RuleDelegate { get; }

    /// <summary>Gives the rule another name than the build did.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> OfRuleName(string name)
    {
        RuleName = name;
        Metatype.Get<TEntity>().ActivateRule(name == _rule.Name ? _rule : _rule.Named(name), RuleDelegate);
        return this;
    }

    /// <summary>Lets through only new values that pass the test. The first call of a binding is not tested.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> If(Predicate<TProp> predicate) => Filter(changed => predicate(changed.New));

    public ValueSubscriptionBuilder<TEntity, TProp> Filter(Predicate<ValueChangedEvent<TProp>> filter)
    {
        _filters.Add(raised => filter(Changed(raised)));
        return this;
    }

    /// <summary>Runs on each change, with the event; do not keep it.</summary>
    public void Run(Action<ValueChangedEvent<TProp>> action) => Run(raised => action(Changed(raised)), action);

    public void RunNewValue(Action<TProp> action) => Run(raised => action(Changed(raised).New), action);

    public void RunOldNew(Action<TProp, TProp> action) => Run(raised => action(Changed(raised).Old, Changed(raised).New), action);

    /// <summary>Runs with the entity whose value changed.</summary>
    public void RunNewValueFrom(Action<TEntity, TProp> action) =>
        Run(raised => action((TEntity)Changed(raised).RuleNode.Entity, Changed(raised).New), action);

    public override string ToString() => $"{base.ToString()}{RuleName} {TypeNameFormatter.GetTypeShortName(typeof(TProp))}";

    /// <summary>Subscribes to another kind of event of the rule; the filters on its value do not apply.</summary>
    internal void Subscribe<TEvent>(Action<TEvent> adapter, Delegate action, params IReadOnlyList<Predicate<Event>> filters)
        where TEvent : RuleEvent =>
        AddSubscription<TEvent>(raised => adapter((TEvent)raised), action, filters);

    private static ValueChangedEvent<TProp> Changed(Event raised) => (ValueChangedEvent<TProp>)raised;

    private void Run(Action<Event> callback, Delegate action) =>
        AddSubscription<ValueChangedEvent>(callback, action, [.. _filters]);
}
