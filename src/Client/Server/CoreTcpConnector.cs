/*
 * Runs one TCP connection on the thread pool and reports its stages to the listener. Connect
 * starts RunAsync, which opens the socket, calls OnConnect and then runs a sending and a receiving
 * loop until one of them ends. Send only queues formatted packets, which the sending loop takes
 * out in order. An end that Disconnect caused leads to OnDisconnect alone, while an error first
 * leads to OnError. A connector can't be used again, because its cancellation and _isEnding are
 * never reset.
 */
using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>A single TCP connection, from the attempt to connect until its end. It calls its listener on network threads.</summary>
public sealed class CoreTcpConnector(IPEndPoint endpoint, IConnectionListener listener)
{
    private const int ReceiveBufferSize = 1 << 16;

    private static readonly TimeSpan ConnectTimeout = TimeSpan.FromSeconds(10);

    private readonly PlayerMessageProtoFormatter _formatter = new(MessageSource.Server);
    /// <summary>
    /// Unbounded, so that Send never has to wait. SingleReader is a promise that SendAsync stays
    /// the only reader.
    /// </summary>
    private readonly Channel<ArraySegment<byte>> _packets = Channel.CreateUnbounded<ArraySegment<byte>>(new UnboundedChannelOptions { SingleReader = true });
    private readonly CancellationTokenSource _cancellation = new();
    private volatile bool _isConnected;
    private volatile bool _isEnding;

    /// <summary>Becomes false as soon as the connection should be closed.</summary>
    public bool IsConnected => _isConnected && !_isEnding;

    private static ILogger Log => field ??= LogManager.GetLogger<CoreTcpConnector>();

    public void Connect() => _ = Task.Run(RunAsync);

    /// <summary>Doesn't wait until the socket is closed.</summary>
    public void Disconnect()
    {
        // Set before the cancellation, so that IsConnected is false as soon as this method
        // returns.
        _isEnding = true;
        // Cancel runs its callbacks on the calling thread, so it is moved to the thread pool to
        // keep the caller from running them.
        _ = Task.Run(_cancellation.Cancel);
    }

    /// <summary>Sends messages in the order of the calls. Without a connection, they are dropped.</summary>
    public void Send(PlayerMessage message)
    {
        // The message is formatted on the caller's thread, so an exception from the formatter
        // reaches the caller and not the listener.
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
            // If one of the two ends, so does the connection.
            await await Task.WhenAny(SendAsync(socket), ReceiveAsync(socket));
        }
        catch (OperationCanceledException) when (_cancellation.IsCancellationRequested)
        {
        }
        catch (SocketException exception)
        {
            listener.OnError(this, $"Client caught an error with code {exception.SocketErrorCode}");
        }
        catch (Exception exception)
        {
            // Any other error also closes the connection, and is reported to the listener.
            listener.OnError(this, $"Error read message. Trying disconnect... {exception}");
        }
        // Also reached after a failed attempt to connect, so OnDisconnect can arrive without an
        // earlier OnConnect.
        _isEnding = true;
        // Stops the loop that is still running, before the socket is disposed at the end of the
        // method.
        await _cancellation.CancelAsync();
        listener.OnDisconnect(this);
    }

    private async Task ConnectAsync(Socket socket)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(_cancellation.Token);
        limit.CancelAfter(ConnectTimeout);
        try
        {
            await socket.ConnectAsync(endpoint, limit.Token);
        }
        catch (OperationCanceledException) when (!_cancellation.IsCancellationRequested)
        {
            // Only the time limit gets here, because the filter excludes Disconnect. The exception
            // type makes RunAsync report it as a socket error, not as an intended end.
            throw new SocketException((int)SocketError.TimedOut);
        }
    }

    private async Task SendAsync(Socket socket)
    {
        await foreach (var packet in _packets.Reader.ReadAllAsync(_cancellation.Token))
        {
            // The socket may accept only a part of the packet. If it takes 600 of 1000 bytes, the
            // next round sends the other 400, starting at offset 600.
            for (var sent = 0; sent < packet.Count;)
                sent += await socket.SendAsync(packet.AsMemory(sent), _cancellation.Token);
            // Only allowed after the last byte has been sent, because another user of the pool may
            // then overwrite the array.
            ArrayPool<byte>.Shared.Return(packet.Array!);
        }
    }

    private async Task ReceiveAsync(Socket socket)
    {
        var buffer = new byte[ReceiveBufferSize];
        // Zero bytes mean that the server has closed its side, which ends the loop and thus the
        // connection without an error.
        for (int count; (count = await socket.ReceiveAsync(buffer, _cancellation.Token)) > 0;)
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
