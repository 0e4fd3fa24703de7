namespace Tessivar.Common;

public static class DictionaryExtensions
{
    public static void AddRange<T>(this ICollection<T> collection, IEnumerable<T> items)
    {
        foreach (var item in items)
            collection.Add(item);
    }

    /// <summary>Returns a new dictionary with the entries of both. The value of <paramref name="other"/> wins if both have a key.</summary>
    public static Dictionary<TKey, TValue> Merge<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue> map, IReadOnlyDictionary<TKey, TValue> other)
        where TKey : notnull
    {
        var merged = new Dictionary<TKey, TValue>(map);
        foreach (var (key, value) in other)
            merged[key] = value;
        return merged;
    }

    public static void RemoveWhere<TKey, TValue>(this IDictionary<TKey, TValue> map, Func<TKey, TValue, bool> predicate)
    {
        foreach (var (key, _) in map.Where(entry => predicate(entry.Key, entry.Value)).ToArray())
            map.Remove(key);
    }
}
