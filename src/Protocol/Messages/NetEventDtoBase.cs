using Game.Common.Protocol;

namespace Game.Common.Fight.Generated;

/// <summary>One event of a match. The records themselves are declared beside the replication.</summary>
[ProtoFamily(70, typeof(NetEventTypeCode))]
public abstract partial class NetEventDtoBase
{
    /// <summary>The entity that the event is about.</summary>
    public int SenderNodeId;
}
