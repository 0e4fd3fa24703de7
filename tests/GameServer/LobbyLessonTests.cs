/*
 * Checks that reporting lessons 3 and 4 doesn't complete them, while claiming a trophy road reward
 * and selecting a character do.
 */
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Protocol;

namespace GameServer.Tests;

public sealed class LobbyLessonTests
{
    private const int Blotta = 2;

    /// <summary>Rejected actions complete no lesson, and players who act on their own don't need it.</summary>
    [Fact]
    public void LessonsAreCompletedByTheActionsThatTheyTeach()
    {
        // Goal 1 is reached but not yet claimed (false), so the claim below can succeed.
        using var player = new LobbyPlayer(
            new DateTime(2026, 3, 4),
            static save => (save.Profile.IsMetaTutorialSkipped, save.Profile.ReachedTrGoals[1]) = (false, false));
        // Only lesson 1 is stored from these three reports; 3 and 4 have to wait for their
        // actions.
        foreach (byte lesson in (byte[])[1, 3, 4])
            player.Send(new PlayerMessage.SaveCompletedScenarioC2S { ScenarioId = lesson });
        Assert.Equal([1], player.Profile.CompletedScenarios);

        player.Ask(new PlayerMessage.GetTrophyRoadRewardC2S { GoalId = 1 });
        Assert.Equal([1, 3], player.Profile.CompletedScenarios);
        player.Ask(new PlayerMessage.SelectInventoryC2S { SelectedItems = new() { [InventoryItemType.Character] = Blotta } });
        Assert.Equal([1, 3, 4], player.Profile.CompletedScenarios);
    }
}
