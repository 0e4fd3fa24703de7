namespace Game.Server.Fight;

/// <summary>The krobles that a participant has earned in the match.</summary>
[ServerSyncedEntity(EntityTypeCode.PlayerScores)]
public sealed partial class PlayerScores : Entity
{
    [Sync] public partial BattleProfile? Profile { get; set; }

    /// <summary>
    /// Krobles that the player has brought to collectors, plus rewards in some modes. At the end of the match, many modes turn this into the player's
    /// result, for example by adding the krobles that the player carries.
    /// </summary>
    [Sync] public partial int TransferredKrobles { get; set; }

    /// <summary>The highest score that the player's team has had. Always 0 in modes without a leader.</summary>
    public int MaxKrobles { get; set; }
}
