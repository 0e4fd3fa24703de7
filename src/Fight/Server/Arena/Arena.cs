/*
 * Builds the level of a match from its static parameters and takes it down at the end. OnStart
 * creates the zones, generators and objects first, then the path world, which is made from the
 * obstacles, and preloads pickups last. While the match runs, Rules switches the spawners of
 * collectors and players on and off with the match state. OnFinish clears the level and returns
 * the path world to the pool under the same location id that it was requested with.
 */
using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.Activatables;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.InteractiveObjects;
using Game.Server.Fight.MatchLogic;
using Game.Server.Fight.MatchLogic.PickupsGeneration;
using Game.Server.Fight.MatchLogic.PlayerSpawners;
using Game.Server.Fight.MatchLogic.SpawnZones;
using Game.Server.Fight.MatchLogic.SpawnZones.EventZone;
using Game.Server.Fight.PathFinding;
using Game.Server.Fight.SpawnSystem;

namespace Game.Server.Fight;

/// <summary>Creates the level, and runs the spawners of players and collectors while the match is in progress.</summary>
[ServerSyncedEntity(EntityTypeCode.Arena)]
public sealed partial class Arena : Entity, IManagedLifetime, ISingleton, IListener
{
    private const string PreloadedPickupName = "Krobles1";
    private const int PreloadedPickupsCount = 50;

    /// <summary>
    /// Null until CreatePathWorld has run. Kept so that OnFinish can return the same instance to
    /// the pool.
    /// </summary>
    private PathWorld? _pathWorld;

    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    [Tracked] public partial GameModeBase? GameMode { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public ICollectorSpawner CollectorSpawner { get; set; } = null!;

    public IPlayerSpawner PlayerSpawner { get; set; } = null!;

    [Tracked] public partial SpawnServerEnemySystemEntity SpawnEnemySystem { get; set; }

    /// <summary>The pool that all matches of a server share. If it isn't set, the match calculates the walkable ground itself.</summary>
    public PathWorldPool? PathWorldPool { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<Arena>();

    public void OnStart()
    {
        var settings = MatchStaticParameters.GetInteractiveObjectSettings();
        foreach (var config in settings.EnemyEventSpawnZones ?? [])
            TryCreate<EnemyEventSpawnZone>(zone => zone.Config = config);
        foreach (var info in settings.EnemySpawnZones ?? [])
            CreateSpawnZone(info);
        // Created after the spawn zones, because it uses those that exist.
        this.Create<WaveGenerator>();
        if (settings.PickupSpawnZones is { } pickupSpawnZones)
            this.Create<PickupGenerationSystem>().Init(pickupSpawnZones);
        // Without a list, Count is null and the comparison is false, so nothing is created. The
        // index serves as the config id, so the order of the list matters. The lambda captures i
        // itself, not a copy, and must run before the loop moves on.
        for (var i = 0; i < settings.ActivatableObjects?.Count; i++)
            TryCreate<ActivatableObject>(activatable => activatable.ConfigId = i);
        foreach (var objectOnLevel in MatchStaticParameters.GetLevelDef().Objects ?? [])
            CreateObject(objectOnLevel);
        // Has to follow the loop above, because it collects the obstacles that exist at this
        // moment.
        CreatePathWorld();
        PreloadModels();
    }

    public void OnFinish()
    {
        this.DestroyAll<Player>();
        this.DestroyAll<Obstacle>();
        this.DestroyAll<IEnemySpawnZone>();
        SpawnEnemySystem.ReleaseAllSpawnedEnemy();
        // The pool can give this path world to another match, so the dynamic tiles of this match
        // must be removed before it goes back.
        _pathWorld?.ClearAllDynamicTileSets();
        PathWorldPool?.Return(MatchStaticParameters.LocationId, _pathWorld);
    }

    public void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(arena => arena.GameMode!.State).BindToValue(state =>
        {
            if (state == MatchState.InProgress)
            {
                CollectorSpawner.Run();
                PlayerSpawner.Run();
            }
            else
            {
                // Every state except InProgress ends up here, before the match as well as after
                // it, so Pause must not rely on an earlier Run.
                CollectorSpawner.Pause();
                PlayerSpawner.Pause();
            }
        });
    }

    /// <summary>Creates a part of the level. If that fails, the match goes on without this part.</summary>
    private void TryCreate<T>(Action<T> initializer)
        where T : Entity
    {
        // Held outside the lambda so that the catch block can reach it. If the initializer throws,
        // this is the partly set up entity, which is then destroyed. If Create throws earlier, it
        // is still null and the failure is just logged.
        var entity = default(T);
        try
        {
            this.Create<T>(created =>
            {
                entity = created;
                initializer(created);
            });
        }
        catch (Exception exception)
        {
            Log.Error($"Location {MatchStaticParameters.LocationId} is missing one {typeof(T).Name}", exception);
            entity?.DestroySelf();
        }
    }

    /// <summary>
    /// The size of a zone matters only without a special zombie: the enemy settings then turn it
    /// into a capacity.
    /// </summary>
    private void CreateSpawnZone(EnemySpawnZoneInfo info)
    {
        if (info.SpecialZombie is { } specialZombie)
        {
            TryCreate<SpecialZombieSpawnZone>(zone =>
            {
                zone.SpecialZombie = specialZombie;
                zone.SpawnArea = info.SpawnArea;
            });
            return;
        }
        TryCreate<EnemySpawnZone>(zone =>
        {
            zone.Capacity = MatchStaticParameters.GetEnemySettings().Raw.GetSpawnZoneCapacity(info.Size);
            zone.SpawnArea = info.SpawnArea;
        });
    }

    /// <summary>
    /// Objects of other types are skipped without a log entry.
    /// </summary>
    private void CreateObject(LevelDef.ObjectOnLevel objectOnLevel)
    {
        if (objectOnLevel.Type != LevelDef.ObjectType.Obstacle)
            return;
        TryCreate<Obstacle>(obstacle =>
        {
            obstacle.Position = objectOnLevel.Position;
            obstacle.Rotation = objectOnLevel.Rotation;
            obstacle.Scale = objectOnLevel.Scale;
            obstacle.ObstacleDefId = objectOnLevel.DefId;
        });
    }

    private void CreatePathWorld()
    {
        // Without a shared pool, the arena makes its own, so that the code here and in OnFinish
        // works the same in both cases.
        PathWorldPool ??= new PathWorldPool();
        var pathWorld = _pathWorld = PathWorldPool.GetOrCreate(MatchStaticParameters.LocationId, this.GetAll<Obstacle>());
        Node.Container.AddResolver(_ => pathWorld);
        // Services received the proxy during installation, before there was a path world. This
        // call gives them access to it.
        this.GetSingleton<IPathWorldProxy>().SetPathWorld(pathWorld);
    }

    /// <summary>Fills the pool with the most common pickup.</summary>
    private void PreloadModels()
    {
        // The definition is looked up by name. If it is missing, the match still starts, with an
        // error in the log and no preloaded pickups.
        if (BaseDataFacade.Instance.PickupDefs.Values.FirstOrDefault(static pickupDef => pickupDef.Name == PreloadedPickupName) is not { } pickupDef)
        {
            Log.Error($"There is no pickup {PreloadedPickupName}");
            return;
        }

        for (var i = 0; i < PreloadedPickupsCount; i++)
            InteractiveObjectFacade.Create(new PickupDescriptor(Vector2.zero, pickupDef.Id, false));
    }
}
