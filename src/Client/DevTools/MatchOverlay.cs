/*
 * Shows the debug drawings of a match, and a small window with frame rate and enemy count, in
 * steps set by a level from 0 to 3. Initialize must run first: it creates the visualizer and the
 * GUI and applies the level held by the tools manager. Update then refills one list of drawables
 * each frame, which the visualizer shares. The proxies read their flags from the shared settings
 * that ShowLevel writes, so a new level needs no new proxies.
 */
using Engine;
using Engine.Graphics;
using Engine.Input;
using Engine.Ui;
using Game.Client.Fight;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Client.Fight.DebugDrawing;
using Game.Client.Vellum.Fight._Zaridoro.Facade.DI;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;

namespace Game.Client.DevTools;

/// <summary>Lays the developers' drawings over a match. F3 shows more of them each time, and after all of them none.</summary>
public sealed class MatchOverlay : Component
{
    /// <summary>
    /// Keeps a proxy per entity across frames, because player and enemy proxies carry a log of hits
    /// that would be lost if they were created anew.
    /// </summary>
    private readonly Dictionary<IEntity, IDebugDrawable> _proxies = [];
    private readonly List<IDebugDrawable> _drawables = [];
    private readonly DevToolSettings _settings = new();
    private ClientMatch _match = null!;
    private IRxZaridoroFacade _facade = null!;
    private IDebugToolsManager _tools = null!;
    private PVPDebugToolCurrentPlayerProxy? _currentPlayer;
    private Visualizer _visualizer = null!;
    private PVPDebugToolPathfindingProxy _pathfinding = null!;
    private ImmediateGui _gui = null!;
    private Rect _window = new(570f, 8f, 220f, 60f);
    private float _frameTime;

    public void Initialize(ClientMatch match, IRxZaridoroFacade facade, int locationId, IDebugToolsManager tools)
    {
        (_match, _facade, _tools) = (match, facade, tools);
        _visualizer = SceneObject.AddComponent<Visualizer>();
        // The list is handed over once, so Update has to clear and refill this instance instead of
        // replacing it.
        _visualizer.DebugDrawables = _drawables;
        _pathfinding = new PVPDebugToolPathfindingProxy(locationId, match.Core, _settings.CommonState);
        _gui = ImmediateGui.Create();
        _gui.Described += DescribeWindow;
        ShowLevel(tools.Level);
    }

    protected override void OnDestroy() => _gui?.SceneObject.DestroyNow();

    protected override void Update()
    {
        // The remainder wraps the level: after 3 comes (3 + 1) % 4 = 0.
        if (GameInput.WasPressed(Key.F3))
            ShowLevel((_tools.Level + 1) % 4);
        // Clearing comes before the level check, so that level 0 leaves the visualizer an empty
        // list.
        _drawables.Clear();
        if (_tools.Level == 0)
            return;
        _drawables.Add(_pathfinding);
        Collect<Obstacle>(obstacle => new PVPDebugToolObstacleProxy(obstacle, _settings.CommonState));
        Collect<Trap>(trap => new PVPDebugToolTrapProxy(trap, _settings.CommonState));
        Collect<Wall>(wall => new PVPDebugToolWallProxy(wall, _settings.CommonState));
        Collect<IEnemySpawnZone>(zone => new PVPDebugToolEnemySpawnProxy(zone, _settings.CommonState));
        Collect<Enemy>(enemy => new PVPDebugToolEnemyProxy(enemy, _settings.ZombieState, _settings.ZombieShapeState));
        Collect<Player>(player => new PVPDebugToolPlayerProxy(
            player, _settings.PlayerState, _settings.PlayerEquipmentState, _settings.PlayerShapeState));
        // Tried again each frame until the controlled player, the facade's player and the perks
        // are all there. The proxy is then kept.
        if (_currentPlayer is null && _match.ControlledPlayer is not null && _facade.GetCurrentPlayer() is { } own && _facade.GetCurrentPerks() is { } perks)
            _currentPlayer = new PVPDebugToolCurrentPlayerProxy(_facade.GetCurrentInput(), own, perks, _settings.PlayerShapeState);
        if (_currentPlayer is not null)
            _drawables.Add(_currentPlayer);
        _visualizer.CurrentPlayerPosition = _match.ControlledPlayer?.CurrentStateToView?.Position ?? default;
    }

    private void DescribeWindow()
    {
        // Moves 5% of the way to the latest frame time on each call, which steadies the number. It
        // starts at zero, so the first readings are too high: 0.016 s gives 0.0008, which the
        // label limits to 0.001 and shows as 1000.
        _frameTime = float.Lerp(_frameTime, Time.UnscaledDeltaTime, 0.05f);
        if (!_settings.DebugInfo.HasAnyShowFlags)
            return;
        _window = _gui.Window(1337, _window, "debug info", () =>
        {
            _gui.DragWindow(new Rect(0f, 0f, 180f, 80f));
            _gui.Label($"fps:{1f / Math.Max(_frameTime, 0.001f):000}");
            _gui.Label($"Total Alive Enemies Count: {_match.Core.Domain.All<Enemy>().FindAll(static enemy => !enemy.IsDead).Count}");
        });
    }

    /// <summary>
    /// Levels add up: 1 shows the arena and the window, 2 adds shapes, 3 adds labels. Flags are
    /// assigned rather than only switched on, so returning to 0 clears them.
    /// </summary>
    private void ShowLevel(int level)
    {
        _tools.Level = level;
        _settings.DebugInfo.ShowFPS = _settings.DebugInfo.ShowEnemyCount = level >= 1;
        var (common, player, zombie) = (_settings.CommonState, _settings.PlayerShapeState, _settings.ZombieShapeState);
        common.ShowObstacles = common.ShowTraps = common.ShowEnemySpawns = common.ShowPathfindingObstacles = level >= 1;
        player.ShowRadius = player.ShowClientPosition = player.ShowServerPosition = player.ShowMoveDirection = player.ShowPerkRadius = level >= 2;
        player.ShowAttackCone = player.ShowBodySize = zombie.ShowRadius = zombie.ShowBulletBody = zombie.ShowAttackRadius = level >= 2;
        var (state, enemy) = (_settings.PlayerState, _settings.ZombieState);
        state.ShowHealth = state.ShowDamage = state.ShowSpeed = state.ShowHits = state.ShowPerkCooldown = level >= 3;
        enemy.ShowHealth = enemy.ShowDamage = enemy.ShowSpeed = enemy.ShowHits = level >= 3;
    }

    private void Collect<T>(Func<T, IDebugDrawable> create)
        where T : class, IEntity
    {
        foreach (var entity in _match.Core.Domain.Living<T>())
        {
            // The proxies read these properties without a null check. A skipped entity gets no
            // proxy yet and is looked at again in the next frame.
            if (entity is Player { Profile: null } or Enemy { SettingsData: null })
                continue;
            if (!_proxies.TryGetValue(entity, out var proxy))
                _proxies[entity] = proxy = create(entity);
            _drawables.Add(proxy);
        }
    }
}
