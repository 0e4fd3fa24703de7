using Game.Common.Fight.StatsTracker;

namespace Game.Server.Fight.StatsTracker;

/// <summary>Tells the clients once per tick whose health has changed by how much.</summary>
[ServerSyncedEntity(EntityTypeCode.GameEntityStatsTracker)]
public sealed partial class GameEntityStatsTracker : Entity, ISingleton, IGameEntityStatsTracker
{
    private static readonly List<GameEntityStat> Nothing = [];

    private readonly Tick _tick;
    private List<GameEntityStat> _stats = [];

    public GameEntityStatsTracker() => _tick = new Tick(this);

    [Sync] public partial Signal<List<GameEntityStat>> StatsSignal { get; private set; }

    public IDisposable Use()
    {
        _tick.IsOpen = true;
        return _tick;
    }

    public void Track(GameEntityStatType statType, IEntity owner, IEntity? reason, int delta) => _stats.Add(new GameEntityStat
    {
        Type = statType,
        OwnerEntityId = owner.Node.Id,
        Delta = delta,
        ReasonEntityId = reason?.Node.Id ?? 0,
    });

    // The list belongs to its event from here on: clients may be sent it some ticks later.
    private void Send()
    {
        var stats = _stats.Count == 0 ? Nothing : _stats;
        if (stats != Nothing)
            _stats = [];
        StatsSignal.Call(stats);
    }

    private sealed class Tick(GameEntityStatsTracker tracker) : IDisposable
    {
        public bool IsOpen { get; set; }

        public void Dispose()
        {
            if (IsOpen)
                tracker.Send();
            IsOpen = false;
        }
    }
}
