/*
 * Plays through whole stories with the real client and a real server process: a crash, several
 * matches in a row, the treasury, the rewards and the onboarding. Each test starts its own
 * TestGame, drives it by captions, object names or keys, and waits for texts or for values in the
 * player's profile. The profile controller shows what the client knows, so the tests can compare
 * it with what is on the screen.
 */
using Client.Profile;
using Engine.Input;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.Room;

namespace Games.Tests;

/// <summary>Tests client and server together, from the first start on.</summary>
public sealed class WholeGameTests
{
    [Fact]
    public void PlayersSurviveACrashOfTheServerAndARestartOfTheGame()
    {
        using var game = TestGame.Start();
        var name = game.Client.Get<IUserProfileController>().Name!;
        Assert.True(game.IsShown(name));

        game.Server!.Kill();
        game.WaitFor("Try again");
        Assert.False(game.IsShown("PLAY"));
        const int Cake = 4002;
        // The stored players may only be changed while the server is down, so this stands between
        // Kill and StartServer. One card at level 0 gives the "1/1" that is clicked below, and
        // "Put together" then raises the level to 1.
        game.Rewrite($"$.Profile.CustomizationItems.\"{Cake}\"", """{"Cards":1,"Level":0}""");
        game.StartServer();
        game.Click("Try again");
        game.WaitForLobby();
        Assert.True(game.IsShown(name));

        // The player closes the game while the wardrobe is open.
        game.Click("Wardrobe");
        game.WaitFor("Dress up Nappo");
        game.Click("1/1");
        game.Click("Put together");
        game.WaitFor(() => game.Client.Get<IUserProfileController>().CustomizationItems[Cake].Level == 1, "The cake");
        game.RestartClient();
        game.WaitForLobby();
        Assert.True(game.IsShown(name));
        // The new client must know the cake as the pedestal of the only character, although the
        // wardrobe was never closed in the normal way.
        Assert.Equal(Cake, Assert.Single(game.Client.Get<IUserProfileController>().Characters).Value.Pedestal);
    }

    /// <summary>The clicks are: play, continue, home. After every third match, players see the lobby anyway.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AMatchAndTheWayBackTakeThreeClicks(bool hasKeyboard)
    {
        using var game = TestGame.Start("--speed", "400");
        for (var i = 1; i <= 4; i++)
        {
            Choose("PLAY", Key.Enter);
            game.WaitFor("Continue");
            Choose("Continue", Key.Enter);
            // Of the four rounds only the third leads to the lobby: 3 % 3 is 0, while 1, 2 and 4
            // leave a rest. The fourth shows that "Play again" comes back afterwards.
            var isLobbyNext = i % 3 == 0;
            game.WaitFor(isLobbyNext ? "Home" : "Play again");
            // "Home" ignores clicks and keys in the first moment.
            game.Run(0.4f);
            if (hasKeyboard)
                game.Press(isLobbyNext ? Key.Enter : Key.Escape);
            else
                game.ClickOn(isLobbyNext ? "Home" : "Exit");
            game.WaitForLobby();
        }
        Assert.Equal(4, game.Client.Get<IUserProfileController>().Resources[ResourceType.BattleCount]);

        // Unlike Click, Press does not wait for the end of loading. That works for "PLAY" because
        // WaitForLobby has already waited for it, both at the start and at the end of each round.
        void Choose(string caption, Key key)
        {
            if (hasKeyboard)
                game.Press(key);
            else
                game.Click(caption);
        }
    }

    [Fact]
    public void VideosRefillTheTreasury()
    {
        using var game = TestGame.Start("--speed", "400");
        var profile = game.Client.Get<IUserProfileController>();
        // Read before the match, as the value that the video must restore exactly. The match has
        // to lower it first, or the last check would prove nothing.
        var full = profile.Treasury!.Bp;
        game.Click("PLAY");
        game.WaitFor("Continue");
        game.Click("Continue");
        game.WaitFor("Play again");
        game.Press(Key.Escape);
        game.WaitForLobby();
        Assert.True(profile.Treasury.Bp < full);

        game.ClickOn("Modes");
        game.WaitFor("Choose a game");
        game.Click("Watch a video and top it up (0 of 3 today)");
        game.WaitFor("Topped up!");
        Assert.Equal(full, profile.Treasury.Bp);
    }

    [Fact]
    public void ResultsShowTheRewardsAndLeadToTheNextMatch()
    {
        using var game = TestGame.Start("--speed", "400");
        var profile = game.Client.Get<IUserProfileController>();
        // A new player may have no entry for a resource yet, which counts as 0 here.
        var (krobles, points) = (profile.Resources.GetValueOrDefault(ResourceType.Krobles), profile.Resources.GetValueOrDefault(ResourceType.BattlePoints));
        game.Click("PLAY");
        game.WaitFor("Looking for playmates");
        game.WaitFor("Continue");
        game.Click("Continue");
        // The displayed rewards are those that the player has really got.
        game.WaitFor($"+{profile.Resources.GetValueOrDefault(ResourceType.Krobles) - krobles}");
        // The expected text is built once, before the wait begins, so the profile must already
        // hold the reward by then. With 10 points before and 25 now, the screen has to show "+15".
        game.WaitFor($"+{profile.Resources.GetValueOrDefault(ResourceType.BattlePoints) - points}");
        Assert.Equal(1, profile.Resources[ResourceType.BattleCount]);
        game.Click("Play again");
        game.WaitFor("Looking for playmates");
    }

    [Fact]
    public void OnboardingMatchesLeadDirectlyToTheNextOne()
    {
        using var game = TestGame.StartMatch(GameModeCode.BattleNewbieLocation0, "--speed", "400");
        // The order of the two waits matters: a queue before the match does not count, only one
        // that follows it.
        game.WaitFor(() => IsIn(RoomTypeCode.Battle), "The match");
        game.WaitFor(() => IsIn(RoomTypeCode.MatchMaking), "The next queue");

        // Without a room the comparison is false, so the wait goes on while the client changes
        // rooms.
        bool IsIn(RoomTypeCode type) => game.Client.RoomController.Room?.Type == type;
    }
}
