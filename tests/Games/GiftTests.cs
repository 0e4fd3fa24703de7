/*
 * Checks that players get their presents: on return after a long absence, after the last
 * onboarding match, on the trophy road and for an invitation code. Each test closes the game,
 * rewrites stored values to reach the wanted state, and then starts the server before the client.
 * Balances in the profile show what was really given.
 */
using Client.App;
using Client.Features;
using Client.Profile;
using Engine.Input;
using Game.Common.Definitions.Enums;
using Game.Common.Entities.Room;

namespace Games.Tests;

public sealed class GiftTests
{
    /// <summary>
    /// The order is a priority: if several are visible, the first in this list is clicked.
    /// </summary>
    private static readonly string[] ButtonsToLobby = ["Take it", "Open", "Next", "Got it"];

    [Fact]
    public void WaitingGiftsAreShownBeforeTheLobby()
    {
        // Ignores messages of earlier tests.
        TestLog.Shared.Take();
        using var game = TestGame.Start();
        var profile = game.Client.Get<IUserProfileController>();
        var (krobles, gold) = (profile.Resources[ResourceType.Krobles], profile.Resources[ResourceType.GoldKrobles]);
        // Keeps the messages of the first run, to be checked at the end together with those of the
        // second.
        var lines = TestLog.Shared.Take();
        game.Close();
        // Ignores messages about the last requests, which may not have had a reply.
        TestLog.Shared.Take();
        // The player was away for long, and has never claimed the gift for the first matches.
        game.Rewrite("$.LastDay", "\"2020-02-02\"");
        game.Rewrite("$.Profile.IsTutorialRewardReceived", "false");
        game.Rewrite("$.Profile.CurrentGameMode", "2");
        game.StartServer();
        game.RestartClient();

        var seen = new List<string>();
        // The condition also acts. Each check notes texts that are new, in order of appearance,
        // and clicks at most one button once the preloader is gone. It ends when PLAY has been
        // noted, so the list also proves that the presents came before the lobby.
        game.WaitFor(
            () =>
            {
                foreach (var text in (string[])["Welcome back!", "You know how it goes!", "PLAY"])
                {
                    if (game.IsShown(text) && !seen.Contains(text))
                        seen.Add(text);
                }
                if (!game.Client.Get<IGamePreloader>().IsVisible && Array.Find(ButtonsToLobby, game.IsShown) is { } button)
                    game.Click(button);
                return seen.Contains("PLAY");
            },
            "The lobby behind the presents");

        Assert.Equal(["Welcome back!", "You know how it goes!", "PLAY"], seen);
        // The client was restarted, so the profile is fetched again. With 100 Krobles before, at
        // least 300 are expected now.
        profile = game.Client.Get<IUserProfileController>();
        Assert.True(profile.Resources[ResourceType.Krobles] >= krobles + 200);
        Assert.True(profile.Resources[ResourceType.GoldKrobles] >= gold + 20);
        Assert.True(profile.IsTutorialRewardReceived);
        // Without a window, there are no sprites. Services without a key are turned off.
        string[] usual = ["Sprite ", "Text icon ", "[warmup_common_resources]"];
        // After the usual lines are dropped, exactly one message may remain. Distinct is needed
        // because both runs can log it.
        Assert.Equal(["Embedded Resources were not initialized!"], lines.Concat(TestLog.Shared.Lines).Distinct()
            .Where(line => !Array.Exists(usual, start => line.StartsWith(start, StringComparison.Ordinal))
                && !line.Contains("turned off", StringComparison.Ordinal)));
    }

    [Fact]
    public void TheLastOnboardingMatchIsFollowedByItsReward()
    {
        using var game = TestGame.Start();
        game.Close();
        game.Rewrite("$.Profile.IsTutorialRewardReceived", "false");
        game.Rewrite("$.Profile.OnboardBattleCount", """{"BattleNewbieLocation2":1}""");
        // The speed belongs here rather than to Start, because this is the server that runs the
        // match.
        game.StartServer("--speed", "400");
        game.RestartClient();
        game.WaitForLobby();
        game.Click("PLAY");

        game.WaitFor(() => game.Client.RoomController.Room?.Type == RoomTypeCode.Battle, "The last match");
        game.WaitFor("You know how it goes!");
        game.WaitFor("Diamonds");
        Assert.True(game.IsShown("Krobles"));
        Assert.True(game.IsShown("Nappo"));
        // The reward can be in the scene while the preloader still covers it, so the click has to
        // wait.
        game.WaitFor(() => !game.Client.Get<IGamePreloader>().IsVisible, "The lobby");
        game.Click("Take it");
        // Other messages wait for the next visit to the lobby.
        game.WaitFor("PLAY");
    }

    [Fact]
    public void TheTrophyRoadGivesANewCharacter()
    {
        using var game = TestGame.Start();
        game.Close();
        game.Rewrite("$.Profile.ReachedTrGoals", """{"1":false,"5":true,"2":false}""");
        game.Rewrite("$.Profile.Resources.TotalReputation", "21");
        game.Rewrite("$.Profile.Resources.TotalReputationMax", "21");
        game.StartServer();
        game.RestartClient();
        game.WaitForLobby();
        var profile = game.Client.Get<IUserProfileController>();
        // Read before the first reward is claimed. The exact sum at the end thus also shows that
        // the character came without Krobles.
        var krobles = profile.Resources[ResourceType.Krobles];
        Assert.Single(profile.Characters);

        game.Click("For you: Blotta");
        game.WaitFor("You: 21");
        game.Press(Key.Enter);
        game.WaitFor("Got it");
        Assert.True(game.IsShown("Blotta"));
        Assert.Equal(2, profile.Characters.Count);
        // The screen can't be closed at once.
        game.WaitFor(
            () =>
            {
                game.Press(Key.Space);
                return !game.IsShown("Got it");
            },
            "The road again");
        game.Press(Key.Enter);
        game.WaitFor("Krobles");
        Assert.Equal(krobles + 100, profile.Resources[ResourceType.Krobles]);
    }

    [Fact]
    public void BothFriendsAreRewardedForAnInvitationCode()
    {
        using var game = TestGame.Start();
        // The code belongs to the first player, so it must be read before the client restarts as
        // the friend.
        var code = game.Client.Get<IReferralBonusStateModel>().ReferralCode;

        game.RestartClient("friend");
        game.WaitForLobby();
        game.Close();
        // Invited friends count once they have played.
        game.Rewrite("$.Profile.Resources.BattleCount", "1");
        game.StartServer();
        game.RestartClient("friend");
        OpenInvitation();
        game.Click("Got a code?");
        game.WaitFor("Unwrap");
        game.Type("7UP");
        game.Press(Key.Enter);
        game.WaitFor("There is no such code. Your own is for friends.");
        // Case and surrounding spaces must not matter: a code such as "AB12" is typed as " ab12 "
        // and has to be accepted.
        game.Type($" {code.ToLowerInvariant()} ");
        game.Click("Unwrap");
        game.WaitFor("Got it");
        Assert.Equal(300, game.Client.Get<IUserProfileController>().Resources[ResourceType.Krobles]);

        // Without a name, the client returns as the first player, whose own reward is waiting.
        game.RestartClient();
        OpenInvitation();
        game.Click("Take it");
        game.WaitFor("Got it");
        Assert.Equal(20, game.Client.Get<IUserProfileController>().Resources[ResourceType.GoldKrobles]);

        // Works once for each player, because it counts on the explanation of the first visit.
        void OpenInvitation()
        {
            game.WaitForLobby();
            game.Click("Invite");
            game.WaitFor("Friends of this week");
            // Closes the explanation, which appears at the first visit.
            game.Click("Got it");
        }
    }
}
