/*
 * Checks what the debug proxies draw for a player, an enemy and the obstacles of pathfinding. The
 * constructor runs a few ticks so that the client has entities. The tests then set flags in
 * _settings and call Draw themselves, without an overlay. The proxies keep the settings objects,
 * so a flag that is set later counts at the next Draw, and Take returns just the shapes added
 * since the previous Take.
 */
using Client.Tests.Battle;
using Game.Client.DevTools;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Actors.Enemies;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Game.Common.Definitions.Models.GameModes;

namespace Client.Tests.DevTools;

public sealed class ProxyTests : IDisposable
{
    private readonly TestMatch _match = new(GameModeCode.DevMode, players: 1, bots: 1);
    private readonly TestRoom _room;
    private readonly Recorder _drawer = new();
    private readonly DevToolSettings _settings = new();

    public ProxyTests()
    {
        _room = new TestRoom(_match).Enter();
        _room.Run(5);
    }

    /// <summary>
    /// Looked up again at each use. There has to be a player in the client's domain, which the
    /// ticks in the constructor ensure.
    /// </summary>
    private Player Player => _room.Room.Core!.Domain.All<Player>()[0];

    [Fact]
    public void OnlyEnabledPlayerDetailsAreDrawn()
    {
        var proxy = new PVPDebugToolPlayerProxy(Player, _settings.PlayerState, _settings.PlayerEquipmentState, _settings.PlayerShapeState);
        proxy.Draw(_drawer);
        // No flag is set yet, so Draw must add nothing.
        Assert.Empty(_drawer.Take());

        _settings.PlayerState.ShowHealth = true;
        Player.Health = 80;
        var position = Player.CurrentStateToView!.Position;
        proxy.Draw(_drawer);
        var label = Assert.Single(_drawer.Take());
        // Each detail starts with a line break, so even a single one has it in front. The label
        // begins 1.5 to the left of the player.
        Assert.Equal((Color.blue, $"\nhp:80/{Player.MaxHealth}", position - new Vector2(1.5f, 0f)), (label.Color, label.Text, label.Position));
        // The label comes with a small polygon around the player, whose first corner is 0.15 lower
        // on both axes.
        Assert.Equal(position - new Vector2(0.15f, 0.15f), label.Polygon.Points[0]);

        // Positions are drawn only together with the radius.
        _settings.PlayerState.ShowHealth = false;
        _settings.PlayerShapeState.ShowServerPosition = true;
        proxy.Draw(_drawer);
        Assert.Empty(_drawer.Take());
        _settings.PlayerShapeState.ShowRadius = true;
        proxy.Draw(_drawer);
        Assert.Equal(Color.red, Assert.Single(_drawer.Take()).Color);
    }

    [Fact]
    public void TheHitLogKeepsTheLastFiveHitsAndIgnoresHealing()
    {
        var proxy = new PVPDebugToolPlayerProxy(Player, _settings.PlayerState, _settings.PlayerEquipmentState, _settings.PlayerShapeState);
        _settings.PlayerState.ShowHits = true;
        var seen = "";
        // Relative to the start, health goes to -10, -30, -15, -25, -35, -36, -38, -41 and -45.
        // The expected text fits hits measured from the lowest health so far: healing to -15 and
        // the drop to -25 add nothing, and -35 counts as 5 below -30. That makes 10, 20, 5, 1, 2,
        // 3 and 4, of which the last five remain.
        foreach (var change in new[] { -10, -20, +15, -10, -10, -1, -2, -3, -4 })
        {
            Player.Health += change;
            proxy.Draw(_drawer);
            // Take empties the recorder in each round, so the variable ends up with the label of
            // the last Draw only.
            seen = Assert.Single(_drawer.Take()).Text;
        }
        Assert.Equal("\nhits:\n\t-5.0\n\t-1.0\n\t-2.0\n\t-3.0\n\t-4.0", seen);
    }

    [Fact]
    public void EnemyDetailsAndPathfindingObstaclesCanBeDrawn()
    {
        _match.Spawn(Game.Server.Fight.Actors.Enemies.EnemyBehaviorTypes.CommonEnemy, new Vector2(2f, 2f));
        // The enemy is spawned on the server and reaches the client's domain through these ticks.
        _room.Run(2);
        var enemy = _room.Room.Core!.Domain.All<Enemy>()[0];
        var proxy = new PVPDebugToolEnemyProxy(enemy, _settings.ZombieState, _settings.ZombieShapeState);
        _settings.ZombieShapeState.ShowAttackCone = true;
        proxy.Draw(_drawer);
        Assert.Empty(_drawer.Take());
        _settings.ZombieState.ShowSpeed = _settings.ZombieShapeState.ShowRadius = _settings.ZombieShapeState.ShowBulletBody = true;
        proxy.Draw(_drawer);
        // The colours are compared in sequence, so the order of drawing is checked as well.
        Assert.Equal([Color.red, Color.black, Color.cyan], _drawer.Take().Select(shape => shape.Color));

        var paths = new PVPDebugToolPathfindingProxy(_room.Room.LocationId, _room.Room.Core, _settings.CommonState);
        _settings.CommonState.ShowPathfindingObstacles = true;
        // Created directly in the client's container, so the obstacle is there for the next Draw
        // without another tick of the server.
        _room.Room.Core!.Container.Create<Obstacle>(static obstacle => (obstacle.ObstacleDefId, obstacle.Scale) = (1, Vector2.one));
        paths.Draw(_drawer);
        Assert.True(paths.IsInitialized);
        Assert.NotEmpty(_drawer.Take());
    }

    public void Dispose()
    {
        // The room is linked to the match, so it goes first.
        _room.Dispose();
        _match.Dispose();
    }
}
