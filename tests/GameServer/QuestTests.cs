/*
 * Checks how quests are assigned, counted, completed and rewarded. xUnit creates the class anew
 * for each test case, so the constructor gives each one a new player on a fixed Friday, with
 * quests already rolled from a seeded random source. Tests of the rules call QuestBook and
 * QuestCounting directly on that save, often after Have has replaced the rolled quests. Tests of
 * the requests use a LobbyPlayer with its own save, move its clock and read its replies. The
 * helper Finish leaves a quest completed with its reward waiting, while TakeOne marks one as
 * already claimed.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Quest;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using GameServer.Players;
using GameServer.Rooms;

namespace GameServer.Tests;

public class QuestTests
{
    /// <summary>
    /// Counted from _now: Friday 8 May plus 3 days is Monday 11 May, the first day on which the
    /// season quests are replaced as well.
    /// </summary>
    private const int DaysUntilMonday = 3;
    /// <summary>
    /// These two are ids of quest definitions, not amounts. They must exist in the content, because
    /// Finish and the tests look up their goal and reward.
    /// </summary>
    private const int VipWin = 22;
    private const int PaidWin = 111;

    // A Friday.
    private readonly DateTime _now = new(2026, 5, 8, 18, 0, 0, DateTimeKind.Utc);
    private readonly ModeSchedule _schedule;
    private readonly PlayerSave _save;
    /// <summary>
    /// The fixed seed makes the drawn quests the same in each run, so a failure can be repeated.
    /// </summary>
    private readonly Random _random = new(1);

    public QuestTests()
    {
        // The content has to be loaded first, since the schedule, the new player and the quests
        // are all built from its rules and definitions.
        TestContent.Load();
        _schedule = new ModeSchedule(TestContent.Rules.Modes, TestContent.Rules.ModeSlots);
        _save = NewPlayers.Create(_now, _random);
        ProfileUpkeep.Apply(_save, _now, TestContent.Rules);
        // This assigns the quests of the current day and week. A test that changes the profile and
        // needs season quests to match has to reset SeasonDate, or these stay until Monday.
        QuestBook.Roll(_save, _schedule, _now, _random);
    }

    /// <summary>
    /// Looked up on each access, because a static field could be initialized before the constructor
    /// has loaded the content.
    /// </summary>
    private static IReadOnlyDictionary<int, QuestClientInfo> Definitions => BaseDataFacade.Instance.QuestClientDefs;

    /// <summary>The statistics of the match count, but only for quests about its character and mode.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleForKrobles, "nappo", "1:70 2:1 3:1 4:160 5:4 6:3 7:11 10:1 11:5 12:2 31:1 101:70 103:160 106:2 107:4")]
    [InlineData(GameModeCode.CoopHotSpot, "nappo", "1:70 2:1 3:1 4:160 5:4 6:3 7:11 8:1 11:5 12:2 31:1 101:70 103:160 106:2 107:4")]
    [InlineData(GameModeCode.BattleForKrobles, "blotta", "1:70 2:1 3:1 4:160 5:4 6:3 7:11 10:1 11:5 12:2 32:60 101:70 103:160 106:2 107:4")]
    public void MatchesCountForTheirQuests(GameModeCode mode, string character, string expected)
    {
        // Ids 9, 33 and 105 appear in none of the expected texts, so they have to stay at zero or
        // be tasks. Quests 8 and 10 depend on the mode, 31 and 32 on the character.
        Have(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 31, 32, 33, 101, 103, 105, 106, 107);
        QuestCounting.CountMatch(_save, CreateRow(character), mode);
        // Each entry is an id and its counter, in the order given to Have. For example, 1:70
        // equals the 70 zombies killed in CreateRow, and 7:11 the 5 health and 6 rage energy
        // collected.
        Assert.Equal(expected, string.Join(' ', _save.Quests.Quests.Where(static quest => quest.Counter > 0 && Definitions[quest.Id].Type != QuestType.Task)
            .Select(static quest => $"{quest.Id}:{quest.Counter}")));
    }

    /// <summary>Every goal of the design must be counted somewhere.</summary>
    [Fact]
    public void EveryQuestCanBeCompleted()
    {
        // The quests have to start before the profile changes below. Otherwise GetStart could
        // already count the new characters and items.
        Have([.. Definitions.Keys]);
        // CountChange compares two states of the profile, so the earlier one must be a copy that
        // the following changes don't reach.
        var before = _save.Copy().Profile;
        foreach (var character in BaseDataFacade.Instance.CharacterDefs.Values)
        {
            NewPlayers.Choose(_save, character, _now);
            var ownedCharacter = _save.Profile.Characters[character.Id];
            ownedCharacter.Level = 2;
            ownedCharacter.Rank = 9;
            ownedCharacter.Skin = 0;
        }
        foreach (var item in BaseDataFacade.Instance.InventoryModel.InventoryItems.Keys)
            _save.Profile.CustomizationItems[item] = new() { Level = 1 };
        QuestCounting.CountChange(_save, before);
        foreach (var mode in TestContent.Rules.Modes)
        {
            foreach (var character in BaseDataFacade.Instance.CharacterDefs.Values)
            {
                // The matches add up over all characters and modes, so a quest bound to one
                // character and one mode still gets 25 of them. A larger goal in the content may
                // need more.
                for (var i = 0; i < 25; i++)
                    QuestCounting.CountMatch(_save, CreateRow(character.Name), mode.Mode);
            }
        }
        // Comparing ids instead of a number makes a failure list the quests that nothing
        // completes.
        Assert.Empty(_save.Quests.Quests.Where(static quest => quest.State != UserQuestState.Completed).Select(static quest => quest.Id));
    }

    /// <summary>All characters have default items, which players don't have to find.</summary>
    [Theory]
    [InlineData(QuestDescription.Unlock_Skins, 6201)]
    [InlineData(QuestDescription.Unlock_Stands, 4002)]
    [InlineData(QuestDescription.Unlock_Graves, 5002)]
    public void DefaultItemsDontCountForQuests(QuestDescription description, int item)
    {
        // The quest is built by hand, so the test doesn't depend on which tasks the content
        // contains. GetStart gets only the quest and the profile.
        var quest = new QuestClientInfo { Type = QuestType.Task, ClientTextId = description };
        foreach (var character in BaseDataFacade.Instance.CharacterDefs.Values)
            NewPlayers.Choose(_save, character, _now);
        NewPlayers.AddDefaultItems(_save.Profile);
        Assert.Equal(0, QuestCounting.GetStart(quest, _save.Profile));
        // The ids in the test data must not be default items of any character. Such an item would
        // already be in the profile, and the count would stay at 0.
        _save.Profile.CustomizationItems[item] = new() { Level = 1 };
        Assert.Equal(1, QuestCounting.GetStart(quest, _save.Profile));
    }

    /// <summary>Players can't complete quests about characters that they don't own, or modes that are locked.</summary>
    [Theory]
    [InlineData(0, "nappo", "")]
    [InlineData(30, "nappo flurry", "FlagCapture")]
    [InlineData(1000, "nappo flurry", "BattleForKroblesHardcore FlagCapture CoopHotSpot CoopLama")]
    public void QuestsOnlyRequireAvailableCharactersAndModes(int reputation, string characters, string modes)
    {
        _save.Profile.Resources[ResourceType.TotalReputationMax] = reputation;
        foreach (var character in BaseDataFacade.Instance.CharacterDefs.Values
            .Where(character => characters.Contains(character.Name, StringComparison.Ordinal)))
        {
            NewPlayers.Choose(_save, character, _now);
        }
        // The constructor assigned season quests for the untouched profile. Without this reset
        // they would stay until Monday and could break the counts and relations below.
        _save.Quests.SeasonDate = default;
        var relations = new HashSet<(QuestRelation, int)>();
        // Quests are drawn at random, so it takes many days until each possible character and mode
        // has come up at least once.
        for (var day = 1; day < 400; day++)
        {
            QuestBook.Roll(_save, _schedule, _now.AddDays(day), _random);
            // The only season quest for VIPs requires the hard mode.
            Assert.Equal((4, reputation < 1000 ? 4 : 5), (Count(QuestType.Daily), Count(QuestType.Season)));
            foreach (var quest in Get(QuestType.Daily).Concat(Get(QuestType.Season)))
            {
                // Quests without relations add nothing. Relations to zombies are left out because
                // they don't depend on what the player owns or has unlocked.
                relations.UnionWith((quest.Relations ?? [])
                    .Where(static relation => relation.Key != QuestRelation.Zombie)
                    .Select(static relation => (relation.Key, relation.Value)));
                if (quest is { Type: QuestType.Daily, Relations: { } about } && about.TryGetValue(QuestRelation.GameMode, out var mode))
                    Assert.True(_schedule.IsOffered((GameModeCode)mode, _save.Profile, _now.AddDays(day)));
            }
        }
        // The characters come from the save, so those that a new player starts with are included.
        // BattleForKrobles is expected at any reputation. Without other modes the text ends in a
        // space, and the empty entry behind it has to be removed because Enum.Parse would throw on
        // it.
        var expected = _save.Profile.Characters.Keys.Select(static id => (QuestRelation.Character, id))
            .Concat($"BattleForKrobles {modes}".Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(static mode => (QuestRelation.GameMode, (int)Enum.Parse<GameModeCode>(mode))));
        // Equality checks both directions: nothing unavailable was required, and everything
        // available was required at some time.
        Assert.Equal(expected.Order(), relations.Order());
    }

    /// <summary>
    /// Random draws can't prove absence at once, so the quests of many weeks are checked. Days 1 to
    /// 99 contain 14 Mondays, from day 3 to day 94, besides the roll that the reset causes on day
    /// 1.
    /// </summary>
    [Fact]
    public void UpgradeQuestsRequireCharactersBelowTheHighestLevel()
    {
        foreach (var friend in _save.Profile.Characters.Values)
            friend.Level = (byte)(BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs.Count - 1);
        // This week's quests were assigned before.
        _save.Quests.SeasonDate = default;
        for (var day = 1; day < 100; day++)
        {
            QuestBook.Roll(_save, _schedule, _now.AddDays(day), _random);
            Assert.DoesNotContain(Get(QuestType.Season), static quest => quest.ClientTextId == QuestDescription.Upgrade_Characters);
        }
    }

    /// <summary>
    /// The flags tell whether the daily and the season quests are replaced. 0.2 days after 18:00 is
    /// 22:48 on the same day, so nothing changes. With -30 the clock goes back, which replaces both
    /// as well.
    /// </summary>
    [Theory]
    [InlineData(0.2, false, false)]
    [InlineData(1, true, false)]
    [InlineData(DaysUntilMonday, true, true)]
    [InlineData(10, true, true)]
    [InlineData(-30, true, true)]
    public void CompletedQuestsStayAfterTheirDay(double days, bool isNextDay, bool isNextWeek)
    {
        // Three states are prepared: daily[0] and season[0] are completed but unclaimed, daily[1]
        // is claimed, and daily[2] and season[1] are still running.
        var (daily, season) = (Get(QuestType.Daily), Get(QuestType.Season));
        Finish(daily[0].Id);
        Finish(season[0].Id);
        Finish(daily[1].Id);
        Assert.NotNull(QuestBook.Take(_save, daily[1].Id));
        Assert.Equal(isNextDay, QuestBook.Roll(_save, _schedule, _now.AddDays(days), _random));
        // A second roll at the same time must change nothing, or players would lose their quests
        // whenever they ask for them.
        Assert.False(QuestBook.Roll(_save, _schedule, _now.AddDays(days), _random));

        var later = _save.Quests.Quests.Select(static quest => quest.Id).ToArray();
        // After a change of day there are 4 new daily quests and the unclaimed daily[0], which
        // makes 5, while the claimed daily[1] is gone. Season quests follow the same rule by week.
        Assert.Equal((isNextDay ? 5 : 4, isNextWeek ? 5 : 4), (Count(QuestType.Daily), Count(QuestType.Season)));
        Assert.Equal(!isNextDay, later.Contains(daily[2].Id));
        Assert.Equal(!isNextWeek, later.Contains(season[1].Id));
        foreach (var done in new[] { daily[0], season[0] })
        {
            // The pattern also matches null and only names the result, so Take runs once and both
            // parts of its reward can be compared.
            Assert.Equal((done.RewardStuffId, done.RewardStuffCount), (QuestBook.Take(_save, done.Id) is var reward ? reward!.StuffId : 0, reward!.Amount));
            Assert.Null(QuestBook.Take(_save, done.Id));
        }
    }

    /// <summary>Each task continues the count of the previous one.</summary>
    [Fact]
    public void TasksFollowEachOtherWithGrowingAmounts()
    {
        var shown = new List<string>();
        for (var match = 1; match <= 11; match++)
        {
            QuestCounting.CountMatch(_save, CreateRow("nappo"), GameModeCode.BattleForKrobles);
            shown.Add(string.Join(' ', _save.Quests.Quests
                .Where(static quest => quest.State == UserQuestState.Running
                    && Definitions[quest.Id] is { Type: QuestType.Task, ClientTextId: QuestDescription.Play })
                .Select(static quest => $"{quest.Counter}/{Definitions[quest.Id].Amount}")));
        }
        // The sixth match completes the task for 6, and the next one shows 6/7 at once instead of
        // starting at 0. The tenth completes the last task, so matches 10 and 11 leave empty
        // entries, hence the two commas at the end.
        Assert.Equal("1/6,2/6,3/6,4/6,5/6,6/7,7/8,8/9,9/10,,", string.Join(',', shown));
    }

    [Fact]
    public void PassQuestsCanOnlyBeClaimedWithThePass()
    {
        Have(VipWin, PaidWin);
        // A running quest gives no reward. After Finish the same call still returns null, but then
        // only because the pass is missing.
        Assert.Null(QuestBook.Take(_save, VipWin));
        Finish(VipWin);
        Finish(PaidWin);
        Assert.Null(QuestBook.Take(_save, VipWin));
        Assert.Null(QuestBook.Take(_save, PaidWin));
        _save.Profile.Licences[LicenceFlags.Vip] = _now.AddDays(1);
        _save.Profile.BpPremiums.Add(_save.Profile.LastBpSeasonId);
        Assert.NotNull(QuestBook.Take(_save, VipWin));
        Assert.NotNull(QuestBook.Take(_save, PaidWin));
    }

    /// <summary>The player returns after the VIP licence has ended, or while it is still valid.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CompletedVipQuestsAreRewardedAfterTheLicenceHasEnded(bool isStillVip)
    {
        using var player = new LobbyPlayer(_now, save =>
        {
            save.Profile.Licences[LicenceFlags.Vip | LicenceFlags.RoleKroblePass] = _now.AddHours(1);
            save.Profile.Licences[LicenceFlags.Vip] = _now.AddHours(isStillVip ? 100 : 1);
        });
        // The first request assigns the quests of the day. It has to come before the change below,
        // so that the roll is already done when the completed quest is put in.
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        player.Change(static save =>
        {
            // The roll may have drawn this quest already, and a second entry with the same id
            // would make it unclear which one is claimed.
            save.Quests.Quests.RemoveAll(static quest => quest.Id == VipWin);
            save.Quests.Quests.Add(new() { Id = VipWin, State = UserQuestState.Completed });
        });
        // 48 hours later a licence of 1 hour has ended, while one of 100 hours is still valid.
        player.Now = _now.AddDays(2);
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        var quest = Definitions[VipWin];
        // The reward arrives in exactly one way: as a login gift once the licence has ended, or by
        // claiming the quest while it is valid.
        Assert.Equal(!isStillVip, player.Player.Save.LoginGifts.Exists(gift => (gift.StuffId, gift.Amount) == (quest.RewardStuffId, quest.RewardStuffCount)));
        Assert.Equal(isStillVip, player.Ask(new PlayerMessage.QuestFinishC2S { QuestId = VipWin }).Rewards!.Length > 0);
    }

    [Fact]
    public void ExtraQuestsReplaceClaimedOnes()
    {
        Assert.False(QuestBook.TryAddDaily(_save, _schedule, _now, _random));
        var done = Get(QuestType.Daily)[0].Id;
        Finish(done);
        // Completing a quest isn't enough to make room for an extra one, its reward has to be
        // taken first.
        Assert.False(QuestBook.TryAddDaily(_save, _schedule, _now, _random));
        QuestBook.Take(_save, done);
        for (var seed = 0; seed < 50; seed++)
        {
            // Each seed works on its own copy, so the save keeps its one extra quest for the check
            // after the loop. The new quest is expected at the end of the list.
            var copy = _save.Copy();
            QuestBook.TryAddDaily(copy, _schedule, _now, new Random(seed));
            Assert.False(Definitions[copy.Quests.Quests[^1].Id].IsVip);
        }
        Assert.True(QuestBook.TryAddDaily(_save, _schedule, _now, _random));
        Assert.False(QuestBook.TryAddDaily(_save, _schedule, _now, _random));
        // The 4 quests of the day, including the claimed one, and the extra one have different
        // ids, so no quest was given twice.
        Assert.Equal(5, _save.Quests.Quests.Where(static quest => Definitions[quest.Id].Type == QuestType.Daily).DistinctBy(static quest => quest.Id).Count());
    }

    /// <summary>Everybody can get one extra quest a day.</summary>
    [Theory]
    [InlineData(false, "", AdRewardResultCode.VideoServiceError)]
    [InlineData(false, "seen", AdRewardResultCode.Success)]
    [InlineData(true, "", AdRewardResultCode.Success)]
    public void ExtraQuestsRequireAVideoOrVip(bool isVip, string video, AdRewardResultCode expected)
    {
        using var player = new LobbyPlayer(_now, save =>
        {
            if (isVip)
                save.Profile.Licences[LicenceFlags.Vip] = _now.AddDays(1);
        });
        // Asking for the quests also assigns them, which TakeOne relies on. The reply leaves out
        // claimed quests, so the number drops by one and only a successful claim restores it.
        var quests = CountDaily();
        TakeOne(player);
        Assert.Equal(expected, player.Ask(new PlayerMessage.ClaimExtraQuestC2S { VideoId = video }).Result);
        Assert.Equal(expected == AdRewardResultCode.Success ? quests : quests - 1, CountDaily());
        TakeOne(player);
        Assert.NotEqual(AdRewardResultCode.Success, player.Ask(new PlayerMessage.ClaimExtraQuestC2S { VideoId = video }).Result);

        int CountDaily() => player.Ask(new PlayerMessage.QuestGetAllC2S()).UserQuests!.Count(static quest => Definitions[quest.Id].Type == QuestType.Daily);
    }

    /// <summary>A VIP returns from a match after midnight, and requests a quest before those of the new day are assigned.</summary>
    [Fact]
    public void ExtraQuestsBelongToTheCurrentDay()
    {
        using var player = new LobbyPlayer(_now, save => save.Profile.Licences[LicenceFlags.Vip] = _now.AddDays(9));
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        TakeOne(player);
        TakeOne(player);
        player.Now = _now.AddDays(1);
        // The answer is ignored on purpose. What matters is that this claim doesn't use up the
        // extra quest of the new day, which the last request still has to get.
        player.Ask(new PlayerMessage.ClaimExtraQuestC2S { VideoId = "" });
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        TakeOne(player);
        Assert.Equal(AdRewardResultCode.Success, player.Ask(new PlayerMessage.ClaimExtraQuestC2S { VideoId = "" }).Result);
    }

    /// <summary>Players who play several matches in a row don't see the lobby.</summary>
    [Fact]
    public void MatchesAfterMidnightCountForTheNewDay()
    {
        using var player = new LobbyPlayer(_now);
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        player.Pass(TimeSpan.FromDays(1));
        player.World.Join(player.Player, RoomTypeCode.MatchMaking);
        // The array keeps the quests as they are right after joining. The comparison at the end
        // shows that opening the lobby later doesn't assign them again.
        var quests = player.Player.Save.Quests.Quests.ToArray();
        player.Ask(new PlayerMessage.UserInfoC2S());
        Assert.Equal(
            4,
            player.Heard.OfType<PlayerMessage.QuestUpdatedS2C>().Count(static message => Definitions[message.UserQuest.Id].Type == QuestType.Daily));
        player.Ask(new PlayerMessage.QuestGetAllC2S());
        Assert.Equal(quests, player.Player.Save.Quests.Quests);
    }

    /// <summary>
    /// Place 1 makes the match a win. The tagged values add up to their totals, 63 + 5 + 2 = 70
    /// kills and 1800 + 150 + 50 = 2000 damage. The name must belong to exactly one character, or
    /// Single throws.
    /// </summary>
    private static PlayerBattleRawStatsDto CreateRow(string character) => new()
    {
        CharacterId = BaseDataFacade.Instance.CharacterDefs.Values.Single(def => def.Name == character).Id,
        Place = 1,
        Score = 190,
        ZombiesKilled = 70,
        ZombiesKilledByTags = new() { [1] = 63, [3] = 5, [11] = 2 },
        PerkUsages = 4,
        RageUsages = 3,
        KillAssists = 2,
        KillAssistsByTags = new() { [KillAssistTag.Enemy] = 1 },
        DamageToZombies = 2000,
        DamageToZombiesByTags = new() { [1] = 1800, [3] = 150, [11] = 50 },
        TimesBecomeLeader = 1,
        KroblesFromGraves = 20,
        KroblesByPerk = 10,
        KroblesPutIntoCollector = 160,
        KroblesTakenAway = 190,
        CollectedResources = new() { [ArenaResourceType.Health] = 5, [ArenaResourceType.RageEnergy] = 6, [ArenaResourceType.Krobles] = 200 },
    };

    /// <summary>
    /// Sets the state directly, without completing the quest or paying its reward. A running daily
    /// quest must exist, since an index of -1 throws, so the quests have to be requested before.
    /// </summary>
    private static void TakeOne(LobbyPlayer player) => player.Change(static save =>
    {
        var index = save.Quests.Quests.FindIndex(static quest => Definitions[quest.Id].Type == QuestType.Daily && quest.State == UserQuestState.Running);
        save.Quests.Quests[index] = save.Quests.Quests[index] with { State = UserQuestState.Finished };
    });

    /// <summary>
    /// Replaces all quests of the save. Counters start with what the profile already fulfils, so
    /// the profile has to be prepared before the call if that should count.
    /// </summary>
    private void Have(params int[] quests)
    {
        _save.Quests.Quests.Clear();
        _save.Quests.Quests.AddRange(quests.Select(id => new UserQuestDto
        {
            Id = id,
            State = UserQuestState.Running,
            Counter = QuestCounting.GetStart(Definitions[id], _save.Profile),
        }));
    }

    /// <summary>
    /// Keeps the order of the save and includes completed and claimed quests, so Count does too.
    /// </summary>
    private QuestClientInfo[] Get(QuestType type) => [.. _save.Quests.Quests.Select(static quest => Definitions[quest.Id]).Where(quest => quest.Type == type)];

    private int Count(QuestType type) => Get(type).Length;

    /// <summary>
    /// Advancing by the whole amount reaches the goal from any counter. The quest is then
    /// completed, but its reward is still there for Take.
    /// </summary>
    private void Finish(int questId)
    {
        var index = _save.Quests.Quests.FindIndex(quest => quest.Id == questId);
        _save.Quests.Quests[index] = QuestCounting.Advance(_save.Quests.Quests[index], Definitions[questId], Definitions[questId].Amount);
    }
}
