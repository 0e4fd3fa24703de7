namespace Game.Common.Protocol;

/// <summary>The base of the records with the state of a match entity, which are generated from the entity classes.</summary>
[ProtoFamily(60, typeof(EntityTypeCode))]
public abstract partial class EntityDtoBase
{
    public int NodeId;
}
