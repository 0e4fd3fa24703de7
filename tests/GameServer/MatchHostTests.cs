/*
 * Checks how a match starts, continues and ends while its users join, get ready, leave or fail.
 * Most tests call Tick on the host themselves, so time is counted in ticks, ten of them for a
 * second, and nothing depends on the clock. The others give the host to a MatchRunner, which ticks
 * it in the background and reports the end through a callback. Messages reach a user through the
 * delegate passed to Join, so a test can also slow down or break the match from there.
 */
using System.Collections.Concurrent;
using System.Diagnostics.Metrics;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Protocol;
using Game.Server.Fight;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Bot;
using GameServer.Matches;

namespace GameServer.Tests;

public sealed class MatchHostTests : IDisposable
{
    /// <summary>
    /// Each test case gets its own match, in which nobody has joined yet. Runners are disposed when
    /// the test method ends, before Dispose releases the host that they tick.
    /// </summary>
    private readonly MatchHost _host;

    public MatchHostTests()
    {
        var factory = TestContent.Load();
        var character = BaseDataFacade.Instance.CharacterDefs.Values.First();
        // Nobody can win in this mode, so the match doesn't end early.
        _host = factory.Create(
            factory.GetMode((long)GameModeCode.DevMode), 4, 1,
            MatchFactory.CreateParticipant(1, 1, "first", character), MatchFactory.CreateParticipant(2, 2, "second", character));
    }

    [Fact]
    public void MatchesStartWhenAllUsersAreReady()
    {
        var first = Join(1);
        var second = Join(2);
        // These are more than the 100 ticks after which a match starts with one ready user, so
        // joining alone doesn't begin the countdown.
        Tick(150);
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
        first.Connection.Receive(Ready());
        // Well below 100 ticks, so the countdown of the first user can't be what starts the match.
        Tick(20);
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
        second.Connection.Receive(Ready());
        Tick(2);
        Assert.Equal(MatchState.InProgress, _host.Match.Mode.State);
        // Nothing was sent during the wait. The first message is the full state, and events follow
        // from the next tick on.
        Assert.Equal([typeof(PlayerMessage.StateMsg), typeof(PlayerMessage.EventsMsg)], first.Received.Select(static message => message.GetType()));
    }

    [Fact]
    public void MatchesStartTenSecondsAfterTheFirstUserIsReady()
    {
        // These ticks must not count: if the countdown began with the match, it would end halfway
        // through the next 100.
        Tick(50);
        Join(1).Connection.Receive(Ready());
        Tick(100);
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
        Tick(1);
        Assert.Equal(MatchState.InProgress, _host.Match.Mode.State);
    }

    /// <summary>Clients need the same time to load, whatever the speed of the match.</summary>
    [Fact]
    public async Task FastMatchesWaitForUsersInRealTime()
    {
        // At this speed a second would hold 10 * 1000 = 10,000 ticks, far beyond the limits of 100
        // and 1200 ticks in the other tests. The match still waits, so its waiting time isn't sped
        // up.
        using var runner = new MatchRunner(_host, speed: 1000);
        await Task.Delay(TimeSpan.FromSeconds(1), TestContext.Current.CancellationToken);
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
    }

    /// <summary>Finished matches are disposed on the match threads, not on the server thread.</summary>
    [Fact]
    public async Task AWaitingMatchDoesNotBlockOthers()
    {
        using var waiting = new MatchRunner(_host, speed: 1000);
        var factory = TestContent.Load();
        var mode = factory.GetMode((long)GameModeCode.BattleForKrobles);
        // The upper bound is exclusive: with 8 processors, 16 matches run, with the seeds 1 to 16.
        await Parallel.ForAsync(1, 2 * Environment.ProcessorCount + 1, TestContext.Current.CancellationToken, async (seed, _) =>
        {
            var over = new TaskCompletionSource<bool>();
            // These matches have no users to wait for, so they can run to their end. No player is
            // left in the domain when the callback runs, which shows that the match was disposed
            // before it.
            using var runner = new MatchRunner(
                factory.Create(mode, 2, seed), speed: 1000,
                host => over.SetResult(host.IsOver && host.Match.Core.Domain.All<Player>().Count == 0));
            Assert.True(await over.Task);
        });
        Assert.Equal(MatchState.Waiting, _host.Match.Mode.State);
    }

    /// <summary>The metric for operators must show the delay.</summary>
    [Fact]
    public void TheFirstTickAfterALongStallIsMeasuredAsLate()
    {
        // Measurements arrive on the thread that records them, while the test reads the queue on
        // its own.
        var late = new ConcurrentQueue<double>();
        using var listener = new MeterListener();
        // Set before Start, which reports the instruments that exist already.
        listener.InstrumentPublished = static (instrument, listener) =>
        {
            if (instrument.Name == "kroble.tick.lateness")
                listener.EnableMeasurementEvents(instrument);
        };
        listener.SetMeasurementEventCallback<double>((_, ms, _, _) => late.Enqueue(ms));
        listener.Start();
        // Both users share this flag, so only the first message stalls the match.
        var hasStalled = false;
        foreach (var id in new[] { 1, 2 })
        {
            _host.Join(id, _ =>
            {
                if (!hasStalled)
                    Thread.Sleep(2000);
                hasStalled = true;
            }).Receive(Ready());
        }
        // A tick has 100 ms at normal speed. After a stall of 2000 ms the next one begins about
        // 1900 ms late, which is still above the limit of 1500.
        using var runner = new MatchRunner(_host);
        // The tick that has stalled, and the next one.
        Assert.True(SpinWait.SpinUntil(() => late.Count(static ms => ms > 1500) >= 2, TimeSpan.FromSeconds(30)));
    }

    /// <summary>The server then notifies its players, and other matches aren't affected.</summary>
    [Fact]
    public async Task MatchesThatKeepFailingEndWithoutResults()
    {
        // Each user's first message removes their own profile from the running match, which makes
        // later ticks fail. The profile may be gone when another message comes, hence the null
        // check.
        foreach (var id in new[] { 1, 2 })
            _host.Join(id, _ => _host.Match.Core.Domain.All<BattleProfile>().Find(profile => profile.Info!.Id == id)?.DestroySelf()).Receive(Ready());
        var over = new TaskCompletionSource<bool>();
        using var runner = new MatchRunner(_host, speed: 1000, host => over.SetResult(host.IsOver));
        // The callback runs although the match isn't over. The time limit turns a callback that
        // never comes into a failure.
        Assert.False(await over.Task.WaitAsync(TimeSpan.FromSeconds(30), TestContext.Current.CancellationToken));
    }

    /// <summary>All players of the server wait while a match is being stopped.</summary>
    [Fact]
    public void MatchesThatAreAlwaysLateCanBeStopped()
    {
        using var hasState = new ManualResetEventSlim();
        foreach (var id in new[] { 1, 2 })
        {
            _host.Join(id, _ =>
            {
                hasState.Set();
                // At speed 1000 a tick has 0.1 ms, so this delay keeps the runner behind and
                // leaves it no pause between ticks.
                Thread.Sleep(1);
            }).Receive(Ready());
        }
        var isOver = false;
        var runner = new MatchRunner(_host, speed: 1000, _ => isOver = true);
        // Stopping is only tested once the match is sending messages, not while it waits for
        // users.
        hasState.Wait(TestContext.Current.CancellationToken);
        runner.Dispose();
        // Stopping a match from outside doesn't report it as finished.
        Assert.False(isOver);
        // A second call does nothing. It happens if the match ends by itself at the same moment.
        runner.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADesertedMatchEndsWithResults(bool hasBeenPlayed)
    {
        // A match that nobody has ever joined must end in the same way as one that both users have
        // left.
        if (hasBeenPlayed)
        {
            var users = new[] { Join(1), Join(2) };
            foreach (var user in users)
                user.Connection.Receive(Ready());
            Tick(100);
            foreach (var user in users)
                _host.Leave(user.Connection, new BotParameters());
        }
        Tick(1200);
        Assert.False(_host.IsOver);
        // Users who return in time can continue.
        Join(1).Connection.Receive(Ready());
        // Together with the 1200 ticks before, this exceeds the limit, so the return has stopped
        // the countdown.
        Tick(200);
        Assert.False(_host.IsOver);
        // Joining again replaces the earlier connection of user 1, so the match is deserted once
        // this one leaves.
        _host.Leave(Join(1).Connection, new BotParameters());
        Tick(1202);
        // There is a result for each of the four places in the match, not just for the two users.
        Assert.Equal(4, _host.Match.Results?.Count);
    }

    [Fact]
    public void AFailingConnectionDoesNotAffectOthersAndGetsANewSnapshot()
    {
        var isCut = false;
        var received = new List<PlayerMessage>();
        var broken = _host.Join(1, message =>
        {
            if (isCut)
                throw new IOException();
            received.Add(message);
        });
        var other = Join(2);
        broken.Receive(Ready());
        other.Connection.Receive(Ready());
        Tick(20);
        // The user's delegate now throws during the tick. The exception must not leave Tick, or
        // the test would end here.
        isCut = true;
        Tick(5);
        isCut = false;
        received.Clear();
        Tick(10);
        // One message per tick: 20 + 5 + 10 = 35, so the other user has missed none.
        Assert.Equal(35, other.Received.Count);
        Assert.Single(received, static message => message is PlayerMessage.StateMsg);
    }

    [Fact]
    public async Task UsersCanJoinAndLeaveOnOtherThreadsDuringTheMatch()
    {
        // The match only ticks when needed, so that it isn't over before both threads have finished on a busy machine.
        using var wantsTick = new SemaphoreSlim(0);
        var visits = Enumerable.Range(1, 2).Select(id => Task.Run(() =>
        {
            for (var i = 0; i < 100; i++)
            {
                using var hasState = new ManualResetEventSlim();
                var connection = _host.Join(id, _ => hasState.Set());
                connection.Receive(Ready());
                // Released after Ready, so that the tick finds a ready user. A tick used up
                // earlier might send nothing, and the wait below would not end.
                wantsTick.Release();
                hasState.Wait();
                _host.Leave(connection, new BotParameters());
            }
        })).ToArray();
        // Only this thread ticks. The short timeout lets it notice that both visitors have
        // finished without asking for another tick.
        while (!Array.TrueForAll(visits, static visit => visit.IsCompleted))
        {
            if (wantsTick.Wait(10, TestContext.Current.CancellationToken))
                Tick(1);
        }
        // A failed visit also counts as completed above; its exception is thrown here.
        await Task.WhenAll(visits);
        var (connection, received) = Join(1);
        connection.Receive(Ready());
        Tick(2);
        Assert.Equal([typeof(PlayerMessage.StateMsg), typeof(PlayerMessage.EventsMsg)], received.Select(static message => message.GetType()));
    }

    public void Dispose() => _host.Dispose();

    private static PlayerMessage.ReadyMsg Ready() => new() { IsReadyForState = true };

    /// <summary>
    /// The list is filled during Tick, on the thread that calls it, so tests read it between ticks
    /// without a lock.
    /// </summary>
    private (MatchConnection Connection, List<PlayerMessage> Received) Join(long id)
    {
        var received = new List<PlayerMessage>();
        return (_host.Join(id, received.Add), received);
    }

    private void Tick(int times)
    {
        for (var i = 0; i < times; i++)
            _host.Tick();
    }
}
