using System.ComponentModel;

namespace Game.Common.Protocol;

/// <summary>Generated. Contains a hash of how all records of an assembly are encoded.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ProtoShapesAttribute(string hash) : Attribute
{
    public string Hash { get; } = hash;
}
