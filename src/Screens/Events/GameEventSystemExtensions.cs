using Core.Rx;
using Core.Rx.IoC;

namespace Screens.Events;

/// <summary>Global access to the program's event bus. Subscriptions end when their owner is disposed.</summary>
/// <example><code>
/// new GameEventRatingMark("shop", 5, false).Publish();
/// this.Publish&lt;GameViewEventBackButtonClick&gt;();
/// CompositeDisposable.Subscribe&lt;GameEventRatingMark&gt;(mark => Thank(mark), GameEventQueue.NextFrame);
/// </code></example>
public static class GameEventSystemExtensions
{
    private static Func<IGameEventBus>? _eventBusResolver;
    private static IGameEventBus? _eventBus;

    public static IGameEventBus EventBus
    {
        get
        {
            if (_eventBus is null)
            {
                Check();
                _eventBus = _eventBusResolver!();
                _eventBusResolver = null;
            }
            return _eventBus;
        }
    }

    /// <summary>Sets the source of the bus. The previous bus is dropped, for games that restart in the same process.</summary>
    /// <param name="resolver">Returns the bus. Called when the bus is first used.</param>
    public static void Initialize(Func<IGameEventBus> resolver) => (_eventBusResolver, _eventBus) = (resolver, null);

    public static void Check()
    {
        if (_eventBus is null && _eventBusResolver is null)
            throw new InvalidOperationException("GameEventSystemExtensions is not initialized.");
    }

    public static void Publish<T>(this T gameEvent)
        where T : IGameEvent => EventBus.Publish(gameEvent);

    /// <summary>Publishes an event without data.</summary>
    public static void Publish<T>(this object sender)
        where T : IGameEvent => EventBus.Publish<T>();

    public static void Subscribe<T>(this ICompositeDisposable owner, Action<T> handler, GameEventQueue queue)
        where T : IGameEvent => EventBus.Subscribe(handler, queue).AddTo(owner);

    public static void Subscribe<T>(this ICompositeDisposable owner, Action handler, GameEventQueue queue)
        where T : IGameEvent => EventBus.Subscribe<T>(handler, queue).AddTo(owner);

    public static void Subscribe(this ICompositeDisposable owner, Type eventType, Action handler, GameEventQueue queue) =>
        EventBus.Subscribe(eventType, handler, queue).AddTo(owner);

    public static void Subscribe(this ICompositeDisposable owner, Type eventType, Action<IGameEvent> handler, GameEventQueue queue) =>
        EventBus.Subscribe(eventType, handler, queue).AddTo(owner);
}
