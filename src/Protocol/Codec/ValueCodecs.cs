/*
 * Adapts primitives, enumerations, small geometry types and records to one pair of static methods,
 * so that generic code can read or write a value knowing only its codec type. The codecs hold no
 * state and no instance is needed: position and limits belong to the reader or writer that is
 * passed in. Simple codecs forward to one method of it, wrappers such as EnumCodec convert around
 * an inner codec, and the geometry codecs lay out their fields as an array. Read and Write of a
 * codec must stay symmetrical in order and count.
 */
using System.Runtime.CompilerServices;
using Game.Common.Base;

namespace Game.Common.Protocol;

/// <summary>How one kind of value travels. Codecs are combined by type, so the runtime makes straight code of each combination.</summary>
public interface IProtoCodec<T>
{
    /// <summary>
    /// Must consume exactly what Write produces. The reader moves along a stream, so one value too
    /// many or too few shifts all that is read after it.
    /// </summary>
    static abstract T Read(PlayerProto.Reader reader);

    static abstract void Write(PlayerProto.Writer writer, T value);
}

public readonly struct BooleanCodec : IProtoCodec<bool>
{
    public static bool Read(PlayerProto.Reader reader) => reader.ReadBoolean();

    public static void Write(PlayerProto.Writer writer, bool value) => writer.Write(value);
}

public readonly struct Int8Codec : IProtoCodec<sbyte>
{
    /// <summary>
    /// The width is fixed by the method called here, while Write picks its overload from the static
    /// type of the value. Changing the type argument of a codec therefore changes both directions.
    /// </summary>
    public static sbyte Read(PlayerProto.Reader reader) => reader.Read1ByteSignedInteger();

    public static void Write(PlayerProto.Writer writer, sbyte value) => writer.Write(value);
}

public readonly struct UInt8Codec : IProtoCodec<byte>
{
    public static byte Read(PlayerProto.Reader reader) => reader.Read1ByteUnsignedInteger();

    public static void Write(PlayerProto.Writer writer, byte value) => writer.Write(value);
}

public readonly struct Int16Codec : IProtoCodec<short>
{
    public static short Read(PlayerProto.Reader reader) => reader.Read2ByteSignedInteger();

    public static void Write(PlayerProto.Writer writer, short value) => writer.Write(value);
}

public readonly struct Int32Codec : IProtoCodec<int>
{
    public static int Read(PlayerProto.Reader reader) => reader.Read4ByteSignedInteger();

    public static void Write(PlayerProto.Writer writer, int value) => writer.Write(value);
}

public readonly struct UInt32Codec : IProtoCodec<uint>
{
    public static uint Read(PlayerProto.Reader reader) => reader.Read4ByteUnsignedInteger();

    public static void Write(PlayerProto.Writer writer, uint value) => writer.Write(value);
}

public readonly struct Int64Codec : IProtoCodec<long>
{
    public static long Read(PlayerProto.Reader reader) => reader.Read8ByteSignedInteger();

    public static void Write(PlayerProto.Writer writer, long value) => writer.Write(value);
}

public readonly struct UInt64Codec : IProtoCodec<ulong>
{
    public static ulong Read(PlayerProto.Reader reader) => reader.Read8ByteUnsignedInteger();

    public static void Write(PlayerProto.Writer writer, ulong value) => writer.Write(value);
}

public readonly struct SingleCodec : IProtoCodec<float>
{
    public static float Read(PlayerProto.Reader reader) => reader.ReadFloat32();

    public static void Write(PlayerProto.Writer writer, float value) => writer.Write(value);
}

public readonly struct DoubleCodec : IProtoCodec<double>
{
    public static double Read(PlayerProto.Reader reader) => reader.ReadFloat64();

    public static void Write(PlayerProto.Writer writer, double value) => writer.Write(value);
}

public readonly struct StringCodec : IProtoCodec<string?>
{
    /// <summary>
    /// Null is a legal value here: it goes to the reader and writer like any other, with no check
    /// in the codec.
    /// </summary>
    public static string? Read(PlayerProto.Reader reader) => reader.ReadString();

    public static void Write(PlayerProto.Writer writer, string? value) => writer.Write(value);
}

public readonly struct BinCodec : IProtoCodec<byte[]?>
{
    public static byte[]? Read(PlayerProto.Reader reader) => reader.ReadBin();

    public static void Write(PlayerProto.Writer writer, byte[]? value) => writer.Write(value);
}

public readonly struct DateTimeCodec : IProtoCodec<DateTime>
{
    public static DateTime Read(PlayerProto.Reader reader) => reader.ReadDateTime();

    public static void Write(PlayerProto.Writer writer, DateTime value) => writer.Write(value);
}

public readonly struct TimeSpanCodec : IProtoCodec<TimeSpan>
{
    public static TimeSpan Read(PlayerProto.Reader reader) => reader.ReadTimeSpan();

    public static void Write(PlayerProto.Writer writer, TimeSpan value) => writer.Write(value);
}

/// <summary>An enumeration travels as its underlying integer, whatever its value.</summary>
public readonly struct EnumCodec<TEnum, TValue, TCodec> : IProtoCodec<TEnum>
    where TEnum : struct, Enum
    where TValue : struct
    where TCodec : struct, IProtoCodec<TValue>
{
    /// <summary>
    /// Reinterprets the bits without a check that the number is a defined member, so unknown values
    /// survive and callers must expect them. BitCast throws NotSupportedException if the sizes
    /// differ: GameModeCode is a short, so it needs short and Int16Codec, not Int32Codec.
    /// </summary>
    public static TEnum Read(PlayerProto.Reader reader) => Unsafe.BitCast<TValue, TEnum>(TCodec.Read(reader));

    public static void Write(PlayerProto.Writer writer, TEnum value) => TCodec.Write(writer, Unsafe.BitCast<TEnum, TValue>(value));
}

/// <summary>
/// Lets a type travel as a simpler value that it converts to and from itself. TCodec decides the
/// encoding, and Deserialize must accept whatever Serialize returns.
/// </summary>
public readonly struct ContractCodec<T, TValue, TCodec> : IProtoCodec<T>
    where T : IProtoCustomContract<T, TValue>
    where TCodec : struct, IProtoCodec<TValue>
{
    /// <summary>
    /// The inner value is read completely before T sees it, so an exception from Deserialize leaves
    /// the reader behind the value.
    /// </summary>
    public static T Read(PlayerProto.Reader reader) => T.Deserialize(TCodec.Read(reader));

    public static void Write(PlayerProto.Writer writer, T value) => TCodec.Write(writer, value.Serialize());
}

public readonly struct Vector2Codec : IProtoCodec<Vector2>
{
    /// <summary>
    /// A struct can't be null, so this uses BeginValue, which has no result to test, where the
    /// codecs of classes use BeginRecord.
    /// </summary>
    public static Vector2 Read(PlayerProto.Reader reader)
    {
        reader.BeginValue<Vector2>(2);
        // C# evaluates arguments from left to right, so x is read before y, as Write sends them.
        var value = new Vector2(reader.ReadFloat32(), reader.ReadFloat32());
        reader.EndRecord();
        return value;
    }

    public static void Write(PlayerProto.Writer writer, Vector2 value)
    {
        // The count must equal the number of values written below, and the one that Read passes to
        // BeginValue.
        writer.WriteArrayHeader(2);
        writer.Write(value.x);
        writer.Write(value.y);
    }
}

public readonly struct RectCodec : IProtoCodec<Rect>
{
    public static Rect Read(PlayerProto.Reader reader)
    {
        reader.BeginValue<Rect>(4);
        // The order on the wire is x, y, width, height: the last two are a size, not the opposite
        // corner.
        var value = new Rect(reader.ReadFloat32(), reader.ReadFloat32(), reader.ReadFloat32(), reader.ReadFloat32());
        reader.EndRecord();
        return value;
    }

    public static void Write(PlayerProto.Writer writer, Rect value)
    {
        writer.WriteArrayHeader(4);
        writer.Write(value.x);
        writer.Write(value.y);
        writer.Write(value.width);
        writer.Write(value.height);
    }
}

public readonly struct PolygonCodec : IProtoCodec<Polygon?>
{
    /// <summary>
    /// Nests one array in another: the outer one has the single field of the record, the inner one
    /// the points. A null polygon and a polygon without points therefore stay distinct.
    /// </summary>
    public static Polygon? Read(PlayerProto.Reader reader)
    {
        // On false there is no record to finish, so the method returns without calling EndRecord.
        if (!reader.BeginRecord<Polygon>(1))
            return null;
        var points = ArrayCodec<Vector2, Vector2Codec>.Read(reader);
        reader.EndRecord();
        // A null list of points becomes an empty one, so a polygon read here is never built from
        // null.
        return new Polygon(points ?? []);
    }

    public static void Write(PlayerProto.Writer writer, Polygon? value)
    {
        if (value is null)
        {
            // Takes the place of the whole record, header included, so nothing may be written
            // after it for this value.
            writer.WriteNull();
            return;
        }

        writer.WriteArrayHeader(1);
        ArrayCodec<Vector2, Vector2Codec>.Write(writer, value.Points);
    }
}

public readonly struct IntegerIntervalCodec : IProtoCodec<IntegerInterval?>
{
    public static IntegerInterval? Read(PlayerProto.Reader reader)
    {
        if (!reader.BeginRecord<IntegerInterval>(2))
            return null;
        // Object initializers run in the order they are written, so swapping Min and Max here
        // would swap the values read. Nothing checks that Min is at most Max.
        var value = new IntegerInterval { Min = reader.Read4ByteSignedInteger(), Max = reader.Read4ByteSignedInteger() };
        reader.EndRecord();
        return value;
    }

    public static void Write(PlayerProto.Writer writer, IntegerInterval? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }

        writer.WriteArrayHeader(2);
        writer.Write(value.Min);
        writer.Write(value.Max);
    }
}

/// <summary>
/// The record type supplies its own static ReadProto and WriteProto. Null is passed on to
/// WriteProto, which has to encode it.
/// </summary>
public readonly struct RecordCodec<T> : IProtoCodec<T?>
    where T : class, IProtoRecord<T>
{
    public static T? Read(PlayerProto.Reader reader) => T.ReadProto(reader);

    public static void Write(PlayerProto.Writer writer, T? value) => T.WriteProto(writer, value);
}

/// <summary>
/// The counterpart of RecordCodec for structs: a separate type because T? means a nullable
/// reference there, while here the value is always present.
/// </summary>
public readonly struct ValueRecordCodec<T> : IProtoCodec<T>
    where T : struct, IProtoRecord<T>
{
    public static T Read(PlayerProto.Reader reader) => T.ReadProto(reader);

    public static void Write(PlayerProto.Writer writer, T value) => T.WriteProto(writer, value);
}

/// <summary>
/// For a class with subtypes: ProtoFamily handles the choice of the concrete type, so T can be the
/// abstract base, such as GameModeConfigBase.
/// </summary>
public readonly struct FamilyCodec<T> : IProtoCodec<T?>
    where T : class, IProtoFamily<T>
{
    public static T? Read(PlayerProto.Reader reader) => ProtoFamily<T>.Read(reader);

    public static void Write(PlayerProto.Writer writer, T? value) => ProtoFamily<T>.Write(writer, value);
}
