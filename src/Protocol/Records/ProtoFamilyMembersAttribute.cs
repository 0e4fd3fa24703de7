using System.ComponentModel;

namespace Game.Common.Protocol;

/// <summary>Generated: names one of the classes that an assembly adds to families, so that others can load them with it.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class ProtoFamilyMembersAttribute(Type member) : Attribute
{
    public Type Member { get; } = member;
}
