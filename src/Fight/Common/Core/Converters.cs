using Game.Common.Fight.Generated;

namespace Game.Common.Fight;

/// <summary>Converts the events of a match into records, and records into events of another match core.</summary>
public interface INetEventDtoConverter
{
    /// <param name="used">A pool of records. Callers pass one if they know when the records are free again.</param>
    NetEventDtoBase ToDto(NetEvent netEvent, UsedEventRecords? used = null);

    /// <param name="core">The match core that will apply the event.</param>
    /// <param name="netPlayer">The participant whose entities the references in the record point to. Clients can't send references.</param>
    NetEvent FromDto(NetEventDtoBase eventDto, ZariDoro core, NetPlayer netPlayer);
}

/// <summary>Converts the state of entities into records and back.</summary>
public interface IEntityDtoConverter
{
    IReadOnlyDictionary<EntityTypeCode, Type> ServerEntityTypesByCode { get; }

    EntityDtoBase ToDto(IEntity entity);

    /// <summary>Creates or updates the entity of a record, without its references; these follow in <see cref="ResolveReferences"/>.</summary>
    IEntity FromDto(EntityDtoBase entityDto, ZariDoro core, NetPlayer netPlayer, out bool created);

    /// <summary>Sets the references of an entity. Call it when all entities of the snapshot exist.</summary>
    void ResolveReferences(EntityDtoBase entityDto, IEntity entity, ZariDoro core, NetPlayer netPlayer);
}
