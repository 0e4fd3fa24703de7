/*
 * Drops the connection through ConnectionAdapter and returns with Try again, once during a match
 * and twice around its results. A running match must be the same afterwards, while finished ones
 * lead to the lobby.
 */
using Client.App;
using Client.Battle;
using Client.Server;

namespace Games.Tests;

public sealed class LostConnectionTests
{
    [Fact]
    public void PlayersReturnToTheSameMatchAfterALostConnection()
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

        // The room can be a BattleRoom while the preloader still covers it, so both are checked.
        void WaitForMatch() => game.WaitFor(
            () => game.Client.RoomController.Room is BattleRoom && !game.Client.Get<IGamePreloader>().IsVisible, "The match");

        string? GetMatch() => game.Client.RoomController.Room!.BaseDescriptor.Descriptor!.RoomInstanceId;
    }

    [Fact]
    public void PlayersReturnToTheLobbyAfterLosingTheConnectionAtTheResults()
    {
        using var game = TestGame.Start("--speed", "400");
        // The first round loses the connection at Continue, the second one screen later, where
        // either Home or Play again may appear.
        foreach (var isSeenOut in new[] { false, true })
        {
            game.Click("PLAY");
            game.WaitFor("Continue");
            if (isSeenOut)
            {
                game.Click("Continue");
                game.WaitFor(() => game.IsShown("Home") || game.IsShown("Play again"), "The way on");
            }

            game.Client.Get<ConnectionAdapter>().DisconnectFromServer();
            game.WaitFor("Try again");
            game.Click("Try again");
            game.WaitForLobby();
        }
    }
}
