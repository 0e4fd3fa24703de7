/*
 * Keeps spawn zones supplied with batches of pickups, under one cap on live pickups that the zones
 * share. Init registers the zones and starts their start timers; each ScatteredUpdate then drops
 * vanished pickups, moves zones between states and lets Spawn create a batch for zones that are
 * ready. The contents of a batch are drawn before it is created, because the cap check needs its
 * size in advance. An active zone therefore holds a table that is already drawn.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Server.Fight.MatchLogic.Pickups;

namespace Game.Server.Fight.MatchLogic.PickupsGeneration;

public enum PickupSpawnZoneState
{
    None = 0,
    WaitStart = 1,
    /// <summary>
    /// Ready to spawn once both cooldowns have elapsed and the cap leaves room for the whole batch.
    /// </summary>
    Active = 2,

    /// <summary>The zone waits until all pickups of the last batch are gone. Its cooldown follows in the active state.</summary>
    WaitFullClear = 3,

    Inactive = 4,
}

/// <summary>A pickup of one batch. Pickups are pooled: if the incarnation has changed, the object may already be another one.</summary>
internal readonly record struct SpawnedPickup(IInteractiveObject Pickup, int Incarnation)
{
    /// <summary>
    /// A reused object can be alive again as another pickup, so testing for death isn't enough.
    /// Objects that aren't actors have no incarnation and count as gone only when dead.
    /// </summary>
    public bool IsGone => Pickup.IsDead || Pickup is Actor { Incarnation: var incarnation } && incarnation != Incarnation;

    public static SpawnedPickup Of(IInteractiveObject pickup) => new(pickup, (pickup as Actor)?.Incarnation ?? 0);
}

/// <summary>A spawn zone with the contents of its next batch.</summary>
internal sealed class PickupSpawnZoneData(PickupSpawnZoneInfo info)
{
    /// <summary>
    /// Makes the timer names unique, since the zones share one NamedTickTimers.
    /// </summary>
    private readonly string _name = Guid.NewGuid().ToString();

    public PickupSpawnZoneInfo Info { get; } = info;

    public PickupSpawnZoneState State { get; set; }

    public int SpawnedTimes { get; set; }

    public Dictionary<int, int> PickupsCountsByIds { get; } = [];

    public int ObjectsForSpawn
    {
        get
        {
            var sum = 0;
            foreach (var count in PickupsCountsByIds.Values)
                sum += count;
            return sum;
        }
    }

    public List<SpawnedPickup> SpawnedObjects { get; } = [];

    public string WaitStartTimerName => field ??= "waitStart" + _name;

    public string CooldownTimerName => field ??= "cooldown" + _name;

    public string CooldownAfterFullClearTimerName => field ??= "cooldownAfterFullClear" + _name;
}

/// <summary>Spawns pickups in the zones of the location.</summary>
public sealed partial class PickupGenerationSystem : Entity, IScattered
{
    /// <summary>
    /// The whole batch has to fit: with 27 live pickups a batch of 3 passes (30), with 28 it waits
    /// (31).
    /// </summary>
    private const int MaxSpawnedObjects = 30;
    private const float DropRadius = 0.2f;

    private readonly List<PickupSpawnZoneData> _zones = [];
    private readonly List<SpawnedPickup> _spawnedObjects = new(MaxSpawnedObjects);
    private readonly List<IInteractiveObject> _batch = [];

    [Tracked] public partial NamedTickTimers NamedTickTimers { get; set; }

    public Rnd Rnd { get; set; } = null!;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    public void Init(IEnumerable<PickupSpawnZoneInfo> lootSpawnZones)
    {
        foreach (var info in lootSpawnZones)
        {
            var zone = new PickupSpawnZoneData(info) { State = PickupSpawnZoneState.WaitStart };
            _zones.Add(zone);
            NamedTickTimers.Start(zone.WaitStartTimerName);
        }
    }

    public void ScatteredUpdate()
    {
        // Runs first so that places freed since the last update already count for the cap check
        // below.
        _spawnedObjects.RemoveAll(static spawned => spawned.IsGone);
        foreach (var zone in _zones)
        {
            if (zone.State == PickupSpawnZoneState.WaitStart && NamedTickTimers.TryEnd(zone.WaitStartTimerName, zone.Info.StartCooldown))
            {
                PickupSpawnManager.GeneratePickupsTable(zone.Info.PickupTypeId, zone.PickupsCountsByIds);
                zone.State = PickupSpawnZoneState.Active;
            }
        }
        foreach (var zone in _zones)
        {
            if (zone.State != PickupSpawnZoneState.WaitFullClear)
                continue;
            zone.SpawnedObjects.RemoveAll(static spawned => spawned.IsGone);
            if (zone.SpawnedObjects.Count > 0)
                continue;
            // Measured from the moment the batch is found to be gone, not from its creation. The
            // zone turns active at once, but CheckCooldown holds it back until this timer has
            // elapsed.
            NamedTickTimers.Start(zone.CooldownAfterFullClearTimerName);
            zone.State = PickupSpawnZoneState.Active;
        }
        // Spawn adds to _spawnedObjects immediately, so later zones see less room, and zones
        // registered first win when room is short.
        foreach (var zone in _zones)
        {
            if (zone.State == PickupSpawnZoneState.Active
                && zone.ObjectsForSpawn + _spawnedObjects.Count <= MaxSpawnedObjects
                && CheckCooldown(zone.CooldownTimerName, zone.Info.Cooldown)
                && CheckCooldown(zone.CooldownAfterFullClearTimerName, zone.Info.CooldownAfterWaveClear))
            {
                Spawn(zone);
            }
        }
    }

    /// <summary>
    /// A timer that isn't in progress counts as elapsed, so a cooldown that was not started doesn't
    /// block the zone.
    /// </summary>
    private bool CheckCooldown(string timerName, int cooldown) =>
        !NamedTickTimers.IsInProgress(timerName) || NamedTickTimers.IsFinished(timerName, cooldown);

    private void Spawn(PickupSpawnZoneData zone)
    {
        PickupSpawnManager.CreatePickupsInPoint(zone.PickupsCountsByIds, Rnd.InsideRect(zone.Info.SpawnArea), DropRadius, _batch);
        // Pickups of the previous batch may still be alive here. They leave only the zone's list
        // and still count for the cap through _spawnedObjects.
        zone.SpawnedObjects.Clear();
        zone.SpawnedObjects.AddRange(_batch.Select(SpawnedPickup.Of));
        _spawnedObjects.AddRange(zone.SpawnedObjects);
        zone.SpawnedTimes++;
        NamedTickTimers.Start(zone.CooldownTimerName);
        PickupSpawnManager.GeneratePickupsTable(zone.Info.PickupTypeId, zone.PickupsCountsByIds);
        if (zone.Info.CooldownAfterWaveClear != 0)
            zone.State = PickupSpawnZoneState.WaitFullClear;
        else if (zone.SpawnedTimes >= zone.Info.SpawnTimes)
            zone.State = PickupSpawnZoneState.Inactive;
    }
}
