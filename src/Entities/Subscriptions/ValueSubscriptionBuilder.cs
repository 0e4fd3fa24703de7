namespace Game.Common.Entities;

/// <summary>Subscribes to the value of a rule.</summary>
public readonly struct ValueSubscriptionBuilder<TEntity, TProp>
    where TEntity : class, IEntity
{
    private readonly SubscriptionBuilder<TEntity> _builder;
    private readonly RuleDeclaration _rule;

    internal ValueSubscriptionBuilder(
        TypeSubscriptionBuilder<TEntity> typeBuilder, Func<TEntity, TProp> getter, RuleDeclaration rule, Predicate<Event>[]? filters = null)
    {
        _builder = new SubscriptionBuilder<TEntity>(typeBuilder, rule.Name, filters);
        _rule = rule;
        RuleDelegate = getter;
        Metatype.Get<TEntity>().ActivateRule(rule, getter);
    }

    public ListenerContext ListenerContext => _builder.ListenerContext;

    public TEntity? TargetEntity => _builder.TargetEntity;

    public string RuleName => _rule.Name;

    /// <summary>The getter of this subscription. The rule itself keeps the first getter with its name.</summary>
    public Func<TEntity, TProp> RuleDelegate { get; }

    /// <summary>Replaces the generated name of the rule.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> OfRuleName(string name) =>
        new(_builder.TypeSubscriptionBuilder, RuleDelegate, _rule.Named(name), [.. _builder.Filters]);

    /// <summary>Accepts only new values that meet the condition. The initial call of a binding isn't filtered.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> If(Predicate<TProp> predicate) => Filter(changed => predicate(changed.New));

    /// <summary>Accepts only changes that meet the condition.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> Filter(Predicate<ValueChangedEvent<TProp>> filter) =>
        new(_builder.TypeSubscriptionBuilder, RuleDelegate, _rule, [.. _builder.Filters, raised => filter(Changed(raised))]);

    /// <summary>Calls the action on each change with the event. The event is reused: don't store it.</summary>
    public void Run(Action<ValueChangedEvent<TProp>> action) =>
        Run(action, static (action, raised) => ((Action<ValueChangedEvent<TProp>>)action)(Changed(raised)));

    public void RunNewValue(Action<TProp> action) =>
        Run(action, static (action, raised) => ((Action<TProp>)action)(Changed(raised).New));

    public void RunOldNew(Action<TProp, TProp> action) =>
        Run(action, static (action, raised) => ((Action<TProp, TProp>)action)(Changed(raised).Old, Changed(raised).New));

    /// <summary>Calls the action on each change with the entity and its new value.</summary>
    public void RunNewValueFrom(Action<TEntity, TProp> action) =>
        Run(action, static (action, raised) => ((Action<TEntity, TProp>)action)((TEntity)Changed(raised).RuleNode.Entity, Changed(raised).New));

    public override string ToString() => $"{_builder}{RuleName} {TypeNameFormatter.GetTypeShortName(typeof(TProp))}";

    /// <summary>Subscribes to another kind of event of the rule; the filters on its value do not apply.</summary>
    internal void Subscribe<TEvent>(Delegate action, Action<Delegate, Event> call, Predicate<Event>[]? filters = null)
        where TEvent : RuleEvent =>
        new SubscriptionBuilder<TEntity>(_builder.TypeSubscriptionBuilder, RuleName, filters).Subscribe<TEvent>(action, call);

    private static ValueChangedEvent<TProp> Changed(Event raised) => (ValueChangedEvent<TProp>)raised;

    private void Run(Delegate action, Action<Delegate, Event> call) => _builder.Subscribe<ValueChangedEvent>(action, call);
}
