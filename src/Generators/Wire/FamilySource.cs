/*
 * Generates both sides of polymorphic records. Write adds to an abstract base class a static
 * Family registry, the static methods that delegate to it, and the abstract members that
 * RecordSource overrides in each subtype. WriteMembers creates a module initializer that registers
 * a project's subtypes with their codes, so that Family can find a reader by code. Registration
 * has to run before a family is read, which is why it happens when a module is loaded and not on
 * first use of a subtype.
 */
using Generators.Common;

namespace Generators.Wire;

/// <summary>Writes the base class of a family, and the start-up code that adds the classes of a project to their families.</summary>
internal static class FamilySource
{
    public static string Write(FamilyModel family)
    {
        var writer = new SourceWriter();
        family.Type.Write(
            writer,
            body => Body(body, family),
            interfaces: $"global::{WireNames.Space}.IProtoRecord<{family.Name}>, global::{WireNames.Space}.IProtoPolyMessage<{family.CodeType}>");
        return writer.ToString();
    }

    public static string WriteMembers(IReadOnlyList<RecordModel> subtypes, IEnumerable<string> referenced)
    {
        var writer = new SourceWriter();
        // One public type is enough, because typeof leads from it to its module. It must be public
        // to be named from other projects. Without a public subtype no attribute is written.
        if (subtypes.FirstOrDefault(static record => record.Subtype!.IsPublic) is { } publicSubtype)
            writer.Line($"[assembly: global::{WireNames.Members}(typeof({publicSubtype.Name}))]").Line();
        using (writer.Open("file static class ProtoFamilyMembers"))
        {
            writer.Line("[global::System.Runtime.CompilerServices.ModuleInitializer]");
            using (writer.Open("internal static void Add()"))
            {
                // Runs the module initializers of the referenced projects first, as the runtime
                // may otherwise delay them until something in those modules is used. The runtime
                // runs each of them only once, so repeated calls do no harm.
                foreach (var member in referenced)
                    writer.Line($"global::System.Runtime.CompilerServices.RuntimeHelpers.RunModuleConstructor(typeof({member}).Module.ModuleHandle);");
                foreach (var record in subtypes)
                {
                    // The parentheses around the code are needed for negative numbers: C# parses
                    // (Kind)-1 as a subtraction, but (Kind)(-1) as a cast.
                    var (family, code) = (record.Subtype!.Family, $"({record.Subtype.CodeType})({record.Subtype.Code})");
                    writer.Line($"{family}.Family.Add({code}, typeof({record.Name}), static reader => {record.Name}.ReadProto(reader));");
                }
            }
        }
        return writer.ToString();
    }

    /// <summary>
    /// The abstract members must keep the signatures that RecordSource.Body overrides. ReadProto
    /// needs both overloads, since RecordDeclaration.Read turns "(reader)" into a call with an out
    /// argument when another member holds the subtype code.
    /// </summary>
    private static void Body(SourceWriter writer, FamilyModel family) => writer
        .Line($"public static readonly global::{WireNames.Space}.ProtoFamily<{family.Name}, {family.CodeType}> Family ="
            + $" new({family.Code}, \"{family.Entity}\");")
        .Line()
        .Line("/// <summary>The known classes in the order of their codes.</summary>")
        .Line("public static global::System.Collections.Generic.IReadOnlyList<global::System.Type> Children => Family.Children;")
        .Line()
        .Line($"public abstract {family.CodeType} ClassType {{ get; }}")
        .Line()
        .Line($"public static void WriteProto({WireNames.Writer} writer, {family.Name}? value) => Family.Write(writer, value);")
        .Line()
        .Line($"public static {family.Name}? ReadProto({WireNames.Reader} reader) => Family.Read(reader, out _);")
        .Line()
        .Line($"public static {family.Name}? ReadProto({WireNames.Reader} reader, out {family.CodeType} code) => Family.Read(reader, out code);")
        .Line()
        .Line("/// <summary>Writes the subtype code and the record without a block around them.</summary>")
        .Line($"public abstract void WriteInner({WireNames.Writer} writer);")
        .Line()
        .Line("/// <summary>Reads a record of this subtype, without its code, into this object; false for nil.</summary>")
        .Line($"public abstract bool ReadInner({WireNames.Reader} reader);");
}
