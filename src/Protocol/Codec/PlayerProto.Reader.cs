using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Text;

namespace Game.Common.Protocol;

public static partial class PlayerProto
{
    /// <summary>
    /// Reads what <see cref="Writer"/> writes. A number may come in any form that its type can hold, signed ones also in the
    /// unsigned forms. Whatever does not fit fails at the first wrong byte. One reader serves one thread at a time.
    /// </summary>
    public sealed partial class Reader : IProtoReader
    {
        /// <summary>Sound messages nest a few levels deep; a hostile one must not use up the stack.</summary>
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

        /// <summary>How many elements a list may have.</summary>
        public int MaxItems { get; set; } = int.MaxValue;

        /// <summary>How many pairs a map may have: keys can be chosen so that each new one meets all others.</summary>
        public int MaxPairs { get; set; } = int.MaxValue;

        /// <summary>Whether the next value is nil, which then counts as read.</summary>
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

        /// <summary>The bytes may also come under the header of a long text.</summary>
        /// <param name="used">An array that nobody needs any more: it is taken if it is as long.</param>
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

        /// <summary>The count of an array's elements or of a map's pairs.</summary>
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

        /// <summary>The type of an extension block and the length of its body, which follows.</summary>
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

        /// <summary>Begins a record that may be absent; false when it is.</summary>
        public bool ReadRecordHeader(int count, string entity)
        {
            if (TestIsNull())
                return false;
            ReadValueHeader(count, entity);
            return true;
        }

        /// <summary>Begins a record that is always there.</summary>
        public void ReadValueHeader(int count, string entity)
        {
            var found = ReadCollectionHeader(out _, out var isMap);
            if (found != count)
                throw new InvalidDataException($"Expected {count} items, got {found} while reading entity '{entity}'");
            if (isMap)
                throw new InvalidOperationException("Map serialization type is not supported");
        }

        /// <summary>
        /// Begins a collection: the count of its elements, or -1 when it is absent. No more elements are announced than the
        /// bytes left can hold, so the caller may make room for them.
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

        /// <summary>As <see cref="ReadArrayHeader"/>, for the pairs of a map.</summary>
        public int ReadMapHeader(int pairSize, string entity)
        {
            if (TestIsNull())
                return -1;
            var count = ReadCollectionHeader(out _, out var isMap);
            if (!isMap)
                throw new InvalidDataException($"Expected Map collection while reading entity '{entity}'");
            return CheckCount(count, pairSize, MaxPairs);
        }

        /// <summary>Surrounds the reading of a record that can contain itself.</summary>
        public Nesting Nest()
        {
            if (_depth == MaxDepth)
                throw new InvalidDataException($"More than {MaxDepth} nested records at {_stream.Position}");
            _depth++;
            return new Nesting(this);
        }

        /// <summary>Moves past the rest of a block that this program does not know.</summary>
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
            // Lengths of four bytes can come out negative.
            if ((uint)count > (uint)Math.Max(0, _stream.Remaining))
                throw EndOfStream();
            return _stream.Take(count);
        }

        private int CheckCount(int count, int size, int most)
        {
            if (count > most)
                throw new InvalidDataException($"{count} items where at most {most} may come");
            return _stream.CanPromise((long)count * size) ? count : throw EndOfStream();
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

        /// <summary>The text leaves out the key, which may be a player's.</summary>
        public static ArgumentException RepeatedKey(string entity) => new($"A key comes twice while reading entity '{entity}'");

        /// <summary>Sorted maps name the key in their own error, and looking first would cost a second search.</summary>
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

        /// <summary>The text names the kind of the code, which for the short forms is not the byte itself.</summary>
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
