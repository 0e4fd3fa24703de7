/*
 * Checks that clients which only watch a match hold the same state as the server, even after
 * events were lost or could not be sent. LossyClient builds a client core on a link to the match
 * host and applies the states and events that arrive on it. A test changes or runs the server
 * match, lets the messages through and compares both cores. Messages are applied as they arrive
 * while the match runs, so Step is needed only for the client's own loop. A new full state comes
 * only after AskForState.
 */
using Core.Coroutines;
using Game.Client.Fight;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Entities.GameNodes;
using Game.Common.Fight;
using Game.Common.Fight.PvpCore;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;
using Game.Common.Protocol;
using GameServer.Matches;
using Microsoft.Extensions.Logging.Abstractions;

namespace Fight.Tests.Matches;

public class RepairTests
{
    /// <summary>The lost events include created and destroyed entities, references and list items.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    public void AFullSnapshotRepairsAClientAfterIncompleteBatches(int seed)
    {
        using var match = new TestMatch(GameModeCode.DevMode, bots: 6, location: TestGame.Location, seed: seed);
        using var client = new LossyClient(match.Host);
        var worst = 0;
        for (var tick = 1; tick <= 600; tick++)
        {
            // 20 ticks with incomplete batches, then a full snapshot, and no loss for a while.
            client.IsLossy = tick % 60 is > 10 and <= 30;
            // In each cycle of 60 ticks, ticks 11 to 30 lose events and the state is asked for in
            // tick 31. That tick is not compared yet. Ticks 32 to 59 and the first 11 ticks of the
            // next cycle must show no difference.
            if (tick % 60 == 31)
                client.AskForState();
            match.Run(1);
            client.Step();
            var differences = client.FindDifferences();
            worst = Math.Max(worst, differences.Count);
            if (tick % 60 is <= 10 or > 31)
                Assert.True(differences.Count == 0, $"tick {tick}: {string.Join('\n', differences.Take(5))}");
        }
        // Makes sure that the loss did harm. If the client had stayed correct during the lossy
        // ticks, the checks above would prove nothing about the repair.
        Assert.True(worst > 10, "nothing was lost");
    }

    /// <summary>The displayed bullet ends when its replica becomes inactive, and would otherwise stay in the air.</summary>
    [Fact]
    public void BulletsThatAreMissingInAFullSnapshotBecomeInactive()
    {
        using var match = new TestMatch(GameModeCode.DevMode, bots: 1);
        using var client = new LossyClient(match.Host);
        var real = match.Match.Core.GameNodeFactory.Create<ServerBallisticBullet>(new ServerBallisticBulletDescriptor([], 1, 1, 1, 100f))!;
        real.IsActive = true;
        match.Run(12);
        // The reference is kept because the bullet can no longer be found in the client's domain
        // once it is removed.
        var copy = Assert.Single(client.Core.Domain.All<ServerBallisticBullet>());
        Assert.True(copy.IsActive);

        real.IsActive = false;
        real.ReleaseSelf();
        // Asked for before the tick runs, when the bullet is already released, so the state that
        // answers does not contain it.
        client.AskForState();
        match.Run(1);
        Assert.Empty(client.Core.Domain.All<ServerBallisticBullet>());
        // Removing the replica from the domain is not enough. Whoever still holds it must see it
        // as inactive.
        Assert.False(copy.IsActive);
    }

    /// <summary>There is no record for clearing a list. Events after it still have to be sent.</summary>
    [Fact]
    public void AnEventWithoutARecordDoesNotBlockOthers()
    {
        using var match = new TestMatch(GameModeCode.DevMode, bots: 1);
        using var mirror = new MatchMirror(match.Host);
        match.Run(2);
        // Brings the mirror up to date first, so that a difference found later comes from the two
        // changes below.
        mirror.Step();
        var errors = MatchLog.CollectErrors();
        // The order matters: the event that cannot be sent comes first, and the changed Krobles
        // have to get past it in the same tick.
        match.Match.Core.Dispatcher.NetDispatch(new CollectionSimpleNetEvent(match.Players[0].Node.Id, CollectionEventType.Cleared));
        match.Players[0].Krobles = 7;
        match.Run(1);
        mirror.Step();
        Assert.Empty(mirror.FindDifferences());
        // Exactly one error is expected, so the skipped event is reported once and nothing else
        // goes wrong.
        Assert.Contains("is not sent", Assert.Single(errors), StringComparison.Ordinal);
    }

    /// <summary>
    /// An observer that can drop part of what it receives. It does not own the host, which belongs
    /// to the match of the test.
    /// </summary>
    private sealed class LossyClient : IDisposable
    {
        private readonly MatchHost _host;
        private readonly InMemoryLink _link;
        private readonly CoroutineManagerBase _coroutines = new(4, 1000, NullLogger.Instance);
        private readonly ClientCore _core;
        private readonly TestClientSession _session;

        public LossyClient(MatchHost host)
        {
            _host = host;
            _link = InMemoryLink.Watch(host);
            var setup = new ClientMatchSetup
            {
                UserId = long.MaxValue,
                NetPlayerId = NetPlayerManager.ObserverNetPlayerId,
                LocationId = TestGame.Location,
                IsReplay = true,
            };
            _core = new ClientCore(setup, _coroutines);
            _session = new TestClientSession(_core.Core);
            // States and events are applied in the name of the server's net player.
            var server = _core.Core.Domain.NetPlayerManager.GetNetPlayerByNetPlayerId(NetPlayerManager.ServerNetPlayerId);
            var formatter = new ListNetEventDtoProtoFormatter();
            _link.Subscribe<PlayerMessage.StateMsg>(state => _session.ApplyState(state, server));
            _link.Subscribe<PlayerMessage.EventsMsg>(message =>
            {
                var events = formatter.ReadEvents(message.Events, message.EventsCount);
                // A lossy batch keeps its first half, rounded down: of 5 events 2 are applied, and
                // of a single event none. The flag is read on arrival, so it has to be set before
                // the match runs.
                _session.ApplyEventsFromServer(IsLossy ? [.. events.Take(events.Count / 2)] : events, server);
            });
            // Comes after both subscriptions, so that the first state finds its handler.
            AskForState();
        }

        public bool IsLossy { get; set; }

        public ZariDoro Core => _core.Core;

        public void AskForState() => _link.Send(new PlayerMessage.ReadyMsg { NetControllersEventDtos = [], IsReadyForState = true });

        public void Step() => _core.Core.LoopProvider.Update();

        public List<string> FindDifferences() => [.. MirrorComparison.FindDifferences(_host.Match.Core, _core.Core)];

        public void Dispose()
        {
            // The session works on the core, and the core uses the coroutines, so they are
            // disposed in this order.
            _session.Dispose();
            _core.Dispose();
            _coroutines.Dispose();
        }
    }
}
