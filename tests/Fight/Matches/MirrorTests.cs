/*
 * Runs a match on the server side next to copies of it and fails as soon as a copy differs. Each
 * pass of a test runs the match for one tick and then calls Observer.Step, which advances the
 * observer's MatchMirror and returns up to five descriptions of what is wrong; an empty result
 * means that the copy is right. The observer also listens to its mirror's container, so that Step
 * can report entities whose values are right but which were never started, or were started twice.
 */
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using GameServer.Matches;

namespace Fight.Tests.Matches;

public class MirrorTests
{
    private const int Ticks = 1200;

    [Theory]
    [MemberData(nameof(GameModeTests.Modes), MemberType = typeof(GameModeTests))]
    public void ReplicasOnClientsAlwaysEqualTheMatch(GameModeCode mode, GameModeConfigBase config)
    {
        // The late observer is created after tick 300 has run and is compared in that same pass,
        // so it must be equal at its very first step. It stays null if the match ends earlier.
        const int Joins = 300;
        var errors = MatchLog.CollectErrors();
        using var match = new TestMatch(mode, bots: 6, config: config, location: TestGame.Location);
        using var early = new Observer(match);
        Observer? late = null;
        for (var tick = 1; tick <= Ticks && !match.Host.IsOver; tick++)
        {
            match.Run(1);
            if (tick == Joins)
                late = new Observer(match);
            Assert.Equal([], early.Step());
            Assert.Equal([], late?.Step() ?? []);
        }
        late?.Dispose();
        Assert.True(errors.IsEmpty, string.Join('\n', errors.Take(3)));
    }

    /// <summary>Every ten seconds, the client loses events for one second and then requests a full snapshot.</summary>
    [Theory]
    [InlineData(1f)]
    [InlineData(0.3f)]
    [InlineData(0.02f)]
    public void AFullSnapshotRepairsAClientThatHasLostEvents(float share)
    {
        using var match = new TestMatch(GameModeCode.DevMode, bots: 6, location: TestGame.Location);
        using var client = new Observer(match);
        var rnd = new Rnd(3);
        for (var tick = 1; tick <= Ticks; tick++)
        {
            // Ticks 90 to 99 of each hundred lose events. The request goes out at 99, and at tick
            // 100 the copy must be equal again.
            var misses = tick % 100 >= 90;
            // An event is lost when the random value is below the share, so 0.02 loses few events
            // and 0.3 far more.
            client.Mirror.Hears = misses ? _ => rnd.Value >= share : static _ => true;
            match.Run(1);
            var differences = client.Step();
            if (!misses)
                Assert.Equal([], differences);
            else if (tick % 100 == 99)
                client.Mirror.AskForState();
        }
    }

    /// <summary>
    /// Compares a client's copy with the match, and checks that each entity was started once. Otherwise an entity may have the right values, but no
    /// physics body and no view.
    /// </summary>
    private sealed class Observer : IDisposable, IListener
    {
        /// <summary>
        /// Compares by reference, so two entities that count as equal are still tracked apart.
        /// </summary>
        private readonly HashSet<IEntity> _started = new(ReferenceEqualityComparer.Instance);
        /// <summary>
        /// Entries are never removed, so one repeated start makes all later steps fail too.
        /// </summary>
        private readonly List<string> _startedAgain = [];

        public Observer(TestMatch match)
        {
            Mirror = new MatchMirror(match.Host);
            Mirror.Core.Container.Activate(this);
        }

        public MatchMirror Mirror { get; }

        public Node Node { get; set; } = null!;

        public void Rules(ListenerContext context)
        {
            context.For<IEntity>().When(LifetimeEventType.Created).Do(entity =>
            {
                if (!_started.Add(entity))
                    _startedAgain.Add($"{entity} is started again");
            });
            // Forgetting a destroyed entity allows the same object to be started again later
            // without being reported.
            context.For<IEntity>().When(LifetimeEventType.OnDestroyed).Do(entity => _started.Remove(entity));
        }

        public string[] Step()
        {
            Mirror.Step();
            var idle = Mirror.Core.Domain.All<IEntity>()
                .FindAll(entity => Mirror.Core.Container.NeedsContainerNetEvent(entity) && !_started.Contains(entity))
                .Select(static entity => $"{entity} is not started");
            return [.. Mirror.FindDifferences().Concat(idle).Concat(_startedAgain).Take(5)];
        }

        public void Dispose() => Mirror.Dispose();
    }
}
