using Game.Common.Fight.Generated;
using Game.Common.Protocol;

namespace Protocol.Tests.Messages;

/// <summary>
/// Damages messages of all types, match events and packets. Reading them must return a value or throw a documented exception without any of the
/// content, and must not allocate more memory than the size of the input explains.
/// </summary>
internal sealed class HostileInput
{
    // The most expensive valid inputs are lists of small records, each with an empty collection. The rest is for exceptions and their messages.
    private const int MemoryPerByte = 64;
    private const int FreeMemory = 16 * 1024;

    // What a packet may allocate before its bytes have arrived.
    private const int PacketMemory = 64 * 1024;

    private static readonly byte[] SizeCodes = [0xC6, 0xC9, 0xDB, 0xDD, 0xDF, 0xDC, 0xDE, 0x9F, 0x8F];

    private readonly PlayerProto.Reader _reader = new(new BufferStream(0));
    private readonly PlayerMessageProtoFormatter _formatter = new();
    private readonly Random _random;
    private readonly Input[] _inputs;

    public HostileInput(int seed)
    {
        _random = new Random(seed);
        _inputs =
        [
            .. Make<PlayerMessage>(PlayerMessage.Children, Proto.ToBytes, static reader => PlayerMessage.ReadProto(reader)),
            .. Make<NetEventDtoBase>(NetEventDtoBase.Children, ToInnerBytes, static reader => NetEventDtoBase.Family.ReadInner(reader, out _)),
        ];
    }

    /// <summary>Cuts each input off at every position, where reading must fail.</summary>
    public void CutEverywhere()
    {
        foreach (var input in _inputs)
        {
            for (var length = 0; length < input.Bytes.Length; length++)
            {
                if (Read(input with { Bytes = input.Bytes[..length] }))
                    throw new InvalidOperationException($"Read without its end: {Convert.ToHexString(input.Bytes[..length])}");
            }
        }
    }

    /// <summary>Reads damaged inputs, and returns how many could still be read.</summary>
    public int Damage(int count)
    {
        var read = 0;
        for (var i = 0; i < count; i++)
        {
            var input = _inputs[_random.Next(_inputs.Length)];
            if (Read(input with { Bytes = Damaged(input.Bytes) }))
                read++;
        }
        return read;
    }

    /// <summary>Reads damaged packets in two pieces. After each of them, the formatter must work again once it is reset.</summary>
    public void DamagePackets(int count)
    {
        var ping = _formatter.Format(new PlayerMessage.PingDtoA2A());
        for (var i = 0; i < count; i++)
        {
            var packet = new byte[PrefixedProtocol.PrefixLength].Concat(_inputs[_random.Next(_inputs.Length)].Bytes).ToArray();
            PrefixedProtocol.Write(packet);
            packet = Damaged(packet);
            var cut = _random.Next(packet.Length + 1);
            Try(packet, PacketMemory, () =>
            {
                _formatter.Reset();
                _formatter.ReadMessages(packet.AsSpan(0, cut));
                _formatter.ReadMessages(packet.AsSpan(cut));
            });
            _formatter.Reset();
            if (_formatter.ReadMessages(ping) is not [{ Message: PlayerMessage.PingDtoA2A }])
                throw new InvalidOperationException($"No message comes through after {Convert.ToHexString(packet)}");
        }
    }

    /// <summary>Returns packets with damaged messages. Some of the packets are damaged as well.</summary>
    public IReadOnlyList<byte[]> MakePackets(int count)
    {
        var packets = new byte[count][];
        for (var i = 0; i < count; i++)
        {
            var packet = new byte[PrefixedProtocol.PrefixLength].Concat(Damaged(_inputs[_random.Next(_inputs.Length)].Bytes)).ToArray();
            PrefixedProtocol.Write(packet);
            packets[i] = _random.Next(4) == 0 ? Damaged(packet) : packet;
        }
        return packets;
    }

    private static byte[] ToInnerBytes(NetEventDtoBase value)
    {
        var writer = new PlayerProto.Writer(new BufferStream(0));
        value.WriteInner(writer);
        return writer.Stream.ToArray();
    }

    private IEnumerable<Input> Make<T>(IEnumerable<Type> types, Func<T, byte[]> write, Action<PlayerProto.Reader> read)
        where T : class =>
        from type in types
        from content in Enum.GetValues<Filler.Content>()
        select Filler.Fill(type, content, _random) into value
        where value is not null
        select new Input(write((T)value), read);

    private byte[] Damaged(byte[] payload)
    {
        var bytes = (byte[])payload.Clone();
        for (var times = _random.Next(1, 4); times > 0; times--)
        {
            var at = _random.Next(bytes.Length);
            switch (_random.Next(6))
            {
                case 0:
                    bytes[at] ^= (byte)(1 << _random.Next(8));
                    break;
                case 1:
                    bytes[at] = (byte)_random.Next(256);
                    break;
                case 2:
                    _random.NextBytes(bytes.AsSpan(at));
                    break;
                case 3:
                    // A size far larger than the rest of the input.
                    bytes[at] = SizeCodes[_random.Next(SizeCodes.Length)];
                    bytes.AsSpan(at + 1, Math.Min(4, bytes.Length - at - 1)).Fill((byte)_random.Next(256));
                    break;
                case 4:
                    bytes = [.. bytes[..at], .. bytes[_random.Next(bytes.Length)..]];
                    break;
                default:
                    bytes = [.. bytes[..at], .. new byte[_random.Next(8)], .. bytes[at..]];
                    break;
            }
            if (bytes.Length == 0)
                return bytes;
        }
        return bytes;
    }

    private bool Read(Input input) => Try(input.Bytes, 0, () =>
    {
        _reader.Stream.SetBuffer(input.Bytes);
        input.Read(_reader);
    });

    /// <summary>Returns whether the bytes could be read.</summary>
    private static bool Try(byte[] bytes, int memory, Action read, bool isRepeated = false)
    {
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var isRead = false;
        try
        {
            read();
            isRead = true;
        }
        catch (Exception exception) when (IsDocumented(exception) && !exception.Message.Contains(Filler.Text, StringComparison.Ordinal))
        {
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"An undocumented error for {Convert.ToHexString(bytes)}", exception);
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        if (allocated <= FreeMemory + memory + (long)MemoryPerByte * bytes.Length)
            return isRead;
        // Memory that the runtime allocates on first use, for example for its own exception messages, doesn't count.
        return isRepeated
            ? throw new InvalidOperationException($"{allocated} bytes allocated for {Convert.ToHexString(bytes)}")
            : Try(bytes, memory, read, true);
    }

    private static bool IsDocumented(Exception exception) => exception switch
    {
        InvalidDataException => true,
        InvalidOperationException => exception.Message == "Map serialization type is not supported",
        // A time out of range, a key that is nil, or a duplicate key.
        ArgumentException argument => argument.ParamName is "ticks" or "key" or null,
        _ => false,
    };

    private sealed record Input(byte[] Bytes, Action<PlayerProto.Reader> Read);
}
