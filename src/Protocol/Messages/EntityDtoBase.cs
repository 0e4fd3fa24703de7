namespace Game.Common.Protocol;

/// <summary>The state of one entity of a match. The records themselves are declared beside the entities.</summary>
[ProtoFamily(60, typeof(EntityTypeCode))]
public abstract partial class EntityDtoBase
{
    public int NodeId;
}
