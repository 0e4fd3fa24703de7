namespace Game.Common.Fight.Protocol.Attributes;

/// <summary>The class that produces the state of a type code, on the authoritative side.</summary>
public sealed class ServerSyncedEntityAttribute(EntityTypeCode code) : BaseServerEntityAttribute
{
    public EntityTypeCode Code { get; } = code;
}

/// <summary>The class that takes the state of a type code in, on the client.</summary>
public sealed class ClientSyncedEntityAttribute(EntityTypeCode code) : BaseClientEntityAttribute
{
    public EntityTypeCode Code { get; } = code;
}
