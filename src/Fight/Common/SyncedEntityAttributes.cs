namespace Game.Common.Fight.Protocol.Attributes;

/// <summary>Marks the server's entity class for a type code.</summary>
public sealed class ServerSyncedEntityAttribute(EntityTypeCode code) : BaseServerEntityAttribute
{
    public EntityTypeCode Code { get; } = code;
}

/// <summary>Marks the client's entity class for a type code.</summary>
public sealed class ClientSyncedEntityAttribute(EntityTypeCode code) : BaseClientEntityAttribute
{
    public EntityTypeCode Code { get; } = code;
}
