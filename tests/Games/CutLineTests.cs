/*
 * Cuts the connection at different moments and checks where Try again leads: into the same match
 * while it runs, or to the lobby from the results. The match is recognised by its RoomInstanceId,
 * so a new one wouldn't pass.
 */
using Client.App;
using Client.Battle;
using Client.Server;

namespace Games.Tests;

public sealed class CutLineTests
{
    [Fact]
    public void WhoeverLosesTheLineComesBackIntoTheSameMatch()
    {
        using var game = TestGame.Start();
        game.Click("PLAY");
        WaitForMatch();
        var match = GetMatch();

        game.Client.Get<ConnectionAdapter>().DisconnectFromServer();
        game.WaitFor("Try again");
        game.Click("Try again");
        WaitForMatch();
        Assert.Equal(match, GetMatch());

        void WaitForMatch() => game.WaitFor(
            () => game.Client.RoomController.Room is BattleRoom && !game.Client.Get<IGamePreloader>().IsVisible, "The match");

        string? GetMatch() => game.Client.RoomController.Room!.BaseDescriptor.Descriptor!.RoomInstanceId;
    }

    [Fact]
    public void WhoeverLosesTheLineWithTheResultsBeforeHimComesHome()
    {
        using var game = TestGame.Start("--speed", "400");
        // The cut comes at Continue in the first round and at Home, one click further, in the
        // second. Each round must end in the lobby, where the next finds PLAY.
        foreach (var last in new[] { "Continue", "Home" })
        {
            game.Click("PLAY");
            game.WaitFor("Continue");
            if (last != "Continue")
                game.Click("Continue");
            game.WaitFor(last);

            game.Client.Get<ConnectionAdapter>().DisconnectFromServer();
            game.WaitFor("Try again");
            game.Click("Try again");
            game.WaitForLobby();
        }
    }
}
