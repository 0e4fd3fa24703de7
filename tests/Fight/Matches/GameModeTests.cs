/*
 * Plays whole matches with bots instead of users and checks what has to hold whatever the mode: a
 * match ends by itself, cleans up when disposed, keeps its bots moving and repeats itself under
 * the same seed. A TestMatch is created, stepped with Run and then inspected through its Match,
 * whose Results stay null until the end. Ten ticks make one second, which ties the tick counts
 * here to the timer settings.
 */
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Server.Fight.Bot;
using Game.Server.Fight.PathFinding;

namespace Fight.Tests.Matches;

public class GameModeTests
{
    /// <summary>
    /// The goals are small enough for bots to reach within a match. A row added here also runs in
    /// MayhemTests, where the number of the mode becomes the seed.
    /// </summary>
    public static TheoryData<GameModeCode, GameModeConfigBase> Modes => new()
    {
        { GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 60, FinalTimers = [20, 10] } },
        { GameModeCode.BattleForKroblesHardcore, new BattleForKrobleConfig { KroblesToCollect = 60, FinalTimers = [20, 10] } },
        {
            GameModeCode.FlagCapture,
            new FlagCaptureConfig { KroblesToCollect = 30, FinalTimers = [20], TicksForOneKroble = [10], FlagOwnerBuffs = [1], BuffsLevelTickTiming = [50] }
        },
        { GameModeCode.CoopHotSpot, new CoopHotSpotConfig { TargetScore = 50 } },
        { GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 2 } },
        { GameModeCode.CoopTrain, new CoopTrainConfig() },
        { GameModeCode.BattleNewbieLocation0, new NewbieKillZombiesConfig { ZombiesToKill = 20 } },
        { GameModeCode.BattleNewbieLocation1, new NewbiePickupKroblesConfig { KroblesToPickup = 30 } },
    };

    [Theory]
    [MemberData(nameof(Modes))]
    public void BotsPlayEveryModeToItsEnd(GameModeCode mode, GameModeConfigBase config)
    {
        // Collection starts before the match exists, so errors from its construction count too.
        var errors = MatchLog.CollectErrors();
        var keen = new BotParameters { KroblesAmountToPass = 5, SearchCollectorRange = 30f, SearchKroblesRange = 10f };
        using var match = new TestMatch(mode, bots: 8, config: config, location: TestGame.Location, seconds: 600, bot: keen);
        // 600 seconds are 6000 ticks; the other 1000 leave room for final countdowns, such as the
        // 20 + 10 seconds of BattleForKrobles.
        match.Run(7000);
        Assert.True(errors.IsEmpty, string.Join('\n', errors.Take(3)));
        Assert.NotNull(match.Match.Results);
        // The match has ended by the rules of its mode, not because the time was up.
        Assert.True(!match.Match.Mode.IsTimeUp || match.Match.Mode.FinalTimerIndex >= 0);
        Assert.Equal(8, match.Match.Results.Count);
    }

    [Theory]
    [MemberData(nameof(Modes))]
    public void DisposedMatchesLeaveNoEntitiesAndReturnTheirPathWorld(GameModeCode mode, GameModeConfigBase config)
    {
        var errors = MatchLog.CollectErrors();
        using var match = new TestMatch(mode, bots: 4, config: config, location: TestGame.Location);
        match.Run(300);
        var arena = match.Match.Mode.Arena;
        var (pool, ground) = (arena.PathWorldPool!, arena.GetSingleton<IPathWorldProxy>().PathWorld);
        match.Dispose();
        Assert.Empty(match.Match.Core.Domain.All<IEntity>());
        // The pool has to hand out the very object that this match used. A newly built world for
        // the same location would fail, as Same compares references.
        Assert.Same(ground, pool.GetOrCreate(TestGame.Location, []));
        Assert.True(errors.IsEmpty, string.Join('\n', errors.Take(3)));
    }

    [Fact]
    public void MatchesWithoutARunningTimerEndAfterTenMinutesOfOvertime()
    {
        using var match = new TestMatch(GameModeCode.DevMode, bots: 2, seconds: 30);
        // 300 ticks of match time plus 6000 of overtime: at 6300 there is no result yet, two ticks
        // later there is.
        match.Run(6300);
        Assert.Null(match.Match.Results);
        match.Run(2);
        Assert.Equal(2, match.Match.Results?.Count);
    }

    public static TheoryData<long> Seeds => [.. Enumerable.Range(1, 20).Select(static seed => (long)seed)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void NoBotThatCanWalkStandsStillForTenSeconds(long seed)
    {
        using var match = new TestMatch(
            GameModeCode.BattleForKrobles, bots: 8, config: new BattleForKrobleConfig { KroblesToCollect = 10000, FinalTimers = [] },
            location: TestGame.Location, seed: seed);
        var lastMoves = match.Players.ToDictionary(static player => player, static player => (player.Position, Since: 0));
        for (var tick = 0; tick < 600; tick++)
        {
            match.Run(1);
            foreach (var player in match.Players)
            {
                var (position, since) = lastMoves[player];
                // 0.25 is the square of half a unit. The distance is taken from the stored
                // position, not from the last tick, so slow walking adds up while trembling on the
                // spot does not. Being dead or blocked restarts the count: a player last stored at
                // tick 40 fails at tick 140.
                if (player.IsDead || player.IsBlocked(Capabilities.Movement) || (player.Position - position).sqrMagnitude > 0.25f)
                    lastMoves[player] = (player.Position, tick);
                else
                    Assert.True(tick - since < 100, $"player {player.PlayerNetId} has stayed at {player.Position} since tick {since}");
            }
        }
    }

    [Fact]
    public void TheSameSeedGivesTheSameMatch()
    {
        static string Play()
        {
            using var match = new TestMatch(
                GameModeCode.BattleForKrobles, bots: 8, config: new BattleForKrobleConfig { KroblesToCollect = 60, FinalTimers = [20] },
                location: TestGame.Location, seed: 42);
            match.Run(400);
            return string.Join(' ', match.Players.Select(static player => $"{player.Position} {player.Health}"));
        }

        Assert.Equal(Play(), Play());
    }
}
