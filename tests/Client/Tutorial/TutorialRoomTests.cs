using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Client.Tests.Tutorial;

public class TutorialRoomTests
{
    [Theory]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.FollowsTheHints, 16)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.FollowsTheHints, 330)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.PressesEverything, 100)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.AimsBadly, 100)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.KeepsToTheEdge, 100)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.WaitsAtTheDoorFromAbove, 100)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.WaitsAtTheDoorFromBelow, 100)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.RunsBack, 100)]
    [InlineData(GameModeCode.Tutorial, SimulatedBehavior.Wanders, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.FollowsTheHints, 16)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.FollowsTheHints, 330)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.PressesEverything, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.AimsBadly, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.KeepsToTheEdge, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.WaitsAtTheDoorFromAbove, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.WaitsAtTheDoorFromBelow, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.RunsBack, 100)]
    [InlineData(GameModeCode.TutorialBattle, SimulatedBehavior.Wanders, 100)]
    public void TutorialCanBeCompletedWithAnyBehavior(GameModeCode mode, object behavior, int frame)
    {
        using var match = new ScriptedMatch(mode, (SimulatedBehavior)behavior);
        var seconds = 0f;
        while (match.NextRoom is null)
        {
            match.Frame(frame);
            seconds += frame / 1000f;
            Assert.True(
                seconds < 180f,
                $"Stuck at {match.Player.Position} after: {string.Join(", ", match.Hints.TakeLast(5))} "
                + string.Join(" | ", TestLog.Shared.Lines.Distinct().Take(6)));
        }
        Assert.True(match.IsShown);
        Assert.Equal(RoomTypeCode.MatchMaking, match.NextRoom);
    }

    [Fact]
    public void PerksAroundTheirOwnerReachTheRival()
    {
        using var match = new ScriptedMatch(GameModeCode.TutorialBattle, SimulatedBehavior.AimsBadly, "flurry");
        for (var seconds = 0f; match.NextRoom is null && seconds < 180f; seconds += 0.1f)
            match.Frame();
        Assert.Contains("TUTORIAL_HINT_MOVE_PERK_STICK", match.MiddleHints);
        Assert.DoesNotContain("TUTORIAL_HINT_PERK_TRY_ONCE_MORE", match.MiddleHints);
        Assert.Equal(RoomTypeCode.MatchMaking, match.NextRoom);
    }

    [Fact]
    public void EnergyPickupsExistWhileTheirHintIsShown()
    {
        using var match = new ScriptedMatch(GameModeCode.Tutorial, SimulatedBehavior.FollowsTheHints);
        var hasBatteries = false;
        while (match.NextRoom is null && !hasBatteries)
        {
            match.Frame();
            hasBatteries = match.Hints is [.., "TUTORIAL_HINT_RAGE_CHARGE"]
                && match.Room.Core!.Domain.All<Pickup>().Exists(static pickup => pickup.PickupDef.ResourceType == ArenaResourceType.RageEnergy);
        }
        Assert.True(hasBatteries);
    }

    [Fact]
    public void KroblesStayWhileThePlayerIsAway()
    {
        using var match = new ScriptedMatch(GameModeCode.Tutorial, SimulatedBehavior.IsAway);
        for (var seconds = 0; seconds < 120; seconds++)
            match.Frame(1000);
        Assert.Equal(
            BaseDataFacade.Instance.TutorialDef.IntroKroblesSpawnPointsFirst.Count + 3,
            match.Room.Core!.Domain.All<Pickup>().Count(static pickup => pickup is { IsDead: false, Enabled: true }));
    }

    [Fact]
    public void KroblesBehindAClosedWayComeToThePlayer()
    {
        using var match = new ScriptedMatch(GameModeCode.Tutorial, SimulatedBehavior.KeepsToTheEdge);
        var missed = 0;
        for (var frame = 0; frame < 1000 && match.Hints is not [.., "TUTORIAL_HINT_AUTO_ATTACK"]; frame++)
        {
            match.Frame();
            if (match.Hints is [.., "TUTORIAL_HINT_PRAISE"])
                missed = CountBehind();
        }
        Assert.NotEqual(0, missed);
        Assert.Equal(0, CountBehind());
        Assert.Equal(BaseDataFacade.Instance.TutorialDef.IntroKroblesSpawnPointsFirst.Count, match.Player.Krobles);

        int CountBehind() =>
            match.Room.Core!.Domain.All<Pickup>().Count(
                pickup => pickup is { IsDead: false, Enabled: true } && pickup.Position.x < match.Player.Position.x);
    }
}
