using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors;
using GameServer.Matches;

namespace GameServer.Tests;

/// <summary>Players who don't know a mode read its goal for ten seconds, and don't move meanwhile.</summary>
public sealed class FirstSecondsTests
{
    private const int Matches = 12;
    /// <summary>
    /// Ten seconds at ten ticks per second.
    /// </summary>
    private const int ReadingTicks = 100;

    [Theory]
    [InlineData(GameModeCode.BattleNewbieLocation0)]
    [InlineData(GameModeCode.BattleNewbieLocation1)]
    [InlineData(GameModeCode.BattleNewbieLocation2)]
    [InlineData(GameModeCode.BattleForKrobles)]
    [InlineData(GameModeCode.BattleForKroblesHardcore)]
    [InlineData(GameModeCode.FlagCapture)]
    [InlineData(GameModeCode.CoopHotSpot)]
    [InlineData(GameModeCode.CoopLama)]
    [InlineData(GameModeCode.CoopTrain)]
    public void PlayersSurviveTheFirstTenSecondsWithoutMoving(GameModeCode code)
    {
        var factory = TestContent.Load();
        var mode = factory.GetMode((long)code);
        var character = BaseDataFacade.Instance.CharacterDefs.Values.First(static def => def.Name == "nappo");
        for (var seed = 1; seed <= Matches; seed++)
        {
            // The seed is the only thing that differs between the runs. The number 1 links the
            // participant, the connection and the PlayerNetId by which the reader is found below.
            using var host = factory.Create(mode, mode.PlayerCount, seed, MatchFactory.CreateParticipant(1, mode.GetTeamId(0), "reader", character));
            host.Match.Connect(1);
            var reader = host.Match.Core.Domain.All<Player>().Find(static player => player.PlayerNetId == 1)!;
            // The reader sends no input during these ticks, so survival depends only on the start
            // position and on what the others do.
            for (var tick = 0; tick < ReadingTicks; tick++)
                host.Tick();
            // The message names the seed, with which a failed match can be repeated alone.
            Assert.False(reader.IsDead, $"match {seed}");
        }
    }

    [Theory]
    [InlineData(GameModeCode.BattleNewbieLocation0)]
    [InlineData(GameModeCode.BattleForKrobles)]
    [InlineData(GameModeCode.FlagCapture)]
    public void PlayersDontStartNextToRivals(GameModeCode code)
    {
        // Applies to all pairs of players, so team-mates have to keep this distance, too.
        const float MinDistance = 6f;
        var factory = TestContent.Load();
        var mode = factory.GetMode((long)code);
        for (var seed = 1; seed <= Matches; seed++)
        {
            using var host = factory.Create(mode, mode.PlayerCount, seed);
            host.Tick();
            var positions = host.Match.Core.Domain.All<Player>().ConvertAll(static player => player.ServerPosition);
            // Each position has the distance 0 to itself, so exactly one match means that nobody
            // else is near. Two players 5 apart would both find two positions and fail.
            Assert.All(positions, position => Assert.Single(positions, other => (other - position).magnitude < MinDistance));
        }
    }
}
