using Game.Common.Definitions.Models.GameModes;

namespace GameServer.Tests;

/// <summary>
/// Tests that new players win their first matches often enough, and that most matches are close. The benchmark "newcomers" is more precise.
/// </summary>
public sealed class FirstMatchesTests
{
    private const int Matches = 16;

    // Played if the first matches look unbalanced, because that may have been luck.
    private const int MatchesInDoubt = 80;

    private const float CloseGap = 0.34f;

    [Theory]
    // Most new players should win one of the first three matches.
    [InlineData(GameModeCode.BattleNewbieLocation0, 0, 0.4, 0.9)]
    [InlineData(GameModeCode.BattleNewbieLocation1, 1, 0.3, 0.9)]
    [InlineData(GameModeCode.BattleNewbieLocation2, 2, 0.4, 0.9)]
    [InlineData(GameModeCode.BattleForKrobles, 6, 0.2, 0.65)]
    public void NewPlayersWinOftenEnoughAndMostMatchesAreClose(GameModeCode code, int matchesBefore, double fewest, double most)
    {
        var factory = TestContent.Load();
        var mode = NewcomerMatch.MeetAfter(wins: 2, factory.GetMode((long)code), TestContent.Rules);
        AssertWins(Habits.Child, fewest, most);
        AssertWins(Habits.Gamer, 0.5, 1);

        void AssertWins(Habits habits, double least, double highest)
        {
            var (wins, close) = Play(Matches);
            if (wins < least || wins > highest || close < 0.5)
                (wins, close) = Play(MatchesInDoubt);
            Assert.InRange(wins, least, highest);
            Assert.InRange(close, 0.5, 1);

            (double Wins, double Close) Play(int count)
            {
                var matches = Enumerable.Range(1, count).AsParallel().Select(seed => NewcomerMatch.Play(factory, mode, habits, seed, matchesBefore)).ToArray();
                return (matches.Average(static match => match.IsWon ? 1 : 0), matches.Average(static match => match.Gap < CloseGap ? 1 : 0));
            }
        }
    }

    [Fact]
    public void EachWinBringsStrongerBots()
    {
        var leads = TestContent.Rules.FirstBots.ConvertAll(static bot => bot.WantedLead);
        Assert.NotEmpty(leads);
        Assert.Equal(leads.Distinct().Order(), leads);
    }
}
