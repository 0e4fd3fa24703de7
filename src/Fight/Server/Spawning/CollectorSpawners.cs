/*
 * Creates the collectors and related objects of a match from its settings, through
 * InteractiveObjectFacade. The hot spot and pushed spawners do all their work in Run.
 * PulledCollectorSpawner also takes collectors back through AddToSpawn and creates them again when
 * one shared timer ends. DefaultCollectorSpawner loads its zones in OnStart, fills some of them in
 * Run, and then works through a queue in ScatteredUpdate; destroyed collectors free their zones
 * and put new items into that queue.
 */
using Game.Common.Definitions.Models.InteractiveObjects;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.InteractiveObjects;

namespace Game.Server.Fight.MatchLogic;

/// <summary>Creates the collectors of a mode.</summary>
public interface ICollectorSpawner : IEntity
{
    /// <summary>
    /// A call after Pause only resumes DefaultCollectorSpawner, while the other spawners create the
    /// objects from their settings once more.
    /// </summary>
    void Run();

    void Pause();
}

public abstract partial class CollectorSpawnerBase : Entity, ICollectorSpawner
{
    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    protected InteractiveObjectSettings Settings => MatchStaticParameters.GetInteractiveObjectSettings();

    public abstract void Run();

    public virtual void Pause()
    {
    }
}

public sealed class HotSpotCollectorSpawner : CollectorSpawnerBase
{
    public override void Run()
    {
        foreach (var info in Settings.HotSpotCollectors ?? [])
            InteractiveObjectFacade.Create(new HotSpotCollectorDescriptor(info.Position, info.Id, info.Capacity));
    }
}

public sealed class PushedCollectorSpawner : CollectorSpawnerBase
{
    public override void Run()
    {
        foreach (var info in Settings.PushedCollectors ?? [])
            InteractiveObjectFacade.Create(new PushedCollectorDescriptor(info.Id));
        foreach (var info in Settings.PushedCollectorCheckpoints ?? [])
            InteractiveObjectFacade.Create(new PushedCollectorCheckpointDescriptor(info.Id));
    }
}

/// <summary>Spawns collectors again after they have reached a goal: all together, some time after the last of them.</summary>
public sealed partial class PulledCollectorSpawner : CollectorSpawnerBase, IListener
{
    /// <summary>
    /// Ids added by AddToSpawn and not created yet. They outlast a pause.
    /// </summary>
    private readonly List<int> _pendingIds = [];
    private bool _isStarted;

    [Tracked] public partial Timer RespawnTimer { get; set; }

    public override void Run()
    {
        _isStarted = true;
        foreach (var info in Settings.PulledCollectors ?? [])
            Create(info);
        foreach (var info in Settings.PulledCollectorGoalZones ?? [])
            InteractiveObjectFacade.Create(new PulledCollectorGoalZoneDescriptor(info.Id));
        // If the timer ended during a pause, the rule below left the ids pending, so they are
        // created here. If it is still running, the rule will create them.
        if (!RespawnTimer.IsInProgress)
            CreatePending();
    }

    /// <summary>
    /// The timer keeps running; only the creation is held back.
    /// </summary>
    public override void Pause() => _isStarted = false;

    /// <summary>
    /// All pending collectors share the timer, and each call starts it anew. With delays of 5000
    /// ms, one added at 0 s and another at 3 s both appear at 8 s.
    /// </summary>
    public void AddToSpawn(PulledCollectorInfo info)
    {
        ArgumentNullException.ThrowIfNull(info);
        _pendingIds.Add(info.Id);
        // At least 1 ms: a timer that ends as soon as it starts wouldn't change its state, and the rule below wouldn't run.
        RespawnTimer.Start(TimeSpan.FromMilliseconds(Math.Max(info.RespawnDelayMs, 1)));
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(spawner => spawner.RespawnTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished && _isStarted)
                CreatePending();
        });
    }

    private void CreatePending()
    {
        // Relies on each pending id being present in the settings, where the start position is
        // looked up again.
        foreach (var id in _pendingIds)
            Create(Settings.PulledCollectors!.Find(info => info.Id == id)!);
        _pendingIds.Clear();
    }

    private void Create(PulledCollectorInfo info) =>
        InteractiveObjectFacade.Create(new PulledCollectorDescriptor(info.Id, info.StartPosition));
}

/// <summary>
/// Creates collectors in zones of their own or in free ones. Some exist from the start, others appear after a time or when enough have been filled.
/// Full ones are replaced later.
/// </summary>
public sealed partial class DefaultCollectorSpawner : CollectorSpawnerBase, IScattered, IListener, IManagedLifetime
{
    private readonly List<SpawnZone> _collectorSpawnZones = [];
    /// <summary>
    /// Collectors waiting for their delay and then for a zone.
    /// </summary>
    private readonly List<SpawnQueueItem> _collectorSpawnQueue = [];
    /// <summary>
    /// How many collectors were created per id, including those at the start. It limits respawns
    /// and selects the next dedicated zone.
    /// </summary>
    private readonly Dictionary<int, int> _spawnCountByIds = [];
    /// <summary>
    /// Collectors destroyed while the spawner was running; each of them counts as a filled one.
    /// </summary>
    private int _collectorFillCount;
    private bool _isStarted;
    /// <summary>
    /// Keeps a Run after Pause from creating the start collectors a second time.
    /// </summary>
    private bool _isInitialized;

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    public Rnd Rnd { get; set; } = null!;

    private static new ILogger Log => field ??= LogManager.GetLogger<DefaultCollectorSpawner>();

    private List<CollectorInfo> Collectors => Settings.Collectors ?? [];

    public void OnStart() => _collectorSpawnZones.AddRange((Settings.CollectorSpawnZones ?? []).Select(static info => new SpawnZone(info)));

    public void OnFinish()
    {
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Collector>().When(LifetimeEventType.OnDestroyed).Do(OnCollectorDestroyed);
    }

    public override void Run()
    {
        _isStarted = true;
        if (_isInitialized)
            return;
        _isInitialized = true;
        CreateStartCollectors();
        foreach (var info in Collectors)
        {
            if (info.SpawnAfterSeconds > 0)
                AddCollectorToSpawn(info, info.SpawnAfterSeconds * 1000);
        }
    }

    public override void Pause() => _isStarted = false;

    /// <summary>
    /// The timer is named after the id alone, for example "spawnCollector_7", so queued items with
    /// the same id share it.
    /// </summary>
    public void AddCollectorToSpawn(CollectorInfo collectorInfo, int spawnDelayMs)
    {
        ArgumentNullException.ThrowIfNull(collectorInfo);
        var item = new SpawnQueueItem(collectorInfo, $"spawnCollector_{collectorInfo.Id}", spawnDelayMs);
        _collectorSpawnQueue.Add(item);
        NamedTimers.Start(item.SpawnTimerName);
    }

    public void ScatteredUpdate()
    {
        // The index moves on only if the item stays, because RemoveAt shifts the next item into
        // its place. An item that is due but finds no zone stays in the queue.
        for (var i = 0; i < _collectorSpawnQueue.Count;)
        {
            var item = _collectorSpawnQueue[i];
            if (NamedTimers.Delay(item.SpawnTimerName, item.SpawnDelayMs) && TrySpawnCollector(item.CollectorInfo))
                _collectorSpawnQueue.RemoveAt(i);
            else
                i++;
        }
    }

    private void CreateStartCollectors()
    {
        // Collectors with a fill count or a time to wait for are left to OnCollectorDestroyed and
        // Run.
        var atStart = Collectors.FindAll(static info => info is { SpawnAfterFillCount: <= 0, SpawnAfterSeconds: < 1 });
        var anywhere = atStart.FindAll(info => !DedicatedZones(info).Any());
        // Weights serve as capacities here: 1 for a free zone, 0 for others. With 3 free zones and
        // 5 collectors, 3 are placed and the other 2 are only logged.
        var (zoneIndexes, placedCount) = Rnd.ArrangeToBuckets(FreeZoneWeights(), anywhere.Count);
        if (placedCount < anywhere.Count)
            Log.Warn($"Cannot spawn all collectors. Spawn zones capacity: {placedCount}. Collectors: {anywhere.Count}");
        for (var i = 0; i < placedCount; i++)
            Create(anywhere[i], _collectorSpawnZones[zoneIndexes[i]]);
        // Takes index 0 of the dedicated zones; as the spawn count is then 1, the next collector
        // of this id goes to index 1.
        foreach (var info in atStart.Except(anywhere))
            Create(info, DedicatedZones(info).First());
    }

    private bool TrySpawnCollector(CollectorInfo info)
    {
        // If the collector has zones of its own, they are used in turn.
        SpawnZone[] dedicated = [.. DedicatedZones(info)];
        // With 3 dedicated zones and 4 collectors created so far, 4 % 3 selects index 1. If that
        // zone is occupied, the collector goes to a shared zone instead.
        if (dedicated.Length > 0 && dedicated[_spawnCountByIds.GetValueOrDefault(info.Id) % dedicated.Length] is { CurrentCollector: null } dedicatedZone)
        {
            Create(info, dedicatedZone);
            return true;
        }
        var weights = FreeZoneWeights();
        // Without any weight of 1 there is nothing to draw from, so the item has to wait.
        if (!weights.Contains(1))
        {
            Log.Debug($"Trying to spawn collector {info.Id}. No available zones.");
            return false;
        }
        Create(info, _collectorSpawnZones[Rnd.GetWeighted(weights)]);
        return true;
    }

    /// <summary>
    /// Expects a free zone, since it overwrites the zone's current collector.
    /// </summary>
    private void Create(CollectorInfo info, SpawnZone zone)
    {
        var position = Rnd.InsideRect(zone.Info.SpawnArea);
        Log.Debug($"Creating collector {info.Id} at {position}");
        zone.CurrentCollector = (Collector)InteractiveObjectFacade.Create(new CollectorDescriptor(position, info.Id))!;
        _spawnCountByIds[info.Id] = _spawnCountByIds.GetValueOrDefault(info.Id) + 1;
    }

    private void OnCollectorDestroyed(Collector collector)
    {
        // During a pause, destroyed collectors queue no replacements and don't count as filled.
        if (!_isStarted)
            return;
        // Freed before anything is queued, so that the replacement can use this zone too.
        if (_collectorSpawnZones.Find(zone => zone.CurrentCollector == collector) is { } zone)
            zone.CurrentCollector = null;
        var info = collector.CollectorInfo;
        // A SpawnCount below 1 means no limit. With 3, the third collector is the last, as 3 < 3
        // is false.
        if (info.SpawnCount < 1 || _spawnCountByIds.GetValueOrDefault(info.Id) < info.SpawnCount)
            AddCollectorToSpawn(info, info.SpawnDelayMs);
        _collectorFillCount++;
        foreach (var next in Collectors)
        {
            // The count grows by one each time, so testing for equality queues each such collector
            // just once. Those with 0 never match, because the count is at least 1 here.
            if (next.SpawnAfterFillCount == _collectorFillCount)
                AddCollectorToSpawn(next, next.SpawnDelayMs);
        }
    }

    private IEnumerable<SpawnZone> DedicatedZones(CollectorInfo info) => _collectorSpawnZones.Where(zone => zone.Info.CollectorId == info.Id);

    /// <summary>
    /// A negative CollectorId marks a zone that is open to collectors without zones of their own.
    /// </summary>
    private int[] FreeZoneWeights() =>
        [.. _collectorSpawnZones.Select(static zone => zone is { CurrentCollector: null, Info.CollectorId: < 0 } ? 1 : 0)];

    private sealed class SpawnZone(CollectorSpawnZoneInfo info)
    {
        public CollectorSpawnZoneInfo Info { get; } = info;

        public Collector? CurrentCollector { get; set; }
    }

    private sealed record SpawnQueueItem(CollectorInfo CollectorInfo, string SpawnTimerName, int SpawnDelayMs);
}
