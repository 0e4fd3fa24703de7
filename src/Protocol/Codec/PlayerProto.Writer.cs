/*
 * Encodes single values straight into a BufferStream: a code byte, then the number, length or body
 * in big-endian order. The public overloads choose the code by value or length and pass the rest
 * to a few private helpers. Collections and records have no end mark, so after a header the caller
 * must write exactly the announced number of items. Extension blocks of unknown length are the
 * exception to writing strictly forward: BeginExtendedType leaves room for a header, and
 * EndExtendedType fills it in.
 */
using System.Buffers.Binary;
using System.Text;

namespace Game.Common.Protocol;

public static partial class PlayerProto
{
    /// <summary>
    /// Writes MessagePack values, each in the shortest encoding of its type; signed numbers never use the unsigned encodings. Not thread-safe.
    /// </summary>
    public sealed partial class Writer : IProtoWriter
    {
        /// <summary>The header size of blocks from 256 to 65,535 bytes, whose bodies then don't have to be moved.</summary>
        private const int ReservedHeader = 4;

        private readonly BufferStream _stream;
        /// <summary>
        /// Start positions of the blocks not yet ended, with the innermost on top.
        /// </summary>
        private readonly Stack<int> _openBlocks = new();

        public Writer(BufferStream stream)
        {
            if (!stream.CanWrite)
                throw new InvalidOperationException("Stream is not writable");
            _stream = stream;
        }

        public BufferStream Stream => _stream;

        /// <summary>Starts a new message, with some space in front of it.</summary>
        public void Reset(int reserved = 0)
        {
            _stream.SetLength(reserved);
            _stream.Position = reserved;
            // Blocks left open by an abandoned message would otherwise be ended at positions of
            // the old one.
            _openBlocks.Clear();
        }

        public void WriteNull() => _stream.WriteByte(Nil);

        public void Write(bool value) => _stream.WriteByte(value ? True : False);

        public void Write(sbyte value) => Write((int)value);

        public void Write(short value) => Write((int)value);

        /// <summary>
        /// The size depends on the value: -32 to 127 take one byte, -33 takes two, 200 takes three
        /// because it doesn't fit a signed byte, and 40,000 takes five.
        /// </summary>
        public void Write(int value)
        {
            // The low byte is the whole encoding here: -1 becomes 0xFF and -32 becomes 0xE0, which
            // are the codes of small negative numbers.
            if (value is >= -32 and <= 127)
                _stream.WriteByte((byte)value);
            else if (value is >= sbyte.MinValue and <= sbyte.MaxValue)
                WriteByte(Int8, (byte)value);
            else if (value is >= short.MinValue and <= short.MaxValue)
                WriteUInt16(Int16, (ushort)value);
            else
                WriteUInt32(Int32, (uint)value);
        }

        /// <summary>
        /// A long within the range of int is written just like an int, so 5 takes one byte; others
        /// take nine.
        /// </summary>
        public void Write(long value)
        {
            if (value is >= int.MinValue and <= int.MaxValue)
                Write((int)value);
            else
                WriteUInt64(Int64, (ulong)value);
        }

        public void Write(byte value) => Write((uint)value);

        /// <summary>
        /// 127 takes one byte, 128 two, 256 three and 65,536 five.
        /// </summary>
        public void Write(uint value)
        {
            if (value <= 127)
                _stream.WriteByte((byte)value);
            else if (value <= byte.MaxValue)
                WriteByte(UInt8, (byte)value);
            else if (value <= ushort.MaxValue)
                WriteUInt16(UInt16, (ushort)value);
            else
                WriteUInt32(UInt32, value);
        }

        public void Write(ulong value)
        {
            if (value <= uint.MaxValue)
                Write((uint)value);
            else
                WriteUInt64(UInt64, value);
        }

        /// <summary>
        /// The bits are kept as they are and the size is fixed at five bytes, even for 0, because
        /// the reader accepts no other code for a float.
        /// </summary>
        public void Write(float value) => WriteUInt32(Float32, BitConverter.SingleToUInt32Bits(value));

        public void Write(double value) => WriteUInt64(Float64, BitConverter.DoubleToUInt64Bits(value));

        /// <summary>Writes the ticks, but not the kind of the time.</summary>
        public void Write(DateTime value) => WriteTicks(DateTimeType, value.Ticks);

        public void Write(TimeSpan value) => WriteTicks(TimeSpanType, value.Ticks);

        public void Write(string? value) => Write(value, Encoding.UTF8);

        public void Write(string? value, Encoding encoding)
        {
            if (value is null)
            {
                WriteNull();
                return;
            }
            // The header needs the length in bytes, not in characters: "é" is one character but
            // two bytes in UTF-8. The same encoding must count and write, so that the reserved
            // space fits exactly.
            var length = encoding.GetByteCount(value);
            WriteStrHeader(length);
            encoding.GetBytes(value, _stream.Reserve(length));
        }

        public void Write(byte[]? value)
        {
            if (value is null)
            {
                WriteNull();
                return;
            }
            // Even an empty array gets a two-byte header, which keeps it distinct from null.
            WriteBinHeader(value.Length);
            _stream.Write(value);
        }

        public void WriteStrHeader(int length)
        {
            // The short form keeps the length in the low five bits of the code, hence at most 31.
            if (length <= 31)
                _stream.WriteByte((byte)(FixStr + length));
            else
                WriteLength(Str8, length);
        }

        public void WriteBinHeader(int length) => WriteLength(Bin8, length);

        public void WriteArrayHeader(int count) => WriteCount(FixArray, Array16, count);

        public void WriteMapHeader(int count) => WriteCount(FixMap, Map16, count);

        /// <summary>
        /// Five lengths have codes of their own and need no length field. A length of 12 takes
        /// three bytes: code, length and type. The sizes must agree with GetExtendedTypeHeaderSize,
        /// or EndExtendedType would leave a gap or overwrite the body.
        /// </summary>
        public void WriteExtendedTypeHeader(byte typeCode, int length)
        {
            switch (length)
            {
                case 1:
                    _stream.WriteByte(FixExt1);
                    break;
                case 2:
                    _stream.WriteByte(FixExt2);
                    break;
                case 4:
                    _stream.WriteByte(FixExt4);
                    break;
                case 8:
                    _stream.WriteByte(FixExt8);
                    break;
                case 16:
                    _stream.WriteByte(FixExt16);
                    break;
                default:
                    WriteLength(Ext8, length);
                    break;
            }
            _stream.WriteByte(typeCode);
        }

        /// <summary>Starts an extension block whose length isn't known yet. Blocks can be nested.</summary>
        public void BeginExtendedType()
        {
            // Ending an inner block moves only bytes behind this position, so the starts of outer
            // blocks stay valid.
            _openBlocks.Push((int)_stream.Position);
            _stream.Reserve(ReservedHeader);
        }

        /// <summary>Ends the last block that was started. Its header gets the shortest encoding, and the body moves up to it.</summary>
        public void EndExtendedType(byte typeCode)
        {
            if (!_openBlocks.TryPop(out var start))
                throw new InvalidOperationException("Unknown extended type block");
            // The body is whatever was written since the start, so the position must still be at
            // its end.
            var body = start + ReservedHeader;
            var size = (int)_stream.Position - body;
            if (size <= 0)
                throw new InvalidOperationException("Empty extended type block or broken write sequence");

            var header = GetExtendedTypeHeaderSize(size);
            var end = start + header + size;
            if (header != ReservedHeader)
            {
                // A header of six bytes pushes the body two bytes back, past the old end, so the
                // stream must grow before its array is fetched and the body copied.
                if (header > ReservedHeader)
                    _stream.SetLength(end);
                var buffer = _stream.GetBuffer();
                // Source and target can overlap, which CopyTo allows. With a start of 10 and a
                // size of 8, the body moves from 14 to 12 and ends at 20.
                buffer.AsSpan(body, size).CopyTo(buffer.AsSpan(start + header));
                // Cuts off the bytes left over when the body has moved forward.
                _stream.SetLength(end);
            }
            // The header can be written only now that the body is out of its way. Afterwards the
            // position returns to the end, where the next value belongs.
            _stream.Position = start;
            WriteExtendedTypeHeader(typeCode, size);
            _stream.Position = end;
        }

        /// <summary>
        /// Counts the code and the type, plus 0, 1, 2 or 4 bytes for the length.
        /// </summary>
        private static int GetExtendedTypeHeaderSize(int length) => length switch
        {
            1 or 2 or 4 or 8 or 16 => 2,
            <= byte.MaxValue => 3,
            <= ushort.MaxValue => 4,
            _ => 6,
        };

        private void WriteTicks(byte typeCode, long ticks)
        {
            // Eight bytes have a code of their own, so a time takes ten bytes in all.
            WriteExtendedTypeHeader(typeCode, sizeof(long));
            BinaryPrimitives.WriteInt64BigEndian(_stream.Reserve(sizeof(long)), ticks);
        }

        /// <summary>Writes a length in 1, 2 or 4 bytes, whose codes are consecutive.</summary>
        private void WriteLength(byte code8, int length)
        {
            // For example, 300 bytes with Bin8 give the code Bin8 + 1, then 0x01 and 0x2C.
            if (length <= byte.MaxValue)
                WriteByte(code8, (byte)length);
            else if (length <= ushort.MaxValue)
                WriteUInt16((byte)(code8 + 1), (ushort)length);
            else
                WriteUInt32((byte)(code8 + 2), (uint)length);
        }

        private void WriteCount(byte fix, byte code16, int count)
        {
            // Up to 15 the count sits in the low four bits of the code. There is no form with a
            // one-byte count, so 16 already takes three bytes.
            if (count <= 15)
                _stream.WriteByte((byte)(fix + count));
            else if (count <= ushort.MaxValue)
                WriteUInt16(code16, (ushort)count);
            else
                WriteUInt32((byte)(code16 + 1), (uint)count);
        }

        private void WriteByte(byte code, byte value)
        {
            var bytes = _stream.Reserve(1 + sizeof(byte));
            bytes[0] = code;
            bytes[1] = value;
        }

        private void WriteUInt16(byte code, ushort value)
        {
            var bytes = _stream.Reserve(1 + sizeof(ushort));
            bytes[0] = code;
            BinaryPrimitives.WriteUInt16BigEndian(bytes[1..], value);
        }

        private void WriteUInt32(byte code, uint value)
        {
            var bytes = _stream.Reserve(1 + sizeof(uint));
            bytes[0] = code;
            BinaryPrimitives.WriteUInt32BigEndian(bytes[1..], value);
        }

        private void WriteUInt64(byte code, ulong value)
        {
            var bytes = _stream.Reserve(1 + sizeof(ulong));
            bytes[0] = code;
            BinaryPrimitives.WriteUInt64BigEndian(bytes[1..], value);
        }
    }
}
