namespace Game.Common.Protocol;

/// <summary>
/// Marks a partial class or struct that is sent as a record. The record consists of the public fields and auto-properties in the order of their
/// declaration, those of base classes first. Reader, writer and size check are generated, and also a deep copy if the class implements
/// <c>IDeepCloneable</c> of itself without its own <c>DeepClone</c>. Members that can be null must be nullable; otherwise copying throws.
/// </summary>
/// <example><code>
/// [ProtoRecord]
/// public sealed partial class TeamDto
/// {
///     public string? Token;
///     public long LeaderId;
///     public List&lt;TeamMemberDto?&gt;? Members = [];
///     [NotSent] public int LocationId;
/// }
/// </code></example>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class ProtoRecordAttribute : Attribute;

/// <summary>Excludes a public member from the record.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class NotSentAttribute : Attribute
{
    /// <summary>The name of a member that belongs to a family. The reader stores its subtype code here, even if the class is unknown.</summary>
    public string? SubtypeOf { get; init; }
}
