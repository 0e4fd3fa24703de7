/*
 * Generates the static WriteProto and ReadProto of a record from the snippets in its model, the
 * overrides that a family calls if the record is a subtype, and DeepClone if there are copies to
 * assign. Members are written and read in the order of the model, without names, so that order is
 * the wire format. WriteShapes condenses the format of all records into one hash, which changes
 * when a member's name, type or position does.
 */
using System.Security.Cryptography;
using System.Text;
using Generators.Common;

namespace Generators.Wire;

/// <summary>Writes the codecs of a record, which is sent as nil or as an array of exactly its members.</summary>
internal static class RecordSource
{
    public static string Write(RecordModel record)
    {
        var writer = new SourceWriter();
        record.Type.Write(writer, body => Body(body, record), interfaces: $"global::{WireNames.Space}.IProtoRecord<{record.Name}>");
        return writer.ToString();
    }

    /// <summary>Writes an attribute with a hash of a project's records: their names, codes, members and encoding.</summary>
    public static string WriteShapes(IEnumerable<RecordModel> records)
    {
        // Sorted by ordinal comparison, so that the hash depends neither on the order of the
        // records nor on the culture. The read statement stands for the member, as it contains
        // both its name and the way it is encoded.
        var shapes = records.OrderBy(static record => record.Name, StringComparer.Ordinal)
            .Select(static record => $"{record.Name} {record.Subtype?.Code} {string.Concat(record.Members.Select(static member => member.Read))}");
        using var hash = SHA256.Create();
        // The first 8 bytes of the hash become 16 hexadecimal digits, once the dashes of
        // BitConverter are removed.
        var code = BitConverter.ToString(hash.ComputeHash(Encoding.UTF8.GetBytes(string.Join("\n", shapes))), 0, 8).Replace("-", "");
        return $"[assembly: global::{WireNames.Shapes}(\"{code}\")]\n";
    }

    private static void Body(SourceWriter writer, RecordModel record)
    {
        // A struct can't be nil, so it gets neither the nullable signatures nor the null check,
        // and its reader uses a header call without a nil result.
        var absent = record.IsStruct ? "" : "?";
        using (writer.Open($"public static new void WriteProto({WireNames.Writer} writer, {record.Name}{absent} value)"))
        {
            if (!record.IsStruct)
            {
                using (writer.Open("if (value is null)"))
                    writer.Line("writer.WriteNull();").Line("return;");
            }
            writer.Line($"writer.WriteArrayHeader({record.Members.Count});");
            foreach (var member in record.Members)
                writer.Line(member.Write);
        }
        writer.Line();
        using (writer.Open($"public static new {record.Name}{absent} ReadProto({WireNames.Reader} reader)"))
        {
            // A subtype keeps its reading code in ReadInner, so that the family can also fill an
            // existing object. The new object is created before the header is read and is dropped
            // if that turns out to be nil.
            if (record.Subtype is not null)
            {
                writer.Line($"var value = new {record.Name}();").Line("return value.ReadInner(reader) ? value : null;");
            }
            else
            {
                if (record.IsStruct)
                    writer.Line($"reader.ReadValueHeader({record.Members.Count}, \"{record.Entity}\");");
                else
                    writer.Line($"if (!reader.ReadRecordHeader({record.Members.Count}, \"{record.Entity}\"))").Line("    return null;");
                ReadMembers(writer, record, $"new {record.Name}()", "value");
            }
        }

        if (record.Subtype is { } subtype)
        {
            writer.Line().Line($"public override {subtype.CodeType} ClassType => ({subtype.CodeType})({subtype.Code});").Line();
            // The code goes first and the record follows with its own header. ReadInner doesn't
            // read the code, so the caller must have consumed it.
            using (writer.Open($"public override void WriteInner({WireNames.Writer} writer)"))
                writer.Line($"writer.Write(({subtype.NumberType})({subtype.Code}));").Line("WriteProto(writer, this);");
            writer.Line();
            using (writer.Open($"public override bool ReadInner({WireNames.Reader} reader)"))
            {
                writer.Line($"if (!reader.ReadRecordHeader({record.Members.Count}, \"{record.Entity}\"))").Line("    return false;");
                // The snippets assign to "value.", so ReadInner declares a local of that name for
                // this object, and the same statements serve both readers.
                ReadMembers(writer, record, "this", "true");
            }
        }
        if (record.Copies.Count > 0)
            writer.Line().Line($"public {record.Name} DeepClone() => new() {{ {string.Join(", ", record.Copies)} }};");
    }

    private static void ReadMembers(SourceWriter writer, RecordModel record, string value, string result)
    {
        // Only a record that can contain itself is counted as a nesting level. The using
        // declaration holds the level until the generated method returns, including when a member
        // throws.
        if (record.IsRecursive)
            writer.Line("using var nesting = reader.Nest();");
        writer.Line($"var value = {value};");
        foreach (var member in record.Members)
            writer.Line(member.Read);
        writer.Line($"return {result};");
    }
}
