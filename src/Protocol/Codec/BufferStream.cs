namespace Game.Common.Protocol;

/// <summary>
/// A growing memory stream whose array can be replaced, so that a pooled reader can read each received payload in place. Bytes past the length
/// are undefined; they are cleared when the stream grows over them.
/// </summary>
public sealed class BufferStream : Stream
{
    private const int MinCapacity = 256;

    private byte[] _buffer = [];
    private int _position;
    private int _length;
    private long _announced;

    /// <summary>The new stream is as long as its capacity; truncate it before writing a message.</summary>
    public BufferStream(int capacity)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(capacity);
        SetBuffer(capacity == 0 ? null : new byte[capacity]);
    }

    public BufferStream(byte[]? buffer) => SetBuffer(buffer);

    public override bool CanRead => true;

    public override bool CanSeek => true;

    public override bool CanWrite => true;

    public override long Length => _length;

    /// <summary>Can be past the end of the stream.</summary>
    public override long Position
    {
        get => _position;
        set
        {
            CheckSize(value);
            _position = (int)value;
            if (_position == 0)
                _announced = 0;
        }
    }

    internal int Remaining => _length - _position;

    /// <summary>Uses the whole array without copying it, until more is written than fits into it.</summary>
    public void SetBuffer(byte[]? buffer) => SetBuffer(buffer, buffer?.Length ?? 0);

    /// <summary>Uses the beginning of the array without copying it, until more is written than fits into it.</summary>
    public void SetBuffer(byte[]? buffer, int length)
    {
        _buffer = buffer ?? [];
        _length = length;
        _position = 0;
        _announced = 0;
    }

    /// <summary>
    /// Whether a collection of at least this many bytes can follow. The announced sizes of a message are added up and limited to its length, so
    /// that nested headers can't make the reader allocate the whole size again and again.
    /// </summary>
    internal bool CanContain(long size)
    {
        _announced += size;
        return size <= Remaining && _announced <= _length;
    }

    /// <summary>The array under the stream, which may be longer than the stream.</summary>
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
        var bytes = Take(buffer.Length);
        bytes.CopyTo(buffer);
        return bytes.Length;
    }

    public override int ReadByte() => _position < _length ? _buffer[_position++] : -1;

    public override long Seek(long offset, SeekOrigin loc)
    {
        var target = loc switch
        {
            SeekOrigin.Begin => offset,
            SeekOrigin.Current => _position + offset,
            SeekOrigin.End => _length + offset,
            _ => throw new ArgumentOutOfRangeException(nameof(loc)),
        };
        if (offset > Array.MaxLength || target < 0 || target > Array.MaxLength)
            throw new ArgumentOutOfRangeException(nameof(offset));
        _position = (int)target;
        return target;
    }

    public override void SetLength(long value)
    {
        CheckSize(value);
        SetLength((int)value, (int)value);
        _position = Math.Min(_position, _length);
    }

    /// <summary>Makes room for a length. Returns whether the array was replaced by a larger one.</summary>
    public bool EnsureCapacity(int value)
    {
        if (value < 0)
            throw new ArgumentException("A capacity cannot be negative.", nameof(value));
        if (value <= _buffer.Length)
            return false;
        var buffer = new byte[Math.Min(Math.Max(Math.Max(value, MinCapacity), _buffer.Length * 2L), Array.MaxLength)];
        _buffer.AsSpan(0, _length).CopyTo(buffer);
        _buffer = buffer;
        return true;
    }

    public override void Write(byte[] buffer, int offset, int count)
    {
        ValidateBufferArguments(buffer, offset, count);
        Write(buffer.AsSpan(offset, count));
    }

    public override void Write(ReadOnlySpan<byte> buffer) => buffer.CopyTo(Reserve(buffer.Length));

    public override void WriteByte(byte value) => Reserve(1)[0] = value;

    public override void Flush()
    {
    }

    public override Task FlushAsync(CancellationToken cancellationToken) => throw new NotSupportedException();

    public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken) =>
        throw new NotSupportedException();

    public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default) =>
        throw new NotSupportedException();

    public override Task WriteAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken) =>
        throw new NotSupportedException();

    public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) =>
        throw new NotSupportedException();

    public override Task CopyToAsync(Stream destination, int bufferSize, CancellationToken cancellationToken) =>
        throw new NotSupportedException();

    /// <summary>Moves back by one byte, which is then read again.</summary>
    internal void StepBack() => _position--;

    /// <summary>Returns the next bytes and moves past them; returns fewer at the end of the stream.</summary>
    internal ReadOnlySpan<byte> Take(int count)
    {
        count = Math.Min(count, Remaining);
        if (count <= 0)
            return default;
        var bytes = _buffer.AsSpan(_position, count);
        _position += count;
        return bytes;
    }

    /// <summary>Returns space for the next bytes to write, and moves past it.</summary>
    internal Span<byte> Reserve(int count)
    {
        var start = _position;
        var end = start + count;
        if ((uint)end > (uint)_length)
            Extend(start, end);
        _position = end;
        return _buffer.AsSpan(start, count);
    }

    private static void CheckSize(long value)
    {
        if (value < 0 || value > Array.MaxLength)
            throw new ArgumentOutOfRangeException(nameof(value));
    }

    private void Extend(int start, int end)
    {
        if (end < 0 || end > Array.MaxLength)
            throw new IOException("The stream would become too long.");
        SetLength(end, start);
    }

    /// <summary>Bytes from <paramref name="written"/> on are overwritten by the caller, so they aren't cleared.</summary>
    private void SetLength(int length, int written)
    {
        if (!EnsureCapacity(length) && written > _length)
            Array.Clear(_buffer, _length, written - _length);
        _length = length;
    }
}
