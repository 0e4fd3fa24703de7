using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatsTracker;

namespace Game.Client.Fight
{
    /// <summary>Reports deaths of players and the rewards for kills.</summary>
    [ClientSyncedEntity(EntityTypeCode.ActivityTracker)]
    public sealed partial class ActivityTracker : Entity, ISingleton
    {
        [Sync] public partial Signal<ActivityRewardParameters> ScoreChanged { get; private set; }

        [Sync] public partial Signal<PlayerDeadParameters> PlayerDead { get; private set; }
    }
}

namespace Game.Client.Fight.StatsTracker
{
    /// <summary>Reports changes of health, which are shown as floating numbers.</summary>
    [ClientSyncedEntity(EntityTypeCode.GameEntityStatsTracker)]
    public sealed partial class GameEntityStatsTracker : Entity, ISingleton
    {
        [Sync] public partial Signal<List<GameEntityStat>> StatsSignal { get; private set; }
    }
}
