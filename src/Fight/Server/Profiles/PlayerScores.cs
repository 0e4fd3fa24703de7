namespace Game.Server.Fight;

/// <summary>What a participant has earned in the match.</summary>
[ServerSyncedEntity(EntityTypeCode.PlayerScores)]
public sealed partial class PlayerScores : Entity
{
    [Sync] public partial BattleProfile? Profile { get; set; }

    /// <summary>Brought into collectors, and paid for kills in some modes.</summary>
    [Sync] public partial int TransferredKrobles { get; set; }

    /// <summary>The highest score that the participant's team has had.</summary>
    public int MaxKrobles { get; set; }
}
