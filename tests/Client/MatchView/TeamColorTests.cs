/*
 * Checks the colours that the team service gives to player ids and team ids, seen from player 1 in
 * a match of four.
 */
using Client.Tests.Battle;
using Engine.Graphics;
using Game.Common.Definitions.Models.GameModes;
using KrobleView.Services;

namespace Client.Tests.MatchView;

public sealed class TeamColorTests
{
    /// <summary>Players with odd ids are a team. Nobody has the last id.</summary>
    [Fact]
    public void CurrentPlayerTeamMatesAndOpponentsHaveDifferentColours()
    {
        using var match = new TestMatch(GameModeCode.CoopHotSpot, players: 4, config: new CoopHotSpotConfig { TargetScore = 50 });
        using var room = new TestRoom(match).Enter();
        // The input is missing until the match is ready for play.
        while (room.Room.Match!.Input is null)
            room.Run(1);
        var own = Color.White;
        var friend = Color.Black;
        var other = Color.Red;
        var teams = new DefaultPlayerTeamInfoService(
            room.Room.Core!.Domain, new PlayerTeamInfoServiceSettings { CurrentPlayerColor = own, TeammateColor = friend, EnemyColor = other });
        // Id 9 is odd but belongs to nobody, so it gets the opponents' colour.
        Assert.Equal([own, other, friend, other, other], new byte[] { 1, 2, 3, 4, 9 }.Select(teams.GetTeamColorByPlayerNetId));
        // A team id names no single player, so the own team has the team mates' colour.
        Assert.Equal([friend, other], new byte[] { 1, 2 }.Select(teams.GetTeamColorByTeamId));
    }
}
