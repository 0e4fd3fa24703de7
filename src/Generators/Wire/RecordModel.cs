using Generators.Common;

namespace Generators.Wire;

/// <summary>One class or struct for which codecs are generated.</summary>
internal sealed record RecordModel(
    PartialType Type,
    string Name,
    string Entity,
    bool IsStruct,
    bool IsRecursive,
    EquatableArray<MemberModel> Members,
    SubtypeModel? Subtype,
    EquatableArray<string> Copies,
    EquatableArray<CollectionModel> Collections,
    EquatableArray<DiagnosticInfo> Diagnostics);

/// <summary>The statements that write and read one member.</summary>
internal sealed record MemberModel(string Write, string Read);

/// <summary>The family of a class, and its code in it.</summary>
internal sealed record SubtypeModel(string Family, string CodeType, string NumberType, string Code, bool IsPublic, DiagnosticInfo SameCode);

/// <summary>The abstract base class of a family.</summary>
internal sealed record FamilyModel(PartialType Type, string Name, string Entity, string Code, string CodeType, DiagnosticInfo? Problem);
