namespace Generators.Wire;

/// <summary>The names of the attributes that describe records, and of the types that generated codecs use.</summary>
internal static class WireNames
{
    public const string Space = "Game.Common.Protocol";
    public const string Record = Space + ".ProtoRecordAttribute";
    public const string Family = Space + ".ProtoFamilyAttribute";
    public const string Subtype = Space + ".ProtoSubtypeAttribute";
    public const string NotSent = Space + ".NotSentAttribute";
    public const string Members = Space + ".ProtoFamilyMembersAttribute";
    public const string Shapes = Space + ".ProtoShapesAttribute";
    public const string CustomContract = Space + ".IProtoCustomContract`1";
    public const string Cloneable = "Core.Collections.IDeepCloneable`1";

    public const string Reader = "global::" + Space + ".PlayerProto.Reader";
    public const string Writer = "global::" + Space + ".PlayerProto.Writer";
    public const string Copy = "global::" + Space + ".DeepCopy";

    /// <summary>The class with the codecs of all collections in a project's records.</summary>
    public const string Collections = "global::" + Space + ".Generated.ProtoCollections";
}
