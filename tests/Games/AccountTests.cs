/*
 * Follows one account through the client's own screens: it is linked, claimed by the client
 * restarted as "friend", deleted and replaced by a new player who chooses a name. The steps share
 * one game and build on each other, so their order matters. GetPlayer asks the client that is
 * current at the moment of the call, so it still works after a restart.
 */
using Client.Profile;
using Engine.Input;
using Screens.Storage;

namespace Games.Tests;

public sealed class AccountTests
{
    // The name under which the client stores the secret of the account. Whoever knows the secret owns the account.
    private const string Secret = "UnknownPlatformAuthToken";

    [Fact]
    public void AnAccountRestoresItsPlayerUntilTheyAreDeleted()
    {
        using var game = TestGame.Start();
        var (id, name) = GetPlayer();
        game.ClickOn("SettingsButton");
        game.Click("Link");
        game.WaitFor("Linked");
        var secret = game.Client.Get<ILocalPlayerPrefs>().GetString(Secret);

        game.RestartClient("friend");
        // Storing the secret doesn't change the player by itself: the id still differs below, and
        // the first player comes back after Switch.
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
        Assert.NotEqual(id, GetPlayer().Id);
        game.ClickOn("SettingsButton");
        Assert.False(game.IsShown("Linked"));

        // The new player chooses a name, which is kept. Generated names are never like this one.
        game.Press(Key.Escape);
        game.ClickOn("Player");
        game.ClickOn("ChangeName");
        game.Type("Muddy Muddle");
        game.Press(Key.Enter);
        game.WaitFor(() => !game.IsShown("What shall we call you?"), "The answer");
        Assert.True(game.IsShown("Muddy Muddle"));
        // The restart shows that the name doesn't live merely in the running client's memory.
        game.RestartClient("friend");
        game.WaitForLobby();
        Assert.True(game.IsShown("Muddy Muddle"));

        (long Id, string Name) GetPlayer() => (game.Client.Get<IUserProfileController>().ProfileId, game.Client.Get<IUserProfileController>().Name!);
    }
}
