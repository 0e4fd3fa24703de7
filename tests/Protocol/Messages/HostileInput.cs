using Game.Common.Protocol;

namespace Protocol.Tests.Messages;

/// <summary>
/// Damages payloads of every message type and reads them. That may end in a message or in a documented error, and must not take
/// more memory than the input explains.
/// </summary>
internal sealed class HostileInput
{
    // The costliest sound input: lists of small records, each with an empty collection. The rest is for errors and their texts.
    private const int MemoryPerByte = 64;
    private const int FreeMemory = 16 * 1024;

    private static readonly byte[] SizeCodes = [0xC6, 0xC9, 0xDB, 0xDD, 0xDF, 0xDC, 0xDE, 0x9F, 0x8F];

    private readonly PlayerProto.Reader _reader = new(new BufferStream(0));
    private readonly Random _random;
    private readonly byte[][] _payloads;

    public HostileInput(int seed)
    {
        _random = new Random(seed);
        _payloads =
        [
            .. from type in PlayerMessage.Children
               from content in Enum.GetValues<Filler.Content>()
               select Filler.Fill(type, content, _random) into message
               where message is not null
               select Proto.ToBytes((PlayerMessage)message),
        ];
    }

    /// <summary>A message lacks something however late it ends.</summary>
    public void CutEverywhere()
    {
        foreach (var payload in _payloads)
        {
            for (var length = 0; length < payload.Length; length++)
            {
                if (Read(payload[..length]))
                    throw new InvalidOperationException($"Read without its end: {Convert.ToHexString(payload[..length])}");
            }
        }
    }

    /// <summary>How many of the inputs could still be read.</summary>
    public int Damage(int count)
    {
        var read = 0;
        for (var i = 0; i < count; i++)
        {
            if (Read(Damaged(_payloads[_random.Next(_payloads.Length)])))
                read++;
        }
        return read;
    }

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
                    // A size far beyond what follows.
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

    private bool Read(byte[] payload)
    {
        _reader.Stream.SetBuffer(payload);
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var isRead = false;
        try
        {
            PlayerMessage.ReadProto(_reader);
            isRead = true;
        }
        catch (Exception exception) when (IsDocumented(exception))
        {
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"An undocumented error for {Convert.ToHexString(payload)}", exception);
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        return allocated <= FreeMemory + (long)MemoryPerByte * payload.Length
            ? isRead
            : throw new InvalidOperationException($"{allocated} bytes allocated for {Convert.ToHexString(payload)}");
    }

    private static bool IsDocumented(Exception exception) => exception switch
    {
        InvalidDataException => true,
        InvalidOperationException => exception.Message == "Map serialization type is not supported",
        // A time beyond the calendar, a key that is nil, a key that comes twice.
        ArgumentException argument => argument.ParamName is "ticks" or "key" or null,
        _ => false,
    };
}
