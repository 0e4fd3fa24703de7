/*
 * Checks when a game event bus delivers events and to whom. Handlers write to a shared list of
 * strings, and the tests empty that list to compare what was heard since the last look. Immediate
 * handlers run inside Publish, while next-frame handlers wait until the frame manager is updated
 * by hand. The bus must be initialized before frames deliver anything, and xUnit builds a new
 * instance for each test case, so subscriptions don't leak between tests.
 */
using Core.Coroutines;
using Screens.Events;

namespace Screens.Tests.Events;

public class GameEventBusTests
{
    private readonly CoroutineManagerBase _frames = new(10, 100, TestLog.Shared);
    private readonly List<string> _heard = [];
    private readonly GameEventBus _bus;

    public GameEventBusTests() => _bus = new GameEventBus(_frames);

    [Fact]
    public void EventsAreDeliveredAtOnceOrInTheNextFrameInOrder()
    {
        // Subscribed before Initialize on purpose: the immediate handler hears First 0 at once,
        // and the queued copy comes out during Initialize, without a frame update.
        Hear<First>("now", GameEventQueue.Immediately);
        Hear<First>("later", GameEventQueue.NextFrame);
        Hear<Second>("later", GameEventQueue.NextFrame);
        _bus.Publish(new First(0));
        _bus.Initialize();
        Assert.Equal("now First 0, later First 0", Take());

        // The immediate handler publishes its event before the outer one is queued.
        _bus.Subscribe<First>(_ => _bus.Publish(new Second(2)), GameEventQueue.Immediately);
        // Immediate handlers run before the event is queued, so the nested Second 2 enters the
        // queue ahead of First 1, and Second 3 comes last.
        _bus.Publish(new First(1));
        _bus.Publish(new Second(3));
        Assert.Equal("now First 1", Take());
        _frames.Update(0.02f);
        Assert.Equal("later Second 2, later First 1, later Second 3", Take());
        _frames.Update(0.02f);
        Assert.Equal("", Take());
    }

    [Fact]
    public void EventsPublishedByNextFrameHandlersWaitForAnotherFrame()
    {
        Hear<First>("later", GameEventQueue.NextFrame);
        _bus.Subscribe<First>(data => _bus.Publish(new First(data.Number + 1)), GameEventQueue.NextFrame);
        _bus.Initialize();
        _bus.Publish(new First(1));
        // Each frame delivers one event and queues its successor. If the queue were drained until
        // empty, the first update would already report First 2 and never end.
        for (var i = 1; i < 4; i++)
        {
            _frames.Update(0.02f);
            Assert.Equal($"later First {i}", Take());
        }
    }

    [Theory]
    [InlineData(GameEventQueue.Immediately)]
    [InlineData(GameEventQueue.NextFrame)]
    public void EventsWithoutDataReachOnlyHandlersWithoutData(GameEventQueue queue)
    {
        Hear<First>("data", queue);
        _bus.Subscribe(typeof(First), data => _heard.Add($"any {data}"), queue);
        _bus.Subscribe<First>(() => _heard.Add("plain"), queue);
        // In the immediate case this is delivered here, and in the queued case by Initialize. The
        // two handlers that take data must stay silent both times.
        _bus.Publish<First>();
        _bus.Initialize();
        Assert.Equal("plain", Take());
        // With data, all three handlers run in the order of subscription, including the one that
        // takes none.
        _bus.Publish(new First(1));
        _frames.Update(0.02f);
        Assert.Equal("data First 1, any First 1, plain", Take());
    }

    [Theory]
    [InlineData(GameEventQueue.Immediately)]
    [InlineData(GameEventQueue.NextFrame)]
    public void HandlersCanBeAddedAndRemovedDuringDelivery(GameEventQueue queue)
    {
        // Both variables need a value before the lambda captures them. They get their real
        // subscriptions before the first event is published.
        IDisposable? second = null;
        IDisposable? first = null;
        first = _bus.Subscribe<First>(data =>
        {
            _heard.Add("first");
            first!.Dispose();
            second!.Dispose();
            // No handler without data exists, so this adds nothing to the list. It only checks
            // that publishing in the middle of a delivery does no harm.
            _bus.Publish<First>();
            Hear<First>("new", queue);
        }, queue);
        second = Hear<First>("second", queue);
        Hear<First>("last", queue);
        _bus.Initialize();

        _bus.Publish(new First(1));
        _frames.Update(0.02f);
        // The second handler is removed before its turn and stays silent, and the one added during
        // delivery misses the current event. Both changes show fully with First 2.
        Assert.Equal("first, last First 1", Take());
        _bus.Publish(new First(2));
        _frames.Update(0.02f);
        Assert.Equal("last First 2, new First 2", Take());
    }

    [Fact]
    public void BusDoesNotKeepDisposedSubscriptionsAlive()
    {
        var subscription = SubscribeForAWhile();
        GC.Collect();
        Assert.False(subscription.IsAlive);
        // Without this the bus itself could be collected first, and the subscription would die
        // with it even if the bus still held a reference.
        GC.KeepAlive(_bus);

        // A separate function keeps the strong reference out of the test's own locals, where it
        // could survive the collection.
        WeakReference SubscribeForAWhile()
        {
            using var subscription = Hear<First>("data", GameEventQueue.NextFrame);
            return new WeakReference(subscription);
        }
    }

    [Fact]
    public void OnlyExceptionsOfImmediateHandlersReachThePublisher()
    {
        // The log is shared with other tests, so older entries are dropped first.
        TestLog.Shared.Take();
        _bus.Subscribe<First>(_ => throw new InvalidDataException("broken"), GameEventQueue.NextFrame);
        Hear<First>("later", GameEventQueue.NextFrame);
        _bus.Initialize();
        // The second round shows that a handler which has thrown stays subscribed, and that the
        // handler after it still gets its event.
        for (var i = 0; i < 2; i++)
        {
            _bus.Publish(new First(i));
            _frames.Update(0.02f);
            Assert.Equal($"later First {i}", Take());
            Assert.Equal(["A handler of a game event has failed broken"], TestLog.Shared.Take());
        }

        _bus.Subscribe<First>(_ => throw new InvalidDataException(), GameEventQueue.Immediately);
        Assert.Throws<InvalidDataException>(() => _bus.Publish(new First(2)));
        // The immediate handler threw before the event was queued, so the next frame has nothing
        // to deliver.
        _frames.Update(0.02f);
        Assert.Equal("", Take());
    }

    [Fact]
    public void ResetDeliversQueuedEventsAndKeepsSubscriptions()
    {
        Hear<First>("later", GameEventQueue.NextFrame);
        // Resets the bus in the middle of a delivery. First 2 is still queued behind this event
        // and must be heard exactly once.
        _bus.Subscribe<Second>(_ => _bus.Reset(), GameEventQueue.NextFrame);
        _bus.Initialize();
        _bus.Publish(new First(1));
        _bus.Publish(new Second(1));
        _bus.Publish(new First(2));
        _frames.Update(0.02f);
        Assert.Equal("later First 1, later First 2", Take());

        _bus.Publish(new First(3));
        _bus.Dispose();
        // Published after Dispose, so it is dropped: neither the next frame nor a new Initialize
        // delivers it. First 3 came before Dispose and is still heard.
        _bus.Publish(new First(4));
        _frames.Update(0.02f);
        Assert.Equal("later First 3", Take());
        _bus.Initialize();
        Assert.Equal("", Take());
    }

    [Fact]
    public void OnlyConcreteEventsCanBeSubscribedTo()
    {
        Reject("Unable to find type id: Screens.Events.IGameEvent", () => _bus.Subscribe<IGameEvent>(_ => { }, GameEventQueue.NextFrame));
        Reject("Type \"string\" is not game event!", () => _bus.Subscribe(typeof(string), () => { }, GameEventQueue.NextFrame));

        Hear<First>("base", GameEventQueue.Immediately);
        // The type argument is First, but the object is a Derived, and handlers of First don't
        // hear it.
        _bus.Publish<First>(new Derived(1));
        Assert.Equal("", Take());

        static void Reject(string message, Action subscribe) => Assert.Equal(message, Assert.ThrowsAny<Exception>(subscribe).Message);
    }

    private IDisposable Hear<T>(string name, GameEventQueue queue)
        where T : IGameEvent => _bus.Subscribe<T>(data => _heard.Add($"{name} {data}"), queue);

    /// <summary>
    /// Returns what was heard since the last call and empties the list, so each assertion covers
    /// only its own step.
    /// </summary>
    private string Take()
    {
        var heard = string.Join(", ", _heard);
        _heard.Clear();
        return heard;
    }

    private record First(int Number) : IGameEvent
    {
        /// <summary>
        /// Sealed because a derived record would otherwise generate its own ToString. With the
        /// runtime name, a delivered Derived would show as "Derived 1".
        /// </summary>
        public sealed override string ToString() => $"{GetType().Name} {Number}";
    }

    private sealed record Derived(int Number) : First(Number);

    private sealed record Second(int Number) : IGameEvent
    {
        public override string ToString() => $"Second {Number}";
    }
}
