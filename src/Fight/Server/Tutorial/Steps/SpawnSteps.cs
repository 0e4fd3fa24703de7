/*
 * Carries out the tutorial script's actions in the arena: walls and doors, krobles, loot, enemies,
 * a grave, the players' position, a collector and pickups. A step usually gets its data through a
 * setter, does its work from Start and then calls Finish. Steps that need the arena or the game
 * mode set a waiting flag in Start if it isn't there yet, and a listener from Rules spawns later.
 * Delayed krobles and new enemies are still handled in Step after Finish has been called, so their
 * lists outlive the script step that filled them.
 */
using Game.Client.Fight.Tutorial.Server.Actors;
using Game.Common.Definitions.Enums;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SpawnSystem.Enemies.EnemyDescription;
using Game.Common.Fight.Tutorial;
using Game.Server.Fight.Actors;
using Game.Server.Fight.Actors.InteractiveObjects;
using Game.Server.Fight.GameModes;
using Game.Server.Fight.MatchLogic;
using Game.Server.Fight.MatchLogic.Pickups;
using Game.Server.Fight.SpawnSystem;

namespace Game.Client.Fight.Tutorial.Server.ScenarioSteps.Spawn;

// Steps that add something to the arena, and one that picks items up.

/// <summary>Creates an invisible wall, and optionally doors, which don't block anything themselves.</summary>
[ServerSyncedEntity(EntityTypeCode.DoorSpawnStep)]
public sealed partial class DoorSpawnStep : BaseScenarioStep
{
    private IReadOnlyList<Vector2> _tutorialDoorPositions = [];
    private Vector2[] _colliderVertices = [];
    private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;

    /// <summary>
    /// Must run before Start, which uses the manager without a null check. The vertices are copied,
    /// while the positions list is kept by reference, so changes the caller makes to it before
    /// Start still take effect.
    /// </summary>
    public void SetData(IReadOnlyList<Vector2> positions, IEnumerable<Vector2> colliderVertices, TutorialMatchScenarioManager manager)
    {
        _tutorialDoorPositions = positions;
        _colliderVertices = [.. colliderVertices];
        _tutorialMatchScenarioManager = manager;
    }

    public override void Start()
    {
        base.Start();
        foreach (var position in _tutorialDoorPositions)
            this.Create<TutorialDoor>().SetData(position);
        // The blocking bodies come from the vertices alone, so the wall doesn't depend on the
        // number or position of the doors.
        _tutorialMatchScenarioManager!.CreatePhysicsBodies(_colliderVertices);
        Finish();
    }
}

/// <summary>Spawns krobles on the ground, either all at once, or one after another while the script continues.</summary>
[ServerSyncedEntity(EntityTypeCode.SpawnKroblesStep)]
public sealed partial class SpawnKroblesStep : BaseScenarioStep, ISteppable
{
    private const int KroblesPickupTable = 1006;
    private const byte TickDelayBeforeSpawn = 1;

    /// <summary>
    /// Points that Step still has to open. Reset leaves them here, so a delayed spawn isn't cut
    /// short when the step is reset after Finish.
    /// </summary>
    private readonly List<Vector2> _delayedSpawn = [];
    private Vector2[] _pointsToSpawnKrobles = [];
    private bool _useDelayToSpawn;
    /// <summary>
    /// Set by the listener in Rules and kept through Reset, because the arena's creation isn't
    /// announced again when the step is reused.
    /// </summary>
    private bool _hasArena;
    private bool _waitingForSpawn;
    /// <summary>
    /// Switches between 0 and TickDelayBeforeSpawn. At 0 the next Step only waits, otherwise it
    /// opens a point.
    /// </summary>
    private byte _skippedTickCounter;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    /// <summary>
    /// Throws once the step has left JustCreated, because the points are read either in Start or
    /// later, when the arena appears. They are copied, so the caller may reuse its collection.
    /// </summary>
    public void SetKrobleSpawnPoints(IEnumerable<Vector2> points, bool useDelay)
    {
        if (CurrentStep != ScenarioStepState.JustCreated)
            throw new InvalidOperationException("Currently expect, that krobles spawnPoints can't be changed at inprogress");
        (_pointsToSpawnKrobles, _useDelayToSpawn) = ([.. points], useDelay);
    }

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Game.Server.Fight.Arena>().When(LifetimeEventType.Created).Do(_ =>
        {
            _hasArena = true;
            // Both checks are needed: an arena created before Start, or after the step has ended,
            // must only be remembered and not cause a spawn.
            if (_waitingForSpawn && IsInProgress)
                Spawn();
        });
    }

    public override void Start()
    {
        base.Start();
        // Without points there is nothing to place, so the step finishes at once instead of
        // waiting for an arena.
        if (_hasArena || _pointsToSpawnKrobles.Length == 0)
            Spawn();
        else
            _waitingForSpawn = true;
    }

    /// <summary>
    /// Opens one point on every second call, starting from the end of the list. With points A, B
    /// and C, calls 1, 3 and 5 only wait, while C opens on call 2, B on call 4 and A on call 6.
    /// </summary>
    public void Step()
    {
        if (_delayedSpawn.Count == 0)
            return;
        if (_skippedTickCounter == 0)
        {
            _skippedTickCounter = TickDelayBeforeSpawn;
            return;
        }
        var point = _delayedSpawn[^1];
        _delayedSpawn.RemoveAt(_delayedSpawn.Count - 1);
        Open(point);
        _skippedTickCounter = 0;
    }

    public override void Reset()
    {
        base.Reset();
        _pointsToSpawnKrobles = [];
        _useDelayToSpawn = false;
    }

    private void Spawn()
    {
        _waitingForSpawn = false;
        if (_useDelayToSpawn)
            _delayedSpawn.AddRange(_pointsToSpawnKrobles);
        else
            Array.ForEach(_pointsToSpawnKrobles, Open);
        // With a delay, the points are only queued by now, so the script goes on while Step opens
        // them.
        Finish();
    }

    private void Open(Vector2 point) => PickupSpawnManager.OpenPickupTableInPoint(KroblesPickupTable, point, 0f);
}

/// <summary>Spawns the contents of a loot table.</summary>
[ServerSyncedEntity(EntityTypeCode.SpawnTutorialItemsStep)]
public sealed partial class SpawnTutorialItemsStep : BaseScenarioStep
{
    private int _pickupTableDefId;
    private Vector2 _spawnPoint;
    private bool _hasArena;
    private bool _waitingForSpawn;

    public IPickupSpawnManager PickupSpawnManager { get; set; } = null!;

    public void InitData(int pickupTableDefId, Vector2 spawnPoint) => (_pickupTableDefId, _spawnPoint) = (pickupTableDefId, spawnPoint);

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For<Game.Server.Fight.Arena>().When(LifetimeEventType.Created).Do(_ =>
        {
            _hasArena = true;
            if (_waitingForSpawn && IsInProgress)
                Spawn();
        });
    }

    public override void Start()
    {
        base.Start();
        if (_hasArena)
            Spawn();
        else
            _waitingForSpawn = true;
    }

    /// <summary>
    /// Cancels only the wait, so an arena created later doesn't spawn items for a step that is no
    /// longer running. The table id and the point stay until InitData replaces them.
    /// </summary>
    public override void Reset()
    {
        base.Reset();
        _waitingForSpawn = false;
    }

    private void Spawn()
    {
        // Start or the arena listener gets here, whichever finds the other condition met. Clearing
        // the flag keeps another arena from opening the table again.
        _waitingForSpawn = false;
        PickupSpawnManager.OpenPickupTableInPoint(_pickupTableDefId, _spawnPoint, 0f);
        Finish();
    }
}

/// <summary>Spawns enemies that stand still and don't attack.</summary>
[ServerSyncedEntity(EntityTypeCode.SpawnEnemiesStep)]
public sealed partial class SpawnEnemiesStep : BaseScenarioStep, ISteppable
{
    /// <summary>
    /// Requested enemies that Step hasn't dealt with yet, each with the Use number its result had
    /// at the request. Reset keeps the list, so enemies that appear after the step is over are
    /// still made passive.
    /// </summary>
    private readonly List<(SpawnResult Result, int Use)> _spawnResults = [];
    private Vector2[] _spawnPoints = [];
    private int _enemyTypeToSpawn;
    private int _enemySubTypeToSpawn;
    private bool _needToSpawnEnemy;

    public ISpawnSystem EnemySpawnSystem { get; set; } = null!;

    private static new ILogger Log => field ??= LogManager.GetLogger<SpawnEnemiesStep>();

    /// <summary>
    /// Unlike in SpawnKroblesStep, a call outside JustCreated is logged and ignored, and the
    /// earlier data stays in force.
    /// </summary>
    public void SetSpawnedEnemies(int enemyType, int enemySubType, IEnumerable<Vector2> spawnPoints)
    {
        if (CurrentStep != ScenarioStepState.JustCreated)
        {
            Log.Error("Currently excpect, that enemy spawns can't be changed at inprogress");
            return;
        }
        _enemyTypeToSpawn = enemyType;
        _enemySubTypeToSpawn = enemySubType;
        _spawnPoints = [.. spawnPoints];
        _needToSpawnEnemy = true;
    }

    /// <summary>
    /// The first entry decides the type and subtype for all points. For example, (3, 2, A) and (5,
    /// 1, B) give type 3, subtype 2 at both A and B. Without entries both fall back to 1, but there
    /// are no points, so nothing spawns.
    /// </summary>
    public void SetSpawnedEnemies(params EnemySpawnSettings[] settings) => SetSpawnedEnemies(
        settings is [var first, ..] ? first.EnemyType : 1,
        settings is [var one, ..] ? one.EnemySubType : 1,
        settings.Select(static enemy => enemy.SpawnPosition));

    public override void Start()
    {
        base.Start();
        // Reset clears this flag, so a Start without new data spawns nothing and just finishes.
        if (_needToSpawnEnemy)
        {
            var enemy = new EnemySettingsInfo(EnemySettingsSources.Wave, 1, _enemyTypeToSpawn, _enemySubTypeToSpawn);
            foreach (var point in _spawnPoints)
            {
                // The enemy may not exist yet, as the result can still be Promised. That is why it
                // is made passive in Step and not here.
                var result = EnemySpawnSystem.CreateEnemyBySpawnWave(enemy, point);
                _spawnResults.Add((result, result.Use));
            }
        }
        Finish();
    }

    public void Step()
    {
        // Goes backwards so that RemoveAt doesn't shift entries that are still to be visited.
        for (var i = _spawnResults.Count - 1; i >= 0; i--)
        {
            var (result, use) = _spawnResults[i];
            // The same request is still waiting for its enemy, so look again on the next call.
            if (result.Use == use && result.State == SpawnStates.Promised)
                continue;
            _spawnResults.RemoveAt(i);
            // The entry is gone in any case. If Use has changed, the result now stands for another
            // request, and its enemy must not be made passive.
            if (result.Use != use || result is not { State: SpawnStates.Alive, Result: { } enemy })
                continue;
            enemy.IsPassive = true;
            enemy.AggrTarget = null;
            // Clears only the Rotation flag and keeps the other capabilities.
            enemy.CurrentCapabilities &= ~Capabilities.Rotation;
        }
    }

    public override void Reset()
    {
        base.Reset();
        _needToSpawnEnemy = false;
        _enemyTypeToSpawn = 0;
        _enemySubTypeToSpawn = 0;
        _spawnPoints = [];
    }

    public readonly record struct EnemySpawnSettings(int EnemyType, int EnemySubType, Vector2 SpawnPosition);
}

[ServerSyncedEntity(EntityTypeCode.SpawnGraveStep)]
public sealed partial class SpawnGraveStep : BaseScenarioStep
{
    private const int GraveDefId = 5001;

    private Vector2 _pointToSpawn;
    private int _droppedKrobles;
    private float _upSpeedValue;

    /// <summary>
    /// The krobles become both the maximum and the current amount, so with 30 the grave starts full
    /// at 30 of 30. The speed value becomes the grave's TransferPackFactor.
    /// </summary>
    public void InitData(Vector2 pointToSpawn, int droppedKrobles, float upSpeedValue)
    {
        _pointToSpawn = pointToSpawn;
        _droppedKrobles = droppedKrobles;
        _upSpeedValue = upSpeedValue;
    }

    public override void Start()
    {
        base.Start();
        this.Create<Grave>(grave =>
        {
            grave.GraveDefId = GraveDefId;
            grave.TransferPackFactor = _upSpeedValue;
            grave.MaxResourceAmount = _droppedKrobles;
            grave.ResourceAmount = _droppedKrobles;
            grave.Position = _pointToSpawn;
        });
        Finish();
    }
}

[ServerSyncedEntity(EntityTypeCode.SpawnPlayerAtPositionStep)]
public sealed partial class SpawnPlayerAtPositionStep : BaseScenarioStep
{
    private Vector2 _targetPosition;

    public void SetTargetPosition(Vector2 targetPosition) => _targetPosition = targetPosition;

    public override void Start()
    {
        base.Start();
        // Loops over a copy, so the loop holds even if respawning changes the set of players.
        foreach (var player in this.GetAll<Player>().ToArray())
        {
            // Living players are marked as dead too, so SpawnAt starts from the same state for
            // everyone: dead, with Incarnation 0.
            player.IsDead = true;
            player.Incarnation = 0;
            player.SpawnAt(_targetPosition);
        }
        Finish();
    }
}

/// <summary>Spawns the first collector of the location.</summary>
[ServerSyncedEntity(EntityTypeCode.SpawnCollectorStep)]
public sealed partial class SpawnCollectorStep : BaseScenarioStep
{
    /// <summary>
    /// Remembers that Start ran before GameMode was set, so the binding in Rules knows that a spawn
    /// is still due.
    /// </summary>
    private bool _needToSpawnCollector;

    [Tracked] public partial GameModeBase GameMode { get; set; }

    [Tracked] public partial MatchStaticParameters MatchStaticParameters { get; set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<SpawnCollectorStep>();

    public override void Rules(ListenerContext context)
    {
        ArgumentNullException.ThrowIfNull(context);
        context.For(this).On(step => step.GameMode).BindToValue(mode =>
        {
            if (mode is not null && _needToSpawnCollector && IsInProgress)
                Spawn();
        });
    }

    public override void Start()
    {
        base.Start();
        if (GameMode is null)
            _needToSpawnCollector = true;
        else
            Spawn();
    }

    public override void Reset()
    {
        base.Reset();
        _needToSpawnCollector = false;
    }

    private void Spawn()
    {
        // A missing or empty collector list is logged, and a spawner of another type is passed
        // over silently. Finish runs in each case, so the script doesn't get stuck here.
        if (MatchStaticParameters.GetInteractiveObjectSettings().Collectors is not [var info, ..])
            Log.Error($"There wasn't any collector info in level defs for map id - {MatchStaticParameters.LocationId}");
        else if (GameMode.Arena.CollectorSpawner is DefaultCollectorSpawner spawner)
            spawner.AddCollectorToSpawn(info, 0);
        Finish();
    }
}

/// <summary>Applies the effects of picking up a tutorial item.</summary>
[ServerSyncedEntity(EntityTypeCode.PickupTutorialItemScenarioStep)]
public sealed partial class PickupTutorialItemScenarioStep : BaseScenarioStep
{
    private TutorialMatchScenarioManager? _tutorialMatchScenarioManager;
    private PickupType _pickupType;
    private bool _collectOnlyDrop;

    [Sync] public partial Signal<PickupType> PickedUpItem { get; private set; }

    private static new ILogger Log => field ??= LogManager.GetLogger<PickupTutorialItemScenarioStep>();

    public void SetData(TutorialMatchScenarioManager manager, PickupType pickupType, bool collectOnlyDrop)
    {
        _tutorialMatchScenarioManager = manager;
        _pickupType = pickupType;
        _collectOnlyDrop = collectOnlyDrop;
    }

    public override void Start()
    {
        base.Start();
        switch (_pickupType)
        {
            // With _collectOnlyDrop the player touches the pickups lying in the arena. Otherwise
            // the next case fills the energy to its maximum without using any pickup.
            case PickupType.TutorialRageEnergy when _collectOnlyDrop:
                TakeRageEnergy();
                break;
            case PickupType.TutorialRageEnergy:
                // If the player, the profile or the rage model is missing, nothing is filled, but
                // the step still signals and finishes.
                if (FirstPlayer?.Profile?.RageModel is { } rage)
                    rage.CurrentEnergyCount = rage.MaxEnergyCount;
                break;
            case PickupType.TutorialPistol:
                _tutorialMatchScenarioManager!.AvailableWeapon();
                break;
            default:
                Log.Error($"Unknown tutorial pickup {_pickupType} was activated");
                break;
        }
        // Also called for unknown types, and before Finish, so listeners hear of the item before
        // the step ends.
        PickedUpItem.Call(_pickupType);
        Finish();
    }

    public override void Reset()
    {
        base.Reset();
        _tutorialMatchScenarioManager = null;
        // None ends up in the default branch of Start, so a start without new data logs an error
        // instead of repeating the last pickup.
        _pickupType = PickupType.None;
    }

    private void TakeRageEnergy()
    {
        if (FirstPlayer is not { } player)
            return;
        // Loops over a copy, because touching a pickup can remove it from the arena.
        foreach (var pickup in this.GetAll<Pickup>().ToArray())
        {
            if (pickup is { Enabled: true, ResourceType: ArenaResourceType.RageEnergy })
                pickup.OnPlayerTouch(player);
        }
    }
}
