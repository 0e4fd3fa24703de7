/*
 * Follows values from a property change through When, WhenAny and WhenAll to subscribers.
 * RecordValues writes what arrives into _received, so a test compares both content and order. Much
 * of it concerns streams that are created, subscribed or disposed while a notification is under
 * way. xUnit makes a new player and list for each test.
 */
using Core.Reactive;
using Core.Rx;

namespace Core.Tests.Reactive;

public class PropertyStreamTests
{
    private readonly Player _player = new();
    private readonly List<object?> _received = [];

    [Fact]
    public void StreamSendsTheCurrentValueAfterEachNotification()
    {
        _player.PropertyChanged += (_, _) => _received.Add("handler");
        _player.Level = 2;
        // Neither the 2 set before subscribing nor the 4 set after disposal reaches the streams,
        // and PropertyChanged handlers run ahead of them.
        using (RecordValues(_player.When(player => player.Level), "first"))
        using (RecordValues(_player.When(static (IPlayer player) => player.Level), "second"))
            _player.Level = 3;
        _player.Level = 4;

        Assert.Equal(["handler", "handler", "first 3", "second 3", "handler"], _received);
    }

    [Fact]
    public void StreamsAreNotifiedInCreationOrder()
    {
        // The place in the order belongs to the stream, not the subscription: first is subscribed
        // last here and still receives its value before second.
        var (first, second) = (_player.When(player => player.Level), _player.When(player => player.Level));
        RecordValues(second, "second");
        RecordValues(first, "first").Dispose();
        RecordValues(first, "first");

        _player.Level = 2;

        Assert.Equal(["first 2", "second 2"], _received);
    }

    [Fact]
    public void StreamsCanBeSubscribedAndDisposedDuringANotification()
    {
        var earlier = _player.When(player => player.Level);
        // Declared separately so that the callback can dispose its own subscription. It is set in
        // time because subscribing sends no value.
        IDisposable? once = null;
        once = _player.When(player => player.Level).Subscribe(level =>
        {
            _received.Add($"once {level}");
            once!.Dispose();
            // This stream was created before the running one, so its turn has passed and it misses
            // 2.
            RecordValues(earlier, "earlier");
            // This stream joins at the end, behind "last", so the same notification still reaches
            // it.
            RecordValues(_player.When(player => player.Level), "new");
        });
        RecordValues(_player.When(player => player.Level), "last");

        _player.Level = 2;
        Assert.Equal(["once 2", "last 2", "new 2"], _received);

        _received.Clear();
        _player.Level = 3;
        // In the next round each stream takes its turn by creation: earlier, last, new.
        Assert.Equal(["earlier 3", "last 3", "new 3"], _received);
    }

    [Fact]
    public void UnsubscribingDuringANotificationTakesEffectAtOnce()
    {
        var levels = _player.When(player => player.Level);
        IDisposable? second = null;
        // Disposes the next subscriber before its turn; it gets nothing although it was subscribed
        // when the notification began.
        levels.Subscribe(_ => second!.Dispose());
        second = RecordValues(levels, "second");
        RecordValues(levels, "third");

        _player.Level = 2;

        Assert.Equal(["third 2"], _received);
    }

    [Fact]
    public void StreamsWithoutSubscribersAreGarbageCollected()
    {
        // The stream is created in a local function, so no variable in this method can keep it
        // alive.
        var stream = ObserveForAWhile();
        GC.Collect();
        Assert.False(stream.IsAlive);
        // Keeps the player alive past the collection; otherwise the stream could vanish along with
        // it and the test would prove nothing.
        GC.KeepAlive(_player);

        WeakReference ObserveForAWhile()
        {
            var levels = _player.When(player => player.Level);
            // The stream has to be used and left once, to show that the player lets go of it after
            // the last subscriber.
            using (RecordValues(levels))
                _player.Level++;
            return new WeakReference(levels);
        }
    }

    [Fact]
    public void DisposingAStreamCompletesIt()
    {
        var levels = _player.When(player => player.Level);
        // Disposing the stream itself, unlike disposing a subscription, calls the completion
        // handler.
        levels.Subscribe(level => _received.Add(level), () => _received.Add("end"));

        ((IDisposable)levels).Dispose();
        _player.Level = 2;

        Assert.Equal(["end"], _received);
    }

    [Fact]
    public void WhenAnySendsTheLatestValuesAfterEachChange()
    {
        var any = _player.WhenAny(player => player.Level, player => player.Name);
        _player.Name = "missed";
        RecordValues(any);
        _player.Level = 2;
        _player.Name = "Ann";

        // Name was set before subscribing, so its part stays empty until it changes again: the
        // current value isn't looked up.
        Assert.Equal([" (2, )", " (2, Ann)"], _received);
    }

    [Fact]
    public void WhenAllPairsChangesByTheirNumber()
    {
        // The nth level waits for the nth name, so 2 goes with Ann and 3 with Bob. With a single
        // property there is nothing to wait for, and 200 and 300 arrive first.
        RecordValues(_player.WhenAll(player => player.Level, player => player.Name, (level, name) => $"{name}{level}"));
        RecordValues(_player.WhenAll(player => player.Level, level => level * 100));
        _player.Level = 2;
        _player.Level = 3;
        _player.Name = "Ann";
        _player.Name = "Bob";

        Assert.Equal([" 200", " 300", " Ann2", " Bob3"], _received);
    }

    [Fact]
    public void WhenRejectsAnythingButAPropertyOfTheObject()
    {
        var self = new Selfish();
        // The lambda is valid, yet the call is rejected for the text passed beside it, so When
        // judges the expression by that text.
        Reject("MemberExpression is expected.", () => self.When(player => player.Level, "player => (object)player.Level"));
        Reject("MemberExpression is expected.", () => self.When(player => player.Level, "player => player.ToString()"));
        Reject("Property was not found.", () => self.When(player => player.Field));
        // Only a direct member is accepted, not a path through another property.
        Reject("Property was not found.", () => self.When(player => player.Level, "player => player.Next.Level"));
        // Accepted, since Next is itself a property of the object; an exception here would fail
        // the test.
        self.When(player => player.Next!);

        static void Reject(string text, Func<object> when) => Assert.Equal(text, Assert.ThrowsAny<Exception>(when).Message);
    }

    /// <summary>
    /// Without a name the entry starts with a space, as in " 200".
    /// </summary>
    private IDisposable RecordValues<T>(IObservable<T> stream, object? by = null) => stream.Subscribe(value => _received.Add($"{by} {value}"));

    private sealed class Selfish : ReactiveObject<Selfish>
    {
        public int Field = 0;

        public int Level => 0;

        public Selfish Next => this;
    }
}
