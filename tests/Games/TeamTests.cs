/*
 * Plays a team of two through two matches and one restart of the client, and checks that the team
 * is still there each time. The player uses the real screens through TestGame, while the friend is
 * a TestClient that only sends requests. The code shown on the team screen links the two: the
 * friend joins with it, and later waits look for that same text.
 */
using Engine.Input;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Lobby.Teams;

namespace Games.Tests;

public sealed class TeamTests
{
    /// <summary>One player has the whole game, the other one only a connection to the server.</summary>
    [Fact]
    public void TeamsStayTogetherAfterMatchesAndRestarts()
    {
        using var game = TestGame.Start("--speed", "400");
        game.Click("Team");
        game.WaitFor("Start a team");
        game.Click("Let's go!");
        game.WaitFor("Ready!");
        game.WaitFor(() => GetCode().Length > 0, "The code");
        // Kept from before the first match. If a match or the restart led to a team with another
        // code, the waits for this one would time out.
        var code = GetCode();
        using var friend = Wait(TestClient.SignInAsync(game.Server!, "friend"));
        Wait(friend.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta));
        Wait(Enter());
        Wait(friend.RequestAsync(new PlayerMessage.TeamInviteCreateOrJoinC2S { TeamInviteToken = code }));
        // The second round starts from the lobby that the first one led back to, so the team must
        // also be able to play again.
        for (var i = 0; i < 2; i++)
        {
            Wait(friend.RequestAsync(new PlayerMessage.TeamInviteSetStatusC2S { Status = TeamInviteMemberStatus.OnTeamScreenReady }));
            game.WaitFor("Ready");
            game.Click("Ready!");
            // The friend stays in the lobby, and a bot plays for them.
            game.WaitFor(() => friend.Take<PlayerMessage.StartMatchS2C>(static _ => true) is not null, "The match");
            Wait(friend.JoinAsync<RoomExtendDescriptor.Meta>(RoomTypeCode.Meta));
            Wait(Enter());
            game.WaitFor("Continue");
            game.Click("Continue");
            game.WaitFor("Home");
            game.Click("Home");
            game.WaitFor(code);
            game.WaitFor("Ready!");
        }

        game.RestartClient();
        game.WaitFor(() => game.IsShown("Every day") || game.IsShown(code), "The lobby");
        // After the restart the daily gift may be shown instead of the team. Escape is pressed
        // only then.
        if (!game.IsShown(code))
            game.Press(Key.Escape);
        game.WaitFor(code);

        async Task<bool> Enter()
        {
            await friend.EnterAsync();
            return true;
        }

        string GetCode() => game.Client.RoomController.Room!.RequestContext<IGroupByInvitationContext>()!.GroupName;
    }

    /// <summary>Waits synchronously, because the game must stay on its thread.</summary>
    private static T Wait<T>(Task<T> task) => task.GetAwaiter().GetResult();
}
