using ContentBuilder;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Champ;
using Game.Server.Definitions;
using GameServer.Players;

namespace GameServer.Tests;

/// <summary>A week for a player in the lowest league, where 20 krobles are enough to be ranked.</summary>
public class ChampionshipTests
{
    private static readonly DateTime Monday = new(2026, 5, 4, 0, 0, 0, DateTimeKind.Utc);

    private static readonly List<HostLeague> Leagues = ContentCompiler.Compile(ContentCompiler.FindFolder(AppContext.BaseDirectory)).Host.Leagues;

    private readonly Player _player;

    public ChampionshipTests()
    {
        TestContent.Load();
        _player = new Player(NewPlayers.Create(Monday, new Random(1)));
        _player.Profile.Id = 7;
    }

    [Fact]
    public void ItBeginsForWhoeverHasLearnedToPlay()
    {
        _player.Profile.OnboardBattleCount = [];
        Update(Monday);
        Assert.Null(_player.Save.Championship);
        _player.Profile.OnboardBattleCount = null;
        Update(Monday);
        Assert.Contains(FeatureCode.Champs, _player.Profile.AvailableFeatures);
        // Nobody is before him who hasn't done more than he has: the last place.
        Assert.Equal((0, 19), (_player.Save.Championship!.Score, GetPlace(Monday)));
        Assert.False(Update(Monday.AddDays(6)));
    }

    [Fact]
    public void RivalsGatherAsTheWeekGoesOnAndNeverLoseAnything()
    {
        Update(Monday);
        var before = GetGroup(Monday);
        Assert.All(before, static user => Assert.Equal(0, user.Score));
        for (var hours = 1; hours <= 156; hours += 5)
        {
            var group = GetGroup(Monday.AddHours(hours));
            Assert.Equal(Enumerable.Range(0, 20), group.Select(static user => (int)user.Place));
            Assert.Equal(group.Select(static user => user.Score).OrderDescending(), group.Select(static user => user.Score));
            var scores = group.ToDictionary(static user => user.UserId, static user => (user.Score, user.UserName));
            Assert.All(before, user => Assert.True(scores[user.UserId].Score >= user.Score && scores[user.UserId].UserName == user.UserName));
            before = group;
        }
        // Some play all the week, others have hardly been there.
        Assert.True(before[0].Score > 500 && before[^2].Score < 150);
        Assert.Equal(20, before.Select(static user => user.UserName).Distinct().Count());
    }

    [Theory]
    // A winner goes up and gets both presents; the league's own one only the first time.
    [InlineData(0, 99999, UserChampResultStatus.Winner, 1, 1, true)]
    [InlineData(1, 99999, UserChampResultStatus.Winner, 2, 3, false)]
    [InlineData(8, 99999, UserChampResultStatus.Winner, 8, 8, true)]
    // Nobody falls out of the lowest league, or through an umbrella.
    [InlineData(0, 1, UserChampResultStatus.None, 0, 0, false)]
    [InlineData(3, 1, UserChampResultStatus.None, 3, 3, false)]
    [InlineData(2, 1, UserChampResultStatus.None, 1, 2, false)]
    public void AtTheEndOfTheWeekEverybodyGetsWhatIsHis(
        int league, int krobles, UserChampResultStatus status, int nextLeague, int highestLeague, bool hasPromotion)
    {
        _player.Profile.Champ = new() { LeagueCur = (short)league, LeagueMax = (short)Math.Max(league, highestLeague - (hasPromotion ? 1 : 0)) };
        Update(Monday);
        Championship.Count(_player.Save, krobles, Monday.AddDays(3));
        // The rest of Sunday is for looking at the winners.
        Championship.Count(_player.Save, 1000, Monday.AddDays(6.6));
        Assert.Equal(krobles, _player.Save.Championship!.Score);

        Assert.True(Update(Monday.AddDays(6.6)));
        var finished = _player.Save.Championship!.Finished!;
        Assert.Equal((league, status), (finished.League, finished.Users.Single(user => user.UserId == 7).Status));
        Assert.Equal((nextLeague, highestLeague), (_player.Profile.Champ.LeagueCur, _player.Profile.Champ.LeagueMax));
        var cup = Leagues[league].Winner!.StuffId;
        Assert.Equal(status == UserChampResultStatus.Winner, finished.Rewards.Any(reward => reward.StuffId == cup));
        var promotion = Leagues[league].Promotion!.StuffId;
        Assert.Equal(hasPromotion, finished.Rewards.TakeWhile(reward => reward.StuffId != cup).Any(reward => reward.StuffId == promotion));

        // Once, and the next one begins with nothing.
        Assert.False(Update(Monday.AddDays(6.7)));
        Assert.True(Update(Monday.AddDays(7)));
        Assert.Equal((0, finished), (_player.Save.Championship.Score, _player.Save.Championship.Finished));
    }

    [Fact]
    public void WhoeverWasAwayForWeeksLosesNothing()
    {
        _player.Profile.Champ = new() { LeagueCur = 5, LeagueMax = 5 };
        Update(Monday);
        Assert.True(Update(Monday.AddDays(30)));
        Assert.Equal((5, null), (_player.Profile.Champ.LeagueCur, _player.Save.Championship!.Finished));
    }

    [Fact]
    public void WhatWasPlayedWhileTheClockWasAheadCounts()
    {
        var later = Monday.AddDays(365);
        Update(later);
        Championship.Count(_player.Save, 50, later);
        Update(Monday);
        Assert.Equal(50, _player.Save.Championship!.Score);
    }

    private bool Update(DateTime now)
    {
        var change = new ProfileChange(_player);
        Championship.Update(change, new() { Leagues = Leagues }, now, new Random(1));
        if (change.IsAccepted)
            _player.Save = change.Save;
        return change.IsAccepted;
    }

    private ChampBinUserEntry[] GetGroup(DateTime now) => Championship.GetGroup(_player.Save, Leagues, now);

    private int GetPlace(DateTime now) => GetGroup(now).Single(static user => user.UserId == 7).Place;
}
