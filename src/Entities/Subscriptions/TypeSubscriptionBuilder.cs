namespace Game.Common.Entities;

/// <summary>The first link of a chain: which entities it watches. Links are values, since each shot makes a dozen of them.</summary>
public readonly struct TypeSubscriptionBuilder<TEntity>(ListenerContext listenerContext, TEntity? targetEntity)
    where TEntity : class, IEntity
{
    public ListenerContext ListenerContext { get; } = listenerContext;

    public TEntity? TargetEntity { get; } = targetEntity;

    /// <summary>Waits for one step in the life of the entities.</summary>
    public LifetimeSubscriptionBuilder<TEntity> When(LifetimeEventType lifetimeEventType) => new(this, lifetimeEventType);

    /// <summary>
    /// Watches a value or a signal. The build finds what the getter reads and names the rule after the listener class and the
    /// position of the chain in it, which is why the getter must stand here as a lambda without captured variables.
    /// </summary>
    public ValueSubscriptionBuilder<TEntity, TProp> On<TProp>(Func<TEntity, TProp> propertyFunc) =>
        throw new InvalidOperationException("The build did not analyse this rule: the project needs the generators.");

    /// <summary>What the build makes of the other form.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> On<TProp>(Func<TEntity, TProp> propertyFunc, RuleDeclaration rule) =>
        new(this, rule.Getter as Func<TEntity, TProp> ?? propertyFunc, rule);
}
