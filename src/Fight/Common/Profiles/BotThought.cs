namespace Game.Common.Fight;

/// <summary>What a bot decided last. It is there only while a developer is in the match.</summary>
[ServerSyncedEntity(EntityTypeCode.BotThought)]
[ClientSyncedEntity(EntityTypeCode.BotThought)]
public sealed partial class BotThought : Entity
{
    /// <summary>The net id of the player it plays.</summary>
    [Sync] public partial int PlayerNetId { get; set; }

    [Sync] public partial string? Decision { get; set; }
}
