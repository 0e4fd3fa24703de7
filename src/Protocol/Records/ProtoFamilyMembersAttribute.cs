using System.ComponentModel;

namespace Game.Common.Protocol;

/// <summary>Generated. Names one family member of an assembly, by which other assemblies can load that assembly.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ProtoFamilyMembersAttribute(Type member) : Attribute
{
    public Type Member { get; } = member;
}
