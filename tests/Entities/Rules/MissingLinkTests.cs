/*
 * Checks that a rule whose getter meets a null reference yields a default value and throws
 * nothing, not even internally. Watcher binds five getters that reach through Target and its
 * Leader, and the test sets and then clears that leader. The expected log shows each value before,
 * during and after.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Rules;

public partial class Watcher : Entity, IListener
{
    public List<string> Received { get; } = [];

    [Tracked] public partial Player Target { get; set; }

    // Each getter reads through a reference that is null at first.
    public void Rules(ListenerContext context)
    {
        context.For(this).On(watcher => watcher.Target.Leader!.Health).BindToValue(value => Received.Add($"health {value}"));
        context.For(this).On(watcher => (watcher.Target.Health, watcher.Target.Leader!.IsDead)).BindToValue(value => Received.Add($"pair {value}"));
        // The ?. makes the result nullable, so a missing leader gives null, logged as "position "
        // with nothing behind it. Unlike the other values, it isn't reported at first.
        context.For(this).On(watcher => watcher.Target?.Leader!.Position).BindToValue(value => Received.Add($"position {value}"));
        // Handles null itself, so the result is -1 and not the default 0. With a leader it is
        // Max(10, 3) = 10.
        context.For(this).On(watcher => watcher.Target.Leader == null ? -1 : Mathf.Max(watcher.Target.Leader.Health, 3))
            .BindToValue(value => Received.Add($"largest {value}"));
        // The count is 0 with and without a leader, so it is logged only once.
        context.For(this).On(watcher => watcher.Target.Leader!.Node.Domain.ByInterface<Player>().Count(player => player.IsDead))
            .BindToValue(value => Received.Add($"dead {value}"));
    }
}

public class MissingLinkTests
{
    [Fact]
    public void NullOnTheGettersPathGivesTheDefaultValueWithoutAnException()
    {
        var core = new MatchCore();
        core.Container.Create<Clock>();
        var player = core.Container.Create<Player>();
        var thread = Environment.CurrentManagedThreadId;
        var exceptions = 0;
        // This event is also raised for exceptions that are caught later, so swallowed ones count
        // too. It covers all threads of the process, hence the filter that leaves out tests
        // running in parallel.
        AppDomain.CurrentDomain.FirstChanceException += (_, _) => exceptions += Environment.CurrentManagedThreadId == thread ? 1 : 0;

        var watcher = core.Container.Create<Watcher>(watcher => watcher.Target = player);
        player.Leader = core.Container.Create<Player>();
        player.Leader = null;

        Assert.Equal(0, exceptions);
        Assert.Equal(
            [
                "health 0", "pair (0, False)", "largest -1", "dead 0",
                "health 10", "pair (10, False)", "position (0, 0)", "largest 10",
                "health 0", "pair (0, False)", "position ", "largest -1",
            ],
            watcher.Received);
    }
}
