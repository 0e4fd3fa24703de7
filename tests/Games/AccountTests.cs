using Client.Profile;
using Engine.Input;
using Screens.Storage;

namespace Games.Tests;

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

        // The new one calls himself what he likes, and is that tomorrow. Nobody gets this name by chance.
        game.Press(Key.Escape);
        game.ClickOn("Player");
        game.ClickOn("ChangeName");
        game.Type("Muddy Muddle");
        game.Press(Key.Enter);
        game.WaitFor(() => !game.IsShown("What shall we call you?"), "The answer");
        Assert.True(game.IsShown("Muddy Muddle"));
        game.RestartClient("friend");
        game.WaitForLobby();
        Assert.True(game.IsShown("Muddy Muddle"));

        (long Id, string Name) GetPlayer() => (game.Client.Get<IUserProfileController>().ProfileId, game.Client.Get<IUserProfileController>().Name!);
    }
}
