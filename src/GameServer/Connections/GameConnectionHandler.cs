using System.Net.Sockets;
using Game.Common.Protocol;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;

namespace GameServer.Connections;

/// <summary>Passes on what a client sends: input straight to its match, all else to the thread of the server.</summary>
internal sealed class GameConnectionHandler(GameWorld world)
{
    // A client has nothing to do in between but wait for the answer of the server.
    private static readonly TimeSpan TimeToSignIn = TimeSpan.FromSeconds(30);

    // Seconds. A machine that vanishes doesn't say so.
    private const int MostSilence = 60;

    public async Task RunAsync(ConnectionContext context)
    {
        if (context.Features.Get<IConnectionSocketFeature>()?.Socket is { } socket)
        {
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, MostSilence);
        }
        var connection = new PlayerConnection(context);
        var session = new Session(connection);
        world.Thread.Post(() => world.Thread.PostLater(TimeToSignIn, () =>
        {
            if (session is { Player: null, IsOver: false })
                connection.Close(ServerErrorCode.Inactivity);
        }));
        try
        {
            await connection.RunAsync(message => ReceiveAsync(session, message, context.ConnectionClosed));
        }
        finally
        {
            world.Thread.Post(() => world.Disconnect(session));
        }
    }

    private ValueTask ReceiveAsync(Session session, PlayerMessage message, CancellationToken end)
    {
        switch (message)
        {
            case PlayerMessage.PingDtoA2A ping:
                session.Connection.Send(new PlayerMessage.PingDtoA2A { RequestId = ping.RequestId });
                return default;
            case PlayerMessage.ReadyMsg:
            case PlayerMessage.CheatDevModeCommandC2S when session.IsDeveloper:
                if (session.Match?.Receive(message) == false)
                    session.Connection.Close(ServerErrorCode.BadBehavior);
                (message as PlayerMessage.ReadyMsg)?.GiveBack();
                return default;
            default:
                return PassAsync(session, message, end);
        }
    }

    /// <summary>Whoever asks faster than the server answers waits himself, and nobody else for him.</summary>
    private async ValueTask PassAsync(Session session, PlayerMessage message, CancellationToken end)
    {
        await session.Turns.WaitAsync(end);
        world.Thread.Post(
            () =>
            {
                session.Turns.Release();
                world.Receive(session, message);
            },
            message.GetType().Name);
    }
}
