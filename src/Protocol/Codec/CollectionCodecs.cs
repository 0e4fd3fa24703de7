/*
 * Turns arrays, lists, sets and dictionaries into a nil or a counted header followed by their
 * elements, and back. The element codecs are type parameters called statically, so codecs can be
 * nested without creating any instance. Each Read consumes exactly what its Write produces, so a
 * change of order on one side needs the same change on the other.
 */
namespace Game.Common.Protocol;

public readonly struct ArrayCodec<T, TCodec> : IProtoCodec<T[]?>
    where TCodec : struct, IProtoCodec<T>
{
    /// <summary>
    /// A null array and an empty one stay distinct: nil gives null, a count of 0 gives an empty
    /// array.
    /// </summary>
    public static T[]? Read(PlayerProto.Reader reader)
    {
        // TestIsNull consumes a nil but steps back from any other code, so the header is still
        // unread below.
        if (reader.TestIsNull())
            return null;
        var count = reader.ReadArrayHeader<T[]>();
        if (count == 0)
            return [];
        var items = new T[count];
        for (var i = 0; i < items.Length; i++)
            items[i] = TCodec.Read(reader);
        return items;
    }

    public static void Write(PlayerProto.Writer writer, T[]? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }

        writer.WriteArrayHeader(value.Length);
        foreach (var item in value)
            TCodec.Write(writer, item);
    }
}

public readonly struct ListCodec<T, TCodec> : IProtoCodec<List<T>?>
    where TCodec : struct, IProtoCodec<T>
{
    public static List<T>? Read(PlayerProto.Reader reader)
    {
        if (reader.TestIsNull())
            return null;
        var count = reader.ReadArrayHeader<List<T>>();
        // The capacity is the count from the header, so the list doesn't grow while it is filled.
        var items = new List<T>(count);
        for (var i = 0; i < count; i++)
            items.Add(TCodec.Read(reader));
        return items;
    }

    public static void Write(PlayerProto.Writer writer, List<T>? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }

        writer.WriteArrayHeader(value.Count);
        foreach (var item in value)
            TCodec.Write(writer, item);
    }
}

/// <summary>Hash sets and sorted sets, in their own order; of equal items one stays.</summary>
public readonly struct SetCodec<TSet, T, TCodec> : IProtoCodec<TSet?>
    where TSet : class, ISet<T>, new()
    where TCodec : struct, IProtoCodec<T>
{
    /// <summary>
    /// The header counts the items sent, not those kept: with a header of 3 and the items 5, 5, 7,
    /// three items are read and the set ends up with two. The set comes from its parameterless
    /// constructor, so a special comparer of the written set isn't restored.
    /// </summary>
    public static TSet? Read(PlayerProto.Reader reader)
    {
        if (reader.TestIsNull())
            return null;
        var items = new TSet();
        for (var left = reader.ReadArrayHeader<TSet>(); left > 0; left--)
            items.Add(TCodec.Read(reader));
        return items;
    }

    public static void Write(PlayerProto.Writer writer, TSet? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }

        writer.WriteArrayHeader(value.Count);
        foreach (var item in value)
            TCodec.Write(writer, item);
    }
}

/// <summary>Dictionaries and sorted dictionaries, in their own order; a key that comes twice is an error.</summary>
public readonly struct MapCodec<TMap, TKey, TValue, TKeyCodec, TValueCodec> : IProtoCodec<TMap?>
    where TMap : class, IDictionary<TKey, TValue>, new()
    where TKeyCodec : struct, IProtoCodec<TKey>
    where TValueCodec : struct, IProtoCodec<TValue>
{
    public static TMap? Read(PlayerProto.Reader reader)
    {
        if (reader.TestIsNull())
            return null;
        var entries = new TMap();
        for (var left = reader.ReadMapHeader<TMap>(); left > 0; left--)
        {
            // The key has to be read before its value, as they alternate in the stream. A repeated
            // key throws in Add, after its value has been read.
            var key = TKeyCodec.Read(reader);
            entries.Add(key, TValueCodec.Read(reader));
        }

        return entries;
    }

    public static void Write(PlayerProto.Writer writer, TMap? value)
    {
        if (value is null)
        {
            writer.WriteNull();
            return;
        }

        writer.WriteMapHeader(value.Count);
        foreach (var (key, item) in value)
        {
            TKeyCodec.Write(writer, key);
            TValueCodec.Write(writer, item);
        }
    }
}
