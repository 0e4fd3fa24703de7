using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Champ;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <param name="Id">The last one that the player knows.</param>
/// <param name="Score">Krobles that he has brought home in it.</param>
/// <param name="Place">From 0, as he was told.</param>
/// <param name="Finished">One whose result he hasn't seen yet.</param>
/// <param name="Group">Of his league. 0 when he competes with nobody, as between the championships.</param>
internal sealed record ChampionshipSave(long Id, int Score, int Place, FinishedChampionship? Finished, int Group = 0);

/// <param name="Id">Of the championship.</param>
/// <param name="League">From 0.</param>
/// <param name="Users">As they were ranked.</param>
/// <param name="Rewards">What the player has won.</param>
/// <param name="IsDue">He gets it when he looks. Those who were stored before that have it.</param>
internal sealed record FinishedChampionship(long Id, short League, ChampBinUserEntry[] Users, StuffRewardDescription[] Rewards, bool IsDue = false);

/// <summary>
/// The championship of the week. Players of one league meet in groups. Made-up rivals, who play now and then, keep the empty places
/// until somebody comes; what they have by a moment follows from the group and the week alone, and is never stored.
/// </summary>
internal static class Championship
{
    private const int FewestMatches = 1;

    // Those whose flags are drawn.
    private static readonly string[] Countries =
        ["AT", "BE", "BG", "DE", "DK", "EE", "FI", "FR", "HU", "IE", "IT", "JP", "LT", "NL", "NO", "PL", "RO", "SE", "UA"];

    private static readonly DateTime FirstMonday = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    private static readonly TimeSpan Week = TimeSpan.FromDays(7);

    // The rest of Sunday is for looking at the winners.
    private static readonly TimeSpan Length = TimeSpan.FromDays(6.5);

    /// <summary>Never 0, which stands for none.</summary>
    public static long GetId(DateTime now) => (now - FirstMonday).Ticks / Week.Ticks + 1;

    public static bool IsRunning(DateTime now) => now < GetEnd(GetId(now));

    /// <summary>To its end, or to the beginning of the next one.</summary>
    public static TimeSpan GetTimeLeft(DateTime now) => (IsRunning(now) ? GetEnd(GetId(now)) : GetStart(GetId(now) + 1)) - now;

    public static short GetLeague(PlayerSave save, IReadOnlyList<HostLeague> leagues) =>
        (short)Math.Clamp(save.Profile.Champ?.LeagueCur ?? 0, 0, leagues.Count - 1);

    public static ClientChampSeasonInfo Describe(IReadOnlyList<HostLeague> leagues) => new()
    {
        Leagues =
        [
            .. leagues.Select(static (league, index) =>
            {
                StuffRewardDescription?[] rewards = [league.Promotion, league.Winner, league.Awardee, league.Participant];
                return new ClientChampLeagueInfo
                {
                    Id = (short)(index + 1),
                    IsFrozen = league.IsFrozen,
                    BinSize = league.PlayerCount,
                    Places = league.Places,
                    ScoreThreshold = league.ScoreThreshold,
                    Rewards = [.. rewards.Select(static reward => reward?.StuffId ?? 0)],
                    RewardCounts = [.. rewards.Select(static reward => reward?.Amount ?? 0)],
                };
            }),
        ],
    };

    /// <summary>Whoever has learned to play takes part. What is over is paid, and the next one begins.</summary>
    public static void Update(ProfileChange change, HostTable rules, PlayerStore store, DateTime now, Random random)
    {
        var (save, leagues) = (change.Save, rules.Leagues);
        if (leagues.Count == 0 || save.Profile.OnboardBattleCount is not null)
            return;
        if (!save.Profile.AvailableFeatures.Contains(FeatureCode.Champs))
        {
            save.Profile.AvailableFeatures.Add(FeatureCode.Champs);
            change.Accept();
        }
        var id = GetId(now);
        var played = save.Championship;
        if (played is { Score: > 0 } && (played.Id < id || !IsRunning(now)))
            Finish(change, rules, store, now, random);
        else if (played?.Id == id && (played.Group > 0 || !IsRunning(now)))
            return;
        // A clock that was ahead costs nobody what he has played meanwhile.
        var score = played?.Id >= id && IsRunning(now) ? played.Score : 0;
        var league = GetLeague(save, leagues);
        var size = leagues[league].PlayerCount;
        save.Championship = new(id, score, size - 1, save.Championship?.Finished);
        // What is over stays as it is.
        if (IsRunning(now))
            save.Championship = save.Championship with { Group = store.JoinGroup(save, id, league, size) };
        change.Accept();
    }

    /// <summary>Pays what the player has won, now that he looks.</summary>
    /// <returns>How it has ended, with what he was given; nothing when he has seen it.</returns>
    public static FinishedChampionship? Close(ProfileChange change, HostTable rules, DateTime now, Random random)
    {
        if (change.Save.Championship is not { Finished: { } finished } championship)
            return null;
        change.Save.Championship = championship with { Finished = null };
        change.Accept();
        if (!finished.IsDue)
            return finished;
        return finished with { Rewards = [.. finished.Rewards.SelectMany(reward => change.Grant(reward, rules, now, random))] };
    }

    /// <summary>As his rivals see him.</summary>
    public static ChampBinUserEntry Describe(PlayerSave save) => new()
    {
        UserId = save.Profile.Id,
        UserName = save.Profile.Name,
        Score = save.Championship!.Score,
        Badges = save.Profile.Badges ?? new(),
        AvatarId = save.Profile.AvatarId,
        CountryCode = save.Profile.CountryCode,
    };

    public static void Count(PlayerSave save, int krobles, DateTime now)
    {
        if (save.Championship is { } championship && championship.Id == GetId(now) && IsRunning(now))
            save.Championship = championship with { Score = championship.Score + krobles };
    }

    /// <summary>All of them, the first one first.</summary>
    public static ChampBinUserEntry[] GetGroup(PlayerSave save, IReadOnlyList<HostLeague> leagues, PlayerStore store, DateTime now)
    {
        var (championship, leagueId) = (save.Championship!, GetLeague(save, leagues));
        var league = leagues[leagueId];
        List<ChampBinUserEntry> users = championship.Group > 0 ? store.GetGroup(championship.Id, leagueId, championship.Group) : [];
        // He may have got something since he was stored. Whoever has only looked in takes no rival's place: a prize needs somebody to beat.
        users.RemoveAll(user => user.UserId == save.Profile.Id || user.Score == 0);
        users.Insert(0, Describe(save));
        var elapsed = Math.Clamp((now - GetStart(championship.Id)) / Length, 0, 1);
        var seed = (uint)(championship.Group * 7919 + championship.Id * 31 + leagueId);
        var avatars = BaseDataFacade.Instance.AvatarsDef.AvatarsGroupDefs
            .Where(static group => group.UnlockType == AvatarsGroupUnlockType.Free).SelectMany(static group => group.AvatarId).ToArray();
        var names = NewPlayers.OrderNames((int)seed);
        var missing = league.PlayerCount - users.Count;
        for (var i = 1; i <= missing; i++)
            users.Add(CreateRival(i));
        // Whoever was there first stays in front.
        ChampBinUserEntry[] ranked = [.. users.OrderByDescending(static user => user.Score).ThenBy(static user => user.UserId)];
        for (var i = 0; i < ranked.Length; i++)
            (ranked[i].Place, ranked[i].Status) = ((byte)i, GetStatus(i, ranked[i].Score));
        return ranked;

        // Each by numbers of his own: he stays who he is when another one leaves.
        ChampBinUserEntry CreateRival(int number)
        {
            var own = Scatter(seed + ((uint)number << 20));
            var random = new Random(own);
            var name = names.Count > 0 ? names[(number - 1) % names.Count] : NewPlayers.CreateName(random);
            if (users.Exists(user => user.UserName == name) && number <= names.Count)
                name = names[^number];
            var rival = new ChampBinUserEntry
            {
                UserId = -number,
                UserName = name,
                AvatarId = avatars.Length > 0 ? avatars[random.Next(avatars.Length)] : save.Profile.AvatarId,
                CountryCode = Countries[random.Next(Countries.Length)],
            };
            // Many play a little, and few play a lot.
            var matches = FewestMatches + (int)((league.MostMatches - FewestMatches) * Math.Pow(random.NextDouble(), 2));
            for (var i = 0; i < matches; i++)
            {
                var (moment, krobles) = (random.NextDouble(), random.Next(league.LeastOfMatch, league.MostOfMatch));
                rival.Score += moment <= elapsed ? krobles : 0;
            }
            return rival;
        }

        UserChampResultStatus GetStatus(int place, int score)
        {
            if (score < league.ScoreThreshold)
                return UserChampResultStatus.None;
            var end = 0;
            for (var i = 0; i < league.Places.Length; i++)
            {
                end += league.Places[i];
                if (place < end)
                    return (UserChampResultStatus)((int)UserChampResultStatus.Winner - i);
            }
            return UserChampResultStatus.Loser;
        }
    }

    /// <summary>What is told of a rival: as much as he must have played for what he has.</summary>
    public static UserProfileStatsEntry? FindRival(PlayerSave save, IReadOnlyList<HostLeague> leagues, PlayerStore store, DateTime now, long id)
    {
        if (save.Championship is null || Array.Find(GetGroup(save, leagues, store, now), user => user.UserId == id) is not { } rival)
            return null;
        var league = GetLeague(save, leagues);
        var battles = (league * leagues[league].MostOfMatch) + (rival.Score / leagues[league].LeastOfMatch);
        return new()
        {
            Id = id,
            Name = rival.UserName,
            AvatarId = rival.AvatarId,
            CountryCode = rival.CountryCode,
            MaxChampLeague = league,
            BattleCount = battles,
            BattleWinCount = battles / 4,
            TotalReputationMax = battles * 2,
            Badges = rival.Badges,
            UnlockedCharacters = Math.Min(1 + (battles / 10), BaseDataFacade.Instance.CharacterDefs.Count),
        };
    }

    /// <summary>What neighbouring seeds begin with would be alike.</summary>
    private static int Scatter(uint seed)
    {
        seed = (seed ^ (seed >> 16)) * 0x7FEB352D;
        seed = (seed ^ (seed >> 15)) * 0x846CA68B;
        return (int)(seed ^ (seed >> 16));
    }

    private static DateTime GetStart(long id) => FirstMonday + (id - 1) * Week;

    private static DateTime GetEnd(long id) => GetStart(id) + Length;

    private static void Finish(ProfileChange change, HostTable rules, PlayerStore store, DateTime now, Random random)
    {
        // Who hasn't looked at the one before loses nothing by that.
        Close(change, rules, now, random);
        var (save, profile, championship, leagues) = (change.Save, change.Profile, change.Save.Championship!, rules.Leagues);
        var league = GetLeague(save, leagues);
        profile.Badges ??= new();
        var users = GetGroup(save, leagues, store, GetEnd(championship.Id));
        var status = users.First(user => user.UserId == profile.Id).Status;
        var champ = profile.Champ ??= new();
        var next = status switch
        {
            UserChampResultStatus.Winner or UserChampResultStatus.Awardee => league + 1,
            UserChampResultStatus.Participant => league,
            _ => leagues[league].IsFrozen ? league : league - 1,
        };
        champ.LeagueCur = (short)Math.Clamp(next, 0, leagues.Count - 1);
        // The last league has nothing above it, and its present can be won again.
        var promotion = next > champ.LeagueMax ? leagues[league].Promotion : null;
        champ.LeagueMax = Math.Max(champ.LeagueMax, champ.LeagueCur);
        AddBadges(profile.Badges, league + 1, status);
        var extra = status switch
        {
            UserChampResultStatus.Winner => leagues[league].Winner,
            UserChampResultStatus.Awardee => leagues[league].Awardee,
            UserChampResultStatus.Participant => leagues[league].Participant,
            _ => null,
        };
        StuffRewardDescription[] rewards = [.. new[] { promotion, extra }.OfType<StuffRewardDescription>()];
        save.Championship = championship with { Finished = new(championship.Id, league, users, rewards, IsDue: true) };
    }

    /// <param name="badges">Of the player.</param>
    /// <param name="league">From 1, as the list of leagues promises them.</param>
    /// <param name="status">How he has ended.</param>
    private static void AddBadges(UserBadgesEntry badges, int league, UserChampResultStatus status)
    {
        var definitions = BaseDataFacade.Instance.BadgesModel;
        if (league > definitions.ProChampLeagueMin)
            (badges.Flags, badges.TopLeagueCount) = (badges.Flags | UserBadgesFlags.TopLeague, badges.TopLeagueCount + 1);
        if (league > definitions.ChampionLeague && status == UserChampResultStatus.Winner)
            (badges.Flags, badges.ChampionCount) = (badges.Flags | UserBadgesFlags.Champion, badges.ChampionCount + 1);
    }
}
