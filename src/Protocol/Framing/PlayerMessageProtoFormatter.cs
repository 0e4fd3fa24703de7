namespace Game.Common.Protocol;

/// <summary>Turns messages into packets and received bytes into messages, for one connection.</summary>
public interface IPlayerMessageProtoFormatter
{
    /// <summary>One whole packet.</summary>
    byte[] Format(PlayerMessage? message);

    /// <summary>The messages that the chunk completes. One of an unknown type has its code and nothing else.</summary>
    IReadOnlyList<(PlayerMessage.Type Code, PlayerMessage? Message)> ReadMessages(ReadOnlySpan<byte> chunk);

    void Reset();
}

/// <summary>
/// Sockets read and the game writes at the same time: reading is locked, and each thread keeps a writer and a reader of its own for
/// all connections.
/// </summary>
public sealed class PlayerMessageProtoFormatter : IPlayerMessageProtoFormatter
{
    // Ordinary messages never outgrow it.
    private const int InitialBufferSize = 10240;

    [ThreadStatic]
    private static PlayerProto.Writer? _writer;

    [ThreadStatic]
    private static PlayerProto.Reader? _reader;

    private readonly PrefixedProtocol _protocol = new();

    public byte[] Format(PlayerMessage? message)
    {
        var writer = _writer ??= new PlayerProto.Writer(new BufferStream(InitialBufferSize));
        writer.Reset(PrefixedProtocol.PrefixLength);
        PlayerMessage.WriteProto(writer, message);
        var packet = writer.Stream.ToArray();
        PrefixedProtocol.Write(packet);
        return packet;
    }

    public IReadOnlyList<(PlayerMessage.Type Code, PlayerMessage? Message)> ReadMessages(ReadOnlySpan<byte> chunk)
    {
        var messages = new List<(PlayerMessage.Type, PlayerMessage?)>(2);
        var reader = _reader ??= new PlayerProto.Reader(new BufferStream(0));
        lock (_protocol)
        {
            while (_protocol.TryRead(ref chunk, out var payload))
            {
                reader.Stream.SetBuffer(payload);
                var message = PlayerMessage.ReadProto(reader, out var code);
                messages.Add((code, message));
            }
        }
        reader.Stream.SetBuffer(null);
        return messages;
    }

    public void Reset()
    {
        lock (_protocol)
            _protocol.Reset();
    }
}
