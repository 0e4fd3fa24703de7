using Game.Common.Fight.Generated;

namespace Game.Common.Fight;

/// <summary>Turns the events of a match core into their records, and records into events of another core.</summary>
public interface INetEventDtoConverter
{
    /// <param name="netEvent">What has happened.</param>
    /// <param name="used">Records that may be used again, for callers who know when they are done with them.</param>
    NetEventDtoBase ToDto(NetEvent netEvent, UsedEventRecords? used = null);

    /// <param name="eventDto">The record.</param>
    /// <param name="core">The core that will apply the event.</param>
    /// <param name="netPlayer">Who sent it: node ids in the record are ids of its entities.</param>
    NetEvent FromDto(NetEventDtoBase eventDto, ZariDoro core, NetPlayer netPlayer);
}

/// <summary>Turns the state of an entity into its record, and back on the other side.</summary>
public interface IEntityDtoConverter
{
    IReadOnlyDictionary<EntityTypeCode, Type> ServerEntityTypesByCode { get; }

    EntityDtoBase ToDto(IEntity entity);

    /// <summary>Updates the entity of the record or makes it; references are left for <see cref="ResolveReferences"/>.</summary>
    IEntity FromDto(EntityDtoBase entityDto, ZariDoro core, NetPlayer netPlayer, out bool created);

    /// <summary>The second pass over a state, when every record has its entity.</summary>
    void ResolveReferences(EntityDtoBase entityDto, IEntity entity, ZariDoro core, NetPlayer netPlayer);
}
