using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Client.Tests.Tutorial;

public class TutorialRoomTests
{
    [Theory]
    [InlineData(GameModeCode.Tutorial, 16)]
    [InlineData(GameModeCode.Tutorial, 100)]
    [InlineData(GameModeCode.Tutorial, 330)]
    [InlineData(GameModeCode.TutorialBattle, 16)]
    [InlineData(GameModeCode.TutorialBattle, 100)]
    [InlineData(GameModeCode.TutorialBattle, 330)]
    public void WhoDoesWhatHeIsShownGetsToTheEnd(GameModeCode mode, int frame)
    {
        using var match = new ScriptedMatch(mode);
        var seconds = 0f;
        while (match.NextRoom is null)
        {
            match.Frame(frame);
            seconds += frame / 1000f;
            Assert.True(seconds < 180f, $"Stuck at {match.Player.Position} after: {string.Join(", ", match.Hints.TakeLast(5))} {string.Join(" | ", TestLog.Shared.Lines.Distinct().Take(6))}");
        }
        Assert.True(match.IsShown);
        Assert.Equal(RoomTypeCode.MatchMaking, match.NextRoom);
    }
}
