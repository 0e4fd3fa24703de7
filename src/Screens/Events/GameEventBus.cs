/*
 * Delivers game events to subscribers, either within the publishing call or once per frame. Every
 * event class has two handler lists, created on first use. Publish raises the immediate list and
 * then queues the other one together with the data; a coroutine, which Initialize starts, empties
 * that queue in each frame. Subscribing returns a Handler, whose disposal ends the subscription,
 * even in the middle of a delivery.
 */
using Core.Coroutines;
using Core.Logging;
using Core.Reflection;

namespace Screens.Events;

public sealed class GameEventBus(ICoroutineManager coroutineManager) : IGameEventBus
{
    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private readonly Dictionary<Type, (Handlers Immediately, Handlers NextFrame)> _handlers = [];
    /// <summary>
    /// Holds the handler list itself, not a copy of its subscribers: whoever subscribes between
    /// publishing and delivery still receives the event.
    /// </summary>
    private readonly Queue<(Handlers Handlers, IGameEvent? Data)> _publishedEvents = new();
    private bool _isDisposed;

    public void Initialize()
    {
        // Has to precede the coroutine, whose loop ends as soon as it sees the flag set.
        _isDisposed = false;
        coroutineManager.RunCoroutine(RaiseInEachFrame(), _coroutineTag);
    }

    /// <summary>
    /// Such a handler is skipped for events that are published without data.
    /// </summary>
    public IDisposable Subscribe<T>(Action<T> handler, GameEventQueue queue)
        where T : IGameEvent => Of(typeof(T), queue).Add(null, data => handler((T)data));

    public IDisposable Subscribe<T>(Action handler, GameEventQueue queue)
        where T : IGameEvent => Subscribe(typeof(T), handler, queue);

    public IDisposable Subscribe(Type eventType, Action handler, GameEventQueue queue) =>
        Of(Check(eventType), queue).Add(handler, null);

    public IDisposable Subscribe(Type eventType, Action<IGameEvent> handler, GameEventQueue queue) =>
        Of(Check(eventType), queue).Add(null, handler);

    public void Publish<T>()
        where T : IGameEvent => Publish(typeof(T), null);

    /// <summary>
    /// Goes by the runtime class, so an event held in a variable of type IGameEvent still reaches
    /// the subscribers of its own class.
    /// </summary>
    public void Publish<T>(T gameEvent)
        where T : IGameEvent => Publish(gameEvent.GetType(), gameEvent);

    public void Reset()
    {
        Dispose();
        Initialize();
    }

    /// <summary>Delivers the queued events and stops. Subscriptions survive, so that the bus can be initialized again.</summary>
    public void Dispose()
    {
        // Set before the last delivery, so that events which handlers publish during it are
        // ignored.
        _isDisposed = true;
        RaiseNextFrameQueue();
        _publishedEvents.Clear();
        coroutineManager.KillCoroutines(_coroutineTag);
    }

    private static Type Check(Type eventType) => typeof(IGameEvent).IsAssignableFrom(eventType)
        ? eventType
        : throw new ArgumentException($"Type \"{eventType.TypeName()}\" is not game event!");

    private void Publish(Type eventType, IGameEvent? data)
    {
        if (_isDisposed)
            return;
        var handlers = Of(eventType);
        // An exception from an immediate handler leaves through here, and the event is then not
        // queued.
        handlers.Immediately.Raise(data);
        _publishedEvents.Enqueue((handlers.NextFrame, data));
    }

    private Handlers Of(Type eventType, GameEventQueue queue) =>
        queue == GameEventQueue.Immediately ? Of(eventType).Immediately : Of(eventType).NextFrame;

    private (Handlers Immediately, Handlers NextFrame) Of(Type eventType)
    {
        if (_handlers.TryGetValue(eventType, out var handlers))
            return handlers;
        // Interfaces count as abstract too. Lists belong to exact classes, so one for a base type
        // would never be raised.
        if (eventType.IsAbstract)
            throw new NotImplementedException($"Unable to find type id: {eventType.TypeName()}");
        return _handlers[eventType] = (new Handlers(null), new Handlers(Report));
    }

    private IEnumerator<YieldData> RaiseInEachFrame()
    {
        while (!_isDisposed)
        {
            RaiseNextFrameQueue();
            yield return default;
        }
    }

    private void RaiseNextFrameQueue()
    {
        // Events that handlers publish meanwhile wait for the next frame.
        for (var count = _publishedEvents.Count; count > 0 && _publishedEvents.TryDequeue(out var published); count--)
            published.Handlers.Raise(published.Data);
    }

    /// <summary>Logs exceptions of next-frame handlers: the publisher's call is over, and the other handlers still have to run.</summary>
    private static void Report(Exception error) => LogManager.GetLogger<GameEventBus>().Error("A handler of a game event has failed", error);

    /// <summary>The subscribers of one event class in one <see cref="GameEventQueue"/>, in the order of their subscription.</summary>
    /// <param name="report">Receives the exceptions of handlers. If null, they propagate to the publisher.</param>
    private sealed class Handlers(Action<Exception>? report)
    {
        private readonly List<Handler> _handlers = [];
        /// <summary>
        /// Counts the running Raise calls, which nest if a handler publishes the same event. With
        /// two running, the end of the inner one lowers the count to 1 and removes nothing, so the
        /// index of the outer loop stays valid.
        /// </summary>
        private int _passes;

        public Handler Add(Action? trigger, Action<IGameEvent>? withData)
        {
            var handler = new Handler(this, trigger, withData);
            _handlers.Add(handler);
            return handler;
        }

        public void Raise(IGameEvent? data)
        {
            _passes++;
            try
            {
                // Handlers that are added during the loop only receive later events.
                var count = _handlers.Count;
                for (var i = 0; i < count; i++)
                    Invoke(_handlers[i], data);
            }
            finally
            {
                _passes--;
                RemoveDisposed();
            }
        }

        public void RemoveDisposed()
        {
            if (_passes == 0)
                _handlers.RemoveAll(static handler => handler.IsDisposed);
        }

        private void Invoke(Handler handler, IGameEvent? data)
        {
            // Without a report the filter lets the exception pass, which also ends the loop in
            // Raise: later handlers miss this event.
            try
            {
                handler.Invoke(data);
            }
            catch (Exception error) when (report is not null)
            {
                report(error);
            }
        }
    }

    /// <summary>
    /// A subscription with one of two delegates: a trigger runs for each event, the other only if
    /// there is data.
    /// </summary>
    private sealed class Handler(Handlers handlers, Action? trigger, Action<IGameEvent>? withData) : IDisposable
    {
        public bool IsDisposed => trigger is null && withData is null;

        public void Invoke(IGameEvent? data)
        {
            // Both delegates are null after disposal, so a handler that was disposed earlier in
            // the same pass stays silent although it is still in the list.
            trigger?.Invoke();
            if (data is not null)
                withData?.Invoke(data);
        }

        public void Dispose()
        {
            (trigger, withData) = (null, null);
            // Removes the handler at once if no pass is running; otherwise the end of the
            // outermost pass does it.
            handlers.RemoveDisposed();
        }
    }
}
