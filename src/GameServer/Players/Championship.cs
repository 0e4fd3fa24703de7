using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Profile;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Champ;
using Game.Common.Entities.Profile;
using Game.Server.Definitions;

namespace GameServer.Players;

/// <param name="Id">The number of the player's latest championship.</param>
/// <param name="Score">The krobles that the player has collected in it.</param>
/// <param name="Place">The player's place, from 0, as last shown to them.</param>
/// <param name="Finished">The last championship, if the player hasn't seen its result yet.</param>
/// <param name="Group">The number of the player's group in their league. 0 without a group, as between championships.</param>
internal sealed record ChampionshipSave(long Id, int Score, int Place, FinishedChampionship? Finished, int Group = 0);

/// <param name="Id">The number of the championship.</param>
/// <param name="League">The league, from 0.</param>
/// <param name="Users">The final ranking.</param>
/// <param name="Rewards">The rewards of the player.</param>
/// <param name="IsDue">Whether the player gets the rewards when they see the result. In older saves, they have them already.</param>
/// <param name="IsPromotedAgain">Whether the player was promoted from a league whose reward for the promotion they already had.</param>
internal sealed record FinishedChampionship(
    long Id, short League, ChampBinUserEntry[] Users, StuffRewardDescription[] Rewards, bool IsDue = false, bool IsPromotedAgain = false);

/// <summary>
/// The weekly championship, in which players of the same league compete in groups. Fictitious rivals, whose scores grow over the week, fill the free
/// places. They are computed from league, group and week, and only stored in the final rankings.
/// </summary>
internal static class Championship
{
    private const int MinMatches = 1;

    // The countries whose flags exist.
    private static readonly string[] Countries =
        ["AT", "BE", "BG", "DE", "DK", "EE", "FI", "FR", "HU", "IE", "IT", "JP", "LT", "NL", "NO", "PL", "RO", "SE", "UA"];

    private static readonly DateTime FirstMonday = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    private static readonly TimeSpan Week = TimeSpan.FromDays(7);

    // Until Sunday noon (UTC). In the afternoon, players see the results.
    private static readonly TimeSpan Length = TimeSpan.FromDays(6.5);

    /// <summary>Returns the number of the championship of this week. It is never 0, which means none.</summary>
    public static long GetId(DateTime now) => (now - FirstMonday).Ticks / Week.Ticks + 1;

    public static bool IsRunning(DateTime now) => now < GetEnd(GetId(now));

    /// <summary>Returns the time until the end of the championship or, after its end, until the next one starts.</summary>
    public static TimeSpan GetTimeLeft(DateTime now) => (IsRunning(now) ? GetEnd(GetId(now)) : GetStart(GetId(now) + 1)) - now;

    public static short GetLeague(PlayerSave save, IReadOnlyList<HostLeague> leagues) =>
        (short)Math.Clamp(save.Profile.Champ?.LeagueCur ?? 0, 0, leagues.Count - 1);

    /// <param name="claimed">A league whose reward for the promotion is left out, because the player already has it.</param>
    public static ClientChampSeasonInfo Describe(IReadOnlyList<HostLeague> leagues, int? claimed = null) => new()
    {
        Leagues =
        [
            .. leagues.Select((league, index) =>
            {
                StuffRewardDescription?[] rewards = [index == claimed ? null : league.Promotion, league.Winner, league.Awardee, league.Participant];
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

    /// <summary>
    /// Finishes the player's last championship and enters them into the current one. Players take part once they have finished the onboarding.
    /// </summary>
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
        // A later championship means that the clock was ahead. The player keeps the score.
        var score = played?.Id >= id && IsRunning(now) ? played.Score : 0;
        var league = GetLeague(save, leagues);
        var size = leagues[league].PlayerCount;
        save.Championship = new(id, score, size - 1, save.Championship?.Finished);
        // Groups don't change after the end of the championship.
        if (IsRunning(now))
            save.Championship = save.Championship with { Group = store.JoinGroup(save, id, league, size) };
        change.Accept();
    }

    /// <summary>Gives the rewards of the last championship, when the player sees its result.</summary>
    /// <returns>The result with the rewards that were given, or null if the player has already seen it.</returns>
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

    /// <summary>Returns the player's entry in the ranking.</summary>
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

    /// <summary>Returns the ranking of the player's group.</summary>
    public static ChampBinUserEntry[] GetGroup(PlayerSave save, IReadOnlyList<HostLeague> leagues, PlayerStore store, DateTime now)
    {
        var (championship, leagueId) = (save.Championship!, GetLeague(save, leagues));
        var league = leagues[leagueId];
        List<ChampBinUserEntry> users = championship.Group > 0 ? store.GetGroup(championship.Id, leagueId, championship.Group) : [];
        // The stored entry may be outdated. Players without a score don't replace rivals, since winning requires somebody to beat.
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
        // With equal scores, the lower id comes first, so that the order is stable.
        ChampBinUserEntry[] ranked = [.. users.OrderByDescending(static user => user.Score).ThenBy(static user => user.UserId)];
        for (var i = 0; i < ranked.Length; i++)
            (ranked[i].Place, ranked[i].Status) = ((byte)i, GetStatus(i, ranked[i].Score));
        return ranked;

        // Each rival has random numbers of its own, so that it doesn't change when a player replaces another one.
        ChampBinUserEntry CreateRival(int number)
        {
            var rivalSeed = MixBits(seed + ((uint)number << 20));
            var random = new Random(rivalSeed);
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
            // Squared, so that many rivals play a little, and few play a lot.
            var matches = MinMatches + (int)((league.MostMatches - MinMatches) * Math.Pow(random.NextDouble(), 2));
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

    /// <summary>Returns plausible statistics for the score and league of a rival, or null if there is no such rival.</summary>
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

    /// <summary>Scatters seeds, because the random numbers of neighbouring seeds start alike.</summary>
    private static int MixBits(uint seed)
    {
        seed = (seed ^ (seed >> 16)) * 0x7FEB352D;
        seed = (seed ^ (seed >> 15)) * 0x846CA68B;
        return (int)(seed ^ (seed >> 16));
    }

    private static DateTime GetStart(long id) => FirstMonday + (id - 1) * Week;

    private static DateTime GetEnd(long id) => GetStart(id) + Length;

    private static void Finish(ProfileChange change, HostTable rules, PlayerStore store, DateTime now, Random random)
    {
        // Gives the rewards of an earlier championship, if the player hasn't seen its result.
        Close(change, rules, now, random);
        var save = change.Save;
        var profile = change.Profile;
        var championship = save.Championship!;
        var leagues = rules.Leagues;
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
        // There is no league above the last one, so its promotion reward can be won repeatedly.
        var promotion = next > champ.LeagueMax ? leagues[league].Promotion : null;
        var isPromotedAgain = next > league && next <= champ.LeagueMax;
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
        save.Championship = championship with { Finished = new(championship.Id, league, users, rewards, IsDue: true, isPromotedAgain) };
    }

    /// <param name="league">The number of the league, from 1, as in the list of leagues.</param>
    private static void AddBadges(UserBadgesEntry badges, int league, UserChampResultStatus status)
    {
        var definitions = BaseDataFacade.Instance.BadgesModel;
        if (league > definitions.ProChampLeagueMin)
            (badges.Flags, badges.TopLeagueCount) = (badges.Flags | UserBadgesFlags.TopLeague, badges.TopLeagueCount + 1);
        if (league > definitions.ChampionLeague && status == UserChampResultStatus.Winner)
            (badges.Flags, badges.ChampionCount) = (badges.Flags | UserBadgesFlags.Champion, badges.ChampionCount + 1);
    }
}
