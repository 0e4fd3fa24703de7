/*
 * Provides zones that place enemies at random points through ISpawnSystem. An EnemySpawnZone is
 * passive: AddEnemy fills its queue, and each TrySpawnEnemy call takes out one enemy if a player
 * is near enough. A SpecialZombieSpawnZone drives itself: OnStart starts its timer, and Step
 * checks it until the enemy can be created.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Server.Fight.Actors;
using Game.Server.Fight.SpawnSystem;

namespace Game.Server.Fight.MatchLogic.SpawnZones;

/// <summary>A zone in which the enemies of waves appear, but only near players.</summary>
[ServerSyncedEntity(EntityTypeCode.EnemySpawnZone)]
public sealed partial class EnemySpawnZone : Entity, IEnemySpawnZone
{
    /// <summary>
    /// The enemy that was added last is spawned first.
    /// </summary>
    private readonly Stack<EnemySettingsInfo> _queue = new();

    [Sync] public partial Rect SpawnArea { get; set; }

    /// <summary>The zone's share of a wave.</summary>
    [Sync] public partial int Capacity { get; set; }

    public Rnd Rnd { get; set; } = null!;

    public ISpawnSystem EnemySpawnSystem { get; set; } = null!;

    public Rect Area => SpawnArea;

    /// <summary>The number of enemies that the zone still has to spawn.</summary>
    public int ToGenerateCount => _queue.Count;

    private static new ILogger Log => field ??= LogManager.GetLogger<EnemySpawnZone>();

    public void AddEnemy(EnemySettingsInfo enemy) => _queue.Push(enemy);

    public void Clear() => _queue.Clear();

    public bool TrySpawnEnemy()
    {
        // The area is checked before the Pop, so an attempt without a player nearby loses no
        // enemy.
        if (_queue.Count == 0 || FindIntersectionWithPlayerRect() is not { } area)
            return false;
        var enemy = _queue.Pop();
        var point = Rnd.InsideRect(area);
        Log.Debug($"Spawning enemy {enemy.EnemySettingsGroupId}:{enemy.EnemySettingsSubGroupId} at {point}");
        EnemySpawnSystem.CreateEnemyBySpawnWave(enemy, point);
        return true;
    }

    public override string ToString() => $"EnemySZ(area: {SpawnArea}, count: {ToGenerateCount})";

    /// <summary>
    /// Returns the part of the zone inside a player's spawn border, or null if no border touches
    /// it. The first player who fits decides. If the border spans x from 0 to 10 and the zone from
    /// 8 to 20, enemies appear between 8 and 10.
    /// </summary>
    private Rect? FindIntersectionWithPlayerRect()
    {
        foreach (var player in this.GetAll<Player>())
        {
            if (player.EnemySpawnBorder.Intersect(SpawnArea) is { } area)
                return area;
        }
        return null;
    }
}

/// <summary>A zone that spawns one special enemy after a delay, and then disappears.</summary>
[ServerSyncedEntity(EntityTypeCode.SpecialZombieSpawnZone)]
public sealed partial class SpecialZombieSpawnZone : Entity, IManagedLifetime, ISteppable, IEnemySpawnZone
{
    private const string SpawnZombieTimer = "SpawnZombieTimer";

    [Sync] public partial Rect SpawnArea { get; set; }

    [Tracked] public partial NamedTimers NamedTimers { get; set; }

    public SpecialZombieInfo SpecialZombie { get; set; } = null!;

    public Rnd Rnd { get; set; } = null!;

    public ISpawnSystem EnemySpawnSystem { get; set; } = null!;

    public Rect Area => SpawnArea;

    public void OnStart() => NamedTimers.Start(SpawnZombieTimer);

    public void OnFinish()
    {
    }

    public void Step()
    {
        var zombie = SpecialZombie;
        // The delay is given in seconds and the timer takes milliseconds: 5 becomes 5000.
        if (!NamedTimers.IsFinished(SpawnZombieTimer, zombie.DelaySec * 1000))
            return;
        EnemySpawnSystem.CreateEnemyBySpawnWave(
            new EnemySettingsInfo(EnemySettingsSources.Wave, zombie.WaveNumber, zombie.EnemyTypeId, zombie.EnemySubTypeId),
            Rnd.InsideRect(SpawnArea));
        // Without this, the next Step would create another enemy, since the timer stays finished.
        this.DestroySelf();
    }
}
