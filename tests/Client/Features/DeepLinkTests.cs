/*
 * Follows a link from the app adapter through DeepLinkProvider to TeamManager, which keeps the
 * team code and asks for the invitation. A link can be there at launch or arrive while the game
 * runs, and the two tests cover one way each.
 */
using Client.Features;
using Client.Platform;

namespace Client.Tests.Features;

public sealed class DeepLinkTests
{
    private readonly VellumAppAdapter _app = new();
    private readonly FakePreferences _preferences = new();
    private readonly TestLog _log = new();

    /// <summary>
    /// Text before the link is ignored, and the code follows the last "/dl/teamfight/". "dl" may be
    /// in capitals, but "teamfight" may not. A query stays part of the code, while an empty code or
    /// a slash after it makes the link invalid.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/dl/teamfight/ABC", "ABC")]
    [InlineData("Join to group https://example.org/DL/teamfight/ABC", "ABC")]
    [InlineData("https://example.org/dl/shop/dl/teamfight/ABC", "ABC")]
    [InlineData("https://example.org/dl/teamfight/ABC?x=1", "ABC?x=1")]
    [InlineData("https://example.org/dl/TeamFight/ABC", null)]
    [InlineData("https://example.org/dl/teamfight/ABC/", null)]
    [InlineData("https://example.org/dl/teamfight", null)]
    [InlineData("https://example.org/dl/teamfight/", null)]
    [InlineData("https://example.org/teamfight/ABC", null)]
    public void OnlyValidTeamLinksAreAccepted(string link, string? code)
    {
        var (links, teams) = Start(link);
        using (links)
        using (teams)
        {
            Assert.Equal((code, code is not null), (teams.UserAcceptedTeamCode, teams.ForceTeamInviteRequired));
        }
    }

    [Fact]
    public void OpeningTheSameLinkAgainInvitesThePlayerAgain()
    {
        var (links, teams) = Start(null);
        using (links)
        using (teams)
        {
            Assert.False(teams.ForceTeamInviteRequired);
            // The second round sends an identical link after Reset, so the link must not be
            // dropped as unchanged.
            for (var i = 0; i < 2; i++)
            {
                _app.DebugDeepLinkInject("https://example.org/dl/teamfight/ABC");
                Assert.Equal(("ABC", true), (teams.UserAcceptedTeamCode, teams.ForceTeamInviteRequired));
                teams.Reset();
            }
            // Asking for the invitation again doesn't bring back the code that Reset has cleared.
            teams.RiseForceTeamInvite();
            Assert.Null(teams.UserAcceptedTeamCode);
        }
    }

    /// <summary>
    /// The launch link is set first, because it has to be there when the provider starts. The
    /// caller disposes both results.
    /// </summary>
    private (DeepLinkProvider Links, TeamManager Teams) Start(string? link)
    {
        _app.LaunchLink = link;
        var links = new DeepLinkProvider(_app, _preferences, _log);
        var teams = new TeamManager(links, _log);
        links.Initialize();
        teams.Initialize();
        return (links, teams);
    }
}
