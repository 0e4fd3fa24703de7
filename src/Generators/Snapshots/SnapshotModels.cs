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

    /// <summary>The record of a sub-entity, in place.</summary>
    Nested,
}

/// <summary>One replicated member of an entity, as it stands in the record of its state.</summary>
internal sealed record FieldModel(string Member, FieldKind Kind, string Type, MemberModel Codec)
{
    public string Name => Kind == FieldKind.Reference ? Member + "Id" : Member;
}

/// <summary>The class that gives the state of a type code, on the authoritative side.</summary>
internal sealed record SourceModel(
    string Code,
    string CodeNumber,
    string Class,
    EquatableArray<FieldModel> Fields,
    DiagnosticInfo MissingTwin,
    DiagnosticInfo SameCode,
    EquatableArray<DiagnosticInfo> Problems);

/// <summary>The class that takes the state in, with the types of the entities it refers to.</summary>
internal sealed record TargetModel(string Code, string Class, EquatableArray<ReferenceModel> References, DiagnosticInfo SameCode);

/// <param name="IsFilled">A replicated list, which takes items in but is never replaced.</param>
internal sealed record ReferenceModel(string Member, string Type, bool IsFilled);
