/*
 * Runs a server and a client through TestGame and follows what the player sees, reading the
 * client's profile just for the name and the number of battles.
 */
using Client.Profile;
using Game.Common.Definitions.Enums;

namespace Lobby.Tests;

/// <summary>Both programs together, from the first start on.</summary>
public sealed class WholeGameTests
{
    [Fact]
    public void APlayerComesBackAsTheSameAndSurvivesTheDeathOfTheServer()
    {
        using var game = TestGame.Start();
        var name = game.Client.Get<IUserProfileController>().Name!;
        Assert.True(game.IsShown(name));

        game.Server!.Kill();
        game.WaitFor("Try again");
        Assert.False(game.IsShown("PLAY"));
        // The server must be running again before the click, or the new attempt would fail too.
        game.StartServer();
        game.Click("Try again");
        game.WaitForLobby();
        Assert.True(game.IsShown(name));

        game.RestartClient();
        game.WaitForLobby();
        Assert.True(game.IsShown(name));
    }

    [Fact]
    public void TheQueueLeadsToAMatchThatIsWorthSomethingInTheLobby()
    {
        using var game = TestGame.Start("--speed", "20");
        game.Click("PLAY");
        game.WaitFor("Looking for others...");
        game.WaitFor("Leave");
        game.Click("Leave");
        game.WaitForLobby();
        // The first match of a new player must be counted by the time the lobby is back.
        Assert.Equal(1, game.Client.Get<IUserProfileController>().Resources[ResourceType.BattleCount]);
    }
}
