/*
 * Checks joining, ranking, results, rewards and badges of the weekly championship by calling its
 * functions with explicit times, so no test waits for a real clock. The helper Update lets a
 * player join or finish a championship and stores the save if something changed, while
 * Championship.Count adds krobles to a save. Rankings combine the player's own save with what the
 * store knows about others, so the scores of other players must be stored before they show up.
 * Each test has its own store in a temporary folder, with Ada as the default player.
 */
using ContentBuilder;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Account;
using Game.Common.Entities.Champ;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>Tests the weekly championship, mostly with a player in the lowest league.</summary>
public sealed class ChampionshipTests : IDisposable
{
    /// <summary>
    /// The start of a championship week. Offsets in days are read from here: 6.5 is Sunday noon,
    /// when the championship ends, and 7 is the start of the next one.
    /// </summary>
    private static readonly DateTime Monday = new(2026, 5, 4, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Compiled once from the content folder and shared by the tests, so expected rewards come from
    /// the same leagues that Update and GetGroup receive.
    /// </summary>
    private static readonly List<HostLeague> Leagues = ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory)).Host.Leagues;

    private readonly string _folder = Directory.CreateTempSubdirectory("kroble-championship").FullName;
    private readonly Player _player;
    /// <summary>
    /// Not readonly, because Restart replaces it with a new store on the same folder.
    /// </summary>
    private PlayerStore _store;

    public ChampionshipTests()
    {
        TestContent.Load();
        _store = PlayerStore.Open(_folder);
        _player = Add("Ada");
    }

    public void Dispose()
    {
        // The store is closed before its folder is deleted.
        _store.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void PlayersTakePartOnceTheyHaveFinishedTheOnboarding()
    {
        // An empty list means that the onboarding is still running, and null that it is finished.
        // Only the second lets Update create a championship.
        _player.Profile.OnboardBattleCount = [];
        Update(Monday);
        Assert.Null(_player.Save.Championship);
        _player.Profile.OnboardBattleCount = null;
        Update(Monday);
        Assert.Contains(FeatureCode.Champs, _player.Profile.AvailableFeatures);
        // Without a score, the player is last.
        Assert.Equal((0, 19), (_player.Save.Championship!.Score, GetPlace(Monday)));
        // On Sunday at midnight the championship is still running, so there is nothing to change
        // and Update reports false.
        Assert.False(Update(Monday.AddDays(6)));
    }

    [Fact]
    public void ScoresOfRivalsGrowDuringTheWeekAndNeverShrink()
    {
        Update(Monday);
        var before = GetGroup(Monday);
        Assert.All(before, static user => Assert.Equal(0, user.Score));
        // The last value is 156 hours, or 6.5 days, which is exactly the end of the championship.
        for (var hours = 1; hours <= 156; hours += 5)
        {
            var group = GetGroup(Monday.AddHours(hours));
            Assert.Equal(Enumerable.Range(0, 20), group.Select(static user => (int)user.Place));
            Assert.Equal(group.Select(static user => user.Score).OrderDescending(), group.Select(static user => user.Score));
            var scores = group.ToDictionary(static user => user.UserId, static user => (user.Score, user.UserName));
            // Rivals are matched by ID and not by index, because they may overtake each other
            // between two samples.
            Assert.All(before, user => Assert.True(scores[user.UserId].Score >= user.Score && scores[user.UserId].UserName == user.UserName));
            before = group;
        }
        // Some rivals play all week, others hardly at all.
        Assert.True(before[0].Score > 500 && before[^2].Score < 150);
        Assert.Equal(20, before.Select(static user => user.UserName).Distinct().Count());
    }

    [Theory]
    // Winners are promoted and get two rewards. That for the promotion is only given once per league, except in the last one.
    [InlineData(0, 99999, UserChampResultStatus.Winner, 1, 1, true)]
    [InlineData(1, 99999, UserChampResultStatus.Winner, 2, 3, false)]
    [InlineData(8, 99999, UserChampResultStatus.Winner, 8, 8, true)]
    // Players can't be relegated from the lowest league, or from a frozen one.
    [InlineData(0, 1, UserChampResultStatus.None, 0, 0, false)]
    [InlineData(3, 1, UserChampResultStatus.None, 3, 3, false)]
    [InlineData(2, 1, UserChampResultStatus.None, 1, 2, false)]
    public void TheFinalPlaceDecidesOnRewardsAndTheNextLeague(
        int league, int krobles, UserChampResultStatus status, int nextLeague, int highestLeague, bool hasPromotion)
    {
        // With a promotion reward, LeagueMax starts one below the expected highest league, so that
        // the promotion reaches a new one. For league 0 that gives max(0, 1 - 1) = 0. In the last
        // league, 8, it is max(8, 7) = 8, and the reward is expected although the maximum doesn't
        // rise.
        _player.Profile.Champ = new() { LeagueCur = (short)league, LeagueMax = (short)Math.Max(league, highestLeague - (hasPromotion ? 1 : 0)) };
        Update(Monday);
        Championship.Count(_player.Save, krobles, Monday.AddDays(3));
        // On Sunday afternoon, krobles don't count any more.
        Championship.Count(_player.Save, 1000, Monday.AddDays(6.6));
        Assert.Equal(krobles, _player.Save.Championship!.Score);

        // At day 6.6 the championship is over but the next hasn't begun, so this call only
        // produces the result.
        Assert.True(Update(Monday.AddDays(6.6)));
        var finished = _player.Save.Championship!.Finished!;
        Assert.Equal((league, status), (finished.League, finished.Users.Single(user => user.UserId == _player.Id).Status));
        Assert.Equal((nextLeague, highestLeague), (_player.Profile.Champ.LeagueCur, _player.Profile.Champ.LeagueMax));
        var cup = Leagues[league].Winner!.StuffId;
        Assert.Equal(status == UserChampResultStatus.Winner, finished.Rewards.Any(reward => reward.StuffId == cup));
        var promotion = Leagues[league].Promotion!.StuffId;
        // Only rewards in front of the cup are searched, so this also checks that the promotion
        // comes first. Without a cup, the whole list is searched.
        Assert.Equal(hasPromotion, finished.Rewards.TakeWhile(reward => reward.StuffId != cup).Any(reward => reward.StuffId == promotion));

        // The result is calculated once, and the next championship starts without a score.
        Assert.False(Update(Monday.AddDays(6.7)));
        Assert.True(Update(Monday.AddDays(7)));
        Assert.Equal((0, finished), (_player.Save.Championship.Score, _player.Save.Championship.Finished));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(3, false)]
    public void ResultsOnlyContainAPromotionRewardThatIsGiven(short highestLeague, bool isGiven)
    {
        using var player = new LobbyPlayer(Monday, save => save.Profile.Champ = new() { LeagueMax = highestLeague });
        // The first request makes the player join, so that there is a championship whose score can
        // be set below.
        player.Ask(new PlayerMessage.GetChampInfoC2S());
        player.Change(static save => save.Championship = save.Championship! with { Score = 99999 });
        player.Now += TimeSpan.FromDays(7);
        player.Ask(new PlayerMessage.GetChampInfoC2S { WithUsers = true });
        var result = player.Heard.OfType<PlayerMessage.ChampFinishedS2C>().Single();
        // The winner moves from league 0 to 1. With a highest league of 3 that is nothing new, so
        // the first reward in the client's definition must be 0.
        Assert.Equal(isGiven ? Leagues[0].Promotion!.StuffId : 0, result.Def!.Leagues![0]!.Rewards![0]);
    }

    /// <summary>Championships end on Sunday at noon.</summary>
    [Theory]
    [InlineData(2.5, 4)]
    [InlineData(6.75, 0.25)]
    public void TheRemainingTimeIsThatUntilTheEndOrTheNextStart(double days, double left) =>
        Assert.Equal(TimeSpan.FromDays(left), Championship.GetTimeLeft(Monday.AddDays(days)));

    [Theory]
    // The same leagues as in the client's list of leagues.
    [InlineData(3, 0, 0)]
    [InlineData(4, 1, 0)]
    [InlineData(7, 1, 1)]
    public void HigherLeaguesGiveBadges(int league, int topLeagues, int championships)
    {
        _player.Profile.Champ = new() { LeagueCur = (short)league, LeagueMax = (short)league };
        Update(Monday);
        Championship.Count(_player.Save, 999999, Monday);
        // A single call a week later both finishes the old championship and hands out the badges.
        // A win in league 3 gives none, in league 4 the first kind, and in league 7 both.
        Update(Monday.AddDays(7));
        Assert.Equal((topLeagues, championships), (_player.Profile.Badges!.TopLeagueCount, _player.Profile.Badges.ChampionCount));
    }

    [Fact]
    public void PlayersKeepTheirLeagueWhileTheyAreAway()
    {
        _player.Profile.Champ = new() { LeagueCur = 5, LeagueMax = 5 };
        Update(Monday);
        // The player joined but scored nothing. After 30 days the change is accepted, yet there is
        // no result and no relegation.
        Assert.True(Update(Monday.AddDays(30)));
        Assert.Equal((5, null), (_player.Profile.Champ.LeagueCur, _player.Save.Championship!.Finished));
    }

    [Fact]
    public void KroblesCountEvenIfTheClockWasAhead()
    {
        // 365 days are 52 weeks and a day, so this is a Tuesday, when krobles count. Going back to
        // Monday afterwards must not replace the championship and lose the 50 krobles.
        var later = Monday.AddDays(365);
        Update(later);
        Championship.Count(_player.Save, 50, later);
        Update(Monday);
        Assert.Equal(50, _player.Save.Championship!.Score);
    }

    [Fact]
    public void RealPlayersReplaceFictitiousRivals()
    {
        Update(Monday);
        // Fictitious rivals have negative IDs. Their names and scores are kept to check below that
        // real players don't alter those who remain.
        var alone = GetGroup(Monday.AddDays(6))
            .Where(static user => user.UserId < 0)
            .ToDictionary(static user => user.UserId, static user => (user.UserName, user.Score));
        var (bea, cleo) = (Add("Bea"), Add("Cleo", league: 1));
        foreach (var player in new[] { bea, cleo })
            Update(Monday.AddDays(1), player);
        // Dora never plays.
        Update(Monday.AddDays(1), Add("Dora"));
        Play(bea, 100000, Monday.AddDays(2));
        Play(_player, 90000, Monday.AddDays(2));

        // Cleo is in another league.
        var group = GetGroup(Monday.AddDays(6));
        Assert.Equal(["Bea", "Ada"], group.Take(2).Select(static user => user.UserName));
        Assert.Equal(20, group.Length);
        // The lookup would throw for any ID that wasn't a fictitious rival before, so this also
        // shows that Dora, who joined without scoring, isn't listed.
        Assert.All(group.Skip(2), user => Assert.Equal(alone[user.UserId], (user.UserName, user.Score)));
        Assert.Equal(
            group.Select(static user => user.UserId),
            Championship.GetGroup(bea.Save, Leagues, _store, Monday.AddDays(6)).Select(static user => user.UserId));

        // The server is restarted, and one player returns a week later than the other.
        Restart();
        Update(Monday.AddDays(7), bea);
        // Bea already scores in the next week before Ada's result is calculated. Ada must still
        // find Bea as the winner of the first week, so the 7 krobles must not affect the old
        // ranking.
        Play(bea, 7, Monday.AddDays(8));
        Update(Monday.AddDays(15));
        Assert.Equal((UserChampResultStatus.Winner, UserChampResultStatus.Awardee), (GetStatus(bea), GetStatus(_player)));
        Assert.Equal((1, 1), (bea.Profile.Champ!.LeagueCur, _player.Profile.Champ!.LeagueCur));

        // Deleted players disappear from the ranking.
        _store.Delete(bea.Id);
        Assert.DoesNotContain(_store.GetGroup(Championship.GetId(Monday), 0, 1), static user => user.UserName == "Bea");

        UserChampResultStatus GetStatus(Player player) =>
            player.Save.Championship!.Finished!.Users.Single(user => user.UserId == player.Id).Status;
    }

    [Fact]
    public void NewGroupsStartWhenOneIsFullAndNobodyJoinsAfterTheEnd()
    {
        // Ada exists too but hasn't joined, so these 21 fill group 1 with 20 players and leave one
        // for group 2, with 19 fictitious rivals.
        var players = Enumerable.Range(0, 21).Select(i => Add($"Player {i}")).ToArray();
        foreach (var player in players)
            Update(Monday, player);
        Assert.Equal([1, 2], players.Select(static player => player.Save.Championship!.Group).Distinct());
        Assert.Equal(20, players.Count(static player => player.Save.Championship!.Group == 1));
        Assert.Equal(19, Championship.GetGroup(players[^1].Save, Leagues, _store, Monday).Count(static user => user.UserId < 0));

        Update(Monday.AddDays(6.6));
        // Ada came after the end. Had she joined, she would be the second player in group 2.
        Assert.Single(_store.GetGroup(Championship.GetId(Monday), 0, 2));
    }

    private Player Add(string name, short league = 0)
    {
        // The fixed seed gives each player the same start, so that tests are repeatable.
        var save = NewPlayers.Create(Monday, new Random(1));
        save.Profile.Name = name;
        save.Profile.Champ = new() { LeagueCur = league, LeagueMax = league };
        _store.Add(AccountTypeCode.Device, name, save);
        return new Player(save);
    }

    private void Restart()
    {
        _store.Dispose();
        _store = PlayerStore.Open(_folder);
    }

    /// <summary>
    /// Count only changes the save in memory. Saving it lets the rankings of other players see the
    /// score.
    /// </summary>
    private void Play(Player player, int krobles, DateTime now)
    {
        Championship.Count(player.Save, krobles, now);
        _store.Save(player.Save);
    }

    private bool Update(DateTime now) => Update(now, _player);

    /// <summary>
    /// Works on a ProfileChange and takes over its save only if it was accepted, so the result
    /// tells whether anything changed. The player's save is replaced then, so tests must read it
    /// again from the player instead of keeping a reference.
    /// </summary>
    private bool Update(DateTime now, Player player)
    {
        var change = new ProfileChange(player);
        Championship.Update(change, new() { Leagues = Leagues }, _store, now, new Random(1));
        if (change.IsAccepted)
            _store.Save(player.Save = change.Save);
        return change.IsAccepted;
    }

    private ChampBinUserEntry[] GetGroup(DateTime now) => Championship.GetGroup(_player.Save, Leagues, _store, now);

    /// <summary>
    /// Places start at 0, so 19 is the last of 20. Single fails if the player is missing from the
    /// group or listed twice.
    /// </summary>
    private int GetPlace(DateTime now) => GetGroup(now).Single(user => user.UserId == _player.Id).Place;
}
