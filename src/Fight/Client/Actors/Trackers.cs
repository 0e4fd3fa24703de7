using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatsTracker;

namespace Game.Client.Fight
{
    /// <summary>Tells of kills and of what they bring.</summary>
    [ClientSyncedEntity(EntityTypeCode.ActivityTracker)]
    public sealed partial class ActivityTracker : Entity, ISingleton
    {
        [Sync] public partial Signal<ActivityRewardParameters> ScoreChanged { get; private set; }

        [Sync] public partial Signal<PlayerDeadParameters> PlayerDead { get; private set; }
    }
}

namespace Game.Client.Fight.StatsTracker
{
    /// <summary>Tells of the numbers that float up over entities.</summary>
    [ClientSyncedEntity(EntityTypeCode.GameEntityStatsTracker)]
    public sealed partial class GameEntityStatsTracker : Entity, ISingleton
    {
        [Sync] public partial Signal<List<GameEntityStat>> StatsSignal { get; private set; }
    }
}
