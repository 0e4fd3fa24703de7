using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Game.Common.Protocol;

public static partial class PlayerProto
{
    /// <summary>
    /// Writes values one after another, each in the smallest form of its kind: signed integers never take an unsigned form.
    /// </summary>
    public sealed class Writer(BufferStream stream) : IProtoWriter
    {
        private const int ReservedHeaderSize = 4;

        private readonly Stack<int> _blocks = new();

        public BufferStream Stream { get; } = stream;

        /// <summary>Starts a new message after the given room.</summary>
        public void Reset(int reserved = 0)
        {
            Stream.SetLength(reserved);
            Stream.Position = reserved;
            _blocks.Clear();
        }

        public void WriteNull() => Stream.WriteByte((byte)Code.NilValue);

        public void Write(bool value) => Stream.WriteByte((byte)(value ? Code.TrueValue : Code.FalseValue));

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public void Write(long value)
        {
            if (value is >= -32 and < 128)
                Stream.WriteByte((byte)value);
            else
                WriteWide(value);
        }

        public void Write(ulong value)
        {
            switch (value)
            {
                case < 0x80:
                    Stream.WriteByte((byte)value);
                    break;
                case <= byte.MaxValue:
                    Form(Code.UnsignedInt8, 1)[0] = (byte)value;
                    break;
                case <= ushort.MaxValue:
                    BinaryPrimitives.WriteUInt16BigEndian(Form(Code.UnsignedInt16, 2), (ushort)value);
                    break;
                case <= uint.MaxValue:
                    BinaryPrimitives.WriteUInt32BigEndian(Form(Code.UnsignedInt32, 4), (uint)value);
                    break;
                default:
                    BinaryPrimitives.WriteUInt64BigEndian(Form(Code.UnsignedInt64, 8), value);
                    break;
            }
        }

        public void Write(sbyte value) => Write((long)value);

        public void Write(short value) => Write((long)value);

        public void Write(int value) => Write((long)value);

        public void Write(byte value) => Write((ulong)value);

        public void Write(uint value) => Write((ulong)value);

        public void Write(float value) => BinaryPrimitives.WriteSingleBigEndian(Form(Code.Float32, 4), value);

        public void Write(double value) => BinaryPrimitives.WriteDoubleBigEndian(Form(Code.Float64, 8), value);

        public void Write(string? value) => Write(value, Encoding.UTF8);

        public void Write(string? value, Encoding encoding)
        {
            if (value is null)
            {
                WriteNull();
                return;
            }

            var length = encoding.GetByteCount(value);
            WriteStrHeader(length);
            encoding.GetBytes(value, Stream.Take(length));
        }

        public void Write(byte[]? value)
        {
            if (value is null)
            {
                WriteNull();
                return;
            }

            WriteBinHeader(value.Length);
            Stream.Write(value);
        }

        /// <summary>The kind of the time, local or universal, is not written.</summary>
        public void Write(DateTime value) => WriteTicks(1, value.Ticks);

        public void Write(TimeSpan value) => WriteTicks(2, value.Ticks);

        public void WriteStrHeader(int length) => WriteHeader(length, 31, Code.FixStr, Code.Str8, Code.Str16, Code.Str32);

        public void WriteBinHeader(int length) => WriteHeader(length, -1, default, Code.Bin8, Code.Bin16, Code.Bin32);

        public void WriteArrayHeader(int count) => WriteHeader(count, 15, Code.FixArray, default, Code.Array16, Code.Array32);

        public void WriteMapHeader(int count) => WriteHeader(count, 15, Code.FixMap, default, Code.Map16, Code.Map32);

        public void WriteExtendedTypeHeader(byte typeCode, int length) =>
            FillExtendedTypeHeader(Stream.Take(GetExtendedTypeHeaderSize(length)), typeCode, length);

        public static int GetExtendedTypeHeaderSize(int length) => length switch
        {
            1 or 2 or 4 or 8 or 16 => 2,
            <= byte.MaxValue => 3,
            <= ushort.MaxValue => 4,
            _ => 6,
        };

        /// <summary>Opens an extension block whose size is known only once it is written. Blocks nest.</summary>
        public void BeginExtendedType()
        {
            _blocks.Push(Stream.At);
            Stream.Position += ReservedHeaderSize;
        }

        /// <summary>Closes the block: its header takes the smallest form, and the body moves up to it.</summary>
        public void EndExtendedType(byte typeCode)
        {
            if (!_blocks.TryPop(out var start))
                throw new InvalidOperationException("Unknown extended type block");
            var body = start + ReservedHeaderSize;
            var size = Stream.At - body;
            if (size <= 0)
                throw new InvalidOperationException("Empty extended type block or broken write sequence");

            var headerSize = GetExtendedTypeHeaderSize(size);
            var end = start + headerSize + size;
            if (headerSize != ReservedHeaderSize)
            {
                if (end > Stream.Length)
                    Stream.SetLength(end);
                var buffer = Stream.GetBuffer();
                Buffer.BlockCopy(buffer, body, buffer, start + headerSize, size);
                Stream.SetLength(end);
            }

            FillExtendedTypeHeader(Stream.GetBuffer().AsSpan(start, headerSize), typeCode, size);
            Stream.Position = end;
        }

        private static void FillExtendedTypeHeader(Span<byte> header, byte typeCode, int length)
        {
            header[^1] = typeCode;
            switch (header.Length)
            {
                case 2:
                    header[0] = (byte)((int)Code.FixExt1 + int.TrailingZeroCount(length));
                    break;
                case 3:
                    header[0] = (byte)Code.Ext8;
                    header[1] = (byte)length;
                    break;
                case 4:
                    header[0] = (byte)Code.Ext16;
                    BinaryPrimitives.WriteUInt16BigEndian(header[1..], (ushort)length);
                    break;
                default:
                    header[0] = (byte)Code.Ext32;
                    BinaryPrimitives.WriteInt32BigEndian(header[1..], length);
                    break;
            }
        }

        private void WriteWide(long value)
        {
            switch (value)
            {
                case >= sbyte.MinValue and <= sbyte.MaxValue:
                    Form(Code.SignedInt8, 1)[0] = (byte)value;
                    break;
                case >= short.MinValue and <= short.MaxValue:
                    BinaryPrimitives.WriteInt16BigEndian(Form(Code.SignedInt16, 2), (short)value);
                    break;
                case >= int.MinValue and <= int.MaxValue:
                    BinaryPrimitives.WriteInt32BigEndian(Form(Code.SignedInt32, 4), (int)value);
                    break;
                default:
                    BinaryPrimitives.WriteInt64BigEndian(Form(Code.SignedInt64, 8), value);
                    break;
            }
        }

        private void WriteTicks(byte typeCode, long ticks)
        {
            WriteExtendedTypeHeader(typeCode, sizeof(long));
            BinaryPrimitives.WriteInt64BigEndian(Stream.Take(sizeof(long)), ticks);
        }

        // Arrays and maps have no form with one byte of length, binary data none with the length in the code.
        private void WriteHeader(int length, int fixLimit, Code fix, Code one, Code two, Code four)
        {
            if (length <= fixLimit)
                Stream.WriteByte((byte)((int)fix + length));
            else if (length <= byte.MaxValue && one != default)
                Form(one, 1)[0] = (byte)length;
            else if (length <= ushort.MaxValue)
                BinaryPrimitives.WriteUInt16BigEndian(Form(two, 2), (ushort)length);
            else
                BinaryPrimitives.WriteInt32BigEndian(Form(four, 4), length);
        }

        private Span<byte> Form(Code code, int size)
        {
            var form = Stream.Take(size + 1);
            form[0] = (byte)code;
            return form[1..];
        }
    }
}
