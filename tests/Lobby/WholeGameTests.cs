using Client.Profile;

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
        Assert.False(game.IsShown("Play"));
        game.StartServer();
        game.Click("Try again");
        game.WaitFor("Play");
        Assert.True(game.IsShown(name));

        game.RestartClient();
        game.WaitFor("Play");
        Assert.True(game.IsShown(name));
    }
}
