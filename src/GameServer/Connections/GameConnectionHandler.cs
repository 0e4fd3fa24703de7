using Game.Common.Protocol;
using Microsoft.AspNetCore.Connections;

namespace GameServer.Connections;

/// <summary>Passes on what a client sends: input straight to its match, all else to the thread of the server.</summary>
internal sealed class GameConnectionHandler(GameWorld world)
{
    // A client has nothing to do in between but wait for the answer of the server.
    private static readonly TimeSpan TimeToSignIn = TimeSpan.FromSeconds(30);

    public async Task RunAsync(ConnectionContext context)
    {
        var connection = new PlayerConnection(context);
        var session = new Session(connection);
        world.Thread.Post(() => world.Thread.PostLater(TimeToSignIn, () =>
        {
            if (session is { Player: null, IsOver: false })
                connection.Close(ServerErrorCode.Inactivity);
        }));
        try
        {
            await connection.RunAsync(message => Receive(session, message));
        }
        finally
        {
            world.Thread.Post(() => world.Disconnect(session));
        }
    }

    private void Receive(Session session, PlayerMessage message)
    {
        switch (message)
        {
            case PlayerMessage.PingDtoA2A ping:
                session.Connection.Send(new PlayerMessage.PingDtoA2A { RequestId = ping.RequestId });
                break;
            case PlayerMessage.ReadyMsg:
            case PlayerMessage.CheatDevModeCommandC2S when session.IsDeveloper:
                if (session.Match?.Receive(message) == false)
                    session.Connection.Close(ServerErrorCode.BadBehavior);
                break;
            default:
                Pass(session, message);
                break;
        }
    }

    // In the switch, the lambda would cost every message an object, also those of a match.
    private void Pass(Session session, PlayerMessage message) => world.Thread.Post(() => world.Receive(session, message));
}
