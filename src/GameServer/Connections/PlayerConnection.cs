using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.AspNetCore.Connections;
using Microsoft.Extensions.Logging;

namespace GameServer.Connections;

/// <summary>The connection to one client. A client that breaks the protocol is disconnected, without any effect on others.</summary>
internal sealed class PlayerConnection(ConnectionContext context)
{
    // A full match snapshot takes about 30 KB: a client that is this far behind has stopped reading.
    private const int MaxQueuedBytes = 1024 * 1024;
    private const int MaxBytesPerFlush = 64 * 1024;

    // The memory that a queued packet takes besides its bytes. It matters, because most packets have only a few bytes.
    private const int PacketOverhead = 64;

    // Time to send the last message, which contains the reason. A client that doesn't read must not keep the connection open.
    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(1);

    private readonly PlayerMessageProtoFormatter _formatter = new(MessageSource.Client);
    private readonly MessageRateLimit _rateLimit = new();
    private readonly Channel<ArraySegment<byte>> _outgoing = Channel.CreateUnbounded<ArraySegment<byte>>(new() { SingleReader = true });
    private readonly Lock _sendLock = new();
    private int _lastPacketId;
    private long _queuedBytes;

    private static ILogger Log => field ??= LogManager.GetLogger<PlayerConnection>();

    public IPAddress Address => ((IPEndPoint)context.RemoteEndPoint!).Address;

    /// <summary>Queues a message. Can be called from any thread; does nothing once the connection is closed.</summary>
    public void Send(PlayerMessage message)
    {
        lock (_sendLock)
        {
            message.PacketId = ++_lastPacketId;
            var packet = _formatter.FormatRented(message);
            if (Interlocked.Add(ref _queuedBytes, GetQueuedSize(packet)) > MaxQueuedBytes)
                context.Abort();
            else
                _outgoing.Writer.TryWrite(packet);
        }
    }

    /// <summary>Sends the queued messages, and closes the connection.</summary>
    public void Close() => _outgoing.Writer.TryComplete();

    public void Close(ServerErrorCode code)
    {
        Send(new PlayerMessage.ServerErrorF2C { Code = code });
        Close();
    }

    /// <summary>Reads and writes messages until one side closes the connection.</summary>
    public async Task RunAsync(Func<PlayerMessage, ValueTask> receive)
    {
        var writing = WriteAsync();
        try
        {
            await ReadAsync(receive);
        }
        catch (Exception exception) when (exception is ConnectionAbortedException or ConnectionResetException or SocketException or OperationCanceledException)
        {
            // The client has disconnected, or its machine has vanished.
        }
        catch (Exception exception)
        {
            // Malformed packets can cause any exception. Only its type is logged: the message may contain secrets from the packet, and clients
            // must not be able to flood the log.
            Log.Info($"Disconnected a client after {exception.GetType().Name}");
            Close(ServerErrorCode.BadBehavior);
        }
        Close();
        await Task.WhenAny(writing, Task.Delay(CloseTimeout));
        context.Abort();
    }

    private static int GetQueuedSize(ArraySegment<byte> packet) => packet.Array!.Length + PacketOverhead;

    private async Task ReadAsync(Func<PlayerMessage, ValueTask> receive)
    {
        while (true)
        {
            var result = await context.Transport.Input.ReadAsync(context.ConnectionClosed);
            foreach (var chunk in result.Buffer)
            {
                foreach (var (_, message) in _formatter.ReadMessages(chunk.Span))
                {
                    _rateLimit.Use();
                    if (message is not null)
                        await receive(message);
                }
            }
            context.Transport.Input.AdvanceTo(result.Buffer.End);
            if (result.IsCompleted)
                return;
        }
    }

    private async Task WriteAsync()
    {
        try
        {
            while (await _outgoing.Reader.WaitToReadAsync())
            {
                // Written bytes count as queued until the flush ends, because it waits until the client has read enough.
                var taken = 0;
                while (taken < MaxBytesPerFlush && _outgoing.Reader.TryRead(out var packet))
                {
                    context.Transport.Output.Write(packet);
                    taken += GetQueuedSize(packet);
                    ArrayPool<byte>.Shared.Return(packet.Array!);
                }
                await context.Transport.Output.FlushAsync();
                Interlocked.Add(ref _queuedBytes, -taken);
            }
            await context.Transport.Output.CompleteAsync();
        }
        catch (Exception exception) when (exception is IOException or ConnectionAbortedException or InvalidOperationException)
        {
            context.Abort();
        }
    }
}
