/*
 * Generates the class ProtoCollections, with a Write and a Read method for each collection model
 * gathered by Codecs. The Write methods are overloads told apart by the collection type, while the
 * Read methods differ only in what they return and so need the model's name in theirs. Null is
 * written as nil and read back from a negative count. The method names and parameters must match
 * the calls that Codecs.GetCollectionCodec puts into its snippets.
 */
using Generators.Common;

namespace Generators.Wire;

/// <summary>Writes the codecs of all collection types in the records of a project.</summary>
internal static class CollectionSource
{
    public static string Write(IEnumerable<CollectionModel> collections)
    {
        var writer = new SourceWriter();
        writer.Line($"namespace {WireNames.Space}.Generated;").Line();
        using (writer.Open("internal static class ProtoCollections"))
        {
            foreach (var collection in collections)
            {
                Write(writer, collection);
                Read(writer, collection);
            }
        }
        return writer.ToString();
    }

    private static void Write(SourceWriter writer, CollectionModel collection)
    {
        using (writer.Open($"public static void Write({WireNames.Writer} writer, {collection.Type}? items)"))
        {
            using (writer.Open("if (items is null)"))
                writer.Line("writer.WriteNull();").Line("return;");
            var count = collection.Kind == CollectionKind.Array ? "items.Length" : "items.Count";
            writer.Line($"writer.{(collection.Key is null ? "WriteArrayHeader" : "WriteMapHeader")}({count});");
            // A span avoids the list's enumerator and its check for changes, so the list must not
            // grow or shrink during the loop.
            var items = collection.Kind == CollectionKind.List ? "global::System.Runtime.InteropServices.CollectionsMarshal.AsSpan(items)" : "items";
            using (writer.Open($"foreach (var {(collection.Key is null ? "item" : "(key, item)")} in {items})"))
            {
                if (collection.Key is { } key)
                    writer.Line($"{key.WriteOf("key")};");
                writer.Line($"{collection.Item.WriteOf("item")};");
            }
        }
        writer.Line();
    }

    private static void Read(SourceWriter writer, CollectionModel collection)
    {
        // Only lists can be read into an existing object. This parameter is the counterpart of
        // ReadAgain in the list codec.
        var used = collection.Kind == CollectionKind.List ? $", {collection.Type}? used = null" : "";
        using (writer.Open($"public static {collection.Type}? Read{collection.Name}({WireNames.Reader} reader{used})"))
        {
            // The header call receives the least number of bytes per entry. With an int key of 1
            // and a Vector2 item of 11, that is 12. The parenthesis stays open here and is closed
            // with the entity name below.
            var header = collection.Key is { } key
                ? $"ReadMapHeader({key.Size + collection.Item.Size}"
                : $"ReadArrayHeader({collection.Item.Size}";
            writer.Line($"var count = reader.{header}, \"{collection.Entity}\");").Line("if (count < 0)").Line("    return null;");
            writer.Line($"var items = {New(collection)};");
            // A reused list still holds the items of the previous read.
            if (collection.Kind == CollectionKind.List)
                writer.Line("items.Clear();");
            using (writer.Open("for (var i = 0; i < count; i++)"))
            {
                // Repeated keys are refused: a Dictionary throws RepeatedKey itself, and a
                // SortedDictionary leaves it to AddOnce. Sets share the last case with lists, and
                // their Add ignores an item that is already there. The key is read before the item
                // because C# evaluates arguments from left to right, which matches the order in
                // Write.
                writer.Line(collection switch
                {
                    { Kind: CollectionKind.Array } => $"items[i] = {collection.Item.Read};",
                    { Kind: CollectionKind.SortedDictionary } =>
                        $"{WireNames.Reader}.AddOnce(items, {collection.Key!.Read}, {collection.Item.Read}, \"{collection.Entity}\");",
                    { Kind: CollectionKind.Dictionary } =>
                        $"if (!items.TryAdd({collection.Key!.Read}, {collection.Item.Read})) throw {WireNames.Reader}.RepeatedKey(\"{collection.Entity}\");",
                    _ => $"items.Add({collection.Item.Read});",
                });
            }
            writer.Line("return items;");
        }
        writer.Line();
    }

    /// <summary>
    /// The count serves as capacity where a constructor takes one, which the sorted collections
    /// don't have. An empty array needs no allocation, since the shared instance is returned.
    /// </summary>
    private static string New(CollectionModel collection) => collection.Kind switch
    {
        CollectionKind.Array => $"count == 0 ? global::System.Array.Empty<{collection.ItemType}>() : {NewArray(collection.ItemType)}",
        CollectionKind.List => $"used ?? new {collection.Type}(count)",
        CollectionKind.SortedSet or CollectionKind.SortedDictionary => $"new {collection.Type}()",
        _ => $"new {collection.Type}(count)",
    };

    /// <summary>Returns the code that creates an array. In an array of arrays, the outer length comes first.</summary>
    private static string NewArray(string item)
    {
        // Finds where the trailing "[]" pairs begin. For the item "int[][]" the length goes from 7
        // to 5 to 3, which gives "new int[count][][]". Simply appending "[count]" would put the
        // length in the last brackets, which C# doesn't allow.
        var inner = item.Length;
        while (item.Substring(0, inner).EndsWith("[]", StringComparison.Ordinal))
            inner -= 2;
        return $"new {item.Substring(0, inner)}[count]{item.Substring(inner)}";
    }
}
