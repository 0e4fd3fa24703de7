/*
 * Pins down when rules declared through a ListenerContext call back, with which values and in
 * which order. Each test creates entities in a fresh MatchCore and activates a Listener, whose
 * Rules method hands the context to the test's lambda. Writes, signal calls and destruction then
 * trigger callbacks, which append text to a Received list. Comparing whole lists also shows that
 * nothing extra was called. The allocation test sums values instead, because building strings
 * would allocate.
 */
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Rules;

/// <summary>A listener with the rules that a test passes to it.</summary>
public class Listener(Action<Listener, ListenerContext> rules) : Entity, IListener
{
    public List<string> Received { get; } = [];

    /// <summary>
    /// Passes the listener itself, so that a rule can write to Received before Listen has returned
    /// the list.
    /// </summary>
    public void Rules(ListenerContext context) => rules(this, context);

    public void Receive(int value) => Received.Add($"{value}");
}

public class SubscriptionTests
{
    private readonly MatchCore _core = new();

    /// <summary>
    /// xUnit constructs the class again for each test, so nothing carries over. The clock comes
    /// first because players have Timer properties, and a Timer refers to a Clock.
    /// </summary>
    public SubscriptionTests() => _core.Container.Create<Clock>();

    [Fact]
    public void ChangesReachSubscribersToTheEntityAndToItsType()
    {
        var (player, other) = (_core.Container.Create<Player>(), _core.Container.Create<Player>());
        var received = Listen((listener, context) =>
        {
            context.For<Player>().On(player => player.Health).RunNewValueFrom((from, value) => listener.Received.Add($"{from.Node.Id} has {value}"));
            // The condition sees the new value: 10->9 is dropped because 9 isn't below 8, while
            // 9->5 passes.
            context.For(player).On(player => player.Health).If(health => health < 8).RunOldNew((old, value) => listener.Received.Add($"{old}->{value}"));
            context.For(player).On(player => player.Health).BindToValue(value => listener.Received.Add($"is {value}"));
        });

        player.Health = 9;
        other.Health = 5;
        player.Health = 5;
        // Writing the value that is already there isn't a change and adds no entry.
        player.Health = 5;

        var (one, two) = (player.Node.Id, other.Node.Id);
        Assert.Equal(["is 10", $"{one} has 9", "is 9", $"{two} has 5", $"{one} has 5", "9->5", "is 5"], received);
    }

    [Fact]
    public void BindingStartsWithTheCurrentValue()
    {
        var (player, leader) = (_core.Container.Create<Player>(), _core.Container.Create<Player>());
        leader.Leader = player;
        _core.Domain.Get<Clock>()!.Now = 4;
        var (one, two) = (player.Node.Id, leader.Node.Id);

        var received = Listen((listener, context) =>
        {
            // The player has no leader yet, so this binding stays silent until one is set.
            context.For(player).On(player => player.Leader).BindToValue(_ => listener.Received.Add("led"));
            // Clock is a singleton, so even without a target the binding starts with its current
            // value, 4.
            context.For<Clock>().On(clock => clock.Now).BindToValue(now => listener.Received.Add($"now {now}"));
            // Without a target, a binding starts with the default value.
            context.For<Player>().On(player => player.IsDead).BindToValue(isDead => listener.Received.Add($"dead {isDead}"));
            // The form that also passes the sender starts with one call per existing player, even
            // if the leader is null.
            context.For<Player>().On(player => player.Leader)
                .BindToValueFrom((from, leader) => listener.Received.Add($"{from.Node.Id} after {leader?.Node.Id}"));
        });
        Assert.Equal(["now 4", "dead False", $"{one} after ", $"{two} after {one}"], received);

        received.Clear();
        player.Leader = leader;
        Assert.Equal(["led", $"{one} after {two}"], received);
    }

    [Fact]
    public void FiltersAcceptChangesInOneDirection()
    {
        var player = _core.Container.Create<Player>();
        var received = Listen((listener, context) =>
        {
            context.For(player).On(player => player.Health).Increased().RunNewValue(health => listener.Received.Add($"up {health}"));
            context.For(player).On(player => player.Health).Decreased().RunNewValue(health => listener.Received.Add($"down {health}"));
            // Both filters must accept: 10->3 is below 5 but a decrease, and 3->5 is an increase
            // but not below 5.
            context.For(player).On(player => player.Health).Increased().If(health => health < 5)
                .RunNewValue(health => listener.Received.Add($"never {health}"));
            context.For(player).On(player => player.IsDead).Pressed().RunNewValue(_ => listener.Received.Add("dies"));
        });

        player.Health = 3;
        player.Health = 5;
        player.IsDead = true;
        player.IsDead = false;

        Assert.Equal(["down 3", "up 5", "dies"], received);
    }

    [Fact]
    public void SubscriptionEndsWithTheEntityThatOwnsTheCallback()
    {
        var (player, other) = (_core.Container.Create<Player>(), _core.Container.Activate(new Listener(static (_, _) => { })));
        // The rule belongs to one listener, but its callback is a method of the other. Destroying
        // that other entity is enough to stop the calls.
        Listen((_, context) => context.For(player).On(player => player.Health).RunNewValue(other.Receive));

        player.Health = 3;
        other.DestroySelf();
        player.Health = 5;

        Assert.Equal(["3"], other.Received);
    }

    [Fact]
    public void EachSignalCallReachesListenersAndIsSent()
    {
        var player = _core.Container.Create<Player>();
        var received = Listen((listener, context) =>
        {
            context.For<Player>().On(player => player.Hit).Called(damage => listener.Received.Add($"hit {damage}"));
            context.For(player).On(player => player.Died).Called(() => listener.Received.Add("died"));
        });
        var before = _core.Dispatcher.LastEventIdx;

        player.Hit.Call(3);
        // An equal argument counts again, unlike an equal property value.
        player.Hit.Call(3);
        player.Died.Call();

        Assert.Equal(["hit 3", "hit 3", "died"], received);
        Assert.Equal(
            ["SignalNetEvent<Int32>", "SignalNetEvent<Int32>", "SignalNetEvent"],
            _core.Dispatcher.GetEventsSince(before).Select(raised => raised.GetType().GetReadableName()));
    }

    [Fact]
    public void LifetimeEventsReachSubscribersToABaseType()
    {
        var received = Listen((listener, context) =>
        {
            context.For<IActor>().When(LifetimeEventType.Created).Do(actor => listener.Received.Add($"+{actor.Node.Id}"));
            context.For<Actor>().When(LifetimeEventType.OnDestroyed).Do(actor => listener.Received.Add($"-{actor.Node.Id}"));
        });

        var player = _core.Container.Create<Player>();
        player.DestroySelf();
        player.DestroySelf();

        Assert.Equal([$"+{player.Node.Id}", $"-{player.Node.Id}"], received);
    }

    [Fact]
    public void PropertyChangesWithSubscribersAllocateNothing()
    {
        var player = _core.Container.Create<Player>();
        var sum = 0;
        Action<int> add = value => sum += value;
        for (var i = 0; i < 2; i++)
        {
            Listen((_, context) =>
            {
                context.For(player).On(player => player.Health).RunNewValue(add);
                context.For<Player>().On(player => player.Health / 2).RunNewValue(add);
            });
        }
        // The first run gets one-time allocations out of the way, so that the second measures only
        // the repeated cost.
        Write();

        var before = GC.GetAllocatedBytesForCurrentThread();
        Write();

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        // Two listeners hear two runs. One run writes 2, 4 and so on to 200, which sum to 100 *
        // 101 = 10100, and the halves sum to 5050, so the total is 4 * 15150 = 60600.
        Assert.Equal(2 * 2 * (100 * 101 + 100 * 101 / 2), sum);

        void Write()
        {
            // Even values make the half change with each write too; the final 0 adds nothing to
            // the sum.
            for (var i = 1; i <= 100; i++)
                player.Health = i * 2;
            player.Health = 0;
            _core.Dispatcher.ClearAllEvents();
        }
    }

    /// <summary>
    /// Returns the listener's own list, not a snapshot, so later callbacks still show up in it.
    /// </summary>
    private List<string> Listen(Action<Listener, ListenerContext> rules) => _core.Container.Activate(new Listener(rules)).Received;
}
