namespace Game.Common.Protocol;

/// <summary>
/// The bytes under a reader or writer. Its array can be swapped at any time, so that a reader looks at each received payload
/// where it lies, and keeps its size between messages.
/// </summary>
public sealed class BufferStream : Stream
{
    private const int MaxLength = 0x7FFFFFC7;
    private const int MinCapacity = 256;

    private byte[] _buffer = [];
    private int _position;
    private int _length;

    /// <summary>The new stream has the given length, not 0: truncate it before writing.</summary>
    public BufferStream(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(capacity);
        SetBuffer(new byte[capacity]);
    }

    public BufferStream(byte[]? buffer) => SetBuffer(buffer);

    public override bool CanRead => true;

    public override bool CanSeek => true;

    public override bool CanWrite => true;

    public override long Length => _length;

    public override long Position
    {
        get => _position;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            ArgumentOutOfRangeException.ThrowIfGreaterThan(value, MaxLength);
            _position = (int)value;
        }
    }

    internal int At => _position;

    internal int Left => _length - _position;

    /// <summary>Uses the array itself, from its start.</summary>
    public void SetBuffer(byte[]? buffer)
    {
        _buffer = buffer ?? [];
        _position = 0;
        _length = _buffer.Length;
    }

    /// <summary>The current array, which may be longer than the stream.</summary>
    public byte[] GetBuffer() => _buffer;

    public byte[] ToArray() => _buffer.AsSpan(0, _length).ToArray();

    public void WriteTo(Stream stream)
    {
        ArgumentNullException.ThrowIfNull(stream);
        stream.Write(_buffer, 0, _length);
    }

    public override int Read(byte[] buffer, int offset, int count)
    {
        ValidateBufferArguments(buffer, offset, count);
        return Read(buffer.AsSpan(offset, count));
    }

    public override int Read(Span<byte> buffer)
    {
        var count = Math.Min(buffer.Length, Left);
        if (count <= 0)
            return 0;
        _buffer.AsSpan(_position, count).CopyTo(buffer);
        _position += count;
        return count;
    }

    public override int ReadByte() => _position < _length ? _buffer[_position++] : -1;

    public override long Seek(long offset, SeekOrigin origin)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(offset, MaxLength);
        var position = origin switch
        {
            SeekOrigin.Begin => offset,
            SeekOrigin.Current => _position + offset,
            SeekOrigin.End => _length + offset,
            _ => throw new ArgumentOutOfRangeException("loc"),
        };
        if (position is < 0 or > MaxLength)
            throw new ArgumentOutOfRangeException(nameof(offset));
        _position = (int)position;
        return position;
    }

    public override void SetLength(long value)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(value);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(value, MaxLength);
        Grow((int)value);
        _length = (int)value;
        _position = Math.Min(_position, _length);
    }

    /// <summary>Whether the array had to be replaced by a larger one.</summary>
    public bool EnsureCapacity(int value)
    {
        if (value < 0)
            throw new ArgumentException(null, nameof(value));
        if (value <= _buffer.Length)
            return false;
        var capacity = (int)Math.Min(Math.Max(Math.Max(value, MinCapacity), 2L * _buffer.Length), MaxLength);
        var buffer = new byte[capacity];
        _buffer.AsSpan(0, _length).CopyTo(buffer);
        _buffer = buffer;
        return true;
    }

    public override void Write(byte[] buffer, int offset, int count)
    {
        ValidateBufferArguments(buffer, offset, count);
        Write(buffer.AsSpan(offset, count));
    }

    public override void Write(ReadOnlySpan<byte> buffer) => buffer.CopyTo(Take(buffer.Length));

    public override void WriteByte(byte value) => Take(1)[0] = value;

    public override void Flush()
    {
    }

    /// <summary>The next bytes to write; the stream goes on after them.</summary>
    internal Span<byte> Take(int count)
    {
        var end = _position + count;
        if (end < 0)
            throw new IOException("Stream was too long.");
        if (end > _length)
        {
            Grow(end);
            _length = end;
        }

        var taken = _buffer.AsSpan(_position, count);
        _position = end;
        return taken;
    }

    /// <summary>The next bytes to read, which must be there.</summary>
    internal ReadOnlySpan<byte> Next(int count)
    {
        var next = new ReadOnlySpan<byte>(_buffer, _position, count);
        _position += count;
        return next;
    }

    // Bytes behind the end may be those of an older message.
    private void Grow(int length)
    {
        if (!EnsureCapacity(length) && length > _length)
            Array.Clear(_buffer, _length, length - _length);
    }
}
