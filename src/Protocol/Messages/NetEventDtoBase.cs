using Game.Common.Protocol;

namespace Game.Common.Fight.Generated;

/// <summary>The base of the records with a replicated event of a match, which are declared in <c>Fight/Replication</c>.</summary>
[ProtoFamily(70, typeof(NetEventTypeCode))]
public abstract partial class NetEventDtoBase
{
    /// <summary>The entity that the event is about.</summary>
    public int SenderNodeId;
}
