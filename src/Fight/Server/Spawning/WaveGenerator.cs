/*
 * Creates waves of enemies and feeds them into the match at a limited rate. GenerateWave fills
 * _currentWave, PutSubtypesIntoSpawnZones moves its enemies into the queues of the zones, and
 * ScatteredUpdate has the zones spawn them one by one. If the maximum stops the distribution, the
 * rest stays in _currentWave until the enemy count has dropped to _continueThreshold. Once a wave
 * is fully distributed, the next one comes when WaveTimer ends, or sooner if few enemies are left.
 */
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.MatchLogic.SpawnZones;
using Game.Server.Fight.MatchLogic.SpawnZones.EventZone;

namespace Game.Server.Fight.MatchLogic;

/// <summary>
/// Distributes waves of enemies over the spawn zones, up to the location's maximum. The rest of a wave waits until enough enemies have died.
/// </summary>
public sealed partial class WaveGenerator : Entity, IScattered, IListener, IManagedLifetime, ISingleton
{
    private const int CheckMs = 500;

    /// <summary>
    /// Generated enemies that aren't in a zone yet. If any remain after the distribution, the wave
    /// counts as interrupted.
    /// </summary>
    private readonly List<EnemySettingsInfo> _currentWave = [];
    private List<EnemySpawnZone> _waveZones = [];
    private List<EnemyEventSpawnZone> _eventZones = [];
    /// <summary>
    /// Only meaningful while _currentWave has enemies left.
    /// </summary>
    private int _continueThreshold;
    /// <summary>
    /// Starts at -1 so that the first turn goes to zone 0.
    /// </summary>
    private int _lastSpawnIndex = -1;
    /// <summary>
    /// 0 before the first wave, then the number of the latest wave, counted from 1.
    /// </summary>
    private int _waveNumber;

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    [Tracked] public partial Timer WaveTimer { get; set; }

    [Tracked] public partial GameModeBase? GameMode { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public Rnd Rnd { get; set; } = null!;

    private static new ILogger Log => field ??= LogManager.GetLogger<WaveGenerator>();

    private static CommonSettings.EnemyBehaviourSettings Behaviour => BaseDataFacade.Instance.CommonSettings.EnemyBehaviour;

    private EnemySettings Settings => MatchStaticParameters.GetEnemySettings().Raw;

    public void OnStart()
    {
        _waveZones = Node.Domain.ByInterface<EnemySpawnZone>();
        _eventZones = Node.Domain.ByInterface<EnemyEventSpawnZone>();
    }

    public void OnFinish()
    {
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(generator => generator.WaveTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                GenerateAndDistributeWave();
        });
        // Brings the first wave, as WaveTimer is started only after a wave has been distributed.
        context.For(this).On(generator => generator.GameMode!.State).BindToValue(state =>
        {
            if (state == MatchState.InProgress)
                GenerateAndDistributeWave();
        });
    }

    /// <summary>Returns how many more enemies can be spawned.</summary>
    public int GetCapacity() => Math.Max(0, Settings.MaxEnemies - GetTotalEnemyCount());

    public void ScatteredUpdate()
    {
        if (_waveZones.Count == 0)
            return;
        // An interrupted wave has priority: until its rest is distributed, the check for an early
        // new wave is skipped. Both checks go through all enemies, so each is limited by a
        // cooldown.
        if (_currentWave.Count > 0)
        {
            if (NamedTimers.Cooldown("spawn_interrupted_wave", CheckMs) && GetTotalEnemyCount() is var count && count <= _continueThreshold)
            {
                Log.Debug($"Continue spawning interrupted wave. Enemy count: {count}");
                PutSubtypesIntoSpawnZones();
            }
        }
        else if (Settings.MinEnemiesWaveTrigger >= 0
            && _waveNumber >= 1
            && _waveNumber < Settings.WaveCount
            && NamedTimers.Cooldown("check_enemy_count", CheckMs)
            && GetTotalEnemyCount() <= Settings.MinEnemiesWaveTrigger)
        {
            Log.Debug("Min enemies threshold reached. Generating new wave.");
            // Otherwise the timer of the last wave would still end and bring another one soon
            // after this. A negative MinEnemiesWaveTrigger turns early waves off.
            WaveTimer.Stop();
            GenerateAndDistributeWave();
        }
        // Queued enemies enter the match only here, one per delay at most, and only while the
        // match is in progress.
        if (NamedTimers.Delay("spawnZoneCheck", Settings.SpawnDelayMs) && GameMode?.State == MatchState.InProgress)
            SpawnEnemy();
    }

    /// <summary>
    /// Enemies queued in zones count as well, or the distribution could exceed the maximum: 12
    /// alive, 5 queued and 3 from event zones make 20. The undistributed rest of a wave isn't
    /// included.
    /// </summary>
    private int GetTotalEnemyCount()
    {
        var count = 0;
        foreach (var enemy in this.GetAll<Enemy>())
            count += enemy is { IsDead: false, IsNewSpawnSystem: false } ? 1 : 0;
        foreach (var zone in _waveZones)
            count += zone.ToGenerateCount;
        foreach (var zone in _eventZones)
            count += zone.GetSpawnedCount();
        return count;
    }

    private void GenerateAndDistributeWave()
    {
        // Done before the zone check, so enemies are also redirected in a match without wave
        // zones.
        RedirectEnemies();
        if (_waveZones.Count == 0)
            return;
        GenerateWave();
        PutSubtypesIntoSpawnZones();
    }

    /// <summary>Makes the enemies without a target wander around their nearest collectors.</summary>
    private void RedirectEnemies()
    {
        if (!Behaviour.IsMigrationEnabled)
            return;
        var collectors = this.GetAll<Collector>();
        foreach (var enemy in this.GetAll<Enemy>())
        {
            // Sets the circle on each living enemy without looking at its target. Squared
            // distances are enough to find the nearest collector.
            if (!enemy.IsDead && collectors.WithMin(collector => (collector.Position - enemy.Position).SqrMagnitude()) is { } nearest)
                enemy.WanderingCircle = new Circle(nearest.Position, Behaviour.RadiusNearCollector);
        }
    }

    private void GenerateWave()
    {
        // Has to be raised first, because AddEnemies uses the number to choose subtypes and stores
        // it in each enemy.
        _waveNumber++;
        var total = _waveZones.Sum(static zone => zone.Capacity);
        var types = Settings.EnemyTypes;
        var weight = types.Sum(static type => type.Weight);
        // Each type gets its share of the total capacity, rounded up, so a wave can be larger than
        // that capacity: weights 1 and 2 with a total of 10 give 4 and 7. The Math.Max prevents a
        // division by zero if all weights are 0.
        foreach (var type in types)
            AddEnemies(type, (int)MathF.Ceiling(type.Weight * total / (float)Math.Max(1, weight)));
        // The enemies were added type by type; shuffling mixes the order in which they are
        // distributed.
        Rnd.Shuffle(_currentWave);
        if (Log.IsEnabled(LogLevel.Debug))
            Log.Debug($"Wave generated. Number: {_waveNumber}. {DescribeWave()}");
    }

    private void AddEnemies(EnemyType type, int count)
    {
        var subTypes = type.SubTypes;
        if (subTypes.Count == 0)
            return;
        // Outside its multi-waves, a type sends a single subtype, drawn by weight, for the whole
        // count. With the numbers 3 and 5, wave 4 has one subtype and wave 3 has all of them; an
        // empty list makes each wave a multi-wave.
        if (!type.MultiWave || (type.MultiWaveNumbers.Count > 0 && !type.MultiWaveNumbers.Contains(_waveNumber)))
        {
            AddEnemies(type, subTypes[Rnd.GetWeighted([.. subTypes.Select(static subType => subType.Weight)])], count);
            return;
        }
        var weight = subTypes.Sum(static subType => subType.Weight);
        if (weight == 0)
            return;
        // Each subtype appears at least once, so the sum can exceed the count: weights 1 and 9
        // with a count of 4 give 0.4, raised to 1, and 3.6, rounded to 4.
        foreach (var subType in subTypes)
            AddEnemies(type, subType, Math.Max(1, Mathf.RoundToInt(subType.Weight / (float)weight * count)));
    }

    private void AddEnemies(EnemyType type, EnemySubType subType, int count)
    {
        for (var i = 0; i < count; i++)
            _currentWave.Add(new EnemySettingsInfo(EnemySettingsSources.Wave, _waveNumber, type.Id, subType.Id));
    }

    private void PutSubtypesIntoSpawnZones()
    {
        // Has to come before the count below, which includes queued enemies. Whatever a zone
        // hadn't spawned yet is dropped.
        foreach (var zone in _waveZones)
            zone.Clear();
        // One slot per unit of capacity, so zones get enemies in proportion: capacities 2 and 1
        // make three slots, and 6 enemies are split into 4 and 2.
        var slots = _waveZones.SelectMany(static zone => System.Linq.Enumerable.Repeat(zone, zone.Capacity)).ToList();
        Rnd.Shuffle(slots);
        var count = GetTotalEnemyCount();
        // Goes round the slots again if the wave has more enemies than slots. Enemies are taken
        // from the end of the list, where removal is cheap.
        for (var slot = 0; _currentWave.Count > 0 && slots.Count > 0 && count < Settings.MaxEnemies; slot = (slot + 1) % slots.Count)
        {
            slots[slot].AddEnemy(_currentWave[^1]);
            _currentWave.RemoveAt(_currentWave.Count - 1);
            count++;
        }

        if (_currentWave.Count > 0)
        {
            // Waits until the whole rest fits, or until half the maximum is free if the rest is
            // larger. With a maximum of 30, 10 left over give a threshold of 20, while 25 left
            // over give 15 instead of 5.
            _continueThreshold = Math.Max(Settings.MaxEnemies - _currentWave.Count, Settings.MaxEnemies / 2);
            Log.Debug(
                $"Max enemy count reached ({count}). Left to generate: {_currentWave.Count} Continue after dropping to {_continueThreshold} enemies");
        }
        else if (_waveNumber < Settings.WaveCount)
        {
            Log.Debug($"Wave {_waveNumber} spawned. Creating new wave in {Settings.WaveDelayInSeconds} seconds.");
            // At least 1 ms: a timer that ends as soon as it starts wouldn't change its state, and the rule for the next wave wouldn't run.
            WaveTimer.Start(TimeSpan.FromMilliseconds(Math.Max(Settings.WaveDelayInSeconds * 1000, 1)));
        }
    }

    /// <summary>Spawns one enemy at most. The zones take turns.</summary>
    private void SpawnEnemy()
    {
        // Begins after the zone that was tried last and tries each zone once. With three zones and
        // a last index of 1, the order is 2, 0, 1. Zones with an empty queue or no player nearby
        // are passed over.
        for (var i = 0; i < _waveZones.Count; i++)
        {
            _lastSpawnIndex = (_lastSpawnIndex + 1) % _waveZones.Count;
            if (_waveZones[_lastSpawnIndex].TrySpawnEnemy())
                return;
        }
    }

    /// <summary>
    /// Groups the wave by subtype for the debug log. The ordinal sort keeps the order independent
    /// of the shuffle and of the culture.
    /// </summary>
    private string DescribeWave()
    {
        var settings = MatchStaticParameters.GetEnemySettings();
        var groups = _currentWave
            .GroupBy(enemy => settings.GetEnemySubType(enemy.EnemySettingsGroupId, enemy.EnemySettingsSubGroupId))
            .OrderBy(static group => group.Key.ToString(), StringComparer.Ordinal)
            .ToArray();
        return $"Enemy Count: {_currentWave.Count}. "
            + string.Join("; ", groups.Select(static group => $"{group.Key}: {group.Count()}"))
            + string.Concat(groups.Select(group => "\n\t" + group.Key.FormatStatsString(settings.Raw, _waveNumber)));
    }
}
