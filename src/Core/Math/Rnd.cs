namespace Game.Common.Base;

/// <summary>
/// The random source of the match code. The same seed gives the same draws wherever the match runs; one draw more or less
/// shifts all that follow.
/// </summary>
public sealed class Rnd(int seed)
{
    /// <summary>For choices that need not be repeated.</summary>
    public Rnd()
        : this(Environment.TickCount)
    {
    }

    /// <summary>From 0 to 1; rounding can give 1 itself.</summary>
    public float Value => (float)Source.NextDouble();

    // The runtime keeps the algorithm of seeded generators for compatibility; a test pins its numbers. Each holds a table, and most
    // entities never draw.
    private Random Source => field ??= new Random(seed);

    public int GetNext(int max) => Source.Next(max);

    /// <summary>The upper end is excluded.</summary>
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
    /// Puts items into buckets, with chances by the room that is left in each. Gives the bucket of each item and how many items
    /// found room; the sizes are lowered.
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

    /// <summary>
    /// An index with a chance by its weight; any when all weigh nothing, -1 when the draw falls beyond the real sum.
    /// </summary>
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
