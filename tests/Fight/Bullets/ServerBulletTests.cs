/*
 * Fires server bullets into a physics world and checks whom they hit, with what damage and where
 * they explode. Fly creates a bullet from a descriptor, hands it to a processor and runs its
 * ticks. When an attack takes effect, the processor's Resolver writes it down as text, while
 * explosions are read from the signals in the dispatcher. All flights follow the x axis, so x
 * alone describes a position.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Game.Common.Entities.GameNodes;
using Game.Common.Fight.Actors;
using Game.Common.Fight.PhysicSystem;
using Game.Common.Fight.WeaponSystem.AttackDescriptors;
using Game.Common.Fight.WeaponSystem.BulletSystem;
using Game.Common.Fight.WeaponSystem.BulletSystem.ServerBullets;

namespace Fight.Tests.Bullets;

public sealed class ServerBulletTests : IDisposable
{
    private const int TickMs = 100;
    private const float Range = 10f;

    private readonly TestCore _core = new();
    private readonly PelmarWorldAdapter _world = new(TickMs / 1000f);
    private readonly Resolver _resolver = new();

    private string Explosions => string.Join(
        ' ',
        _core.Core.Dispatcher.GetEventsSince(-1).OfType<SignalNetEvent<Vector2>>()
            .Select(static signal => $"{signal.Arguments.x:0.#}"));

    public void Dispose() => _world.Dispose();

    /// <summary>Bullets fly 2 units per tick and do 10 damage. Hits are listed with their damage, position and target.</summary>
    [Theory]
    [InlineData("plain", "e4.6", "10 at 4 e4.6", "4")]
    [InlineData("plain", "", "10 at 10", "")]
    [InlineData("plain", "w4.6", "10 at 4 w4.6", "4")]
    [InlineData("cumulative", "e5.6", "15 at 5 e5.6", "5")]
    [InlineData("cumulative", "", "20 at 10 -", "")]
    [InlineData("through", "e2.6 e3.6 e5.6 e7.6", "10 at 2 e2.6, 5 at 3 e3.6, 2 at 5 e5.6", "2 3 5")]
    [InlineData("through", "e2.6 w4.6 e7.6", "10 at 2 e2.6", "2 4")]
    [InlineData("through", "", "", "")]
    public void StraightBulletsDamageWhatTheyHit(string kind, string bodies, string hits, string explosions)
    {
        foreach (var body in bodies.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // The letter chooses the body, a wall or an enemy, and the rest is its x. The text
            // itself serves as the name in the hit list.
            object owner = body[0] == 'w' ? new Block(body) : body;
            var type = body[0] == 'w' ? LogicalBodyTypes.Obstacle : LogicalBodyTypes.EnemyForBulletsBody;
            // With radius 0.5, a body at 4.6 begins at 4.1, so a bullet of radius 0.1 touches it
            // at 4.
            _world.CreateCirclePhysicBody(owner, 0.5f, new Vector2(float.Parse(body[1..]), 0f), type);
        }
        var descriptor = new ServerStraightforwardBulletDescriptor([new StraightAttackDescriptor { BaseDamageValue = 10 }], 3, 1, 1, _world, 0.1f, 1f)
        {
            DefDamageValue = 10,
            MaxDistance = Range,
            Velocity = new Vector2(20f, 0f),
        };
        switch (kind)
        {
            case "plain":
                Fly(new ServerStraightforwardBulletProcessor(_resolver), descriptor);
                break;
            case "cumulative":
                // Damage grows with the distance flown: 10 * (1 + 5 / 10) = 15 at 5, and 20 at the
                // full range.
                Fly(new ServerStraightCumulativeBulletProcessor(_resolver), descriptor);
                break;
            default:
                // Damage halves in whole numbers from target to target: 10, 5, 2. The fourth body
                // isn't hit, and a wall causes an explosion but no attack.
                Fly(new ServerStraightFlyThrowBulletProcessor(_resolver), descriptor);
                break;
        }
        Assert.Equal(hits, string.Join(", ", _resolver.Hits));
        Assert.Equal(explosions, Explosions);
    }

    [Fact]
    public void ThrownBulletsTakeEffectAfterTheirFlightTime()
    {
        var target = new Vector2(7f, 0f);
        var processor = new ServerBallisticBulletProcessor(_resolver, TickMs);
        var descriptor = new ServerBallisticBulletDescriptor([new AoeAttackDescriptor { BaseDamageValue = 4 }], 3, 1, 1, 0.25f) { TargetPosition = target };
        // Two ticks are 200 ms, less than the flight time of 250 ms; the third tick passes it.
        var bullet = Fly(processor, descriptor, ticks: 2);
        Assert.True(bullet.IsActive);
        processor.OnTick();
        Assert.Equal("4 at 7", _resolver.Hits.Single());
        Assert.Equal("7", Explosions);
        Assert.False(bullet.IsActive);
    }

    [Fact]
    public void AnAttackThatThrowsEndsOnlyItsOwnBullet()
    {
        var log = MatchLog.CollectErrors();
        var processor = new ServerStraightforwardBulletProcessor(_resolver);
        var descriptor = new ServerStraightforwardBulletDescriptor([new StraightAttackDescriptor()], 3, 1, 1, _world, 0.1f, 1f)
        {
            MaxDistance = Range,
            Velocity = new Vector2(20f, 0f),
        };
        var lasting = Fly(processor, descriptor, ticks: 0);
        // The first bullet was created with a range of 10, and changing the descriptor doesn't
        // shorten it. Only the second ends within its first tick, where the resolver throws.
        descriptor.MaxDistance = 1f;
        _resolver.IsBroken = true;
        var failing = Fly(processor, descriptor, ticks: 3);
        // Both bullets share the processor, so the three ticks of the second also carry the first
        // to 3 * 2 = 6.
        Assert.Equal((false, true, 6f), (failing.IsActive, lasting.IsActive, lasting.Position.x));
        Assert.Single(log);
    }

    /// <summary>Weapons share their pooled bullets.</summary>
    [Theory]
    [InlineData(0.1f, 0.6f, 1)]
    [InlineData(0.6f, 0.1f, 0)]
    public void ReusedBulletsHaveTheRadiusOfTheirWeapon(float first, float second, int hits)
    {
        var processor = new ServerStraightforwardBulletProcessor(_resolver);
        var bullet = Shoot(first);
        // Added after the first shot, which therefore can't hit it. The body's edge is 0.5 from
        // the flight path: radius 0.6 reaches it, 0.1 doesn't.
        _world.CreateCirclePhysicBody("beside", 0.5f, new Vector2(5f, 1f), LogicalBodyTypes.EnemyForBulletsBody);
        // The second shot must get the very same object, or the test wouldn't cover reuse.
        Assert.Same(bullet, Shoot(second));
        Assert.Equal(hits, _resolver.Hits.Count(static hit => hit.EndsWith("beside", StringComparison.Ordinal)));

        ServerStraightforwardBullet Shoot(float size) => Fly(
            processor,
            new ServerStraightforwardBulletDescriptor([new StraightAttackDescriptor()], 3, 1, 1, _world, size, 1f)
            {
                MaxDistance = Range,
                Velocity = new Vector2(20f, 0f),
            });
    }

    /// <summary>
    /// The default of 20 ticks covers 40 units, enough for a straight bullet with a range of 10 to
    /// end.
    /// </summary>
    private TBullet Fly<TBullet>(IBulletProcessor<TBullet> processor, IGameNodeDescriptor descriptor, int ticks = 20)
        where TBullet : BaseServerBulletEntity
    {
        var bullet = _core.Core.GameNodeFactory.Create<TBullet>(descriptor)!;
        processor.AddBullet(bullet);
        for (var i = 0; i < ticks; i++)
            processor.OnTick();
        return bullet;
    }

    private sealed class Block(string name) : ObstacleCommon
    {
        public override string ToString() => name;
    }

    private sealed class Resolver : IAttackDescriptorResolver
    {
        public List<string> Hits { get; } = [];

        public bool IsBroken { get; set; }

        public void Resolve(IAttackDescriptor attackDescriptor, Vector2 bulletPosition, object?[] suggestedTargets)
        {
            if (IsBroken)
                throw new InvalidOperationException();
            // A null target appears as a dash, and an empty array adds nothing.
            var targets = string.Concat(suggestedTargets.Select(static target => $" {target ?? "-"}"));
            Hits.Add($"{attackDescriptor.BaseDamageValue} at {bulletPosition.x:0.#}{targets}");
        }
    }
}
