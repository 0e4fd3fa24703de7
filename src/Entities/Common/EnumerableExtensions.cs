using System.Collections;

namespace Tessivar.Common;

public static class EnumerableExtensions
{
    /// <summary>Whether two sequences have equal items in the same order.</summary>
    public static bool EnumerableEqual(IEnumerable old, IEnumerable? @new) =>
        @new is not null && old.Cast<object?>().SequenceEqual(@new.Cast<object?>());

    /// <summary>Iterates over a copy, so that the action may change the sequence.</summary>
    public static void ForEach<T>(this IEnumerable<T> sequence, Action<T> action)
    {
        foreach (var item in sequence.ToArray())
            action(item);
    }

    /// <summary>Iterates over a copy in a pooled buffer, so that the action may change the sequence.</summary>
    public static void ForEach<T>(this IEnumerable<T> sequence, Action<T> action, Pool pool)
    {
        var buffer = pool.GetBuffer<T>();
        if (sequence is ICollection<T> collection)
        {
            buffer.Refill(collection);
        }
        else
        {
            foreach (var item in sequence)
                buffer.Add(item);
        }

        for (var i = 0; i < buffer.Count; i++)
            action(buffer.Array[i]);
        pool.Return(buffer);
    }
}
