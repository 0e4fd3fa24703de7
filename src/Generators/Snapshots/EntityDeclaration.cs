/*
 * Turns the marked classes that SnapshotGenerator finds into models that hold text and diagnostics
 * instead of symbols. ReadSource serves the server marker and ReadTarget the client marker. Both
 * get the type code through CodeOf and return null without one, which the generator filters out.
 * On the server side, Read decides how each synced member travels and writes its codec text; a
 * member that it can't handle becomes a problem instead of a field.
 */
using Generators.Common;
using Generators.Sync;
using Generators.Wire;
using Microsoft.CodeAnalysis;

namespace Generators.Snapshots;

/// <summary>Reads the declaration of a replicated entity class.</summary>
internal static class EntityDeclaration
{
    public const string ServerMarker = "Game.Common.Fight.Protocol.Attributes.ServerSyncedEntityAttribute";
    public const string ClientMarker = "Game.Common.Fight.Protocol.Attributes.ClientSyncedEntityAttribute";
    public const string Records = "Game.Common.Fight.Generated";

    private const string NodeIds = "global::Game.Common.Fight.NodeIds";

    public static SourceModel? ReadSource(GeneratorAttributeSyntaxContext context, CancellationToken cancellation)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        if (CodeOf(context.Attributes[0]) is not var (code, number))
            return null;
        var problems = new List<DiagnosticInfo>();
        var fields = new List<FieldModel>();
        // Signals are dropped before the codec lookup, so they give neither a field nor a NoCodec
        // error.
        foreach (var property in type.SyncedMembers().Where(static property => !EntityNames.IsSignal(property.Type)))
        {
            if (Read(property) is { } field)
            {
                fields.Add(field);
            }
            else
            {
                problems.Add(DiagnosticInfo.At(
                    type.Locations[0], SnapshotDiagnostics.NoCodec, $"{type.Name}.{property.Name}", property.Type.ToDisplayString()));
            }
        }
        // Both diagnostics are prepared for each class, because the symbol with its location is
        // only at hand here. Whether they apply is known after pairing, when the generator reports
        // them.
        return new SourceModel(
            code, number, type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat), fields.ToEquatableArray(),
            DiagnosticInfo.At(type.Locations[0], SnapshotDiagnostics.NoTwin, type.Name, code),
            DiagnosticInfo.At(type.Locations[0], SnapshotDiagnostics.SameCode, type.Name, code),
            problems.ToEquatableArray());
    }

    public static TargetModel? ReadTarget(GeneratorAttributeSyntaxContext context, CancellationToken cancellation)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        return CodeOf(context.Attributes[0]) is var (code, _)
            ? new TargetModel(
                code,
                type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
                type.SyncedMembers()
                    .Select(static property => new ReferenceModel(property.Name, EntityTypeIn(property.Type), property.Type.Name == "MList"))
                    .ToEquatableArray(),
                DiagnosticInfo.At(type.Locations[0], SnapshotDiagnostics.SameCode, type.Name, code))
            : null;
    }

    /// <summary>
    /// Finds the enum member whose constant equals the attribute's first argument: if Grave is 7,
    /// the result is ("Grave", "7"). If several members share the value, the first one declared
    /// wins. Without arguments the default constant has no type, so the result is null.
    /// </summary>
    private static (string Name, string Number)? CodeOf(AttributeData marker) =>
        marker.ConstructorArguments.FirstOrDefault() is { Type: INamedTypeSymbol codeType, Value: { } value }
        && codeType.GetMembers().OfType<IFieldSymbol>().FirstOrDefault(member => Equals(member.ConstantValue, value)) is { } member
            ? (member.Name, value.ToString())
            : null;

    /// <summary>
    /// The order of the cases matters: a sub-entity that is also an entity must be caught as nested
    /// before the entity test, or only its node id would be sent.
    /// </summary>
    private static FieldModel? Read(IPropertySymbol property)
    {
        var type = property.Type;
        if (IsList(type) && EntityNames.IsEntity(((INamedTypeSymbol)type).TypeArguments[0]))
        {
            return Field(
                FieldKind.ReferenceList,
                "global::System.Collections.Generic.List<int>?",
                $"{NodeIds}.Write(writer, $)",
                $"{NodeIds}.Read(reader)");
        }
        // The marker's code is needed as well as the interface, since it gives the name of the
        // nested record.
        if (type.FindAttribute(ServerMarker) is { } nested && CodeOf(nested) is var (code, _)
            && type.AllInterfaces.Any(static contract => contract.Name == "ISubEntity"))
        {
            var record = $"global::{Records}.{code}Dto";
            return Field(FieldKind.Nested, record + "?", $"{record}.WriteProto(writer, $)", $"{record}.ReadProto(reader)");
        }
        if (EntityNames.IsEntity(type))
            return Field(FieldKind.Reference, "int", "writer.Write($)", "reader.Read4ByteSignedInteger()");
        return new Codecs().Of(type) is { } codec
            ? Field(FieldKind.Value, type.ToDisplayString(SymbolNames.Qualified), codec.Write, codec.Read)
            : null;

        FieldModel Field(FieldKind kind, string fieldType, string write, string read)
        {
            // For a reference named Target, "$" becomes "value.TargetId", which gives
            // "writer.Write(value.TargetId);" and "value.TargetId =
            // reader.Read4ByteSignedInteger();". The suffix must match FieldModel.Name, under
            // which the field is declared.
            var value = "value." + property.Name + (kind == FieldKind.Reference ? "Id" : "");
            return new FieldModel(property.Name, kind, fieldType, new MemberModel(write.Replace("$", value) + ";", $"{value} = {read};"));
        }
    }

    /// <summary>
    /// The single type argument is part of the test, so callers can cast and take TypeArguments[0]
    /// after it.
    /// </summary>
    private static bool IsList(ITypeSymbol type) => type is INamedTypeSymbol { Name: "List" or "MList", TypeArguments.Length: 1 };

    /// <summary>Returns the type of the property, or that of its items if it is a list.</summary>
    private static string EntityTypeIn(ITypeSymbol type) =>
        (IsList(type) ? ((INamedTypeSymbol)type).TypeArguments[0] : type).ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
}
