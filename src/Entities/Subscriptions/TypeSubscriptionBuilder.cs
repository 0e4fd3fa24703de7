namespace Game.Common.Entities;

/// <summary>The start of a subscription: the entities to watch. The builders are structs, since each shot creates a dozen of them.</summary>
public readonly struct TypeSubscriptionBuilder<TEntity>(ListenerContext listenerContext, TEntity? targetEntity)
    where TEntity : class, IEntity
{
    public ListenerContext ListenerContext { get; } = listenerContext;

    public TEntity? TargetEntity { get; } = targetEntity;

    /// <summary>Subscribes to one step in the life of the entities.</summary>
    public LifetimeSubscriptionBuilder<TEntity> When(LifetimeEventType lifetimeEventType) => new(this, lifetimeEventType);

    /// <summary>
    /// Subscribes to a value or a signal. The source generator finds out what the getter reads, and names the rule after the listener class and
    /// the position of this call in it. So the getter must be a lambda in this place, without captured variables.
    /// </summary>
    public ValueSubscriptionBuilder<TEntity, TProp> On<TProp>(Func<TEntity, TProp> propertyFunc) =>
        throw new InvalidOperationException("This rule was not analysed at build time: the project must use the source generators.");

    /// <summary>The overload with which the source generator replaces calls of the other one.</summary>
    public ValueSubscriptionBuilder<TEntity, TProp> On<TProp>(Func<TEntity, TProp> propertyFunc, RuleDeclaration rule) =>
        new(this, rule.Getter as Func<TEntity, TProp> ?? propertyFunc, rule);
}
