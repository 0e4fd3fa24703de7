using System.ComponentModel;

namespace Game.Common.Protocol;

/// <summary>Generated: tells what the records of an assembly look like on the wire, as a hash.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ProtoShapesAttribute(string hash) : Attribute
{
    public string Hash { get; } = hash;
}
