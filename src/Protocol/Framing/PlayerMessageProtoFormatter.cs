using System.Buffers;

namespace Game.Common.Protocol;

/// <summary>Turns messages into packets and received bytes into messages, for one connection.</summary>
public interface IPlayerMessageProtoFormatter
{
    /// <summary>One whole packet.</summary>
    byte[] Format(PlayerMessage? message);

    /// <summary>The same in an array of <see cref="ArrayPool{T}.Shared"/>: whoever has sent it gives that back.</summary>
    ArraySegment<byte> FormatRented(PlayerMessage? message);

    /// <summary>The messages that the chunk completes. One of an unknown type has its code and nothing else. The list is good until the next call.</summary>
    List<(PlayerMessage.Type Code, PlayerMessage? Message)> ReadMessages(ReadOnlySpan<byte> chunk);

    void Reset();
}

/// <summary>Who is at the other end of a connection.</summary>
public enum MessageSource
{
    /// <summary>Trusted, or a test.</summary>
    Any,
    Client,
    Server,
}

/// <summary>
/// Sockets read and the game writes at the same time: reading is locked, and each thread keeps a writer and a reader of its own for
/// all connections. What the other end has no business to send is refused before it is read.
/// </summary>
public sealed class PlayerMessageProtoFormatter(MessageSource source = MessageSource.Any) : IPlayerMessageProtoFormatter
{
    // Ordinary messages never outgrow it.
    private const int InitialBufferSize = 10240;

    // The largest message of a client carries the receipt of a purchase.
    private const int MostClientBytes = 0x40000;
    private const int MostClientItems = 256;

    // Beyond any profile, and read in a few milliseconds whatever the keys are.
    private const int MostServerPairs = 4096;

    private static readonly bool[] SentByClients = FindCodes(static name => name is nameof(PlayerMessage.Type.Ready) || name.Contains("C2", StringComparison.Ordinal));
    private static readonly bool[] SentByServers = FindCodes(
        static name => name is not nameof(PlayerMessage.Type.Ready) && !name.Contains("C2", StringComparison.Ordinal));

    [ThreadStatic]
    private static PlayerProto.Writer? _writer;

    [ThreadStatic]
    private static PlayerProto.Reader? _reader;

    private static readonly Func<PlayerMessage.Type, PlayerMessage?> TakeUsed = static code => code switch
    {
        PlayerMessage.Type.Events => UsedMessages<PlayerMessage.EventsMsg>.Take(),
        PlayerMessage.Type.Ready => UsedMessages<PlayerMessage.ReadyMsg>.Take(),
        _ => null,
    };

    private readonly List<(PlayerMessage.Type, PlayerMessage?)> _messages = [];
    private readonly PrefixedProtocol _protocol = new(source == MessageSource.Client ? MostClientBytes : PrefixedProtocol.MaxPayloadLength);

    public byte[] Format(PlayerMessage? message) => Write(message).ToArray();

    public ArraySegment<byte> FormatRented(PlayerMessage? message)
    {
        var packet = Write(message);
        var rented = new ArraySegment<byte>(ArrayPool<byte>.Shared.Rent(packet.Length), 0, packet.Length);
        packet.CopyTo(rented);
        return rented;
    }

    public List<(PlayerMessage.Type Code, PlayerMessage? Message)> ReadMessages(ReadOnlySpan<byte> chunk)
    {
        _messages.Clear();
        var reader = _reader ??= new PlayerProto.Reader(new BufferStream(0));
        reader.MaxItems = source == MessageSource.Client ? MostClientItems : int.MaxValue;
        reader.MaxPairs = source switch
        {
            MessageSource.Client => MostClientItems,
            MessageSource.Server => MostServerPairs,
            _ => int.MaxValue,
        };
        lock (_protocol)
        {
            while (_protocol.TryRead(ref chunk, out var payload))
            {
                reader.Stream.SetBuffer(payload.Array, payload.Count);
                if (source != MessageSource.Any)
                    CheckCode(reader);
                var message = PlayerMessage.Family.Read(reader, out var code, TakeUsed);
                _messages.Add((code, message));
            }
        }
        reader.Stream.SetBuffer(null);
        return _messages;
    }

    public void Reset()
    {
        lock (_protocol)
            _protocol.Reset();
    }

    private static Span<byte> Write(PlayerMessage? message)
    {
        var writer = _writer ??= new PlayerProto.Writer(new BufferStream(InitialBufferSize));
        writer.Reset(PrefixedProtocol.PrefixLength);
        PlayerMessage.WriteProto(writer, message);
        var packet = writer.Stream.GetBuffer().AsSpan(0, (int)writer.Stream.Length);
        PrefixedProtocol.Write(packet);
        return packet;
    }

    // The end of a name tells both ends, pings go either way.
    private static bool[] FindCodes(Predicate<string> isSent)
    {
        var codes = new bool[byte.MaxValue + 1];
        foreach (var code in Enum.GetValues<PlayerMessage.Type>())
            codes[(byte)code] = code == PlayerMessage.Type.PingDtoA2A || isSent(code.ToString());
        return codes;
    }

    private void CheckCode(PlayerProto.Reader reader)
    {
        if (!reader.TestIsNull())
        {
            reader.ReadExtendedTypeCode(out _);
            var code = reader.Read1ByteUnsignedInteger();
            // Newer servers may send what this program does not know.
            if (source == MessageSource.Client ? !SentByClients[code] : !SentByServers[code] && Enum.IsDefined((PlayerMessage.Type)code))
                throw new InvalidDataException($"A {source} may not send {(PlayerMessage.Type)code}");
        }
        reader.Stream.Position = 0;
    }
}
