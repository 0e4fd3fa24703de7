namespace Game.Common.Entities;

/// <summary>What a listener subscribes with, for one stay in a match. Each chain ends in one subscription.</summary>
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

    /// <summary>Watches every entity of the type, also those that come later.</summary>
    public TypeSubscriptionBuilder<TEntity> For<TEntity>()
        where TEntity : class, IEntity => new(this, null);

    /// <summary>Watches one entity; without one, every entity of the type.</summary>
    public TypeSubscriptionBuilder<TEntity> For<TEntity>(TEntity? targetEntity)
        where TEntity : class, IEntity => new(this, targetEntity);

    public override string ToString() => Listener?.ToString() ?? "";
}
