namespace Game.Common.Protocol;

/// <summary>
/// Marks the abstract partial base of a polymorphic family. A value that is declared as this base is sent in an extension block with the
/// family's code. <paramref name="classType"/> is the enumeration of subtype codes, which must be based on <c>byte</c> or <c>int</c>. The
/// abstract property <c>ClassType</c> is generated.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ProtoFamilyAttribute(byte code, Type classType) : Attribute
{
    public byte Code { get; } = code;

    public Type ClassType { get; } = classType;
}

/// <summary>
/// Marks a concrete partial class of a family and gives its subtype code, a value of the family's enumeration. Its record,
/// its <c>ClassType</c> and its entry in the family are generated; a code used twice in one project fails the build.
/// </summary>
/// <example><code>
/// [ProtoFamily(51, typeof(GameModeConfigType))]
/// public abstract partial class GameModeConfigBase { public int[] KillAssistKrobleRewards = []; }
///
/// [ProtoSubtype(GameModeConfigType.CoopHotSpot)]
/// public partial class CoopHotSpotConfig : GameModeConfigBase { public int TargetScore; }
/// </code></example>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ProtoSubtypeAttribute(object code) : Attribute
{
    public object Code { get; } = code;
}
