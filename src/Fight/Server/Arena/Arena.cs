using Game.Common.Definitions.Models.Level;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;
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

/// <summary>Lays the level out, and lets players and collectors come in while the match runs.</summary>
[ServerSyncedEntity(EntityTypeCode.Arena)]
public sealed partial class Arena : Entity, IManagedLifetime, ISingleton, IListener
{
    private const string PreloadedPickupName = "Krobles1";
    private const int PreloadedPickupsCount = 50;

    private PathWorld? _pathWorld;

    public IInteractiveObjectFacade InteractiveObjectFacade { get; set; } = null!;

    [Tracked] public partial GameModeBase? GameMode { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    public ICollectorSpawner CollectorSpawner { get; set; } = null!;

    public IPlayerSpawner PlayerSpawner { get; set; } = null!;

    [Tracked] public partial SpawnServerEnemySystemEntity SpawnEnemySystem { get; set; }

    /// <summary>The host's; a match without one builds its ground for itself.</summary>
    public PathWorldPool? PathWorldPool { get; set; }

    public void OnStart()
    {
        var settings = MatchStaticParameters.GetInteractiveObjectSettings();
        foreach (var config in settings.EnemyEventSpawnZones ?? [])
            this.Create<EnemyEventSpawnZone>(zone => zone.Config = config);
        foreach (var info in settings.EnemySpawnZones ?? [])
            CreateSpawnZone(info);
        // It takes the zones that are there.
        this.Create<WaveGenerator>();
        if (settings.PickupSpawnZones is { } pickupSpawnZones)
            this.Create<PickupGenerationSystem>().Init(pickupSpawnZones);
        for (var i = 0; i < settings.ActivatableObjects?.Count; i++)
            this.Create<ActivatableObject>(activatable => activatable.ConfigId = i);
        foreach (var objectOnLevel in MatchStaticParameters.GetLevelDef().Objects ?? [])
            CreateObject(objectOnLevel);
        CreatePathWorld();
        PreloadModels();
    }

    public void OnFinish()
    {
        this.DestroyAll<Player>();
        this.DestroyAll<Obstacle>();
        this.DestroyAll<IEnemySpawnZone>();
        SpawnEnemySystem.ReleaseAllSpawnedEnemy();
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
                CollectorSpawner.Pause();
                PlayerSpawner.Pause();
            }
        });
    }

    private void CreateSpawnZone(EnemySpawnZoneInfo info)
    {
        if (info.SpecialZombie is { } specialZombie)
        {
            this.Create<SpecialZombieSpawnZone>(zone =>
            {
                zone.SpecialZombie = specialZombie;
                zone.SpawnArea = info.SpawnArea;
            });
            return;
        }
        this.Create<EnemySpawnZone>(zone =>
        {
            zone.Capacity = MatchStaticParameters.GetEnemySettings().Raw.GetSpawnZoneCapacity(info.Size);
            zone.SpawnArea = info.SpawnArea;
        });
    }

    private void CreateObject(LevelDef.ObjectOnLevel objectOnLevel)
    {
        if (objectOnLevel.Type != LevelDef.ObjectType.Obstacle)
            return;
        this.Create<Obstacle>(obstacle =>
        {
            obstacle.Position = objectOnLevel.Position;
            obstacle.Rotation = objectOnLevel.Rotation;
            obstacle.Scale = objectOnLevel.Scale;
            obstacle.ObstacleDefId = objectOnLevel.DefId;
        });
    }

    private void CreatePathWorld()
    {
        PathWorldPool ??= new PathWorldPool();
        var pathWorld = _pathWorld = PathWorldPool.GetOrCreate(MatchStaticParameters.LocationId, this.GetAll<Obstacle>());
        Node.Container.AddResolver(_ => pathWorld);
        this.GetSingleton<IPathWorldProxy>().SetPathWorld(pathWorld);
    }

    /// <summary>The commonest pickup is there from the beginning.</summary>
    private void PreloadModels()
    {
        var pickupDef = BaseDataFacade.Instance.PickupDefs.Values.First(static pickupDef => pickupDef.Name == PreloadedPickupName);
        for (var i = 0; i < PreloadedPickupsCount; i++)
            InteractiveObjectFacade.Create(new PickupDescriptor(Vector2.zero, pickupDef.Id, false));
    }
}
