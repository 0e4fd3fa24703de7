using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>One TCP connection, from the attempt to its end. It calls its listener on threads of its own.</summary>
public sealed class CoreTcpConnector(IPEndPoint endpoint, IConnectionListener listener)
{
    private const int ReceiveBufferSize = 1 << 16;

    private static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);

    private readonly PlayerMessageProtoFormatter _formatter = new(MessageSource.Server);
    private readonly Channel<ArraySegment<byte>> _packets = Channel.CreateUnbounded<ArraySegment<byte>>(new UnboundedChannelOptions { SingleReader = true });
    private readonly CancellationTokenSource _end = new();
    private volatile bool _isConnected;
    private volatile bool _isEnding;

    /// <summary>Not any more from the moment on when its end is asked for.</summary>
    public bool IsConnected => _isConnected && !_isEnding;

    private static ILogger Log => field ??= LogManager.GetLogger<CoreTcpConnector>();

    public void Connect() => _ = Task.Run(RunAsync);

    /// <summary>Nobody waits for the socket to close.</summary>
    public void Disconnect()
    {
        _isEnding = true;
        _ = Task.Run(_end.Cancel);
    }

    /// <summary>Messages leave in the order in which they are given. What is given too early or too late is lost.</summary>
    public void Send(PlayerMessage message)
    {
        if (IsConnected)
            _packets.Writer.TryWrite(_formatter.FormatRented(message));
    }

    private async Task RunAsync()
    {
        using var socket = new Socket(endpoint.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await ConnectAsync(socket);
            _isConnected = true;
            listener.OnConnect(this);
            // The first to end ends the other.
            await await Task.WhenAny(SendAsync(socket), ReceiveAsync(socket));
        }
        catch (OperationCanceledException) when (_end.IsCancellationRequested)
        {
        }
        catch (SocketException exception)
        {
            listener.OnError(this, $"Client caught an error with code {exception.SocketErrorCode}");
        }
        catch (Exception exception)
        {
            // Whatever ends a connection is told to the listener.
            listener.OnError(this, $"Error read message. Trying disconnect... {exception}");
        }
        _isEnding = true;
        await _end.CancelAsync();
        listener.OnDisconnect(this);
    }

    private async Task ConnectAsync(Socket socket)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        limit.CancelAfter(ConnectTimeout);
        try
        {
            await socket.ConnectAsync(endpoint, limit.Token);
        }
        catch (OperationCanceledException) when (!_end.IsCancellationRequested)
        {
            throw new SocketException((int)SocketError.TimedOut);
        }
    }

    private async Task SendAsync(Socket socket)
    {
        await foreach (var packet in _packets.Reader.ReadAllAsync(_end.Token))
        {
            for (var sent = 0; sent < packet.Count;)
                sent += await socket.SendAsync(packet.AsMemory(sent), _end.Token);
            ArrayPool<byte>.Shared.Return(packet.Array!);
        }
    }

    private async Task ReceiveAsync(Socket socket)
    {
        var buffer = new byte[ReceiveBufferSize];
        for (int count; (count = await socket.ReceiveAsync(buffer, _end.Token)) > 0;)
        {
            foreach (var (code, message) in _formatter.ReadMessages(buffer.AsSpan(0, count)))
            {
                if (message is null)
                    Log.Error($"message == null => key: {code}");
                else
                    listener.OnMessage(this, message);
            }
        }
    }
}
