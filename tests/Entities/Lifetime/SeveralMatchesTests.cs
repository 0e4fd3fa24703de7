/*
 * Proves that matches in one process don't disturb each other. A Course is a scripted match cut
 * into steps, whose log holds both what its listeners wrote and what its dispatcher sent. Two
 * courses are first run alone to get reference logs, then run again in turns, and the logs must be
 * equal. A second test checks directly which objects two matches share and which they don't.
 */
using Entities.Tests.Collections;
using Entities.Tests.GameNodes;
using Entities.Tests.Rules;
using Game.Common.Entities;
using Sample;

namespace Entities.Tests.Lifetime;

/// <summary>Matches of one process share metatypes and rules, but no state.</summary>
public class SeveralMatchesTests
{
    [Fact]
    public void InterleavedMatchesRunLikeSeparateOnes()
    {
        string[][] alone = [[.. new Course(0).Finish()], [.. new Course(1).Finish()]];
        // Guards the comparison below: the timer rule must have fired, and the two sides must
        // differ, or mixed-up matches could go unnoticed.
        Assert.Contains("shield True", alone[0]);
        Assert.NotEqual(alone[0], alone[1]);

        // The server and a client take turns, and the client also advances while the server delivers an event.
        var (server, client) = (new Course(0), new Course(1));
        // Runs a client step inside the server's WriteLog, thus in the middle of a delivery. The
        // client has no such callback, so the calls don't recurse.
        server.OnLogWritten = () => client.Step();
        // The single | evaluates both sides. With || the client would get no turn here while the
        // server still has steps.
        while (server.Step() | client.Step())
        {
        }
        Assert.Equal(alone, [[.. server.Finish()], [.. client.Finish()]]);
    }

    [Fact]
    public void MatchesShareMetatypesButNoServicesOrPools()
    {
        var (one, two) = (new MatchCore(), new MatchCore());
        one.Container.Create<Clock>();
        two.Container.Create<Clock>();
        var (first, second) = (one.Container.Create<Player>(), two.Container.Create<Player>());
        Assert.Same(first.Node.Metatype, second.Node.Metatype);

        // Only the first match gets a resolver for Service, so the lookup in the second must
        // throw.
        one.Container.AddResolver(_ => new Service());
        Assert.Throws<ArgumentException>(() => two.Container.GetSingleton<Service>());

        // A shared pool could hand the returned list out again to the second match.
        var lent = one.Container.Pool.GetList<Player>();
        one.Container.Pool.Return(lent);
        Assert.NotSame(lent, two.Container.Pool.GetList<Player>());

        one.Dispatcher.SilentMode = true;
        Assert.Empty(one.Sent(() => first.Health = 1));
        Assert.Single(two.Sent(() => second.Health = 1));
    }

    /// <summary>A short match that uses most features, and logs the events that its listeners receive and that it sends.</summary>
    private sealed class Course
    {
        private readonly MatchCore _core;
        private readonly List<string> _log = [];
        private readonly IEnumerator<int> _steps;

        public Course(byte current)
        {
            _core = new MatchCore(current, typeof(Player), typeof(Bullet));
            // An iterator runs none of its body until the first MoveNext, so OnLogWritten can be
            // set before the match starts.
            _steps = Play(current).GetEnumerator();
        }

        public Action? OnLogWritten { get; set; }

        public bool Step()
        {
            var goesOn = false;
            // Sent runs the step to its end before AddRange appends, so the lines written by
            // listeners come before the events of the same step.
            _log.AddRange(_core.Sent(() => goesOn = _steps.MoveNext()));
            return goesOn;
        }

        public List<string> Finish()
        {
            while (Step())
            {
            }
            return _log;
        }

        /// <summary>
        /// The yielded zeros are ignored. Each yield marks a point where the other match may take
        /// its turn.
        /// </summary>
        private IEnumerable<int> Play(int side)
        {
            var container = _core.Container;
            container.Activate(new Listener((_, context) =>
            {
                context.For<Player>().When(LifetimeEventType.OnStarted).Do(player => WriteLog($"start {player.Node.Id}"));
                context.For<Player>().On(player => player.Health).RunNewValueFrom((player, health) => WriteLog($"health of {player.Node.Id} is {health}"));
                context.For<Player>().On(player => player.Shield.IsFinished).RunNewValue(isFinished => WriteLog($"shield {isFinished}"));
                context.For<Player>().On(player => player.Hit).Called(strength => WriteLog($"hit {strength}"));
            }));
            yield return 0;

            // Its service is injected when this match creates one.
            var waiting = container.Create<Waiting>();
            var clock = container.Create<Clock>();
            yield return 0;

            var player = container.Create<Player>();
            player.Leader = container.Create<Player>();
            // The duration depends on the side, so the shield ends one clock tick later in the
            // client's course.
            player.Shield.Start(2 + side);
            yield return 0;

            // 25 frames exceed the twenty for which the dispatcher keeps events, so ClearOldEvents
            // has something to drop during the run.
            for (var i = 0; i < 25; i++)
            {
                _core.Loop.Post(() => clock.Now++);
                _core.Loop.Update();
                player.Leader.Health = i * (side + 1);
                _core.Dispatcher.ClearOldEvents();
                yield return 0;
            }

            container.Create<Service>();
            WriteLog($"service {waiting.Service!.Node.Id}");
            var profile = container.Create<Profile>();
            profile.Names.Add($"side {side}");
            player.Hit.Call(side);
            yield return 0;

            for (var i = 0; i < 3; i++)
            {
                var bullet = _core.GameNodes.CreateWithInject<Bullet>(new BulletDescriptor(side + i))!;
                WriteLog($"bullet {bullet.Node.Id} {string.Join(' ', bullet.Steps)}");
                // Yields while the bullet is in use, so the other match can create its own before
                // this one is released.
                yield return 0;
                container.Release(bullet);
            }

            player.Leader.DestroySelf();
            _core.Dispatcher.CleanSubscriptions();
            yield return 0;
            // Adds the final state to the log, so the comparison covers what the entities hold and
            // not only their events.
            WriteLog($"{_core.Domain.All<IEntity>().Count} entities at {_core.Loop.FrameNumber}: {_core.Domain.StateToString()}");
        }

        private void WriteLog(string text)
        {
            // Adds the text before the callback, as the callback may run another match.
            _log.Add(text);
            OnLogWritten?.Invoke();
        }
    }
}
