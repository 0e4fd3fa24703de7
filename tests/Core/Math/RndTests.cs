/*
 * Pins the number sequence of the seeded generator, then checks the limits, weighted picks and
 * bucket filling built on it. Fixed seeds make each run repeatable, but the draws within a test
 * share one generator, so adding or reordering calls changes the later results.
 */
using Game.Common.Base;

namespace Core.Tests.Math;

public class RndTests
{
    private const int Max = int.MaxValue;

    [Theory]
    [InlineData(0, 1559595546, 1755192844, 1649316166)]
    [InlineData(1, 534011718, 237820880, 1002897798)]
    [InlineData(-42, 1434747710, 302596119, 269548474)]
    public void ASeedGivesTheSameNumbersEverywhere(int seed, int first, int second, int third)
    {
        var rnd = new Rnd(seed);
        Assert.Equal([first, second, third], new[] { rnd.GetNext(Max), rnd.GetNext(Max), rnd.GetNext(Max) });
    }

    [Fact]
    public void NumbersStayBelowTheLimit()
    {
        var rnd = new Rnd(0);
        // These are the first draws of seed 0 scaled down: 1559595546 / 2147483647 * 100 is 72.6,
        // cut to 72.
        Assert.Equal([72, 81, 76, 55, 20], Enumerable.Range(0, 5).Select(_ => rnd.GetNext(100)));
        Assert.Throws<ArgumentOutOfRangeException>(() => rnd.GetNext(-1));
    }

    [Fact]
    public void WeightedIndexesFollowTheWeights()
    {
        var rnd = new Rnd(5);
        // Only indexes 1 and 3 have weight, so the result is odd.
        Assert.All(Enumerable.Range(0, 50), _ => Assert.Equal(1, rnd.GetWeighted([0, 5, 0, 5]) % 2));
        // The weights cover 4 of the given total of 10; a draw in the remaining 6 gives -1.
        Assert.Equal([-1, 0, 1], Enumerable.Range(0, 50).Select(_ => rnd.GetWeighted([3, 1], 10)).Distinct().Order());
        // When no index has weight, any of them may be picked.
        Assert.Equal([0, 1, 2], Enumerable.Range(0, 50).Select(_ => rnd.GetWeighted([0, 0, 0])).Distinct().Order());
        Assert.Throws<ArgumentOutOfRangeException>(() => rnd.GetWeighted([]));
    }

    [Fact]
    public void BucketsAreNeverOverfilled()
    {
        int[] sizes = [2, 0, 1];
        var (buckets, placed) = new Rnd(3).ArrangeToBuckets(sizes, 5);
        Assert.Equal(3, placed);
        // Only the first placed entries are meaningful: five items were asked for, but the sizes
        // leave room for 2 + 0 + 1.
        Assert.Equal([0, 0, 2], buckets.Take(placed).Order());
        // The caller's array is used as the count of free places, so it ends at zero.
        Assert.Equal([0, 0, 0], sizes);
    }
}
