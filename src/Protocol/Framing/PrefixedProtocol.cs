using System.Buffers.Binary;
using System.Numerics;
using Core.Utils;

namespace Game.Common.Protocol;

/// <summary>
/// Packets on the byte stream of one connection: "QZ", the payload's length in three bytes, its Adler-32 in four, all little-endian,
/// then the payload.
/// </summary>
public sealed class PrefixedProtocol(int mostRead = PrefixedProtocol.MaxPayloadLength)
{
    public const int PrefixLength = 9;
    public const int MaxPayloadLength = 0xFFFFFF;

    private const int ChecksumOffset = 5;

    // A length costs the sender three bytes and must not cost us sixteen megabytes: memory follows what has arrived.
    private const int FirstAllocation = 0x10000;

    // Most packets are small, and come one after the other into the same array.
    private const int MostKept = 0x2000;

    private readonly byte[] _prefix = new byte[PrefixLength];
    private byte[] _kept = [];
    private byte[]? _payload;
    private int _read;

    /// <summary>Fills the prefix, for which the packet has room in front of its payload.</summary>
    public static void Write(Span<byte> packet)
    {
        var length = packet.Length - PrefixLength;
        if (length > MaxPayloadLength)
            throw new ArgumentOutOfRangeException("value", length, $"Value must be between 0 and {MaxPayloadLength}");
        packet[0] = (byte)'Q';
        packet[1] = (byte)'Z';
        packet[2] = (byte)length;
        packet[3] = (byte)(length >> 8);
        packet[4] = (byte)(length >> 16);
        BinaryPrimitives.WriteInt32LittleEndian(packet[ChecksumOffset..], Checksum(packet[PrefixLength..]));
    }

    /// <summary>
    /// Takes bytes off the chunk until a payload is whole, which is good until the next call. False when the chunk is used up; the
    /// rest of the packet is awaited.
    /// </summary>
    public bool TryRead(ref ReadOnlySpan<byte> chunk, out ArraySegment<byte> payload)
    {
        payload = default;
        if (_payload is null)
        {
            Fill(_prefix, PrefixLength, ref chunk);
            if (_read < PrefixLength)
                return false;
            if (_prefix[0] != 'Q' || _prefix[1] != 'Z')
                throw new InvalidDataException("Wrong packet magic");
            if (PayloadLength > mostRead)
                throw new InvalidDataException($"A packet of {PayloadLength} bytes where at most {mostRead} may come");
            _payload = PayloadLength <= MostKept
                ? GetKept()
                : new byte[Math.Min(PayloadLength, Math.Max(FirstAllocation, chunk.Length))];
            _read = 0;
        }

        while (true)
        {
            Fill(_payload, Math.Min(_payload.Length, PayloadLength), ref chunk);
            if (_read == PayloadLength)
                break;
            if (chunk.IsEmpty)
                return false;
            Array.Resize(ref _payload, (int)Math.Min(PayloadLength, 2L * _payload.Length));
        }

        payload = new ArraySegment<byte>(_payload, 0, _read);
        Reset();
        var stored = BinaryPrimitives.ReadInt32LittleEndian(_prefix.AsSpan(ChecksumOffset));
        var computed = Checksum(payload);
        // Only the size: payloads carry sign-in tokens, and this text ends in logs.
        return stored == computed
            ? true
            : throw new InvalidDataException($"Wrong packet checksum ({stored:x8} != {computed:x8}): {payload.Count} bytes");
    }

    /// <summary>Forgets a packet that has come in part.</summary>
    public void Reset()
    {
        _payload = null;
        _read = 0;
    }

    private int PayloadLength => _prefix[2] | (_prefix[3] << 8) | (_prefix[4] << 16);

    private static int Checksum(ReadOnlySpan<byte> payload) => Adler32.ComputeChecksum(payload, 1);

    private byte[] GetKept()
    {
        if (_kept.Length < PayloadLength)
            _kept = new byte[BitOperations.RoundUpToPowerOf2((uint)PayloadLength)];
        return _kept;
    }

    private void Fill(byte[] target, int length, ref ReadOnlySpan<byte> chunk)
    {
        var count = Math.Min(length - _read, chunk.Length);
        chunk[..count].CopyTo(target.AsSpan(_read));
        _read += count;
        chunk = chunk[count..];
    }
}
