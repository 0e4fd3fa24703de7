/*
 * Checks what ProfileUpkeep.Apply does to a save as time passes or the game's content changes:
 * login days and gifts, refills, licences, removed content and useless cards. The constructor
 * brings a new save up to date at _now, so a test changes one thing and applies the upkeep again,
 * often twice: the first call must report a change, and the second must find nothing left to do.
 * The tests with a LobbyPlayer check the same rules through requests and the timers of the server
 * thread, where work has to be posted to that thread.
 */
using System.Runtime.CompilerServices;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Serving;

namespace GameServer.Tests;

/// <summary>Tests changes of profiles that depend on time.</summary>
public class UpkeepTests
{
    private const int DaysAway = 7;

    /// <summary>
    /// One hour before midnight, so that half an hour later is still the same day and two hours
    /// later is the next.
    /// </summary>
    private readonly DateTime _now = new(2026, 5, 5, 23, 0, 0, DateTimeKind.Utc);
    private readonly PlayerSave _save;

    public UpkeepTests()
    {
        TestContent.Load();
        _save = NewPlayers.Create(_now, new Random(1));
        // This counts as the first login day and adds its two gifts. It also settles a new save,
        // so that later calls at the same time return false unless a test has changed something.
        ProfileUpkeep.Apply(_save, _now, TestContent.Rules);
    }

    /// <summary>
    /// From 23:00, 40 hours lead to 15:00 two days later. One day was skipped, so the row restarts
    /// at 1 while the total rises to 2. Only the absence of DaysAway days makes the comeback reward
    /// available.
    /// </summary>
    [Theory]
    [InlineData(0.5, 1, 1, false, true)]
    [InlineData(2, 2, 2, false, false)]
    [InlineData(40, 1, 2, false, false)]
    [InlineData(24 * DaysAway, 1, 2, true, false)]
    public void ANewDayBeginsAtMidnight(double hours, int inARow, int total, bool isWelcomedBack, bool hasSeenVideos)
    {
        var profile = _save.Profile;
        profile.AdRewards.Points[AdRewardPointCode.BattleBonus] = new() { UsedCount = 3 };
        // False means that the bonus of this mode has been used. A new day sets it to true.
        profile.Treasury!.GameModes[GameModeCode.BattleForKrobles] = false;
        profile.DailyLoginReward.LastRewardConsecutive = 1;
        ProfileUpkeep.Apply(_save, _now.AddHours(hours), TestContent.Rules);
        // The bonus for the first win is available again, and an interrupted row of days starts over.
        Assert.Equal(!hasSeenVideos, profile.Treasury.GameModes[GameModeCode.BattleForKrobles]);
        // The row is shorter than the total only if a day was missed. Then the mark of the last
        // claimed gift must go back to 0, or the gifts of the new row would count as claimed.
        Assert.Equal(inARow < total ? 0 : 1, profile.DailyLoginReward.LastRewardConsecutive);
        Assert.Equal((inARow, total), (profile.DailyLoginReward.ConsecutiveLoginDays, profile.DailyLoginReward.TotalLoginDays));
        Assert.Equal((isWelcomedBack, hasSeenVideos), (profile.ComebackReward.IsAvailable, profile.AdRewards.Points.Count > 0));
    }

    /// <summary>One gift is for the day, and one for the days in a row. After the last ones, they start over.</summary>
    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(5, 4, 4)]
    [InlineData(6, 5, 0)]
    [InlineData(28, 27, 2)]
    [InlineData(29, 0, 3)]
    public void EveryLoginDayGivesTwoGifts(int day, int present, int presentOfRow)
    {
        // Starts at 1 because the constructor has already applied the first day.
        for (var later = 1; later < day; later++)
            ProfileUpkeep.Apply(_save, _now.AddDays(later), TestContent.Rules);
        var presents = BaseDataFacade.Instance.DailyLoginRewardDef;
        // The gift for the day is added before the one for the row. There are 28 and 5 of them, so
        // day 29 gives index 28 % 28 = 0 of the first list and 28 % 5 = 3 of the second.
        Assert.Equal([presents.Main[present].Reward, presents.Consecutive[presentOfRow].Reward], _save.LoginGifts.TakeLast(2));
        Assert.Equal(
            (2 * day, day, 0),
            (_save.LoginGifts.Count, _save.Profile.DailyLoginReward.TotalLoginDays, _save.Profile.DailyLoginReward.LastRewardTotal));
    }

    /// <summary>An empty battery is enough to change the clock of a machine.</summary>
    [Fact]
    public void PlayersLoseNothingIfTheClockWasAhead()
    {
        var profile = _save.Profile;
        var year = TimeSpan.FromDays(365);
        // From here, the save contains times that lie a year ahead once the clock is right again.
        ProfileUpkeep.Apply(_save, _now + year, TestContent.Rules);
        profile.Treasury!.Krobles = 0;
        profile.Treasury.IsRefillingStarted = true;
        profile.Treasury.StartRefillingTime = _now + year;
        profile.AdRewards.Points[AdRewardPointCode.BattleBonus] = new() { UsedCount = 3 };
        // The first call after the correction must bring the future times back. If they stayed, no
        // refill and no new day would come for a year.
        ProfileUpkeep.Apply(_save, _now, TestContent.Rules);
        // Twelve hours later it is 11:00 on the next day, so refills are due and the used videos
        // must be forgotten.
        ProfileUpkeep.Apply(_save, _now.AddHours(12), TestContent.Rules);
        Assert.True(profile.Treasury.Krobles > 0);
        Assert.Empty(profile.AdRewards.Points);
    }

    /// <summary>A designer may remove things that players have.</summary>
    [Fact]
    public void PlayersWithRemovedContentCanStillPlay()
    {
        // An id that no definition uses. As a level, it is far above the highest one.
        const int lost = 99999;
        var profile = _save.Profile;
        var definitions = BaseDataFacade.Instance;
        var friend = profile.Characters[1];
        friend.Skin = lost;
        friend.MainWeapon = lost;
        friend.Perk = lost;
        friend.Level = 99;
        profile.Characters.Add(lost, new() { Skin = lost, Cards = 7 });
        profile.InventorySlot.Character = lost;
        profile.Treasury!.Level = lost;
        profile.ReachedTrGoals.Add(lost, false);
        // True, because the save was repaired. The second call shows that the repair is complete
        // and isn't repeated at every upkeep.
        Assert.True(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        Assert.False(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        // Has no assertion of its own: it must not throw, although the profile still contains the
        // removed character.
        QuestCounting.CountChange(_save, profile);
        var defaults = definitions.CharacterDefs[1].DefaultItems;
        Assert.Equal((1, defaults.Skin, defaults.MainWeapon, defaults.Perk), (profile.InventorySlot.Character, friend.Skin, friend.MainWeapon, friend.Perk));
        // Levels are indexes into these lists, so the highest valid one is the count minus one,
        // and larger values are cut to it.
        Assert.Equal(
            (definitions.TreasuryDef.Levels.Count - 1, definitions.CharacterUpgradeRequirementsDefs.Count - 1),
            (profile.Treasury.Level, friend.Level));
        Assert.Empty(profile.ReachedTrGoals);
        // The character may be added again.
        Assert.Equal(7, profile.Characters[lost].Cards);
    }

    /// <summary>New content has added goals that the player's reputation already exceeds.</summary>
    [Fact]
    public void GoalsBelowThePlayersReputationCanBeClaimed()
    {
        var (profile, goals) = (_save.Profile, BaseDataFacade.Instance.TrophyRoadDef.Goals);
        // Exactly the reputation of the third goal, which is enough to reach it.
        profile.Resources[ResourceType.TotalReputationMax] = goals[2].Reputation;
        profile.ReachedTrGoals.Add(goals[1].Id, true);
        Assert.True(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        Assert.False(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        // False marks a goal that is reached but not claimed. The two missing goals are added that
        // way, the claimed one stays claimed, and no goal beyond the third appears.
        Assert.Equal(new() { [goals[0].Id] = false, [goals[1].Id] = true, [goals[2].Id] = false }, profile.ReachedTrGoals);
    }

    /// <summary>For a missing resource, the client shows the amount of the last player on this machine.</summary>
    [Fact]
    public void MissingResourcesOfOlderSavesAreAddedWithZero()
    {
        _save.Profile.Resources.Remove(ResourceType.BattleAdBonuses);
        Assert.True(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        Assert.Equal(0, _save.Profile.Resources[ResourceType.BattleAdBonuses]);
        Assert.False(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
    }

    /// <summary>In older saves, these items didn't belong to players.</summary>
    [Fact]
    public void PlayersOwnTheDefaultItemsOfTheirCharacters()
    {
        var (profile, friends) = (_save.Profile, BaseDataFacade.Instance.CharacterDefs);
        profile.CustomizationItems.Clear();
        // Added directly, without its items, as in an older save. Apply must supply them, while
        // character 3 below gets its items from Grant.
        profile.Characters.Add(2, new());
        Assert.True(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        Assert.False(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        var change = new ProfileChange(new Player(_save));
        change.Grant(new() { StuffId = StuffModel.StuffId(StuffTypeCode.Character, SlotCode.InventorySelf, 3) }, TestContent.Rules, _now, new Random(1));
        foreach (var id in change.Profile.Characters.Keys)
        {
            var worn = friends[id].DefaultItems;
            Assert.All([worn.Skin, worn.Pedestal, worn.Grave], item => Assert.Equal(1, change.Profile.CustomizationItems[item].Level));
        }
    }

    [Theory]
    [InlineData(0)]
    // The total can't exceed the largest integer.
    [InlineData(int.MaxValue - 1)]
    public void UselessCardsAreSoldOnce(int krobles)
    {
        _save.Profile.Resources[ResourceType.Krobles] = krobles;
        var profile = _save.Profile;
        var friend = profile.Characters[1];
        // At the highest level, no upgrade can use the cards of this character any more.
        friend.Level = (byte)(BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count - 1);
        friend.Cards = 5;
        // Cards of an item that can't be upgraded any more are useless, too.
        var look = profile.CustomizationItems[friend.Skin];
        look.Cards = 2;
        Assert.True(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        Assert.False(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        var prices = TestContent.Rules.Doubles;
        // With int.MaxValue - 1 krobles, only 1 more fits, so 1 is paid whatever the cards are
        // worth. The cards are taken in full all the same.
        var paid = Math.Min(5 * prices.KroblesForCard + 2 * prices.KroblesForLookCard, int.MaxValue - krobles);
        Assert.Equal((0, 0, krobles + paid), (friend.Cards, look.Cards, profile.Resources[ResourceType.Krobles]));
    }

    [Fact]
    public void TheLastUpgradeSellsTheRemainingCards()
    {
        // The last entry is the price of the step to the highest level, which is why the character
        // starts at the count minus two.
        var price = BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs[^1];
        using var player = new LobbyPlayer(_now, save =>
        {
            (save.Profile.Characters[1].Level, save.Profile.Characters[1].Cards) =
                ((byte)(BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count - 2), price.CardsAmount + 3);
            // Exactly the price, so the upgrade leaves 0 krobles, and the balance afterwards comes
            // only from the three cards that were left over.
            save.Profile.Resources[ResourceType.Krobles] = price.KroblesAmount;
        });
        player.Ask(new PlayerMessage.UpdateCharacterC2S { CharacterId = 1 });
        Assert.Equal((0, 3 * TestContent.Rules.Doubles.KroblesForCard), (player.Profile.Characters[1].Cards, player.Profile.Resources[ResourceType.Krobles]));
    }

    [Fact]
    public void LicencesEndAtTheirTime()
    {
        _save.Profile.Licences = new() { [LicenceFlags.Vip] = _now.AddMinutes(1), [LicenceFlags.RoleAdSkip] = _now.AddDays(1) };
        // Brings the badges in line with the licences that were just set. Otherwise the next call
        // could report a change although no licence has ended.
        ProfileUpkeep.UpdatePassBadges(_save.Profile);
        Assert.False(ProfileUpkeep.Apply(_save, _now, TestContent.Rules));
        Assert.True(ProfileUpkeep.Apply(_save, _now.AddMinutes(2), TestContent.Rules));
        Assert.Equal([LicenceFlags.RoleAdSkip], _save.Profile.Licences.Keys);
    }

    [Fact]
    public void LicencesThatEndedWhileTheClockWasAheadContinue()
    {
        var end = _now.AddDays(20);
        _save.Profile.Licences[LicenceFlags.Vip] = end;
        // Removing the licence must not lose its end, because the next call, with the earlier
        // time, has to restore it with exactly that end.
        ProfileUpkeep.Apply(_save, end.AddDays(1), TestContent.Rules);
        Assert.Empty(_save.Profile.Licences);
        ProfileUpkeep.Apply(_save, _now, TestContent.Rules);
        Assert.Equal(end, _save.Profile.Licences[LicenceFlags.Vip]);
    }

    /// <summary>While refilling continues, clients show a countdown to the next refill.</summary>
    [Fact]
    public void ATreasuryThatIsFullWithoutThePassIsNotRefilled()
    {
        var treasury = _save.Profile.Treasury!;
        _save.Profile.Licences[LicenceFlags.Vip] = _now.AddMinutes(1);
        // Above the capacity of 1200 without the pass, but not yet full with it. So refilling goes
        // on while the licence lasts, and its end stops it without taking any krobles.
        treasury.Krobles = 1500;
        treasury.IsRefillingStarted = true;
        treasury.StartRefillingTime = _now;
        ProfileUpkeep.Apply(_save, _now, TestContent.Rules);
        Assert.True(treasury.IsRefillingStarted);
        ProfileUpkeep.Apply(_save, _now.AddMinutes(2), TestContent.Rules);
        Assert.Equal((1500, false), (treasury.Krobles, treasury.IsRefillingStarted));
    }

    [Fact]
    public async Task PlayersInTheLobbyAreToldWhenTheirPassEnds()
    {
        var left = TimeSpan.FromSeconds(0.2);
        using var player = new LobbyPlayer(_now, save => save.Profile.Licences[LicenceFlags.Vip] = _now + left);
        player.World.Thread.Post(() =>
        {
            player.World.Join(player.Player, RoomTypeCode.Meta);
            player.Pass(left);
        });
        // Only reads from the test's thread. The long limit is for slow machines; normally the
        // wait ends soon after the pass.
        Assert.True(SpinWait.SpinUntil(() => player.Profile.Licences.Count == 0, TimeSpan.FromMinutes(1)));
        // The message is sent after the change, on the server thread.
        var isSent = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        player.World.Thread.Post(isSent.SetResult);
        await isSent.Task;
        player.Ask(new PlayerMessage.UserInfoC2S());
        Assert.Empty(player.Heard.OfType<PlayerMessage.ChangeProfileS2C>().Last().Profile!.Licences);
    }

    /// <summary>All players of the server wait while one is refreshed.</summary>
    [Fact]
    public async Task OnlyOneTimerIsStartedForTheEndOfAPass()
    {
        using var player = new LobbyPlayer(_now, save => save.Profile.Licences[LicenceFlags.Vip] = _now.AddMinutes(30));
        // Without this option, the rest of the test would run on the server thread, and wait for its own end.
        var (thread, looks) = (player.World.Thread, new TaskCompletionSource<int>(TaskCreationOptions.RunContinuationsAsynchronously));
        thread.Post(() =>
        {
            // Other work may already be waiting in the queue, so only the growth counts. Reading
            // it on the server thread keeps that thread from changing it between the two counts.
            var others = GetLater(thread).Count;
            player.World.Join(player.Player, RoomTypeCode.Meta);
            // If each refresh started a timer of its own, the queue would grow by more than one.
            for (var i = 0; i < 10; i++)
                player.World.Refresh(player.Player);
            looks.SetResult(GetLater(thread).Count - others);
        });
        Assert.Equal(1, await looks.Task);
    }

    /// <summary>
    /// Reads a private field without reflection calls. The name and the exact type must match the
    /// field in ServerThread; a mismatch isn't found by the compiler, but fails when the test runs.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_later")]
    private static extern ref PriorityQueue<(Action Action, string Name), long> GetLater(ServerThread thread);
}
