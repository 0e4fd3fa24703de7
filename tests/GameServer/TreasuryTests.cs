/*
 * Checks how a treasury refills and grows. Most of the tests set its amounts and start time by
 * hand on the profile in _change, then call ProfileUpkeep or Grant with an explicit time, so
 * nothing has to wait. The timer request goes through a LobbyPlayer instead. The expected numbers
 * come from the shared game content and change with it.
 */
using Game.Common.Definitions.Derived;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>Tests refills and upgrades of the treasury. A new one contains 1200 krobles and 200 battle points.</summary>
public class TreasuryTests
{
    private readonly DateTime _now = new(2026, 5, 5, 12, 0, 0, DateTimeKind.Utc);
    private readonly ProfileChange _change;

    public TreasuryTests()
    {
        // The returned factory isn't needed. The first call fills BaseDataFacade, which must
        // happen before a player is created from the definitions.
        TestContent.Load();
        _change = new ProfileChange(new Player(NewPlayers.Create(_now.AddDays(-9), new Random(1))));
    }

    [Theory]
    [InlineData(40, 0, 640, 100, true)]
    [InlineData(700, 120, 1200, 200, false)]
    // An expired licence has left more than the capacity.
    [InlineData(1500, 150, 1500, 200, false)]
    public void VideosRefillHalfOfTheTreasury(int krobles, int bp, int kroblesAfter, int bpAfter, bool isRefilling)
    {
        var treasury = _change.Profile.Treasury!;
        treasury.Krobles = krobles;
        treasury.Bp = bp;
        treasury.IsRefillingStarted = true;
        // One video adds 600 krobles and 100 battle points: 40 becomes 640, while 700 + 600 and
        // 120 + 100 stop at 1200 and 200. Where both are full, refilling ends.
        ProfileUpkeep.TopUpTreasury(_change.Profile);
        Assert.Equal((kroblesAfter, bpAfter, isRefilling), (treasury.Krobles, treasury.Bp, treasury.IsRefillingStarted));
    }

    [Theory]
    [InlineData(2.9, 0)]
    [InlineData(7, 500)]
    [InlineData(24, 1200)]
    public void AllMissedRefillsAreAppliedAtOnce(double hours, int krobles)
    {
        var treasury = _change.Profile.Treasury!;
        treasury.Krobles = 0;
        treasury.Bp = 0;
        treasury.IsRefillingStarted = true;
        treasury.StartRefillingTime = _now;
        // A refill of 250 krobles is due every three hours. Seven hours hold two of them, which
        // makes 500; 24 hours hold eight, whose 2000 are cut to the capacity.
        ProfileUpkeep.RefillTreasury(_change.Profile, _now.AddHours(hours));
        Assert.Equal(krobles, treasury.Krobles);
    }

    [Fact]
    public void TheTimerRequestReturnsTheTimeUntilTheNextRefill()
    {
        using var player = new LobbyPlayer(_now);
        player.Change(save =>
        {
            save.Profile.Treasury!.Krobles = 0;
            save.Profile.Treasury.IsRefillingStarted = true;
            // One of the three hours has passed, so nothing is refilled yet and two hours remain.
            save.Profile.Treasury.StartRefillingTime = _now.AddHours(-1);
        });
        var answer = player.Ask(new PlayerMessage.CheckTreasuryTimerC2S());
        Assert.Equal((false, TimeSpan.FromHours(2)), (answer.WasUpdated, answer.TimeUntilUpdate));
    }

    /// <summary>An expired licence leaves such an amount.</summary>
    [Fact]
    public void RefillsDontReduceAnAmountAboveTheCapacity()
    {
        var treasury = _change.Profile.Treasury!;
        treasury.Krobles = 1700;
        treasury.Bp = 100;
        treasury.IsRefillingStarted = true;
        treasury.StartRefillingTime = _now;
        ProfileUpkeep.RefillTreasury(_change.Profile, _now.AddHours(3));
        Assert.Equal((1700, 150), (treasury.Krobles, treasury.Bp));
    }

    [Fact]
    public void AnUpgradedTreasuryStartsToRefill()
    {
        var treasury = _change.Profile.Treasury!;
        // The grant raises the level but adds no krobles. The old 1200 no longer fill the
        // treasury, so refilling starts, and its three hours count from _now.
        _change.Grant(new() { StuffId = StuffModel.StuffId(StuffTypeCode.Treasury, SlotCode.Any, 0), Amount = 2 }, TestContent.Rules, _now, new Random(1));
        Assert.Equal((2, 1200, true), (treasury.Level, treasury.Krobles, treasury.IsRefillingStarted));
        ProfileUpkeep.RefillTreasury(_change.Profile, _now.AddHours(2));
        Assert.Equal(1200, treasury.Krobles);
        ProfileUpkeep.RefillTreasury(_change.Profile, _now.AddHours(3));
        Assert.Equal(1400, treasury.Krobles);

        _change.Grant(new() { StuffId = StuffModel.StuffId(StuffTypeCode.Treasury, SlotCode.Any, 0), Amount = 99 }, TestContent.Rules, _now, new Random(1));
        Assert.Equal(9, treasury.Level);
    }
}
