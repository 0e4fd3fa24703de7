namespace Game.Common.Entities;

/// <summary>Creates a listener's subscriptions each time it joins a match. Each chain of calls ends in one subscription.</summary>
/// <example><code>
/// public void Rules(ListenerContext context)
/// {
///     context.For(this).On(view => view.Model?.Health).BindToValue(health => _bar.Fill = health ?? 0);
///     context.For&lt;Enemy&gt;().On(enemy => enemy.Died).Called(PlaySound);
///     context.For&lt;Enemy&gt;().When(LifetimeEventType.Created).Do(AddMarker);
/// }
/// </code></example>
public sealed class ListenerContext(IListener? listener, Dispatcher dispatcher, Container container, Domain domain)
{
    public Container Container { get; } = container;

    public Dispatcher Dispatcher { get; } = dispatcher;

    public IListener? Listener { get; } = listener;

    public Domain Domain { get; } = domain;

    /// <summary>Watches all entities of the type, including future ones.</summary>
    public TypeSubscriptionBuilder<TEntity> For<TEntity>()
        where TEntity : class, IEntity => new(this, null);

    /// <summary>Watches one entity, or all entities of the type if it is null.</summary>
    public TypeSubscriptionBuilder<TEntity> For<TEntity>(TEntity? targetEntity)
        where TEntity : class, IEntity => new(this, targetEntity);

    public override string ToString() => Listener?.ToString() ?? "";
}
