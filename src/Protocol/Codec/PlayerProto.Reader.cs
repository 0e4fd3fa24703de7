using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Text;

namespace Game.Common.Protocol;

public static partial class PlayerProto
{
    /// <summary>Reads values one after another. Whatever is wrong ends in an exception at the first bad byte.</summary>
    public sealed class Reader(BufferStream stream) : IProtoReader
    {
        // Definitions nest less than ten records; what goes deeper only wants the stack to overflow.
        private const int MaxDepth = 64;

        private int _depth;

        public BufferStream Stream { get; } = stream;

        /// <summary>Starts with another payload.</summary>
        public void SetBuffer(byte[]? payload)
        {
            Stream.SetBuffer(payload);
            _depth = 0;
        }

        public Code ReadCode(out int value)
        {
            var first = Stream.ReadByte();
            value = 0;
            switch (first)
            {
                case < 0:
                    return Code.Eof;
                case < 0x80:
                    value = first;
                    return Code.FixPositive;
                case < 0x90:
                    value = first & 0x0F;
                    return Code.FixMap;
                case < 0xA0:
                    value = first & 0x0F;
                    return Code.FixArray;
                case < 0xC0:
                    value = first & 0x1F;
                    return Code.FixStr;
                case 0xC1:
                    return Code.Unknown;
                case >= 0xE0:
                    value = first;
                    return Code.FixNegative;
                default:
                    value = first;
                    return (Code)first;
            }
        }

        /// <summary>Whether the next value is nil; if so, it is read.</summary>
        public bool TestIsNull()
        {
            if (Stream.Left > 0)
            {
                var next = Stream.GetBuffer()[Stream.At];
                if (next is not (0xC0 or 0xC1))
                    return false;
            }

            var code = ReadCode(out _);
            return code == Code.NilValue || ThrowUnexpected<bool>(code);
        }

        public sbyte Read1ByteSignedInteger() => (sbyte)ReadSigned(1);

        public byte Read1ByteUnsignedInteger() => (byte)ReadUnsigned(1);

        public short Read2ByteSignedInteger() => (short)ReadSigned(2);

        public int Read4ByteSignedInteger() => (int)ReadSigned(4);

        public uint Read4ByteUnsignedInteger() => (uint)ReadUnsigned(4);

        public long Read8ByteSignedInteger() => ReadSigned(8);

        public ulong Read8ByteUnsignedInteger() => ReadUnsigned(8);

        public float ReadFloat32()
        {
            var code = ReadCode(out _);
            return code == Code.Float32 ? BinaryPrimitives.ReadSingleBigEndian(Next(4)) : ThrowUnexpected<float>(code);
        }

        public double ReadFloat64()
        {
            var code = ReadCode(out _);
            return code == Code.Float64 ? BinaryPrimitives.ReadDoubleBigEndian(Next(8)) : ThrowUnexpected<double>(code);
        }

        public bool ReadBoolean()
        {
            var code = ReadCode(out _);
            return code == Code.TrueValue || (code != Code.FalseValue && ThrowUnexpected<bool>(code));
        }

        public string? ReadString() => ReadString(Encoding.UTF8);

        public string? ReadString(Encoding encoding)
        {
            var code = ReadCode(out var value);
            var length = code switch
            {
                Code.NilValue => -1,
                Code.FixStr => value,
                Code.Str8 => ReadSize(1),
                Code.Str16 => ReadSize(2),
                Code.Str32 => ReadSize(4),
                _ => ThrowUnexpected<int>(code),
            };
            return length < 0 ? null : encoding.GetString(Next(length));
        }

        public byte[]? ReadBin()
        {
            var code = ReadCode(out _);
            var length = code switch
            {
                Code.NilValue => -1,
                Code.Bin8 => ReadSize(1),
                Code.Bin16 => ReadSize(2),
                Code.Bin32 or Code.Str32 => ReadSize(4),
                _ => ThrowUnexpected<int>(code),
            };
            return length < 0 ? null : Next(length).ToArray();
        }

        /// <summary>The number of items of an array, or of entries of a map.</summary>
        public int ReadCollectionHeader(out bool isArray, out bool isMap)
        {
            var code = ReadCode(out var value);
            isArray = code is Code.FixArray or Code.Array16 or Code.Array32;
            isMap = code is Code.FixMap or Code.Map16 or Code.Map32;
            return code switch
            {
                Code.FixArray or Code.FixMap => value,
                Code.Array16 or Code.Map16 => ReadSize(2),
                Code.Array32 or Code.Map32 => ReadSize(4),
                _ => ThrowUnexpected<int>(code),
            };
        }

        /// <summary>The type of an extension block and the length of its body, which is not read.</summary>
        public byte ReadExtendedTypeCode(out int length)
        {
            var code = ReadCode(out _);
            length = code switch
            {
                Code.Ext8 => ReadSize(1),
                Code.Ext16 => ReadSize(2),
                Code.Ext32 => ReadSize(4),
                Code.FixExt1 => 1,
                Code.FixExt2 => 2,
                Code.FixExt4 => 4,
                Code.FixExt8 => 8,
                Code.FixExt16 => 16,
                _ => ThrowUnexpected<int>(code),
            };
            return Next(1)[0];
        }

        public DateTime ReadDateTime() => new(ReadTicks(1, nameof(DateTime)));

        public TimeSpan ReadTimeSpan() => new(ReadTicks(2, nameof(TimeSpan)));

        /// <summary>Opens a record that may be absent; false when it is.</summary>
        public bool BeginRecord<T>(int memberCount)
        {
            if (TestIsNull())
                return false;
            BeginValue<T>(memberCount);
            return true;
        }

        /// <summary>Opens a record that is always there.</summary>
        public void BeginValue<T>(int memberCount)
        {
            var count = ReadCollectionHeader(out _, out var isMap);
            if (count != memberCount)
            {
                throw new InvalidDataException(
                    $"Expected {memberCount} items, got {count} while reading entity '{ProtoNames.Of(typeof(T))}'");
            }

            if (isMap)
                throw new InvalidOperationException("Map serialization type is not supported");
            Enter();
        }

        public void EndRecord() => _depth--;

        /// <summary>The count of a collection that follows.</summary>
        public int ReadArrayHeader<T>()
        {
            var count = ReadCollectionHeader(out var isArray, out _);
            if (!isArray)
                throw new InvalidDataException($"Expected Array collection while reading entity '{ProtoNames.Of(typeof(T))}'");
            return Checked(count);
        }

        /// <summary>The count of a dictionary that follows.</summary>
        public int ReadMapHeader<T>()
        {
            var count = ReadCollectionHeader(out _, out var isMap);
            if (!isMap)
                throw new InvalidDataException($"Expected Map collection while reading entity '{ProtoNames.Of(typeof(T))}'");
            return Checked(count);
        }

        internal void Enter()
        {
            if (++_depth > MaxDepth)
                throw new InvalidDataException($"Records nest too deep at {Stream.At}");
        }

        internal void Skip(int end)
        {
            if (end > Stream.Length)
                ThrowEnd();
            Stream.Position = end;
        }

        // Every item takes a byte at least, so a larger count would only allocate memory before the read fails.
        private int Checked(int count) => count <= Stream.Left ? count : ThrowEnd<int>();

        private long ReadTicks(byte type, string name)
        {
            var actual = ReadExtendedTypeCode(out var length);
            if (actual != type)
                throw new InvalidDataException($"Got unexpected extended type code {actual} for '{name}'");
            if (length != sizeof(long))
                throw new InvalidDataException($"Got unexpected extended type length {length} for '{name}'");
            return BinaryPrimitives.ReadInt64BigEndian(Next(sizeof(long)));
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        private long ReadSigned(int width)
        {
            var first = Stream.ReadByte();
            return first switch
            {
                >= 0 and < 0x80 => first,
                >= 0xE0 => (sbyte)first,
                _ => ReadWide(first, width, true),
            };
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        private ulong ReadUnsigned(int width)
        {
            var first = Stream.ReadByte();
            return first is >= 0 and < 0x80 ? (ulong)first : (ulong)ReadWide(first, width, false);
        }

        private long ReadWide(int first, int width, bool isSigned)
        {
            var size = first switch
            {
                >= (int)Code.UnsignedInt8 and <= (int)Code.UnsignedInt64 => 1 << (first - (int)Code.UnsignedInt8),
                >= (int)Code.SignedInt8 and <= (int)Code.SignedInt64 when isSigned => 1 << (first - (int)Code.SignedInt8),
                _ => int.MaxValue,
            };
            if (size > width)
            {
                if (first >= 0)
                    Stream.Position--;
                return ThrowUnexpected<long>(ReadCode(out _));
            }

            var bytes = Next(size);
            return (Code)first switch
            {
                Code.UnsignedInt8 => bytes[0],
                Code.UnsignedInt16 => BinaryPrimitives.ReadUInt16BigEndian(bytes),
                Code.UnsignedInt32 => BinaryPrimitives.ReadUInt32BigEndian(bytes),
                Code.SignedInt8 => (sbyte)bytes[0],
                Code.SignedInt16 => BinaryPrimitives.ReadInt16BigEndian(bytes),
                Code.SignedInt32 => BinaryPrimitives.ReadInt32BigEndian(bytes),
                _ => BinaryPrimitives.ReadInt64BigEndian(bytes),
            };
        }

        private int ReadSize(int width)
        {
            var bytes = Next(width);
            var size = width switch
            {
                1 => bytes[0],
                2 => BinaryPrimitives.ReadUInt16BigEndian(bytes),
                _ => BinaryPrimitives.ReadInt32BigEndian(bytes),
            };
            return size >= 0 ? size : ThrowEnd<int>();
        }

        private ReadOnlySpan<byte> Next(int count)
        {
            if (count > Stream.Left)
                ThrowEnd();
            return Stream.Next(count);
        }

        [DoesNotReturn]
        private T ThrowUnexpected<T>(Code code) =>
            throw new InvalidDataException($"Unexpected code 0x{(int)code:x} at {Stream.At}");

        [DoesNotReturn]
        private T ThrowEnd<T>() => throw new InvalidDataException($"Unexpected end of stream at position {Stream.At}");

        [DoesNotReturn]
        private void ThrowEnd() => ThrowEnd<int>();
    }
}
