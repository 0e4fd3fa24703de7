/*
 * Builds a walled arena full of moving bodies and measures one physics tick in it. Build places
 * the walls, obstacles, players, enemies and bullets. Step then updates the players one by one,
 * lets the world move the rest, copies the positions of the enemies to their second bodies, and
 * updates the bullets last. The tick counter and the bodies carry over from one step to the next,
 * so the arena keeps evolving during a run.
 */
using BenchmarkDotNet.Attributes;
using Game.Common.Base;
using Game.Common.Fight.PhysicSystem;

namespace Benchmarks.Fight;

/// <summary>
/// The physics of a tick in a crowded arena: 8 players and 60 bullets that are moved separately, 80 obstacles, and the enemies. Ten times as many
/// enemies should cost little more than ten times as much.
/// </summary>
[MemoryDiagnoser]
public class WorldStep
{
    private const int Players = 8;
    private const int Bullets = 60;
    private const int Obstacles = 80;
    /// <summary>
    /// A body turns when the sum of the tick and its index is divisible by this, which spreads the
    /// turns evenly over the ticks: at tick 3, the bodies 13, 29, 45 and so on turn.
    /// </summary>
    private const int TurnEvery = 16;

    private static readonly Rect Arena = new(-20f, -14f, 40f, 28f);

    private readonly List<IPhysicBody> _walkers = [];
    /// <summary>
    /// An enemy has two bodies: Movement has a velocity and is moved by the world, and ForBullets
    /// only follows it, so the two must stay paired.
    /// </summary>
    private readonly List<(IPhysicBody Movement, IPhysicBody ForBullets)> _enemies = [];
    private readonly List<IPhysicBody> _bullets = [];
    /// <summary>
    /// The fixed seed gives the same arena and the same sequence of turns in each run, which keeps
    /// results comparable.
    /// </summary>
    private readonly Rnd _rnd = new(1);
    private PelmarWorldAdapter _world = null!;
    private int _tick;
    private int _hits;

    [Params(40, 400)]
    public int Enemies { get; set; }

    [GlobalSetup]
    public void Build()
    {
        _world = new PelmarWorldAdapter(0.1f);
        foreach (var side in new[] { -1f, 1f })
        {
            // The walls are centred one unit outside the arena: at x = -21 and 21 around -20 to
            // 20, and at y = -15 and 15 around -14 to 14.
            _world.CreateRectanglePhysicBody("wall", new Vector2(1f, 16f), new Vector2(side * 21f, 0f), 0f, LogicalBodyTypes.WallPart);
            _world.CreateRectanglePhysicBody("wall", new Vector2(22f, 1f), new Vector2(0f, side * 15f), 0f, LogicalBodyTypes.WallPart);
        }
        for (var i = 0; i < Obstacles; i++)
        {
            _world.CreateRectanglePhysicBody(
                "obstacle", new Vector2(0.2f + _rnd.Value * 0.5f, 0.2f + _rnd.Value * 0.5f), GetRandomPosition(), _rnd.Value * 90f, LogicalBodyTypes.Obstacle);
        }
        for (var i = 0; i < Players; i++)
            _walkers.Add(_world.CreateCirclePhysicBody("player", 0.3f, GetRandomPosition(), LogicalBodyTypes.Player));
        for (var i = 0; i < Enemies; i++)
        {
            var position = GetRandomPosition();
            _enemies.Add((
                _world.CreateCirclePhysicBody("enemy", 0.3f, position, LogicalBodyTypes.EnemyMovement),
                _world.CreateRectanglePhysicBody("enemy", new Vector2(0.3f, 0.5f), position, 0f, LogicalBodyTypes.EnemyForBulletsBody)));
        }
        for (var i = 0; i < Bullets; i++)
        {
            var bullet = _world.CreateCirclePhysicBody("bullet", 0.15f, GetRandomPosition(), LogicalBodyTypes.Bullet);
            bullet.OnTouch += _ => _hits++;
            _bullets.Add(bullet);
        }
        // Bullets get no velocity here. Each receives its first one in Step, within the first 16
        // ticks.
        foreach (var body in _walkers.Concat(_enemies.Select(static enemy => enemy.Movement)))
            body.Velocity = GetRandomVelocity(3f);
    }

    [Benchmark]
    public int Step()
    {
        _tick++;
        for (var i = 0; i < _walkers.Count; i++)
        {
            if ((_tick + i) % TurnEvery == 0)
                _walkers[i].Velocity = GetRandomVelocity(3f);
            _walkers[i].ForceSeparateBodyUpdate();
        }
        _world.RecalculatePhysicWorldState();
        for (var i = 0; i < _enemies.Count; i++)
        {
            var (movement, forBullets) = _enemies[i];
            if ((_tick + i) % TurnEvery == 0)
                movement.Velocity = GetRandomVelocity(2f);
            // This has to follow the world's update and precede that of the bullets, or the
            // bullets would meet the enemies where they were a tick ago.
            forBullets.ForceSetPosition(movement.Position);
        }
        for (var i = 0; i < _bullets.Count; i++)
        {
            if ((_tick + i) % TurnEvery == 0)
            {
                // Starting again elsewhere every 16 ticks keeps the bullets spread over the arena,
                // rather than leaving them wherever they have ended up.
                _bullets[i].ForceSetPosition(GetRandomPosition());
                _bullets[i].Velocity = GetRandomVelocity(12f);
            }
            _bullets[i].ForceSeparateBodyUpdate();
        }
        // Returning the count makes the touches part of the result, so the work can't be optimized
        // away.
        return _hits;
    }

    private Vector2 GetRandomPosition() => _rnd.InsideRect(Arena);

    /// <summary>
    /// Turns a unit vector by a random angle in degrees and scales it, so only the direction varies
    /// and the length is the given speed.
    /// </summary>
    private Vector2 GetRandomVelocity(float speed) => Vector2.right.Rotate(_rnd.Value * 360f) * speed;
}
