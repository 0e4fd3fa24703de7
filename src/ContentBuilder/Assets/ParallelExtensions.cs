using System.Collections.Concurrent;

namespace ContentBuilder.Assets;

internal static class ParallelExtensions
{
    /// <summary>
    /// Converts all items in parallel, and keeps their order. Unlike parallel queries, it never waits for a free thread, so that calls can be nested.
    /// </summary>
    public static TResult[] SelectOnAllCores<T, TResult>(this IReadOnlyList<T> items, Func<T, TResult> make)
    {
        var results = new TResult[items.Count];
        // Items are assigned one by one, because some take a hundred times as long as others.
        Parallel.ForEach(
            Partitioner.Create(Enumerable.Range(0, items.Count), EnumerablePartitionerOptions.NoBuffering),
            i => results[i] = make(items[i]));
        return results;
    }
}
