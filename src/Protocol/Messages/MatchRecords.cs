namespace Game.Common.Protocol;

/// <summary>The state of one entity of a match. The records themselves are declared beside the entities.</summary>
[ProtoFamily(60, typeof(EntityTypeCode))]
public abstract partial class EntityDtoBase
{
    public int NodeId;
}

/// <summary>One event of a match. The records themselves are declared beside the replication.</summary>
[ProtoFamily(70, typeof(NetEventTypeCode))]
public abstract partial class NetEventDtoBase
{
    /// <summary>The entity that the event is about.</summary>
    public int SenderNodeId;
}
