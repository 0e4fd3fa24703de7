using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Account;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Profile;
using Game.Common.Entities.Quest;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer;
using GameServer.Players;
using GameServer.Requests;
using GameServer.Rooms;
using GameServer.Serving;

namespace Benchmarks.GameServer;

/// <param name="Name">The name for the tables.</param>
/// <param name="Matches">The number of matches per day.</param>
/// <param name="Places">How many of a hundred matches end in each quarter of all results, the best quarter first.</param>
internal sealed record Habit(string Name, int Matches, int[] Places)
{
    /// <summary>Whether the player watches videos for presents of the shop, the piggy bank and bonuses in matches.</summary>
    public bool HasVideos { get; init; }

    /// <summary>Whether the player takes all rewards but spends nothing.</summary>
    public bool IsSaving { get; init; }

    public override string ToString() => HasVideos ? $"{Name}, videos" : Name;
}

/// <summary>
/// A simulated player who plays every day. All rewards and payments go through the server's own code. The results of matches come from matches of
/// bots, and the preferences are a simple model: see the other part of the class.
/// </summary>
internal sealed partial class EconomyPlayer : IDisposable
{
    // After this many matches, the player takes a break.
    private const int MatchesAtOnce = 10;

    // A Monday on which no season begins.
    private static readonly DateTime FirstDay = new(2027, 2, 8, 0, 0, 0, DateTimeKind.Utc);
    private static readonly TimeSpan BetweenMatches = TimeSpan.FromSeconds(45);
    private static readonly TimeSpan BetweenSessions = TimeSpan.FromHours(3.5);

    private readonly Habit _habit;
    private readonly PlayedMatches _matches;
    private readonly Random _random;
    private readonly Clock _clock = new() { Now = FirstDay };
    private readonly PlayerStore _store;
    private readonly ServerThread _thread = new();
    private readonly GameWorld _world;
    private readonly RequestTable _requests;
    private readonly Player _player;
    private int _day;
    private int _videos;

    public EconomyPlayer(Habit habit, GameContent content, string folder, PlayedMatches matches, string favourite, int seed)
    {
        _habit = habit;
        _matches = matches;
        _random = new Random(seed);
        _favourite = Definitions.CharacterDefs.Values.First(friend => friend.Name == favourite).Id;
        _store = PlayerStore.Open(Directory.CreateDirectory(Path.Combine(folder, Path.GetRandomFileName())).FullName);
        _world = new GameWorld(_store, new ServedFiles(folder), content.Host, _thread, ServeOptions.Parse([])) { Time = _clock, Random = _random };
        _requests = new RequestTable(_world);
        ArsenalRequests.Register(_requests);
        GiftRequests.Register(_requests);
        ModeRequests.Register(_requests);
        ProgressRequests.Register(_requests);
        QuestRequests.Register(_requests);
        SeasonPassRequests.Register(_requests);
        ShopRequests.Register(_requests);
        TreasuryRequests.Register(_requests);
        var save = NewPlayers.Create(_clock.Now, _random, isTaught: false);
        // The lobby's tutorial would only get in the way.
        save.Profile.IsMetaTutorialSkipped = true;
        _store.Add(AccountTypeCode.Device, "", save);
        _player = new Player(save);
        // The two scripted matches.
        for (var i = 0; i < 2; i++)
            Change(static change => FirstMatches.Count(change.Profile, GameModeCode.Undefined));
    }

    public EconomyDiary Diary { get; } = new();

    private static BaseDataFacade Definitions => BaseDataFacade.Instance;

    private UserProfileEntry Profile => _player.Profile;

    private int Krobles => Profile.Resources[ResourceType.Krobles];

    private int Gold => Profile.Resources[ResourceType.GoldKrobles];

    public void Dispose()
    {
        _store.Dispose();
        _thread.Dispose();
    }

    public void Play(int days)
    {
        for (_day = 0; _day < days; _day++)
        {
            _clock.Now = FirstDay.AddDays(_day).AddHours(_habit.Matches > MatchesAtOnce ? 9 : 18);
            BeginSeason();
            EndChampionship();
            TakePresents();
            Ask(new PlayerMessage.QuestGetAllC2S());
            for (var match = 0; match < _habit.Matches; match++)
            {
                if (match > 0 && match % MatchesAtOnce == 0)
                    _clock.Now += BetweenSessions;
                PlayMatch(match);
                TakeRewards();
                if (!_habit.IsSaving)
                    Spend();
                Diary.EndMatch(_player.Save, _favourite);
            }
            Diary.EndDay(_player.Save);
        }
    }

    private void BeginSeason()
    {
        var last = Profile.LastBpSeasonId;
        Ask(new PlayerMessage.CheckAdTimerC2S());
        if (last > 0 && last != Profile.LastBpSeasonId)
            Diary.EndSeason(Definitions.BattlePassDef.SeasonsByIds[last].Tiers.Count(tier => Profile.BpTiers.ContainsKey(tier.Id)));
        Gain("last season", () => Ask(new PlayerMessage.UpdateShownBattlePassSeasonC2S()));
    }

    private void EndChampionship()
    {
        Gain("championships", () => ChampionshipRequests.SendPlaceChange(_player, _world));
        if (_player.Save.Championship is not { Finished: { } finished })
            return;
        Diary.Championships.Add((finished.League + 1, finished.Users.First(user => user.UserId == _player.Id).Place + 1));
        Change(static change => change.Save.Championship = change.Save.Championship! with { Finished = null });
    }

    private void TakePresents()
    {
        Gain("login days", () => Ask(new PlayerMessage.ClaimDailyLoginRewardC2S()));
        foreach (var present in new[] { Profile.DailyReward, Profile.VipDailyReward })
            Gain("presents of the shop", () => Ask(new PlayerMessage.InAppPurchaseInternalC2S { GoodId = present.GoodId }));
        foreach (var slot in _world.Schedule.GetSlots(Profile, _clock.Now).ToArray())
            Gain("clicks on modes", () => Ask(new PlayerMessage.ClaimGmSlotRewardC2S { SlotIndex = slot.Index }));
        for (var i = 0; _habit.HasVideos && i < Definitions.Ads.Points[AdRewardPointCode.StoreGifts].CountPerDay; i++)
            Gain("videos", () => Ask(new PlayerMessage.ClaimStoreGiftC2S { VideoId = NextVideo() }));
    }

    private void PlayMatch(int number)
    {
        Ask(new PlayerMessage.CheckTreasuryTimerC2S());
        if (_habit.HasVideos && Profile.OnboardBattleCount is null)
        {
            if (Profile.Treasury!.Krobles < Definitions.TreasuryDef.GetKroblesCapacity(Profile.Treasury.Level, Profile.Treasury.BoosterLevel, isVip: false) / 2)
                Ask(new PlayerMessage.RefillTreasuryC2S { VideoId = NextVideo() });
            if (Profile.Resources[ResourceType.BattleAdBonuses] == 0)
                Gain("videos", () => Ask(new PlayerMessage.ClaimBattleBonusC2S { VideoId = NextVideo() }));
        }

        // Two of three matches are krobles battles. The third is in another available mode, preferably one that a quest requires.
        GameModeCode[] others =
            [.. _world.Schedule.GetSlots(Profile, _clock.Now).Skip(1).Where(static slot => slot.IsAvailable).Select(static slot => slot.CurrentGameMode)];
        var mode = FirstMatches.GetWithBots(Profile)
            ?? (number % 3 != 2 || others.Length == 0 ? ModeSchedule.Always
            : FindQuest(QuestRelation.GameMode, id => others.Contains((GameModeCode)id)) is { } questMode ? (GameModeCode)questMode
            : others[number / 3 % others.Length]);
        var (ticket, quarter) = (_random.Next(100), 0);
        while ((ticket -= _habit.Places[quarter]) >= 0)
            quarter++;
        var (row, time) = _matches.Get(mode, (quarter + _random.NextDouble()) / _habit.Places.Length);
        _clock.Now += time + BetweenMatches;
        var friends = Profile.Characters.Keys.ToArray();
        var friend = FindQuest(QuestRelation.Character, friends.Contains) ?? (number % 4 == 3 ? friends[_random.Next(friends.Length)] : Favourite);
        Gain("matches", () => Change(change => Diary.AddMatch(
            new MatchPayment(change, CreateRow(row, friend), mode, _world.Rules.MatchPay, _clock.Now).Reward)));
    }

    /// <summary>Returns the character or mode of an unfinished quest, or null.</summary>
    private int? FindQuest(QuestRelation relation, Predicate<int> isPossible)
    {
        foreach (var quest in _player.Save.Quests.Quests.Where(static quest => quest.State == UserQuestState.Running))
        {
            if (Definitions.QuestClientDefs[quest.Id].Relations?.TryGetValue(relation, out var id) == true && isPossible(id))
                return id;
        }
        return null;
    }

    private PlayerBattleRawStatsDto CreateRow(PlayerBattleRawStatsDto row, int friend) => new()
    {
        ProfileId = _player.Id,
        CharacterId = friend,
        Place = row.Place,
        Score = row.Score,
        KroblesTakenAway = row.KroblesTakenAway,
        KroblesPutIntoCollector = row.KroblesPutIntoCollector,
        KroblesLeftOnFallen = row.KroblesLeftOnFallen,
        MaxKrobles = row.MaxKrobles,
        ZombiesKilled = row.ZombiesKilled,
        ZombiesKilledByTags = row.ZombiesKilledByTags,
        DamageToZombies = row.DamageToZombies,
        DamageToZombiesByTags = row.DamageToZombiesByTags,
        PerkUsages = row.PerkUsages,
        RageUsages = row.RageUsages,
        KillAssists = row.KillAssists,
        KillAssistsByTags = row.KillAssistsByTags,
        CollectedResources = row.CollectedResources,
    };

    private void TakeRewards()
    {
        if (FirstMatches.IsRewardWaiting(Profile))
            Take("lessons", () => Ask(new PlayerMessage.ClaimTutorialRewardC2S()));
        foreach (var quest in _player.Save.Quests.Quests.Where(static quest => quest.State == UserQuestState.Completed).ToArray())
        {
            Take(
                Definitions.QuestClientDefs[quest.Id].Type == QuestType.Task ? "tasks" : "quests",
                () => Ask(new PlayerMessage.QuestFinishC2S { QuestId = quest.Id }));
        }
        foreach (var goal in Profile.ReachedTrGoals.Where(static goal => !goal.Value).Select(static goal => goal.Key).ToArray())
            Take("road", () => Ask(new PlayerMessage.GetTrophyRoadRewardC2S { GoalId = goal }));
        var isPaid = Profile.BpPremiums.Contains(Profile.LastBpSeasonId);
        foreach (var id in Definitions.BattlePassDef.SeasonsByIds[Profile.LastBpSeasonId].TiersByIds.Keys.TakeWhile(Profile.BpTiers.ContainsKey).ToArray())
        {
            if (!Profile.BpTiers[id].IsFreeRewardReceived)
                Take("pass", () => Ask(new PlayerMessage.GetBattlePassRewardC2S { TierId = id, RewardType = BattlePassRewardType.FreeReward }));
            if (isPaid && !Profile.BpTiers[id].IsPaidRewardReceived)
                Take("bought pass", () => Ask(new PlayerMessage.GetBattlePassRewardC2S { TierId = id, RewardType = BattlePassRewardType.PaidReward }));
        }
        while (Profile.BpFinalRewards.GetValueOrDefault(Profile.LastBpSeasonId) > 0)
            Take("full pass", () => Ask(new PlayerMessage.GetBattlePassRewardC2S { RewardType = BattlePassRewardType.FinalReward }));
    }

    /// <summary>Takes a reward that the player has reached.</summary>
    private void Take(string source, Action take)
    {
        Diary.AddTaken();
        Gain(source, take);
    }

    private void Gain(string source, Action take)
    {
        var before = (Krobles, Gold, Cards: CountCards());
        take();
        EconomyDiary.Add(Diary.Gains, source, Krobles - before.Krobles, Gold - before.Gold, CountCards() - before.Cards);
    }

    private int CountCards() => Profile.Characters.Values.Sum(static friend => friend.Cards) + _player.Save.EarlyCards.Values.Sum();


    private void Change(Action<ProfileChange> change)
    {
        var profileChange = new ProfileChange(_player);
        change(profileChange);
        _world.Apply(profileChange);
    }

    private void Ask(PlayerMessage request) => _requests.TryHandle(_player, request);

    private string NextVideo() => $"{++_videos}";

    private sealed class Clock : TimeProvider
    {
        public DateTime Now { get; set; }

        public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
    }
}
