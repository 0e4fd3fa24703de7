/*
 * Builds the C# text of the snapshot records. Write emits the part of a record class with the
 * fields and the methods From, Apply and ResolveReferences, while ToRecord describes the same
 * class to RecordSource, which writes the codec. Both go through the source's fields in the same
 * order and must agree on the class name. WriteTable lists the completed pairs in one array. In
 * the generated code, From reads a server entity, and Apply and ResolveReferences then fill its
 * client counterpart.
 */
using Generators.Common;
using Generators.Wire;

namespace Generators.Snapshots;

/// <summary>Writes the record of a type code with its conversions, and the table of all type codes.</summary>
internal static class SnapshotSource
{
    private const string Base = "global::Game.Common.Protocol.EntityDtoBase";
    private const string CodeType = "global::Game.Common.Protocol.EntityTypeCode";
    private const string Contract = "global::Game.Common.Fight.IEntitySnapshot";
    private const string Entity = "global::Game.Common.Entities.IEntity";
    private const string NodeIds = "global::Game.Common.Fight.NodeIds";
    private const string References = "global::Game.Common.Fight.EntityReferences";

    /// <summary>Returns the model from which the record's codec is generated.</summary>
    public static RecordModel ToRecord(SourceModel source)
    {
        var name = source.Code + "Dto";
        // The node id isn't among the source's fields, so its codec is added by hand, ahead of
        // theirs. Write declares no field for it either: it has to come from the base class.
        var members = new[] { new MemberModel("writer.Write(value.NodeId);", "value.NodeId = reader.Read4ByteSignedInteger();") };
        return new RecordModel(
            new PartialType(EntityDeclaration.Records, new[] { $"partial class {name}" }.ToEquatableArray(), name),
            $"global::{EntityDeclaration.Records}.{name}",
            $"{EntityDeclaration.Records}.{name}",
            false,
            false,
            members.Concat(source.Fields.Select(static field => field.Codec)).ToEquatableArray(),
            new SubtypeModel(Base, CodeType, "int", source.CodeNumber, true, source.MissingTwin),
            default,
            default,
            default);
    }

    public static string Write(SourceModel source, TargetModel target)
    {
        // Holds all synced members of the client class by name, not just references, so the
        // field's kind still has to be checked below.
        var references = target.References.ToDictionary(static reference => reference.Member);
        var writer = new SourceWriter();
        writer.Line($"namespace {EntityDeclaration.Records};").Line();
        using (writer.Open($"public sealed partial class {source.Code}Dto : {Base}, {Contract}"))
        {
            foreach (var field in source.Fields)
                writer.Line($"public {field.Type} {field.Name};");
            writer.Line();
            using (writer.Open($"public static {source.Code}Dto From({source.Class} entity) => new()"))
            {
                writer.Line("NodeId = entity.Node.Id,");
                foreach (var field in source.Fields)
                    writer.Line($"{field.Name} = {Read(field)},");
            }
            // The block above is an object initializer in an expression body, so it needs a
            // semicolon after its closing brace.
            writer.Line(";").Line();
            using (writer.Open($"public void Apply({Entity} target)"))
            {
                writer.Line($"var entity = ({target.Class})target;");
                foreach (var field in source.Fields)
                {
                    // The assignment uses the server's member name, so the client class needs a
                    // member of that name. A nested record is applied to the sub-entity that the
                    // client already has, instead of replacing it, and is skipped if it is null.
                    // Both reference kinds are left to ResolveReferences, which gets the lookup
                    // that they need.
                    if (field.Kind == FieldKind.Value)
                        writer.Line($"entity.{field.Member} = {field.Name};");
                    else if (field.Kind == FieldKind.Nested)
                        writer.Line($"{field.Name}?.Apply(entity.{field.Member});");
                }
            }
            writer.Line();
            using (writer.Open($"public void ResolveReferences({Entity} target, {References} references)"))
            {
                writer.Line($"var entity = ({target.Class})target;");
                // A reference without a synced member of the same name in the client class is
                // skipped.
                foreach (var field in source.Fields.Where(field => references.ContainsKey(field.Member)))
                {
                    var reference = references[field.Member];
                    // For a member Target, this writes a call of references.Get with TargetId,
                    // typed with the client's class. An MList is passed to AddTo and stays the
                    // same object, while any other list is assigned anew.
                    if (field.Kind == FieldKind.Reference)
                        writer.Line($"entity.{field.Member} = references.Get<{reference.Type}>({field.Name});");
                    else if (field.Kind == FieldKind.ReferenceList && reference.IsFilled)
                        writer.Line($"references.AddTo(entity.{field.Member}, {field.Name});");
                    else if (field.Kind == FieldKind.ReferenceList)
                        writer.Line($"entity.{field.Member} = references.GetList<{reference.Type}>({field.Name});");
                }
            }
        }
        return writer.ToString();
    }

    /// <summary>
    /// Nothing is sorted here: the ascending order that the generated summary promises comes from
    /// the caller, which orders the pairs by their numeric code.
    /// </summary>
    public static string WriteTable(IEnumerable<(SourceModel Source, TargetModel Target)> pairs)
    {
        var writer = new SourceWriter();
        writer.Line($"namespace {EntityDeclaration.Records};").Line();
        using (writer.Open("internal static class EntityTypes"))
        {
            writer.Line("/// <summary>By ascending code.</summary>");
            using (writer.Open("public static readonly global::Game.Common.Fight.EntityType[] All ="))
            {
                foreach (var (source, target) in pairs)
                {
                    // Each row holds the code, both classes, a conversion to the record and a
                    // factory for each side. The factories call constructors without arguments, so
                    // both classes need one that the generated code can access.
                    writer.Line(
                        $"new({CodeType}.{source.Code}, typeof({source.Class}), typeof({target.Class}),"
                        + $" static entity => {source.Code}Dto.From(({source.Class})entity),"
                        + $" static _ => new {source.Class}(), static _ => new {target.Class}()),");
                }
            }
            writer.Line(";");
        }
        return writer.ToString();
    }

    /// <summary>
    /// Gives the right side of an assignment in From. The type of a nested field ends in "?", which
    /// has to go before a static method can be called on it: "GraveDto?" becomes
    /// "GraveDto.From(...)".
    /// </summary>
    private static string Read(FieldModel field) => field.Kind switch
    {
        FieldKind.Reference => $"{NodeIds}.Of(entity.{field.Member})",
        FieldKind.ReferenceList => $"{NodeIds}.ListOf(entity.{field.Member})",
        FieldKind.Nested => $"{field.Type.TrimEnd('?')}.From(entity.{field.Member})",
        _ => $"entity.{field.Member}",
    };
}
