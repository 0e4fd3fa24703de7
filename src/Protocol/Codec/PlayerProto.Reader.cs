using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Text;

namespace Game.Common.Protocol;

public static partial class PlayerProto
{
    /// <summary>
    /// Reads what <see cref="Writer"/> has written. Integers may have any encoding that fits the type, signed ones also the unsigned encodings.
    /// Invalid input throws at the first wrong byte. Not thread-safe.
    /// </summary>
    public sealed partial class Reader : IProtoReader
    {
        /// <summary>Valid messages have only a few nested levels. Hostile ones could cause a stack overflow.</summary>
        private const int MaxDepth = 64;

        private readonly BufferStream _stream;
        private int _depth;

        public Reader(BufferStream stream)
        {
            if (!stream.CanRead)
                throw new InvalidOperationException("Stream is not readable");
            _stream = stream;
        }

        public BufferStream Stream => _stream;

        /// <summary>The maximum number of elements in a list.</summary>
        public int MaxItems { get; set; } = int.MaxValue;

        /// <summary>The maximum number of pairs in a map. With keys that all collide, large maps would take very long.</summary>
        public int MaxPairs { get; set; } = int.MaxValue;

        /// <summary>Whether the next value is nil. If so, moves past it.</summary>
        public bool TestIsNull()
        {
            var code = ReadCode();
            if (code == Nil)
                return true;
            if (code == Unused)
                throw UnexpectedCode(code);
            _stream.StepBack();
            return false;
        }

        public bool ReadBoolean() => ReadCode() switch
        {
            True => true,
            False => false,
            var code => throw UnexpectedCode(code),
        };

        public sbyte Read1ByteSignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive or >= FixNegative => (sbyte)code,
                UInt8 or Int8 => (sbyte)ReadUInt8(),
                _ => throw UnexpectedCode(code),
            };
        }

        public byte Read1ByteUnsignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive => code,
                UInt8 => ReadUInt8(),
                _ => throw UnexpectedCode(code),
            };
        }

        public short Read2ByteSignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive or >= FixNegative => (sbyte)code,
                UInt8 => ReadUInt8(),
                Int8 => (sbyte)ReadUInt8(),
                UInt16 or Int16 => BinaryPrimitives.ReadInt16BigEndian(Take(2)),
                _ => throw UnexpectedCode(code),
            };
        }

        public int Read4ByteSignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive or >= FixNegative => (sbyte)code,
                UInt8 => ReadUInt8(),
                Int8 => (sbyte)ReadUInt8(),
                UInt16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                Int16 => BinaryPrimitives.ReadInt16BigEndian(Take(2)),
                UInt32 or Int32 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
                _ => throw UnexpectedCode(code),
            };
        }

        public uint Read4ByteUnsignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive => code,
                UInt8 => ReadUInt8(),
                UInt16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                UInt32 => BinaryPrimitives.ReadUInt32BigEndian(Take(4)),
                _ => throw UnexpectedCode(code),
            };
        }

        public long Read8ByteSignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive or >= FixNegative => (sbyte)code,
                UInt8 => ReadUInt8(),
                Int8 => (sbyte)ReadUInt8(),
                UInt16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                Int16 => BinaryPrimitives.ReadInt16BigEndian(Take(2)),
                UInt32 => BinaryPrimitives.ReadUInt32BigEndian(Take(4)),
                Int32 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
                UInt64 or Int64 => BinaryPrimitives.ReadInt64BigEndian(Take(8)),
                _ => throw UnexpectedCode(code),
            };
        }

        public ulong Read8ByteUnsignedInteger()
        {
            var code = ReadCode();
            return code switch
            {
                <= MaxFixPositive => code,
                UInt8 => ReadUInt8(),
                UInt16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                UInt32 => BinaryPrimitives.ReadUInt32BigEndian(Take(4)),
                UInt64 => BinaryPrimitives.ReadUInt64BigEndian(Take(8)),
                _ => throw UnexpectedCode(code),
            };
        }

        public float ReadFloat32()
        {
            Expect(Float32);
            return BinaryPrimitives.ReadSingleBigEndian(Take(4));
        }

        public double ReadFloat64()
        {
            Expect(Float64);
            return BinaryPrimitives.ReadDoubleBigEndian(Take(8));
        }

        public string? ReadString() => ReadString(Encoding.UTF8);

        public string? ReadString(Encoding encoding)
        {
            var code = ReadCode();
            if (code == Nil)
                return null;
            var length = code switch
            {
                >= FixStr and <= 0xBF => code - FixStr,
                Str8 => ReadUInt8(),
                Str16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                Str32 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
                _ => throw UnexpectedCode(code),
            };
            return encoding.GetString(Take(length));
        }

        /// <summary>Reads a byte array. It may also have the header of a long string.</summary>
        /// <param name="used">An array that is no longer needed. It is reused if it has the right length.</param>
        public byte[]? ReadBin(byte[]? used = null)
        {
            var code = ReadCode();
            if (code == Nil)
                return null;
            var length = code switch
            {
                Bin8 => ReadUInt8(),
                Bin16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                Bin32 or Str32 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
                _ => throw UnexpectedCode(code),
            };
            var bytes = Take(length);
            if (used?.Length != length)
                return bytes.ToArray();
            bytes.CopyTo(used);
            return used;
        }

        public DateTime ReadDateTime() => new(ReadTicks(DateTimeType, nameof(DateTime)));

        public TimeSpan ReadTimeSpan() => new(ReadTicks(TimeSpanType, nameof(TimeSpan)));

        /// <summary>Returns the number of elements of an array, or of pairs of a map.</summary>
        public int ReadCollectionHeader(out bool isArray, out bool isMap)
        {
            var code = ReadCode();
            isMap = code is (>= FixMap and < FixArray) or Map16 or Map32;
            isArray = !isMap;
            var count = code switch
            {
                >= FixMap and < FixStr => code & 0x0F,
                Array16 or Map16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                Array32 or Map32 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
                _ => throw UnexpectedCode(code),
            };
            return count >= 0 ? count : throw EndOfStream();
        }

        /// <summary>Returns the type of an extension block and the length of its body, which comes next.</summary>
        public byte ReadExtendedTypeCode(out int length)
        {
            var code = ReadCode();
            length = code switch
            {
                FixExt1 => 1,
                FixExt2 => 2,
                FixExt4 => 4,
                FixExt8 => 8,
                FixExt16 => 16,
                Ext8 => ReadUInt8(),
                Ext16 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
                Ext32 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
                _ => throw UnexpectedCode(code),
            };
            return ReadUInt8();
        }

        /// <summary>Starts reading a record that can be null. Returns false if it is.</summary>
        public bool ReadRecordHeader(int count, string entity)
        {
            if (TestIsNull())
                return false;
            ReadValueHeader(count, entity);
            return true;
        }

        /// <summary>Starts reading a record that can't be null.</summary>
        public void ReadValueHeader(int count, string entity)
        {
            var actualCount = ReadCollectionHeader(out _, out var isMap);
            if (actualCount != count)
                throw new InvalidDataException($"Expected {count} items, got {actualCount} while reading entity '{entity}'");
            if (isMap)
                throw new InvalidOperationException("Map serialization type is not supported");
        }

        /// <summary>
        /// Starts reading a collection. Returns the number of its elements, or -1 if it is null. The remaining bytes are enough for that many
        /// elements, so the caller can allocate them.
        /// </summary>
        public int ReadArrayHeader(int elementSize, string entity)
        {
            if (TestIsNull())
                return -1;
            var count = ReadCollectionHeader(out var isArray, out _);
            if (!isArray)
                throw new InvalidDataException($"Expected Array collection while reading entity '{entity}'");
            return CheckCount(count, elementSize, MaxItems);
        }

        /// <summary>Like <see cref="ReadArrayHeader"/>, for the pairs of a map.</summary>
        public int ReadMapHeader(int pairSize, string entity)
        {
            if (TestIsNull())
                return -1;
            var count = ReadCollectionHeader(out _, out var isMap);
            if (!isMap)
                throw new InvalidDataException($"Expected Map collection while reading entity '{entity}'");
            return CheckCount(count, pairSize, MaxPairs);
        }

        /// <summary>
        /// Enters a record that belongs to a family or can contain itself, and throws if too many are nested. Dispose the result after the record.
        /// </summary>
        public Nesting Nest()
        {
            if (_depth == MaxDepth)
                throw new InvalidDataException($"More than {MaxDepth} nested records at {_stream.Position}");
            _depth++;
            return new Nesting(this);
        }

        /// <summary>Skips the rest of an unknown block.</summary>
        internal void SkipTo(long end)
        {
            if (end < _stream.Position || end > _stream.Length)
                throw EndOfStream();
            _stream.Position = end;
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        private byte ReadCode()
        {
            var code = _stream.ReadByte();
            if (code < 0)
                ThrowNoCode();
            return (byte)code;
        }

        private byte ReadUInt8() => Take(1)[0];

        private void Expect(byte expected)
        {
            var code = ReadCode();
            if (code != expected)
                throw UnexpectedCode(code);
        }

        private ReadOnlySpan<byte> Take(int count)
        {
            // Lengths of four bytes can be negative.
            if ((uint)count > (uint)Math.Max(0, _stream.Remaining))
                throw EndOfStream();
            return _stream.Take(count);
        }

        private int CheckCount(int count, int size, int max)
        {
            if (count > max)
                throw new InvalidDataException($"{count} items, but at most {max} are allowed");
            return _stream.CanContain((long)count * size) ? count : throw EndOfStream();
        }

        private long ReadTicks(byte expected, string name)
        {
            var type = ReadExtendedTypeCode(out var length);
            if (type != expected)
                throw UnexpectedExtendedType(type, name);
            if (length != sizeof(long))
                throw new InvalidDataException($"Got unexpected extended type length {length} for '{name}'");
            return BinaryPrimitives.ReadInt64BigEndian(Take(sizeof(long)));
        }

        /// <summary>The message doesn't contain the key, which may identify a player.</summary>
        public static ArgumentException RepeatedKey(string entity) => new($"Duplicate key while reading entity '{entity}'");

        /// <summary>Adds an item, and replaces the exception of the map, which contains the key. Looking first would cost a second search.</summary>
        public static void AddOnce<TKey, T>(SortedDictionary<TKey, T> items, TKey key, T item, string entity)
            where TKey : notnull
        {
            try
            {
                items.Add(key, item);
            }
            catch (ArgumentException exception) when (exception is not ArgumentNullException)
            {
                throw RepeatedKey(entity);
            }
        }

        internal static InvalidDataException UnexpectedExtendedType(byte type, string entity) =>
            new($"Got unexpected extended type code {type} for '{entity}'");

        [DoesNotReturn]
        private void ThrowNoCode() => throw new InvalidDataException($"Unexpected code 0xff at {_stream.Position}");

        /// <summary>The message contains the kind of the code, which for the short encodings is not the byte itself.</summary>
        private InvalidDataException UnexpectedCode(byte code)
        {
            var kind = code switch
            {
                <= MaxFixPositive => 1,
                < FixArray => FixMap,
                < FixStr => FixArray,
                < Nil => FixStr,
                Unused => 0,
                >= FixNegative => 2,
                _ => code,
            };
            return new InvalidDataException($"Unexpected code 0x{kind:x} at {_stream.Position}");
        }

        private InvalidDataException EndOfStream()
        {
            _stream.Position = Math.Max(_stream.Position, _stream.Length);
            return new InvalidDataException($"Unexpected end of stream at position {_stream.Position}");
        }

        public readonly struct Nesting(Reader reader) : IDisposable
        {
            public void Dispose() => reader._depth--;
        }
    }
}
