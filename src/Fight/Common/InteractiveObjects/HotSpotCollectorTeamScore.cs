namespace Game.Common.Fight.Actors.InteractiveObjects;

/// <summary>The score of one team at one hot-spot collector.</summary>
[ServerSyncedEntity(EntityTypeCode.HotSpotCollectorTeamScore)]
[ClientSyncedEntity(EntityTypeCode.HotSpotCollectorTeamScore)]
public sealed partial class HotSpotCollectorTeamScore : Entity
{
    /// <summary>The collector's node id.</summary>
    [Sync] public partial int CollectorId { get; set; }

    [Sync] public partial byte TeamId { get; set; }

    [Sync] public partial int CurrentScore { get; set; }

    [Sync] public partial int MaxScore { get; set; }

    public bool IsDone => CurrentScore >= MaxScore;
}
