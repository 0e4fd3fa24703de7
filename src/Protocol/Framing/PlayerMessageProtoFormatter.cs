using System.Buffers;

namespace Game.Common.Protocol;

/// <summary>Turns messages into packets and received bytes into messages, for one connection.</summary>
public interface IPlayerMessageProtoFormatter
{
    /// <summary>Returns a complete packet.</summary>
    byte[] Format(PlayerMessage? message);

    /// <summary>Returns a packet in an array of <see cref="ArrayPool{T}.Shared"/>, which the caller returns after sending it.</summary>
    ArraySegment<byte> FormatRented(PlayerMessage? message);

    /// <summary>Returns the messages that the chunk completes; unknown ones are null. The list is valid until the next call.</summary>
    List<(PlayerMessage.Type Code, PlayerMessage? Message)> ReadMessages(ReadOnlySpan<byte> chunk);

    void Reset();
}

/// <summary>The other end of a connection.</summary>
public enum MessageSource
{
    /// <summary>A trusted source or a test: nothing is limited.</summary>
    Any,
    Client,
    Server,
}

/// <summary>
/// One thread can read while others write. Each thread has one writer and one reader for all connections. Messages that the other end must not
/// send are rejected before they are read.
/// </summary>
public sealed class PlayerMessageProtoFormatter(MessageSource source = MessageSource.Any) : IPlayerMessageProtoFormatter
{
    // Large enough for ordinary messages.
    private const int InitialBufferSize = 10240;

    // Far more than the messages of the game's own client need.
    private const int MaxClientBytes = 0x40000;
    private const int MaxClientItems = 256;

    // More than any profile has. Even with the worst keys, reading them takes only a few milliseconds.
    private const int MaxServerPairs = 4096;

    private static readonly bool[] SentByClients = FindCodes(
        static name => name is nameof(PlayerMessage.Type.Ready) || name.Contains("C2", StringComparison.Ordinal));
    private static readonly bool[] SentByServers = FindCodes(
        static name => name is not nameof(PlayerMessage.Type.Ready) && !name.Contains("C2", StringComparison.Ordinal));

    [ThreadStatic]
    private static PlayerProto.Writer? _writer;

    [ThreadStatic]
    private static PlayerProto.Reader? _reader;

    private static readonly Func<PlayerMessage.Type, PlayerMessage?> TakePooled = static code => code switch
    {
        PlayerMessage.Type.Events => UsedMessages<PlayerMessage.EventsMsg>.Take(),
        PlayerMessage.Type.Ready => UsedMessages<PlayerMessage.ReadyMsg>.Take(),
        _ => null,
    };

    private readonly List<(PlayerMessage.Type, PlayerMessage?)> _messages = [];
    private readonly PrefixedProtocol _protocol = new(source == MessageSource.Client ? MaxClientBytes : PrefixedProtocol.MaxPayloadLength);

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
        reader.MaxItems = source == MessageSource.Client ? MaxClientItems : int.MaxValue;
        reader.MaxPairs = source switch
        {
            MessageSource.Client => MaxClientItems,
            MessageSource.Server => MaxServerPairs,
            _ => int.MaxValue,
        };
        lock (_protocol)
        {
            while (_protocol.TryRead(ref chunk, out var payload))
            {
                reader.Stream.SetBuffer(payload.Array, payload.Count);
                if (source != MessageSource.Any)
                    CheckCode(reader);
                var message = PlayerMessage.Family.Read(reader, out var code, TakePooled);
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

    // The suffix of a name tells who sends the message. Pings are sent by both.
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
            // Newer servers may send messages that this program doesn't know.
            if (source == MessageSource.Client ? !SentByClients[code] : !SentByServers[code] && Enum.IsDefined((PlayerMessage.Type)code))
                throw new InvalidDataException($"A {source} must not send {(PlayerMessage.Type)code}");
        }
        reader.Stream.Position = 0;
    }
}
