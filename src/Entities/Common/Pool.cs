namespace Tessivar.Common;

/// <summary>A pool of short-lived objects. It isn't thread-safe, so each match has its own.</summary>
public sealed class Pool
{
    private static int _types;

    private object?[] _free = [];

    /// <summary>Returns the most recently returned object, without resetting it, or a new one.</summary>
    public T Get<T>()
        where T : class, new() => Free<T>().TryPop(out var item) ? item : new T();

    public List<T> GetList<T>() => Get<List<T>>();

    /// <summary>Returns a pooled copy of the items, so that the original can change during an iteration.</summary>
    public List<T> GetList<T>(IEnumerable<T> items)
    {
        var copy = GetList<T>();
        copy.AddRange(items);
        return copy;
    }

    /// <summary>Returns a pooled copy of a span, whose items a change of the original would move.</summary>
    public List<T> GetList<T>(ReadOnlySpan<T> items)
    {
        var copy = GetList<T>();
        copy.AddRange(items);
        return copy;
    }

    public HashSet<T> GetHashSet<T>() => Get<HashSet<T>>();

    public Dictionary<TKey, TValue> GetDictionary<TKey, TValue>()
        where TKey : notnull => Get<Dictionary<TKey, TValue>>();

    public Buffer<T> GetBuffer<T>() => Get<Buffer<T>>();

    public void Return<T>(T item)
        where T : class, new() => Free<T>().Push(item);

    public void Return<T>(List<T> list)
    {
        list.Clear();
        Free<List<T>>().Push(list);
    }

    public void Return<T>(HashSet<T> set)
    {
        set.Clear();
        Free<HashSet<T>>().Push(set);
    }

    public void Return<TKey, TValue>(Dictionary<TKey, TValue> dictionary)
        where TKey : notnull
    {
        dictionary.Clear();
        Free<Dictionary<TKey, TValue>>().Push(dictionary);
    }

    public void Return<T>(Buffer<T> buffer)
    {
        buffer.Clear();
        Free<Buffer<T>>().Push(buffer);
    }

    private Stack<T> Free<T>()
    {
        var index = TypeIndex<T>.Value;
        if (index >= _free.Length)
            Array.Resize(ref _free, Math.Max(index + 1, _free.Length * 2));
        return (Stack<T>)(_free[index] ??= new Stack<T>());
    }

    private static class TypeIndex<T>
    {
        public static readonly int Value = Interlocked.Increment(ref _types) - 1;
    }
}
