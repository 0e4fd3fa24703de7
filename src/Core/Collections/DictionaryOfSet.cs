namespace Core.Collections;

public interface IReadOnlyDictionaryOfSet<in TKey, TValue>
{
    bool Contains(TKey key);

    bool Contains(TKey key, TValue value);

    /// <summary>Returns the key's set itself, not a copy, or an empty sequence if the key is missing.</summary>
    IEnumerable<TValue> Enumerate(TKey key);
}

/// <summary>A dictionary with a set of values per key. A key is removed together with its last value.</summary>
public sealed class DictionaryOfSet<TKey, TValue>(Dictionary<TKey, HashSet<TValue>>? data = null) : IReadOnlyDictionaryOfSet<TKey, TValue>
    where TKey : notnull
{
    private readonly Dictionary<TKey, HashSet<TValue>> _data = data ?? [];

    public bool Add(TKey key, TValue value) => SetOf(key).Add(value);

    public void AddRange(TKey key, IEnumerable<TValue> values) => SetOf(key).UnionWith(values);

    public bool Remove(TKey key, TValue value)
    {
        if (!_data.TryGetValue(key, out var values) || !values.Remove(value))
            return false;
        if (values.Count == 0)
            _data.Remove(key);
        return true;
    }

    public bool Contains(TKey key) => _data.ContainsKey(key);

    public bool Contains(TKey key, TValue value) => _data.TryGetValue(key, out var values) && values.Contains(value);

    public IEnumerable<TValue> Enumerate(TKey key) => _data.TryGetValue(key, out var values) ? values : [];

    private HashSet<TValue> SetOf(TKey key) => _data.TryGetValue(key, out var values) ? values : _data[key] = [];
}
