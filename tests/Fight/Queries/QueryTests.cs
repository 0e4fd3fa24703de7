/*
 * Checks three helpers of the match: target queries in circles and sectors, movement along a path,
 * and the reuse of pooled entities. The nested classes Target and Pooled are minimal entities, one
 * with a position that can be set and one that records its moves.
 */
using Game.Common.Base;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Helpers;

namespace Fight.Tests.Queries;

public class QueryTests
{
    private readonly TestCore _core = new();

    [Fact]
    public void TargetsAreFoundInCirclesAndSectors()
    {
        var resolver = new ZaridoroTargetQueryResolver(_core.Core.Domain);
        var far = CreateTarget(4f, 0f);
        var near = CreateTarget(1f, 0f);
        var off = CreateTarget(0f, 0f);
        off.Enabled = false;
        // Its centre is just beyond the radius of 5. The circle queries leave it out although its
        // body reaches inside.
        var outside = CreateTarget(5.1f, 0f);
        var behind = CreateTarget(-0.5f, 0f);

        Assert.Equal([far, near, behind], resolver.QueryAvailableTargetsInCircle<Target>(Vector2.zero, 5f));
        // Without a limit, targets come in order of creation. With one, the nearest are chosen and
        // come first, here at distances 0.5 and 1.
        Assert.Equal([behind, near], resolver.QueryAvailableTargetsInCircle<Target>(Vector2.zero, 5f, 2));
        Assert.Equal([near], resolver.QueryAvailableTargetsInCircle<Target>(Vector2.zero, 5f, 1, [behind.EntityId]));
        // The whole body counts in a sector: one reaches into it, and one covers its corner.
        Assert.Equal([far, near, outside, behind], resolver.QueryAvailableTargetsInSector<Target>(Vector2.zero, Vector2.right, 5f, 90f));
        Assert.Empty(resolver.QueryAvailableTargetsInSector<Target>(new Vector2(0f, 3f), Vector2.up, 5f, 90f));
        // The disabled target is missing from the queries above but can still be found by its id.
        Assert.Same(off, resolver.GetSingleByEntity<Target>(off.EntityId));
    }

    [Fact]
    public void APointMovesAlongAPathAndBack()
    {
        var tracker = new LineSegmentPathTracker([Vector2.zero, new(10f, 0f), new(10f, 10f)]);
        tracker.Move(8f);
        // Looks ahead without moving: 8 + 5 = 13 is the whole first segment of 10 and 3 of the
        // second.
        Assert.Equal(new Vector2(10f, 3f), tracker.GetShiftedFromCurrent(5f));
        Assert.Equal((8f, 0), (tracker.CurrentDistance, tracker.CurrentSegment));
        Assert.Equal((new Vector2(10f, 5f), 1), (tracker.Move(7f), tracker.CurrentSegment));
        // Moves beyond either end stop there, and a path of a single point always returns that
        // point.
        Assert.Equal((Vector2.zero, 0), (tracker.Move(-100f), tracker.CurrentSegment));
        Assert.Equal((new Vector2(10f, 10f), 1f), (tracker.Move(100f), tracker.Progress));
        Assert.Equal(Vector2.one, new LineSegmentPathTracker([Vector2.one]).Move(3f));
    }

    [Fact]
    public void PoolsReuseAnEntityThatMeetsTheCondition()
    {
        var pool = _core.Create<ModelPool<Pooled>>();
        pool.GetOrCreate<Pooled>(static _ => true, null, warmUp: true);
        var first = pool.GetOrCreate();
        // The warmed-up entity entered the pool once before it was handed out.
        Assert.Equal("in out", first.Moves);
        pool.Return(first);
        // A second return must change nothing, or the pool could hand out the same entity twice.
        pool.Return(first);
        Assert.Equal("in out in", first.Moves);
        Assert.NotSame(first, pool.GetOrCreate(static _ => false));
        Assert.Same(first, pool.GetOrCreate());
        // Only entities that come from this pool may be returned to it.
        Assert.Throws<ArgumentException>(() => pool.Return(new Pooled()));
    }

    private Target CreateTarget(float x, float y) => _core.Create<Target>(target => target.FixedPosition = new Vector2(x, y));

    private sealed class Target : TargetableActor
    {
        public Vector2 FixedPosition { get; set; }

        public override Vector2 Position => FixedPosition;

        public override bool IsEnabled => Enabled;

        public override float BodyRadius => 1f;

        public override float StatusEffectDurationMultiplier => 1f;
    }

    private sealed class Pooled : Entity, IPoolable<Pooled>
    {
        public ModelPool<Pooled>? Pool { get; set; }

        public string Moves { get; private set; } = "";

        public void OnReturningToGame() => Moves += " out";

        /// <summary>
        /// Trims the text because the first move would otherwise start with a blank.
        /// </summary>
        public void OnReturningToPool() => Moves = $"{Moves} in".Trim();
    }
}
