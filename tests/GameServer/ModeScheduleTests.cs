/*
 * Checks which mode a schedule offers when two modes share a slot that switches at midnight UTC.
 * The test takes that slot from GetSlots, stores its mode as the player's choice and then asks
 * GetOffered and IsOffered before and at the switch. The clock is passed in, so nothing depends on
 * the real time.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;
using GameServer.Rooms;

namespace GameServer.Tests;

public sealed class ModeScheduleTests
{
    private static readonly DateTime Today = new(2026, 5, 4, 23, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void ChosenModesAreReplacedWhenTheirSlotChanges()
    {
        var schedule = new ModeSchedule(
            [.. new[] { ModeSchedule.Always, GameModeCode.CoopHotSpot, GameModeCode.CoopLama }.Select(static mode => new HostMode { Mode = mode })],
            TestContent.Rules.ModeSlots);
        var profile = new UserProfileEntry { Resources = new() { [ResourceType.TotalReputationMax] = 60 } };
        var shared = schedule.GetSlots(profile, Today).Single(static slot => slot.SwitchTime < DateTime.MaxValue);
        Assert.Equal((true, Today.Date.AddDays(1)), (shared.IsAvailable, shared.SwitchTime));
        profile.CurrentGameMode = shared.CurrentGameMode;
        Assert.Equal(shared.CurrentGameMode, schedule.GetOffered(profile, Today));

        // The choice is still stored in the profile here. The switch time itself already belongs
        // to the next mode, so the stored choice no longer counts.
        var next = schedule.GetOffered(profile, shared.SwitchTime);
        Assert.NotEqual(shared.CurrentGameMode, next);
        // Each of the other modes is announced once.
        Assert.Equal([next], shared.NextModes!.Select(static item => item!.GameMode));
        Assert.False(schedule.IsOffered(shared.CurrentGameMode, profile, shared.SwitchTime));

        profile.CurrentGameMode = GameModeCode.BattleForKroblesHardcore;
        Assert.Equal(ModeSchedule.Always, schedule.GetOffered(profile, Today));
    }
}
