namespace Game.Common.Base;

/// <summary>
/// The random number generator of the match code. The same seed gives the same numbers on client and server. Any additional or missing
/// call shifts all numbers that follow.
/// </summary>
public sealed class Rnd(int seed)
{
    /// <summary>Creates a generator whose numbers needn't be reproducible.</summary>
    public Rnd()
        : this(Environment.TickCount)
    {
    }

    /// <summary>A random number from 0 to 1. Rounding to single precision can give exactly 1.</summary>
    public float Value => (float)Source.NextDouble();

    // .NET keeps the algorithm of seeded generators for compatibility, and a test pins its numbers. Created on first use, since it allocates
    // a table, and most entities need no random numbers.
    private Random Source => field ??= new Random(seed);

    public int GetNext(int max) => Source.Next(max);

    /// <summary>The upper bound is exclusive.</summary>
    public int InsideInterval(int from, int to) => Source.Next(from, to);

    public float InsideInterval(float from, float to) => from + (to - from) * Value;

    public Vector2 InsideRect(Rect rect)
    {
        var u = Value;
        var v = Value;
        return new Vector2(rect.x + u * rect.width, rect.y + v * rect.height);
    }

    public T GetAny<T>(IReadOnlyCollection<T> collection)
    {
        var index = GetNext(collection.Count);
        return collection is IReadOnlyList<T> list ? list[index] : collection.ElementAt(index);
    }

    public void Shuffle<T>(IList<T> list)
    {
        for (var i = 1; i < list.Count; i++)
        {
            var j = GetNext(i + 1);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    /// <summary>
    /// Distributes items over buckets at random, weighted by the space left in each. Returns the bucket of each item and how many items were
    /// placed; <paramref name="bucketSizes"/> is reduced accordingly.
    /// </summary>
    public (int[] Buckets, int Placed) ArrangeToBuckets(IList<int> bucketSizes, int numberOfItems)
    {
        var total = bucketSizes.Sum();
        var buckets = new int[numberOfItems];
        var placed = 0;
        while (placed < numberOfItems && total > 0)
        {
            var draw = GetNext(total);
            var bucket = 0;
            for (var sum = bucketSizes[0]; draw >= sum; sum += bucketSizes[bucket])
                bucket++;
            buckets[placed++] = bucket;
            bucketSizes[bucket]--;
            total--;
        }

        return (buckets, placed);
    }

    /// <summary>Returns a random index, weighted. If all weights are 0, any index; if the sum is given and too large, possibly -1.</summary>
    public int GetWeighted(IReadOnlyList<int> weights, int? weightSum = null)
    {
        var sum = weightSum ?? weights.Sum();
        if (sum == 0)
        {
            var any = GetNext(weights.Count);
            return weights.Count > 0 ? any : throw new ArgumentOutOfRangeException(nameof(weights));
        }

        var draw = GetNext(sum);
        var running = 0;
        for (var i = 0; i < weights.Count; i++)
        {
            running += weights[i];
            if (running > draw)
                return i;
        }

        return -1;
    }
}
