using System.Collections.Concurrent;

namespace ContentBuilder.Assets;

internal static class ParallelExtensions
{
    /// <summary>
    /// Makes something of every item, on all cores, and keeps the order. Unlike parallel queries it never waits for a free thread, so
    /// that work can be split within work that is split itself.
    /// </summary>
    public static TResult[] SelectOnAllCores<T, TResult>(this IReadOnlyList<T> items, Func<T, TResult> make)
    {
        var results = new TResult[items.Count];
        // One by one: some take a hundred times as long as others.
        Parallel.ForEach(
            Partitioner.Create(Enumerable.Range(0, items.Count), EnumerablePartitionerOptions.NoBuffering),
            i => results[i] = make(items[i]));
        return results;
    }
}
