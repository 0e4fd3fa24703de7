using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Definitions.Models.Stuff;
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

/// <param name="Name">For the tables.</param>
/// <param name="Matches">Of a day.</param>
/// <param name="Places">Of a hundred matches, how many end in each quarter of all results, the best first.</param>
internal sealed record Habit(string Name, int Matches, int[] Places)
{
    /// <summary>Watches every video that brings something.</summary>
    public bool HasVideos { get; init; }

    /// <summary>Takes what there is, and spends nothing.</summary>
    public bool IsSaving { get; init; }

    public override string ToString() => HasVideos ? $"{Name}, videos" : Name;
}

/// <summary>
/// Somebody who plays every day. Matches, piggy bank, videos, road, pass, upgrades, purchases and championships go by the server's own
/// code. A plain model stands for what the server doesn't do yet, by the content for it: login days, the present of the day, quests, and
/// offers. Another one is what people like: see the other part.
/// </summary>
internal sealed partial class EconomyPlayer : IDisposable
{
    // Whoever plays more comes back three hours later.
    private const int MatchesAtOnce = 10;
    private const int DaysOfWeek = 7;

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
    private readonly List<QuestClientInfo> _quests;
    private readonly Dictionary<int, int> _questCounts = [];
    private int _day;
    private int _videos;

    public EconomyPlayer(Habit habit, GameContent content, string folder, PlayedMatches matches, string favourite, int seed)
    {
        (_habit, _matches, _random) = (habit, matches, new Random(seed));
        _favourite = Definitions.CharacterDefs.Values.First(friend => friend.Name == favourite).Id;
        _store = PlayerStore.Open(Directory.CreateDirectory(Path.Combine(folder, Path.GetRandomFileName())).FullName);
        _world = new GameWorld(_store, new ServedFiles(folder), content.Host, _thread, ServeOptions.Parse([])) { Time = _clock };
        _requests = new RequestTable(_world);
        ArsenalRequests.Register(_requests);
        GiftRequests.Register(_requests);
        ModeRequests.Register(_requests);
        ProgressRequests.Register(_requests);
        SeasonPassRequests.Register(_requests);
        ShopRequests.Register(_requests);
        TreasuryRequests.Register(_requests);
        var save = NewPlayers.Create(_clock.Now, _random, isTaught: false);
        _store.Add(AccountTypeCode.Device, "", save);
        _player = new Player(save);
        _quests = [.. Definitions.QuestClientDefs.Values.Where(static quest => quest.Type == QuestType.Task)];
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
            RollQuests();
            FindOffers();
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
    }

    private void EndChampionship()
    {
        Gain("championships", () => ChampionshipRequests.Tell(_player, _world));
        if (_player.Save.Championship is not { Finished: { } finished })
            return;
        Diary.Championships.Add((finished.League + 1, finished.Users.First(user => user.UserId == _player.Id).Place + 1));
        Change(static change => change.Save.Championship = change.Save.Championship! with { Finished = null });
    }

    /// <summary>What comes with the day. After the last login day they begin anew.</summary>
    private void TakePresents()
    {
        var logins = Definitions.DailyLoginRewardDef;
        Gain("login days", () => Grant(logins.Main[_day % logins.Main.Count].Reward));
        Gain("login days", () => Grant(logins.Consecutive[_day % logins.Consecutive.Count].Reward));
        var presents = Definitions.Shop.StoreGroupDefs.First(static group => group.GroupType == StoreGroupType.DailyReward).GoodIds;
        var present = Definitions.Shop.GetGoodById(presents[_day % presents.Length]);
        Gain("presents of the shop", () => Grant(new StuffRewardDescription { StuffId = present.StuffId, Amount = present.Amount }));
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

        // Two of three are krobles battles, the third is something else that is open.
        var others = _world.Schedule.GetSlots(Profile, _clock.Now).Skip(1).Where(static slot => slot.IsAvailable).ToArray();
        var mode = FirstMatches.GetWithBots(Profile)
            ?? (number % 3 == 2 && others.Length > 0 ? others[number / 3 % others.Length].CurrentGameMode : ModeSchedule.Always);
        var (ticket, quarter) = (_random.Next(100), 0);
        while ((ticket -= _habit.Places[quarter]) >= 0)
            quarter++;
        var (row, time) = _matches.Get(mode, (quarter + _random.NextDouble()) / _habit.Places.Length);
        _clock.Now += time + BetweenMatches;
        var friends = Profile.Characters.Keys.ToArray();
        var result = new PlayerBattleRawStatsDto
        {
            ProfileId = _player.Id,
            Place = row.Place,
            Score = row.Score,
            KroblesTakenAway = row.KroblesTakenAway,
            MaxKrobles = row.MaxKrobles,
            KillAssists = row.KillAssists,
            CharacterId = number % 4 == 3 ? friends[_random.Next(friends.Length)] : Favourite,
        };
        Gain("matches", () => Change(change => Diary.AddMatch(new MatchPayment(change, result, mode, _world.Rules.MatchPay, _clock.Now).Reward)));
        CountQuests(row);
    }

    private void TakeRewards()
    {
        if (FirstMatches.IsRewardWaiting(Profile))
            Take("lessons", () => Ask(new PlayerMessage.ClaimTutorialRewardC2S()));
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

    private void RollQuests()
    {
        var isMonday = _day % DaysOfWeek == 0;
        _quests.RemoveAll(quest => quest.Type == QuestType.Daily || (quest.Type == QuestType.Season && isMonday));
        var rolling = Definitions.QuestRollingDefs;
        Roll(QuestType.Daily, rolling.DailyCount![(int)_clock.Now.DayOfWeek]);
        Roll(QuestType.Season, rolling.SeasonCountFree![(int)_clock.Now.DayOfWeek]);

        void Roll(QuestType type, int count)
        {
            var possible = Definitions.QuestClientDefs.Values
                .Where(quest => quest is { IsPaid: false, IsVip: false } && quest.Type == type
                    && (quest.Relations?.TryGetValue(QuestRelation.Character, out var friend) != true || Profile.Characters.ContainsKey(friend)))
                .ToArray();
            _random.Shuffle(possible);
            foreach (var quest in possible.Take(count))
            {
                _quests.Add(quest);
                _questCounts.Remove(quest.Id);
            }
        }
    }

    /// <summary>Whoever has a quest for a mode or a friend plays it.</summary>
    private void CountQuests(PlayerBattleRawStatsDto row)
    {
        foreach (var quest in _quests.ToArray())
        {
            var count = _questCounts.GetValueOrDefault(quest.Id);
            _questCounts[quest.Id] = count += quest.ClientTextId switch
            {
                QuestDescription.Play or QuestDescription.Play_Mode => 1,
                QuestDescription.Win or QuestDescription.Win_Mode or QuestDescription.Win_Kid => row.Place == 1 ? 1 : 0,
                QuestDescription.Kill_Zombie or QuestDescription.Kill_Zombie_Kid => row.ZombiesKilled,
                QuestDescription.Kill_Zombie_Current => row.ZombiesKilledByTags.GetValueOrDefault(quest.Relations![QuestRelation.Zombie]),
                QuestDescription.Collector or QuestDescription.Collector_Kid => row.KroblesTakenAway,
                QuestDescription.Perk => row.PerkUsages,
                QuestDescription.Rage => row.RageUsages,
                QuestDescription.Trap => row.KillAssists,
                QuestDescription.Drop_Aid => row.CollectedResources
                    .Where(static got => got.Key is ArenaResourceType.Health or ArenaResourceType.RageEnergy).Sum(static got => got.Value),
                QuestDescription.Upgrade_Characters => _upgrades.Values.Count(day => day == _day),
                QuestDescription.Upgrade_Character => _upgrades.ContainsKey(quest.Relations![QuestRelation.Character]) ? 1 : 0,
                QuestDescription.Unlock_Characters => Profile.Characters.Count - 1 - count,
                QuestDescription.Rank => Profile.Characters.Values.Max(static friend => friend.Rank) - count,
                QuestDescription.Customize => Profile.CustomizationItems.Values.Any(static item => item.Level > 0) ? 1 : 0,
                _ => 0,
            };
            if (count < quest.Amount)
                continue;
            _quests.Remove(quest);
            var reward = new StuffRewardDescription { StuffId = quest.RewardStuffId, Amount = quest.RewardStuffCount };
            Take(quest.Type == QuestType.Task ? "tasks" : "quests", () => Grant(reward));
        }
    }

    /// <summary>Something that he has reached.</summary>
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

    private void Grant(StuffRewardDescription reward) => Change(change => change.Grant(reward, _world));

    private void Change(Action<ProfileChange> change)
    {
        var made = new ProfileChange(_player);
        change(made);
        _world.Apply(made);
    }

    private void Ask(PlayerMessage request) => _requests.TryHandle(_player, request);

    private string NextVideo() => $"{++_videos}";

    private sealed class Clock : TimeProvider
    {
        public DateTime Now { get; set; }

        public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
    }
}
