using System.Buffers.Binary;
using System.Numerics;
using Core.Utils;

namespace Game.Common.Protocol;

/// <summary>
/// Splits the byte stream of a connection into packets: "QZ", the length of the payload in 3 bytes, its Adler-32 in 4 bytes, both
/// little-endian, and then the payload.
/// </summary>
public sealed class PrefixedProtocol(int maxLength = PrefixedProtocol.MaxPayloadLength)
{
    public const int PrefixLength = 9;
    public const int MaxPayloadLength = 0xFFFFFF;

    private const int ChecksumOffset = 5;

    // A sender can announce 16 MB with three bytes, so memory is only allocated as the data arrives.
    private const int FirstAllocation = 0x10000;

    // Most packets are small, and reuse the same array.
    private const int MaxReusedLength = 0x2000;

    private readonly byte[] _prefix = new byte[PrefixLength];
    private byte[] _reused = [];
    private byte[]? _payload;
    private int _read;

    /// <summary>Writes the prefix of a packet, which needs space for it in front of the payload.</summary>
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
    /// Reads from the chunk until a payload is complete, which is valid until the next call. Returns false if the chunk ends before: the rest of
    /// the packet comes with the next one.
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
            if (PayloadLength > maxLength)
                throw new InvalidDataException($"A packet of {PayloadLength} bytes, but at most {maxLength} are allowed");
            _payload = PayloadLength <= MaxReusedLength
                ? GetReused()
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
        // The message only contains the size: it is logged, and payloads can contain sign-in tokens.
        return stored == computed
            ? true
            : throw new InvalidDataException($"Wrong packet checksum ({stored:x8} != {computed:x8}): {payload.Count} bytes");
    }

    /// <summary>Drops an incomplete packet.</summary>
    public void Reset()
    {
        _payload = null;
        _read = 0;
    }

    private int PayloadLength => _prefix[2] | (_prefix[3] << 8) | (_prefix[4] << 16);

    private static int Checksum(ReadOnlySpan<byte> payload) => Adler32.ComputeChecksum(payload, 1);

    private byte[] GetReused()
    {
        if (_reused.Length < PayloadLength)
            _reused = new byte[BitOperations.RoundUpToPowerOf2((uint)PayloadLength)];
        return _reused;
    }

    private void Fill(byte[] target, int length, ref ReadOnlySpan<byte> chunk)
    {
        var count = Math.Min(length - _read, chunk.Length);
        chunk[..count].CopyTo(target.AsSpan(_read));
        _read += count;
        chunk = chunk[count..];
    }
}
