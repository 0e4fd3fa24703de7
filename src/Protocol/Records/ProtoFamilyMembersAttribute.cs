using System.ComponentModel;

namespace Game.Common.Protocol;

/// <summary>Generated. Names a class that an assembly adds to a family, so that other assemblies can load it.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ProtoFamilyMembersAttribute(Type member) : Attribute
{
    public Type Member { get; } = member;
}
