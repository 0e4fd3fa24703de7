/*
 * Checks the physics world: which bodies touch, how players slide along and out of walls, how
 * bullets and triggers report contacts, and what raycasts return. Each test builds its scene in a
 * fresh world with the helpers Wall and Player. ForceSeparateBodyUpdate then advances a single
 * body by one step, while RecalculatePhysicWorldState is what makes triggers report. Expected
 * positions follow from the step time, the player's radius and the half extents of the walls. The
 * last tests cover disposal, a long random walk and allocations.
 */
using Game.Common.Base;
using Game.Common.Fight.PhysicSystem;

namespace Fight.Tests.PhysicSystem;

public sealed class PhysicWorldTests : IDisposable
{
    /// <summary>
    /// Time of one step: a velocity of 20 moves a body by 2 units per step.
    /// </summary>
    private const float Step = 0.1f;
    /// <summary>
    /// A player's centre stops this far from a surface, so the expected positions contain it.
    /// </summary>
    private const float PlayerRadius = 0.3f;

    private readonly PelmarWorldAdapter _world = new(Step);

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(LogicalBodyTypes.Bullet, LogicalBodyTypes.Obstacle, true)]
    [InlineData(LogicalBodyTypes.Bullet, LogicalBodyTypes.EnemyForBulletsBody, true)]
    [InlineData(LogicalBodyTypes.Bullet, LogicalBodyTypes.ObstacleOnlyForBodies, false)]
    [InlineData(LogicalBodyTypes.Bullet, LogicalBodyTypes.EnemyMovement, false)]
    [InlineData(LogicalBodyTypes.Player, LogicalBodyTypes.PlayerTrigger, true)]
    [InlineData(LogicalBodyTypes.Player, LogicalBodyTypes.ObstacleOnlyForBodies, true)]
    [InlineData(LogicalBodyTypes.Player, LogicalBodyTypes.EnemyMovement, false)]
    [InlineData(LogicalBodyTypes.PlayerClient, LogicalBodyTypes.PlayerTrigger, false)]
    [InlineData(LogicalBodyTypes.PlayerClient, LogicalBodyTypes.WallPart, true)]
    public void BodyTypesDecideWhichBodiesTouch(LogicalBodyTypes moving, LogicalBodyTypes met, bool touches)
    {
        // The met circle covers x from 0.5 to 1.5, and the moving one jumps from 0 to 2 in one
        // step. They do not overlap at either end, so only a check of the whole way finds the
        // touch.
        _world.CreateCirclePhysicBody("met", 0.5f, new Vector2(1f, 0f), met);
        var body = _world.CreateCirclePhysicBody("moving", 0.1f, Vector2.zero, moving);
        var seen = new List<object>();
        body.OnTouch += seen.Add;
        body.Velocity = new Vector2(20f, 0f);

        body.ForceSeparateBodyUpdate();

        Assert.Equal(touches ? ["met"] : [], seen);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(40f)]
    [InlineData(5000f)]
    public void FastPlayersDoNotPassThroughWalls(float speed)
    {
        Wall(new Vector2(5f, 0f), new Vector2(0.05f, 10f));
        var player = Player(Vector2.zero);

        // Gives enough steps to get well past the wall at 5 if it did not hold: 82 steps of 0.1 at
        // speed 1, 4 steps of 4 at speed 40, and 2 steps of 500 at speed 5000.
        Walk(player, new Vector2(speed, 0f), (int)(80 / speed) + 2);

        Assert.Equal(5f - 0.05f - PlayerRadius, player.Position.x, 0.01f);
    }

    [Fact]
    public void PlayersCanLeaveAShapeWithoutExtent()
    {
        // Four equal points make a polygon without area, and the player starts exactly on it,
        // where no direction leads out by itself. Five steps of 0.3 would bring a free player to y
        // = 1.5.
        _world.CreatePolygonPhysicBody("point", new Vector2[4], Vector2.zero, LogicalBodyTypes.Obstacle);
        var player = Player(Vector2.zero);

        Walk(player, new Vector2(0f, 3f), 5);

        Assert.True(player.Position.y > 1f);
    }

    [Fact]
    public void PlayersSlideAlongWallsWithTheRemainingSpeed()
    {
        Wall(new Vector2(0f, 1f), new Vector2(20f, 0.5f));
        var player = Player(Vector2.zero);
        Vector2? normal = null;
        player.OnStaticObjectCollision += info => normal = info.Normal;

        Walk(player, new Vector2(3f, 4f), 20);

        // The wall's lower face is at y = 0.5, so the centre stops at 0.5 - 0.3 = 0.2. Contact
        // must not slow the movement along the wall: 20 steps of 0.3 give x = 6.
        Assert.Equal(6f, player.Position.x, 0.01f);
        Assert.Equal(0.2f, player.Position.y, 0.01f);
        Assert.Equal(Vector2.down, normal);
    }

    [Fact]
    public void PlayersSlideRoundTheCornerOfABox()
    {
        // The box reaches up to y = 1 and the player down to 1.1 - 0.3 = 0.8, so the circle meets
        // the corner. It has to be lifted over the edge to get past x = 4.
        Wall(new Vector2(2f, 0f), new Vector2(1f, 1f));
        var player = Player(new Vector2(0f, 1.1f));

        Walk(player, new Vector2(4f, 0f), 20);

        Assert.True(player.Position.x > 4f, $"stuck at {player.Position}");
    }

    [Fact]
    public void PlayersInACornerDoNotJitter()
    {
        Wall(new Vector2(3f, 0f), new Vector2(0.5f, 5f));
        Wall(new Vector2(0f, 3f), new Vector2(5f, 0.5f));
        var player = Player(Vector2.zero);
        Walk(player, new Vector2(4f, 3f), 30);
        // Both inner faces are at 2.5, and the player has been pressed into the corner for 30
        // steps. From here on, each further step must give exactly the same position, without
        // tolerance.
        var corner = player.Position;

        for (var i = 0; i < 50; i++)
        {
            Walk(player, new Vector2(4f, 3f), 1);
            Assert.Equal(corner, player.Position);
        }
    }

    [Theory]
    [InlineData(0.9f, 0f, 1.3f, 0f)]
    [InlineData(-0.1f, -0.95f, -0.1f, -1.3f)]
    public void PlayersInsideAWallArePushedOutOnTheShortestWay(float x, float y, float expectedX, float expectedY)
    {
        // The wall covers -1 to 1 on both axes. From x = 0.9 the right face is nearest, so the
        // centre goes to 1 + 0.3 = 1.3, and from y = -0.95 it goes down to -1.3. The velocity is
        // never set, so the push alone moves the player.
        Wall(Vector2.zero, Vector2.one);
        var player = Player(new Vector2(x, y));

        player.ForceSeparateBodyUpdate();

        Assert.Equal(expectedX, player.Position.x, 0.01f);
        Assert.Equal(expectedY, player.Position.y, 0.01f);
    }

    [Fact]
    public void BulletsAreAtTheContactDuringItsCallbackAndStopWhenDisabled()
    {
        Wall(new Vector2(1f, 0f), new Vector2(0.1f, 1f));
        Wall(new Vector2(1.5f, 0f), new Vector2(0.1f, 1f));
        var bullet = _world.CreateCirclePhysicBody("bullet", 0.1f, Vector2.zero, LogicalBodyTypes.Bullet);
        var contactPositions = new List<float>();
        // Disabling the bullet inside the callback must end its step at once, though 5 units of
        // travel would also take it through the second wall. The position forced here must survive
        // the step as well.
        bullet.OnTouch += _ =>
        {
            contactPositions.Add(bullet.Position.x);
            bullet.IsEnabled = false;
            bullet.ForceSetPosition(new Vector2(100f, 100f));
        };
        bullet.Velocity = new Vector2(50f, 0f);

        bullet.ForceSeparateBodyUpdate();

        // The first wall's near face is at 0.9, and the bullet's radius of 0.1 puts its centre at
        // 0.8.
        Assert.Equal(0.8f, Assert.Single(contactPositions), 0.001f);
        Assert.Equal(new Vector2(100f, 100f), bullet.Position);
    }

    [Fact]
    public void AMultiCollisionBulletTouchesEachBodyOnceUntilReset()
    {
        _world.CreateCirclePhysicBody("enemy", 2f, Vector2.zero, LogicalBodyTypes.EnemyForBulletsBody);
        var bullet = _world.CreateCirclePhysicBody("bullet", 0.1f, Vector2.zero, LogicalBodyTypes.MultiCollisionBullet);
        var touches = 0;
        bullet.OnTouch += _ => touches++;

        // The bullet lies inside the enemy all the time. The first step reports the touch, the
        // second is silent because the enemy is already ignored, and the reset lets the third
        // report it again.
        bullet.ForceSeparateBodyUpdate();
        bullet.ForceSeparateBodyUpdate();
        bullet.ResetMultiCollisionIgnoreMask();
        bullet.ForceSeparateBodyUpdate();

        Assert.Equal(2, touches);
    }

    [Fact]
    public void ATriggerReportsAPlayerInEveryStepAndItsCallbackMayChangeTheWorld()
    {
        var player = Player(Vector2.zero);
        var trigger = _world.CreateCirclePhysicBody("trigger", 1f, Vector2.zero, LogicalBodyTypes.PlayerTrigger);
        var reports = 0;
        // Adds a body in each report and disposes the player in the third, all while the world is
        // still working through its step. The two remaining steps must then report nothing.
        trigger.OnTouch += owner =>
        {
            Assert.Equal("player", owner);
            _world.CreateCirclePhysicBody("loot", 1f, Vector2.zero, LogicalBodyTypes.PlayerTrigger);
            if (++reports == 3)
                player.Dispose();
        };

        for (var i = 0; i < 5; i++)
            _world.RecalculatePhysicWorldState();

        Assert.Equal(3, reports);
    }

    [Fact]
    public void ATriggerThatThrowsDoesNotBlockOthers()
    {
        var errors = MatchLog.CollectErrors();
        Player(Vector2.zero);
        _world.CreateCirclePhysicBody("broken", 1f, Vector2.zero, LogicalBodyTypes.PlayerTrigger).OnTouch += static _ => throw new InvalidOperationException();
        var reports = 0;
        _world.CreateCirclePhysicBody("trigger", 1f, Vector2.zero, LogicalBodyTypes.PlayerTrigger).OnTouch += _ => reports++;

        _world.RecalculatePhysicWorldState();
        _world.RecalculatePhysicWorldState();

        Assert.Equal(2, reports);
        // The broken trigger may log one error in the two steps, not one for each, while the other
        // trigger reports in both.
        Assert.Single(errors);
    }

    [Fact]
    public void RaycastsReturnEnabledBodiesNearestFirst()
    {
        // The far body is created first, so creation order cannot pass for order by distance. The
        // disabled body and the one at y = 4 must both be missing from the result.
        _world.CreateCirclePhysicBody("far", 0.5f, new Vector2(6f, 0f), LogicalBodyTypes.EnemyMovement);
        Wall(new Vector2(3f, 0f), new Vector2(0.1f, 1f), "near");
        _world.CreateCirclePhysicBody("off", 0.5f, new Vector2(1f, 0f), LogicalBodyTypes.Player).IsEnabled = false;
        _world.CreateCirclePhysicBody("aside", 0.5f, new Vector2(3f, 4f), LogicalBodyTypes.Player);

        Assert.Equal(["near", "far"], _world.Raycast(Vector2.zero, new Vector2(8f, 0f)));
        Assert.Empty(_world.Raycast(Vector2.zero, new Vector2(-8f, 0f)));
    }

    [Fact]
    public void BodiesAndWorldCanBeDisposedInAnyOrderAndTwice()
    {
        var body = Player(Vector2.zero);
        // The world goes before its body here. The later calls have no assertions, since the test
        // only requires that none of them throws.
        _world.Dispose();
        body.Dispose();
        body.Dispose();
        body.ForceSeparateBodyUpdate();
        _world.RecalculatePhysicWorldState();
    }

    [Fact]
    public void ARandomWalkNeverLeavesTheArena()
    {
        const int Steps = 1_000_000;
        // The four walls leave an inner space of -10 to 10 in x and -8 to 8 in y, which are the
        // limits checked in each step. They overlap at the corners, so no gap is left there.
        Wall(new Vector2(-11f, 0f), new Vector2(1f, 9f));
        Wall(new Vector2(11f, 0f), new Vector2(1f, 9f));
        Wall(new Vector2(0f, -9f), new Vector2(12f, 1f));
        Wall(new Vector2(0f, 9f), new Vector2(12f, 1f));
        // A fixed seed repeats the same boxes and the same walk, so a reported step number can be
        // reproduced.
        var random = new Rnd(7);
        for (var i = 0; i < 12; i++)
        {
            var center = random.InsideRect(new Rect(-8f, -6f, 16f, 12f));
            _world.CreateRectanglePhysicBody(
                "box", new Vector2(0.2f + random.Value, 0.2f + random.Value), center, random.Value * 90f, LogicalBodyTypes.Obstacle);
        }

        var player = Player(new Vector2(-9.5f, -7.5f));
        for (var i = 0; i < Steps; i++)
        {
            // Keeps one velocity for seven steps, so that the player also presses against the same
            // surface repeatedly.
            if (i % 7 == 0)
                player.Velocity = Vector2.Rotate(Vector2.right, random.Value * 360f) * (random.Value * 60f);
            player.ForceSeparateBodyUpdate();
            var at = player.Position;
            // Written as a negated condition so that a NaN position fails too: comparisons with
            // NaN are false.
            if (!(Mathf.Abs(at.x) < 10f && Mathf.Abs(at.y) < 8f))
                Assert.Fail($"left the arena in step {i}: {at}");
        }
    }

    [Fact]
    public void AStepAllocatesNothing()
    {
        for (var i = 0; i < 30; i++)
        {
            Wall(new Vector2(i, 3f), new Vector2(0.3f, 0.3f));
            _world.CreateCirclePhysicBody("enemy", 0.3f, new Vector2(i, 0f), LogicalBodyTypes.EnemyMovement).Velocity = Vector2.up;
        }

        var player = Player(Vector2.zero);
        player.Velocity = new Vector2(3f, 3f);
        // Warms up first, so that one-time allocations, such as lists that grow, are not measured.
        Run(100);
        // A garbage collection that other tests cause adds a few kilobytes to this thread's count.
        Assert.Contains(0, Enumerable.Range(0, 5).Select(_ => Measure()));

        // Returns the bytes that this thread allocates in 100 steps. One result of 0 among up to
        // five measurements is enough.
        long Measure()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Run(100);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        void Run(int steps)
        {
            for (var i = 0; i < steps; i++)
            {
                player.ForceSeparateBodyUpdate();
                _world.RecalculatePhysicWorldState();
            }
        }
    }

    /// <summary>
    /// Sets the velocity once and moves only this body, so triggers do not report during a walk.
    /// </summary>
    private static void Walk(IPhysicBody body, Vector2 velocity, int steps)
    {
        body.Velocity = velocity;
        for (var i = 0; i < steps; i++)
            body.ForceSeparateBodyUpdate();
    }

    private IPhysicBody Player(Vector2 position) =>
        _world.CreateCirclePhysicBody("player", PlayerRadius, position, LogicalBodyTypes.Player);

    /// <summary>
    /// Takes half extents: a value of 0.05 gives a wall 0.1 thick.
    /// </summary>
    private void Wall(Vector2 center, Vector2 halfExtents, string owner = "wall") =>
        _world.CreateRectanglePhysicBody(owner, halfExtents, center, 0f, LogicalBodyTypes.Obstacle);
}
