/*
 * Plays battle rooms against a simulated server match and checks how they step, end and stop.
 * TestMatch hosts the match, and the TestRoom of each test joins it with a clock that is moved by
 * hand. PassTime advances only the client, while Run advances the server and the client together.
 * Some tests wait for the match to end by itself, others call EndMatch with their own results, and
 * both then read the outcome from the room's IMatchContext.
 */
using Client.App;
using Client.Battle;
using Game.Client.Fight.Actors;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Badges;
using Game.Common.Entities.MatchResult;
using Game.Common.Protocol;

namespace Client.Tests.Battle;

public sealed class BattleRoomTests : IDisposable
{
    /// <summary>
    /// The limit of 20 seconds makes the match end by itself, which the loops waiting for IsOver
    /// rely on.
    /// </summary>
    private readonly TestMatch _match = new(
        GameModeCode.BattleForKrobles, players: 1, bots: 2, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }, seconds: 20);

    public void Dispose() => _match.Dispose();

    [Fact]
    public void RoomRunsOneStepPerTickAndSkipsMissedOnes()
    {
        using var room = new TestRoom(_match).Enter();
        var core = room.Room.Core!;
        // The session starts in the middle of a tick.
        (int Wait, int Frame, int Steps)[] frames = [(40, 0, 0), (10, 1, 1), (50, 1, 1), (50, 2, 2), (350, 5, 3), (50, 6, 4)];
        // Counted from the last full tick, the clock starts at 50 ms and reads 90, 100, 150, 200,
        // 550 and 600 after the waits. The frame is the number of whole ticks of 100 ms, so 550
        // gives frame 5. This jump from frame 2 to 5 adds a single step, from 2 to 3, as missed
        // frames aren't caught up.
        foreach (var (wait, frame, steps) in frames)
        {
            room.PassTime(wait);
            Assert.Equal((frame, steps), (core.Container.CurrentFrameId, core.LoopProvider.FrameNumber));
        }
    }

    [Fact]
    public void ResultsAreKeptForTheScreensAfterTheMatch()
    {
        using var room = new TestRoom(_match).Enter();
        var context = room.Room.RequestContext<IMatchContext>()!;
        // 100 ticks of 100 ms are 10 of the match's 20 seconds, so there can't be any results yet.
        room.Run(100);
        Assert.Single(room.Sent.OfType<PlayerMessage.EnterRoomC2S>());
        Assert.Null(context.Results);

        while (!_match.Host.IsOver)
            room.Run(1);
        // The host is over now, but the room gets another tick to handle the end before its
        // context is read.
        room.Run(1);
        var rows = _match.Match.Results!;
        // TestRoom joins as user 1 by default, so only the row with this profile may be marked as
        // current.
        Assert.Equal(
            rows.Select(static row => (row.ProfileId, row.Place, row.Score, row.ProfileId == 1)),
            context.Results!.Select(static result => (result.UserId, result.Place, result.Score, result.IsCurrent)));
        Assert.All(context.Results!, static result => Assert.Equal(2, result.Level));
        Assert.Equal((GameModeCode.BattleForKrobles, TestGame.Empty, false), (context.GameMode, context.LocationId, context.IsMatchByInvitation));

        // The loop continues, but the session has stopped.
        var (sent, frame) = (room.Sent.Count, room.Room.Core!.LoopProvider.FrameNumber);
        room.PassTime(TestRoom.TickMs);
        Assert.Equal((sent, frame + 1), (room.Sent.Count, room.Room.Core.LoopProvider.FrameNumber));

        // Keeps the list itself, because disposal is expected to empty it and not merely to drop
        // it from the context.
        var results = context.Results!;
        room.Room.Dispose();
        Assert.Empty(results);
    }

    /// <summary>The screens after a match wait for the reward.</summary>
    [Fact]
    public void IncompleteResultsStillEndTheMatch()
    {
        var line = new PlayerMatchResultDto { ProfileId = 1, Place = 3 };
        (PlayerMessage.MatchResultsS2C Message, int Lines)[] endings =
        [
            (new(), 0),
            (new() { Results = [null, new() { ProfileId = 99 }, line], Reward = new() { League = 77 } }, 1),
            (new() { Results = [line, line], UpdatedTreasury = new() { Level = -1 } }, 2),
        ];
        // The first message has no results and gives 0 lines. In the second, null and profile 99
        // are skipped, which leaves 1. In the third, the same line is given twice and both are
        // kept, so duplicates aren't merged.
        foreach (var (message, lines) in endings)
        {
            using var room = new TestRoom(_match).Enter();
            room.Run(3);
            // Calls the handler that the room subscribed, so the results arrive although the match
            // on the host goes on.
            room.EndMatch!(message);
            room.Run(1);
            var context = room.Room.RequestContext<IMatchContext>()!;
            // Expected for all three messages, although only the second one sets a reward.
            Assert.NotNull(context.MatchReward);
            Assert.Equal(lines, context.Results!.Count);
        }
    }

    [Fact]
    public void ResultsContainTheValuesOfTheServer()
    {
        using var room = new TestRoom(_match).Enter();
        room.Run(3);
        var badges = new UserBadgesEntry();
        // Each number occurs once, so two fields that were mixed up on the way to the context
        // would be noticed.
        room.EndMatch!(new()
        {
            Results =
            [
                new()
                {
                    ProfileId = 1, Place = 2, Score = 3, TransferredKrobles = 4, ZombiesKilled = 5, KillAssists = 6,
                    Rank = 7, Reputation = 8, ReputationDiff = 9, BattleCount = 10, Badges = badges,
                },
            ],
        });
        room.Run(1);
        var ownResult = Assert.Single(room.Room.RequestContext<IMatchContext>()!.Results!);
        Assert.Equal((2, 3, 4, 5, 6), (ownResult.Place, ownResult.Score, ownResult.TransferredKrobles, ownResult.ZombiesKilled, ownResult.KillAssists));
        Assert.Equal((7, 8, 9, 10, badges), (ownResult.Rank, ownResult.Reputation, ownResult.ReputationDiff, ownResult.BattleCount, ownResult.UserBadges));
    }

    [Fact]
    public void DisposedRoomsStopTheirMatch()
    {
        using var room = new TestRoom(_match).Enter();
        room.Run(10);
        // Kept in a variable because the room's Core is null after disposal, while the test still
        // has to read its frame number.
        var core = room.Room.Core!;
        var steps = core.LoopProvider.FrameNumber;
        room.Room.Dispose();
        // The coroutines are still updated here, so a loop that survived the disposal would raise
        // the frame number.
        while (!_match.Host.IsOver)
            room.Run(1);
        Assert.Null(room.Room.Core);
        Assert.Equal(steps, core.LoopProvider.FrameNumber);
    }

    [Fact]
    public void ReplaysHaveNoControlledPlayer()
    {
        var descriptor = _match.Host.Descriptor;
        // This changes the host's own descriptor. xunit creates the class anew for each test, so
        // other tests don't see the change.
        descriptor.IsReplay = true;
        using var room = new TestRoom(_match, descriptor).Enter();
        Assert.Equal(ClientStaticState.ObserverNetId, room.Room.Core!.Container.GetSingleton<IClientStaticState>().ControlledPlayerNetId);
        // The controlled player is the observer, yet the current player is still player 1.
        Assert.Equal(1, room.Room.Core.Domain.NetPlayerManager.CurrentNetPlayer!.NetPlayerId);
    }

    [Fact]
    public void InitializationFailsForUsersWhoAreNotInTheMatch()
    {
        // The match's only human player becomes user 7, while TestRoom still joins as user 1, who
        // is then missing from the list.
        _match.Host.Descriptor.Players![0]!.Id = 7;
        using var room = new TestRoom(_match);
        Assert.Throws<InvalidOperationException>(room.Room.Initialize);
        // A failed initialization leaves the state as it is, so the room isn't disposed yet and
        // TestRoom does that at the end.
        Assert.Equal(RoomState.Initializing, room.Room.State);
    }
}
