/*
 * Keeps the drawings of a battle room in step with its entities and hands them to the debug
 * drawer. Update compares the entities of each enabled kind with a dictionary of proxies, creates
 * or drops proxies for the differences, and rebuilds the shared list of drawables only when
 * something has changed. The proxies check the settings themselves when drawn, so switching a flag
 * off hides them without a rebuild. Work is spread over frames: once one change is found, the
 * remaining kinds wait for a later Update. Dispose takes the list away from the drawer again.
 */
using System.Globalization;
using Client.Battle;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.DebugDrawing;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Base;
using Game.Common.Entities;
using Game.Common.Entities.Room;
using Game.Common.Fight.Actors;

namespace Game.Client.DevTools;

/// <summary>Draws shapes and labels over the entities of a match.</summary>
public sealed class PVPDebugToolDrawer : BaseDebugToolDrawer<BaseBattleRoom>
{
    private readonly IDebugDrawer _debugDrawer;
    private readonly IRxZaridoroFacade _rxZaridoroFacade;
    /// <summary>
    /// The keys of these dictionaries are the entities known so far, against which Refresh compares
    /// the current ones. A kind whose flags are off is not compared, so its dictionary may lag
    /// behind until it is shown again.
    /// </summary>
    private readonly Dictionary<Player, IDebugDrawable> _playerProxies = [];
    private readonly Dictionary<Enemy, IDebugDrawable> _enemyProxies = [];
    private readonly Dictionary<Obstacle, IDebugDrawable> _obstacleProxies = [];
    private readonly Dictionary<Trap, IDebugDrawable> _trapProxies = [];
    private readonly Dictionary<Wall, IDebugDrawable> _wallProxies = [];
    private readonly Dictionary<IEnemySpawnZone, IDebugDrawable> _spawnZonesProxies = [];
    private readonly PVPDebugToolPathfindingProxy _pathfindingObstaclesProxy;
    private readonly TutorialDebugObstacleDrawer? _tutorialDebugObstacleDrawer;
    private readonly List<IDebugDrawable> _debugDrawables = [];
    private PVPDebugToolCurrentPlayerProxy? _currentPlayerProxy;

    /// <summary>
    /// The room must already have its match here, because the pathfinding proxy keeps a reference
    /// to it.
    /// </summary>
    public PVPDebugToolDrawer(DebugToolServices services, IDebugDrawer debugDrawer, IRxZaridoroFacade rxZaridoroFacade, BaseBattleRoom room)
        : base(services, room)
    {
        (_debugDrawer, _rxZaridoroFacade) = (debugDrawer, rxZaridoroFacade);
        _pathfindingObstaclesProxy = new PVPDebugToolPathfindingProxy(room.LocationId, room.Core!, CommonState);
        if (room.Type == RoomTypeCode.Tutorial)
            _tutorialDebugObstacleDrawer = new TutorialDebugObstacleDrawer(CommonState);
    }

    private DevToolCommonState CommonState => Settings.CommonState;

    /// <summary>Finds the values that were added and removed. Returns whether there are any.</summary>
    public static bool Joint<T>(IReadOnlyCollection<T> oldValues, IReadOnlyCollection<T> newValues, out List<T> addedValues, out List<T> removedValues)
    {
        // Sets make each lookup cheap, and order does not matter. For example, old values A, B and
        // new values B, C give C as added, A as removed and true, while A, B against B, A gives
        // false. The results are new lists, independent of the collections passed in.
        var (old, present) = (oldValues.ToHashSet(), newValues.ToHashSet());
        addedValues = [.. newValues.Where(value => !old.Contains(value))];
        removedValues = [.. oldValues.Where(value => !present.Contains(value))];
        return addedValues.Count + removedValues.Count > 0;
    }

    public override void Update()
    {
        base.Update();
        // A disposed room has no match.
        if (Room.Core is null)
            return;
        var player = Settings.PlayerState;
        var equipment = Settings.PlayerEquipmentState;
        var playerShape = Settings.PlayerShapeState;
        var zombie = Settings.ZombieState;
        var zombieShape = Settings.ZombieShapeState;
        _debugDrawer.DrawGrid = CommonState.ShowGrid;
        // A newly found player alone forces a rebuild only if a list has already been built.
        // Otherwise its proxy waits for the first rebuild, which includes it. When this is true,
        // the || operators below skip every Refresh in this frame, and their differences are still
        // there to be found in the next.
        var changed = FindCurrentPlayer() && _debugDrawables.Count > 0;
        // Only one kind is refreshed per frame. The others follow in the next frames.
        if (CommonState.ShowObstacles)
            changed = changed || Refresh(_obstacleProxies, obstacle => new PVPDebugToolObstacleProxy(obstacle, CommonState));
        // Walls have no flag of their own and follow the one for traps. They are compared only if
        // the traps have not changed.
        if (CommonState.ShowTraps)
        {
            changed = changed || Refresh(_trapProxies, trap => new PVPDebugToolTrapProxy(trap, CommonState))
                || Refresh(_wallProxies, wall => new PVPDebugToolWallProxy(wall, CommonState));
        }
        if (CommonState.ShowEnemySpawns)
            changed = changed || Refresh(_spawnZonesProxies, zone => new PVPDebugToolEnemySpawnProxy(zone, CommonState));
        // One proxy draws both the labels and the shapes of a player, so any flag of the three
        // groups is enough to need it.
        if (player.HasAnyShowFlags || equipment.HasAnyShowFlags || playerShape.HasAnyShowFlags)
        {
            changed = changed || Refresh(
                _playerProxies, model => new PVPDebugToolPlayerProxy(model, player, equipment, playerShape), static model => model.Profile is not null);
        }
        if (zombie.HasAnyShowFlags || zombieShape.HasAnyShowFlags)
        {
            changed = changed || Refresh(
                _enemyProxies, enemy => new PVPDebugToolEnemyProxy(enemy, zombie, zombieShape), static enemy => enemy.SettingsData is not null);
        }
        // The blocked cells belong to no dictionary, so no Refresh would report them. Rebuilding
        // goes on until the proxy has been drawn once with its flag on, which computes the cells
        // and sets IsInitialized.
        if (changed || (CommonState.ShowPathfindingObstacles && !_pathfindingObstaclesProxy.IsInitialized))
            Rebuild();
        // Set in every frame, apart from any rebuild, because the player moves while the list
        // stays the same.
        _debugDrawer.CurrentPlayerPosition = GetCurrentPlayerPosition();
    }

    /// <summary>Removes all drawings, including the grid, which would otherwise stay visible in the lobby.</summary>
    public override void Dispose()
    {
        base.Dispose();
        (_debugDrawer.DebugDrawables, _debugDrawer.DrawGrid) = (null, false);
    }

    protected override void DrawWindowContent(Action<string> label)
    {
        // Needs its own check for a match, as the one in Update does not cover this method.
        if (Settings.DebugInfo.ShowEnemyCount && Room.Core is { } core)
        {
            var count = core.Domain.All<Enemy>().FindAll(static enemy => !enemy.IsDead).Count;
            label(string.Create(CultureInfo.InvariantCulture, $"Total Alive Enemies Count: {count}"));
        }
    }

    /// <summary>
    /// Searches the entities anew on each access and requires a match, which Update has checked
    /// before it gets here.
    /// </summary>
    private Player? OwnPlayer => Room.Core!.Domain.All<Player>().Find(static player => player.Profile is { IsCurrent: true });

    private Vector2 GetCurrentPlayerPosition() => OwnPlayer?.CurrentStateToView?.Position ?? default;

    /// <summary>Returns true once, when the player's entity has appeared. It may be missing in the first frames of a match.</summary>
    private bool FindCurrentPlayer()
    {
        // The proxy reads the perks' colours when it is created, so it has to wait for the perks
        // as well as for the player. Until then this returns false and is tried again in the next
        // frame.
        if (_currentPlayerProxy is not null || OwnPlayer is null
            || _rxZaridoroFacade.GetCurrentPlayer() is not { } player || _rxZaridoroFacade.GetCurrentPerks() is not { } perks)
            return false;
        _currentPlayerProxy = new PVPDebugToolCurrentPlayerProxy(_rxZaridoroFacade.GetCurrentInput(), player, perks, Settings.PlayerShapeState);
        return true;
    }

    /// <param name="proxies">The drawings of the known entities.</param>
    /// <param name="create">Creates the drawing of a new entity.</param>
    /// <param name="isComplete">Whether an entity can be drawn yet. The server sends some kinds in several steps.</param>
    private bool Refresh<T>(Dictionary<T, IDebugDrawable> proxies, Func<T, IDebugDrawable> create, Predicate<T>? isComplete = null)
        where T : class, IEntity
    {
        var entities = Room.Core!.Domain.All<T>();
        // Incomplete entities are filtered out before the comparison. They count as added once
        // they are complete, and as removed if they cease to be.
        if (!Joint(proxies.Keys, isComplete is null ? entities : entities.FindAll(isComplete), out var added, out var removed))
            return false;
        // Joint has copied the removed keys to a list, so the dictionary can change while that
        // list is walked.
        removed.ForEach(entity => proxies.Remove(entity));
        added.ForEach(entity => proxies[entity] = create(entity));
        return true;
    }

    /// <summary>
    /// Refills the same list from the proxies that exist now, including those whose flags are off,
    /// since they draw nothing.
    /// </summary>
    private void Rebuild()
    {
        _debugDrawables.Clear();
        if (_tutorialDebugObstacleDrawer is not null)
            _debugDrawables.Add(_tutorialDebugObstacleDrawer);
        if (_currentPlayerProxy is not null)
            _debugDrawables.Add(_currentPlayerProxy);
        _debugDrawables.Add(_pathfindingObstaclesProxy);
        _debugDrawables.AddRange([
            .. _playerProxies.Values, .. _enemyProxies.Values, .. _obstacleProxies.Values,
            .. _trapProxies.Values, .. _wallProxies.Values, .. _spawnZonesProxies.Values,
        ]);
        // Before the first rebuild the drawer receives no list from here.
        _debugDrawer.DebugDrawables = _debugDrawables;
    }
}
