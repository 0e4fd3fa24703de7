using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.MatchLogic.BattleEvents;
using Game.Server.Fight.SpawnSystem;

namespace Game.Server.Fight.MatchLogic.SpawnZones.EventZone;

public enum EnemyEventSpawnZoneState
{
    Idle = 0,
    Activating = 1,
    Activated = 2,
    Deactivating = 3,
}

/// <summary>A zone that spawns enemies when certain events occur. Events also enable and disable it.</summary>
[ServerSyncedEntity(EntityTypeCode.EnemyEventSpawnZone)]
public sealed partial class EnemyEventSpawnZone : Entity, IEnemySpawnZone, IManagedLifetime, ISteppable
{
    private const string EnableDelay = "EnableDelay";
    private const string DisableDelay = "DisableDelay";
    private const string SpawnCooldown = "SpawnCooldown";

    private readonly List<BattleEventHandler> _handlers = [];
    private readonly List<(SpawnResult Result, int Use, EnemySettingsInfo Enemy)> _spawned = [];
    private EnemyEventSpawnZoneConfig _config = null!;
    private (SpawnTrigger Trigger, bool IsDisable)? _queued;
    private EnemyEventSpawnZoneState _state;
    private int _currentTriggerDelay;

    [Sync] public partial int ConfigId { get; set; }

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public IBattleEventSystem EventSystem { get; set; } = null!;

    public Rnd Random { get; set; } = null!;

    public EnemyEventSpawnZoneConfig Config
    {
        get => _config;
        set
        {
            _config = value;
            ConfigId = value?.Id ?? -1;
        }
    }

    public Rect Area => Config.SpawnArea;

    /// <summary>Whether the zone can spawn an enemy now.</summary>
    public bool IsReadyToSpawn { get; private set; }

    public void OnStart()
    {
        foreach (var spawnEvent in Config.SpawnEvents ?? [])
            Listen(spawnEvent, OnSpawnEvent);
        foreach (var trigger in Config.EnableTriggers ?? [])
            Listen(trigger.BattleEvent, () => _queued ??= (trigger, false));
        foreach (var trigger in Config.DisableTriggers ?? [])
            Listen(trigger.BattleEvent, () => _queued = _queued is { IsDisable: true } ? _queued : (trigger, true));
    }

    public void OnFinish()
    {
        foreach (var handler in _handlers)
            handler.Dispose();
        _handlers.Clear();
    }

    public void Step()
    {
        if (NamedTickTimers.TryEnd(EnableDelay, _currentTriggerDelay))
            _state = EnemyEventSpawnZoneState.Activated;
        if (NamedTickTimers.TryEnd(DisableDelay, _currentTriggerDelay))
            DisableZone();
        if (NamedTickTimers.TryEnd(SpawnCooldown, Config.SpawnCooldown))
            IsReadyToSpawn = true;
    }

    /// <summary>Removes dead enemies from the list, and enables or disables the zone if an event has triggered this.</summary>
    public void Update()
    {
        _spawned.RemoveAll(static spawned => spawned.Result.Use != spawned.Use || spawned.Result.State is SpawnStates.None or SpawnStates.Dead);
        if (_queued is not { } queued)
            return;
        _queued = null;
        if (queued.IsDisable)
            Disable(queued.Trigger.Delay);
        else if (_state == EnemyEventSpawnZoneState.Idle)
            Enable(queued.Trigger.Delay);
    }

    public int GetSpawnedCount() => _spawned.Count;

    public int GetSpawnedCount(int enemyType, int enemySubType) =>
        _spawned.Count(spawned => spawned.Enemy.EnemySettingsGroupId == enemyType && spawned.Enemy.EnemySettingsSubGroupId == enemySubType);

    public void RegisterSpawnResult(SpawnResult result)
    {
        ArgumentNullException.ThrowIfNull(result);
        _spawned.Add((result, result.Use, result.Descriptor));
        IsReadyToSpawn = false;
    }

    /// <summary>Returns one of the zone's subtypes and a position, or null if the enemy type has none of them.</summary>
    public (int SubTypeId, Vector2 Point)? GetRandomEnemy(EnemyType type)
    {
        ArgumentNullException.ThrowIfNull(type);
        // A subtype that is listed twice is chosen twice as often.
        EnemySubType[] candidates = [.. Config.EnemySubTypesId.Select(id => type.SubTypes.Find(subType => subType.Id == id)).OfType<EnemySubType>()];
        if (candidates.Length == 0)
            return null;
        var subType = candidates[Random.GetWeighted([.. candidates.Select(static candidate => candidate.Weight)])];
        return (subType.Id, Random.InsideRect(Area));
    }

    private void Listen(BattleEventConfigBase? battleEvent, Action action)
    {
        if (battleEvent is not null)
            _handlers.Add(EventSystem.CreateHandler(battleEvent, this, action));
    }

    private void OnSpawnEvent()
    {
        if (IsReadyToSpawn
            || (Config.Capacity > 0 && GetSpawnedCount() >= Config.Capacity)
            || _state is EnemyEventSpawnZoneState.Idle or EnemyEventSpawnZoneState.Activating
            || NamedTickTimers.IsInProgress(SpawnCooldown))
        {
            return;
        }
        if (Config.SpawnCooldown > 0)
            NamedTickTimers.Start(SpawnCooldown);
        else
            IsReadyToSpawn = true;
    }

    private void Enable(int delay)
    {
        if (delay < 1)
            _state = EnemyEventSpawnZoneState.Activated;
        else
            Switch(EnemyEventSpawnZoneState.Activating, EnableDelay, delay);
    }

    private void Disable(int delay)
    {
        if (_state is EnemyEventSpawnZoneState.Idle or EnemyEventSpawnZoneState.Deactivating)
            return;
        NamedTickTimers.Reset(EnableDelay);
        if (delay < 1)
            DisableZone();
        else
            Switch(EnemyEventSpawnZoneState.Deactivating, DisableDelay, delay);
    }

    private void Switch(EnemyEventSpawnZoneState state, string timerName, int delay)
    {
        _state = state;
        _currentTriggerDelay = delay;
        NamedTickTimers.Start(timerName);
    }

    private void DisableZone()
    {
        NamedTickTimers.Reset(SpawnCooldown);
        _state = EnemyEventSpawnZoneState.Idle;
        IsReadyToSpawn = false;
    }
}

/// <summary>Spawns the enemies of the event zones, up to the capacity that the waves leave free.</summary>
public sealed class EnemyEventSpawnZoneManager(Domain domain, ISpawnSystem spawnSystem, MatchStaticParameters parameters) : ITickable
{
    private readonly Dictionary<int, EnemyType> _enemyTypes =
        parameters.GetEnemySettings().Raw.EnemyTypes.ToDictionary(static type => type.Id);

    private WaveGenerator? _waveGenerator;

    public void Tick()
    {
        _waveGenerator ??= domain.Get<WaveGenerator>();
        var zones = domain.All<EnemyEventSpawnZone>();
        if (zones.Count == 0 || _waveGenerator is null)
            return;
        var budget = _waveGenerator.GetCapacity();
        foreach (var zone in zones)
        {
            zone.Update();
            if (!zone.IsReadyToSpawn || !_enemyTypes.TryGetValue(zone.Config.EnemyTypeId, out var type) || --budget < 0)
                continue;
            if (zone.GetRandomEnemy(type) is var (subTypeId, point))
                zone.RegisterSpawnResult(spawnSystem.CreateEnemyBySpawnEvent(type.Id, subTypeId, point));
        }
    }
}
