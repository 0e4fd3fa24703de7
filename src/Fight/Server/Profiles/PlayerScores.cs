namespace Game.Server.Fight;

/// <summary>The krobles that a participant has earned in the match.</summary>
[ServerSyncedEntity(EntityTypeCode.PlayerScores)]
public sealed partial class PlayerScores : Entity
{
    [Sync] public partial BattleProfile? Profile { get; set; }

    /// <summary>Krobles that the player has brought to collectors, plus rewards in some modes.</summary>
    [Sync] public partial int TransferredKrobles { get; set; }

    /// <summary>The highest score that the player's team has had.</summary>
    public int MaxKrobles { get; set; }
}
