using System.Buffers;
using System.Net;
using System.Threading.Channels;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.AspNetCore.Connections;
using Microsoft.Extensions.Logging;

namespace GameServer.Connections;

/// <summary>The line to one client. Whoever breaks the rules loses it, and nobody else notices.</summary>
internal sealed class PlayerConnection(ConnectionContext context)
{
    // A whole match state is some 30 KB: a client this far behind has stopped reading.
    private const int MostBytesWaiting = 1024 * 1024;
    private const int MostBytesAtOnce = 64 * 1024;

    // Most packets are a few bytes long: their place in the queue and the head of the array take more than they do.
    private const int BytesBesidePacket = 64;

    // The last message tells why; a client that doesn't read must not keep the line open.
    private static readonly TimeSpan TimeToSayGoodbye = TimeSpan.FromSeconds(1);

    private readonly PlayerMessageProtoFormatter _formatter = new(MessageSource.Client);
    private readonly MessageAllowance _allowance = new();
    private readonly Channel<ArraySegment<byte>> _outgoing = Channel.CreateUnbounded<ArraySegment<byte>>(new() { SingleReader = true });
    private readonly Lock _sending = new();
    private int _lastPacketId;
    private long _bytesWaiting;

    private static ILogger Log => field ??= LogManager.GetLogger<PlayerConnection>();

    public IPAddress Address => ((IPEndPoint)context.RemoteEndPoint!).Address;

    /// <summary>From any thread. After the end of the line nothing happens.</summary>
    public void Send(PlayerMessage message)
    {
        lock (_sending)
        {
            message.PacketId = ++_lastPacketId;
            var packet = _formatter.FormatRented(message);
            if (Interlocked.Add(ref _bytesWaiting, Weigh(packet)) > MostBytesWaiting)
                context.Abort();
            else
                _outgoing.Writer.TryWrite(packet);
        }
    }

    /// <summary>Sends what waits, and closes the line.</summary>
    public void Close() => _outgoing.Writer.TryComplete();

    public void Close(ServerErrorCode code)
    {
        Send(new PlayerMessage.ServerErrorF2C { Code = code });
        Close();
    }

    /// <summary>Until one side closes the line.</summary>
    public async Task RunAsync(Func<PlayerMessage, ValueTask> receive)
    {
        var writing = WriteAsync();
        try
        {
            await ReadAsync(receive);
        }
        catch (Exception exception) when (exception is ConnectionAbortedException or ConnectionResetException or OperationCanceledException)
        {
            // The other side has gone.
        }
        catch (Exception exception)
        {
            // Whatever a broken packet leads to concerns its sender only. Its bytes may hold secrets and are not logged, and he must
            // not be able to fill the log.
            Log.Info($"A client is sent away: {exception.GetType().Name}");
            Close(ServerErrorCode.BadBehavior);
        }
        Close();
        await Task.WhenAny(writing, Task.Delay(TimeToSayGoodbye));
        context.Abort();
    }

    private static int Weigh(ArraySegment<byte> packet) => packet.Array!.Length + BytesBesidePacket;

    private async Task ReadAsync(Func<PlayerMessage, ValueTask> receive)
    {
        while (true)
        {
            var result = await context.Transport.Input.ReadAsync(context.ConnectionClosed);
            foreach (var chunk in result.Buffer)
            {
                foreach (var (_, message) in _formatter.ReadMessages(chunk.Span))
                {
                    _allowance.Use();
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
                // What is written counts as waiting until the flush is over, which lasts until the client has read enough.
                var taken = 0;
                while (taken < MostBytesAtOnce && _outgoing.Reader.TryRead(out var packet))
                {
                    context.Transport.Output.Write(packet);
                    taken += Weigh(packet);
                    ArrayPool<byte>.Shared.Return(packet.Array!);
                }
                await context.Transport.Output.FlushAsync();
                Interlocked.Add(ref _bytesWaiting, -taken);
            }
            await context.Transport.Output.CompleteAsync();
        }
        catch (Exception exception) when (exception is IOException or ConnectionAbortedException or InvalidOperationException)
        {
            context.Abort();
        }
    }
}
