using Generators.Common;
using Generators.Wire;

namespace Generators.Snapshots;

internal enum FieldKind
{
    Value,

    /// <summary>The node id of another entity.</summary>
    Reference,

    /// <summary>The node ids of other entities.</summary>
    ReferenceList,

    /// <summary>The record of a sub-entity, nested in that of its owner.</summary>
    Nested,
}

/// <summary>A replicated member of an entity, as a field of the record with the entity's state.</summary>
internal sealed record FieldModel(string Member, FieldKind Kind, string Type, MemberModel Codec)
{
    public string Name => Kind == FieldKind.Reference ? Member + "Id" : Member;
}

/// <summary>The server class of a type code, from which the state is read.</summary>
internal sealed record SourceModel(
    string Code,
    string CodeNumber,
    string Class,
    EquatableArray<FieldModel> Fields,
    DiagnosticInfo MissingTwin,
    DiagnosticInfo SameCode,
    EquatableArray<DiagnosticInfo> Problems);

/// <summary>The client class of a type code, to which the state is applied, with the types of the entities that it references.</summary>
internal sealed record TargetModel(string Code, string Class, EquatableArray<ReferenceModel> References, DiagnosticInfo SameCode);

/// <param name="IsFilled">Whether it is a replicated list, which is filled, but never replaced.</param>
internal sealed record ReferenceModel(string Member, string Type, bool IsFilled);
