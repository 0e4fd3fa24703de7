/*
 * Collects changes of health in a list and sends the list as one signal. Use opens the shared Tick
 * object, Track adds entries to the current list, and disposing the Tick calls Send. The lists
 * form a ring, and the entries of a list return to the free stack when its turn comes again.
 */
using Game.Common.Fight.StatsTracker;

namespace Game.Server.Fight.StatsTracker;

/// <summary>Reports changes of health to the clients, once per tick.</summary>
[ServerSyncedEntity(EntityTypeCode.GameEntityStatsTracker)]
public sealed partial class GameEntityStatsTracker : Entity, ISingleton, IGameEntityStatsTracker
{
    // One list per tick. It is reused when its event is so old that it can't be sent to clients any more.
    private readonly List<GameEntityStat>[] _ticks = new List<GameEntityStat>[Dispatcher.MAXFramesSaved + 2];
    private readonly Stack<GameEntityStat> _free = new();
    private readonly Tick _tick;
    private int _currentIndex;

    public GameEntityStatsTracker()
    {
        _tick = new Tick(this);
        for (var i = 0; i < _ticks.Length; i++)
            _ticks[i] = [];
    }

    [Sync] public partial Signal<List<GameEntityStat>> StatsSignal { get; private set; }

    /// <summary>
    /// Returns the same object on every call. After it has been disposed, another Dispose sends
    /// nothing until Use is called again.
    /// </summary>
    public IDisposable Use()
    {
        _tick.IsOpen = true;
        return _tick;
    }

    public void Track(GameEntityStatType statType, IEntity owner, IEntity? reason, int delta)
    {
        var stat = _free.TryPop(out var free) ? free : new GameEntityStat();
        stat.Type = statType;
        stat.OwnerEntityId = owner.Node.Id;
        stat.Delta = delta;
        // The id 0 stands for a change without a reason.
        stat.ReasonEntityId = reason?.Node.Id ?? 0;
        _ticks[_currentIndex].Add(stat);
    }

    private void Send()
    {
        StatsSignal.Call(_ticks[_currentIndex]);
        // The list just sent must stay unchanged, so the index moves on first. Only the oldest
        // list is emptied, and its entries go to the stack before Clear drops them.
        _currentIndex = (_currentIndex + 1) % _ticks.Length;
        foreach (var stat in _ticks[_currentIndex])
            _free.Push(stat);
        _ticks[_currentIndex].Clear();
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
