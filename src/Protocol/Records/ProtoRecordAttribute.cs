namespace Game.Common.Protocol;

/// <summary>
/// Marks a partial class or struct that travels as a wire record. Its public fields and auto-properties are the record's
/// members in declaration order, those of base classes first; reader, writer and size check are generated, and a deep copy
/// where the class names <c>IDeepCloneable</c> of itself and does not write <c>DeepClone</c>. Members that may be absent are nullable;
/// a copy fails where another one is absent.
/// </summary>
/// <example><code>
/// [ProtoRecord]
/// public partial class ProfileChampEntry
/// {
///     public short League;
///     public short LeagueMax;
///     public List&lt;int&gt;? Places;
///     [NotSent] public bool IsNew;
/// }
/// </code></example>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class ProtoRecordAttribute : Attribute;

/// <summary>Leaves a public member of a wire record out of the record.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotSentAttribute : Attribute
{
    /// <summary>
    /// A member of a family. The reader puts its subtype code here, which also names classes that this program does not know.
    /// </summary>
    public string? SubtypeOf { get; init; }
}
