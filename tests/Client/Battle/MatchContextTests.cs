/*
 * Checks that MatchContext.EndMatch limits the league to the bonus table: league 1 gets its own 5
 * percent, -1 gets the first entry's 0 and 7 the last entry's 10.
 */
using Client.App;
using Client.Battle;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Battle;

public class MatchContextTests
{
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(1, 5)]
    [InlineData(7, 10)]
    public void LeaguesOutsideTheTableGetItsFirstOrLastBonus(int league, int percent)
    {
        TestGame.Load();
        var context = new MatchContext(null!, new NoRoom(), NullLogger.Instance);
        context.EndMatch([], new() { League = league }, new(), new GameModeIdent(GameModeCode.FlagCapture, (GameModeConfigSlot)2), true);
        Assert.Equal((percent, GameModeCode.FlagCapture, 0), (context.LeagueBonusPercent, context.GameMode, context.LocationId));
    }

    /// <summary>
    /// Offers no room from which the context could take a location, and the test expects LocationId
    /// to be 0.
    /// </summary>
    private sealed class NoRoom : IRoomController
    {
        public BaseRoom? Room => null;

        public void RoomJoin(RoomTypeCode code)
        {
        }

        public void RoomEnter()
        {
        }

        public void RoomExit()
        {
        }
    }
}
