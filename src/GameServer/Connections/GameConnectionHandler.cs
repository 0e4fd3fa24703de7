using System.Net.Sockets;
using Game.Common.Protocol;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;

namespace GameServer.Connections;

/// <summary>
/// Receives the messages of clients. Pings are answered at once, match input goes straight to the match, everything else to the server thread.
/// </summary>
internal sealed class GameConnectionHandler(GameWorld world)
{
    // Plenty: clients sign in without any action of the player.
    private static readonly TimeSpan SignInTimeout = TimeSpan.FromSeconds(30);

    // A machine that vanishes without closing its connection is disconnected after 45 s. The system detects it, because missing pings could also mean
    // that the game is busy.
    private const int KeepAliveSeconds = 15;
    private const int ProbeSeconds = 10;
    private const int ProbeCount = 3;

    // IPPROTO_TCP and TCP_USER_TIMEOUT, which is in milliseconds. Linux sends no probes while data is unacknowledged, but this also limits that time.
    private const int LinuxTcp = 6;
    private const int LinuxUserTimeout = 18;

    public async Task RunAsync(ConnectionContext context)
    {
        if (context.Features.Get<IConnectionSocketFeature>()?.Socket is { } socket)
            DetectVanishedMachine(socket);
        var connection = new PlayerConnection(context);
        var session = new Session(connection);
        world.Thread.Post(() => world.Thread.PostLater(SignInTimeout, () =>
        {
            if (session is { Player: null, IsClosed: false })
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
                if (session.MatchConnection?.Receive(message) == false)
                    session.Connection.Close(ServerErrorCode.BadBehavior);
                (message as PlayerMessage.ReadyMsg)?.GiveBack();
                return default;
            default:
                return PostAsync(session, message, end);
        }
    }

    private static void DetectVanishedMachine(Socket socket)
    {
        try
        {
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, KeepAliveSeconds);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, ProbeSeconds);
            socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, ProbeCount);
            if (OperatingSystem.IsLinux())
                socket.SetRawSocketOption(LinuxTcp, LinuxUserTimeout, BitConverter.GetBytes((KeepAliveSeconds + ProbeSeconds * ProbeCount) * 1000));
        }
        catch (SocketException)
        {
            // Old versions of Windows don't have all of these options.
        }
    }

    /// <summary>Posts a message to the server thread. A client with too many pending requests has to wait, so that others aren't delayed.</summary>
    private async ValueTask PostAsync(Session session, PlayerMessage message, CancellationToken end)
    {
        await session.RequestSlots.WaitAsync(end);
        world.Thread.Post(
            () =>
            {
                session.RequestSlots.Release();
                world.Receive(session, message);
            },
            message.GetType().Name);
    }
}
