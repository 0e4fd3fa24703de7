/*
 * Follows an account through the menus of a running game: it is linked, taken over by a second
 * client and finally deleted. The value stored under Secret carries the account from one client to
 * the other, and the profile's id and name tell which player is active after each return to the
 * lobby.
 */
using Client.Profile;
using Screens.Storage;

namespace Lobby.Tests;

public sealed class AccountTests
{
    // Whoever has it is the owner of the account.
    private const string Secret = "UnknownPlatformAuthToken";

    [Fact]
    public void AnAccountLeadsBackToItsPlayerUntilHeIsDeleted()
    {
        using var game = TestGame.Start();
        var (id, name) = GetPlayer();
        game.ClickOn("SettingsButton");
        game.Click("Link");
        game.WaitFor("Linked");
        var secret = game.Client.Get<ILocalPlayerPrefs>().GetString(Secret);

        game.RestartClient("friend");
        // The value alone doesn't change the player: the friend still starts with his own, and
        // needs Link and Switch to get the old one.
        game.Client.Get<ILocalPlayerPrefs>().SetString(Secret, secret);
        game.WaitForLobby();
        Assert.NotEqual(id, GetPlayer().Id);
        game.ClickOn("SettingsButton");
        game.Click("Link");
        game.WaitFor($"This account belongs to {name} with 0 matches. If you switch, what you have now is lost. Switch?");
        game.Click("Switch");
        game.WaitFor("There you are!");
        game.Click("Try again");
        game.WaitForLobby();
        Assert.Equal((id, name), GetPlayer());

        game.ClickOn("SettingsButton");
        Assert.True(game.IsShown("Linked"));
        game.Click("Delete");
        game.WaitFor("Delete your account?");
        game.Click("OK");
        game.WaitFor("All gone");
        game.Click("Try again");
        game.WaitForLobby();
        // The client goes on with another player, who isn't linked to the deleted account.
        Assert.NotEqual(id, GetPlayer().Id);
        game.ClickOn("SettingsButton");
        Assert.False(game.IsShown("Linked"));

        (long Id, string Name) GetPlayer() => (game.Client.Get<IUserProfileController>().ProfileId, game.Client.Get<IUserProfileController>().Name!);
    }
}
