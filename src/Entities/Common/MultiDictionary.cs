using System.Diagnostics.CodeAnalysis;

namespace Tessivar.Common.Collections;

/// <summary>A dictionary with a list of values per key.</summary>
public sealed class MultiDictionary<TKey, TValue>
    where TKey : notnull
{
    private readonly Dictionary<TKey, List<TValue>> _lists = [];

    public void Add(TKey key, TValue value)
    {
        if (!_lists.TryGetValue(key, out var list))
            _lists[key] = list = [];
        list.Add(value);
    }

    /// <summary>Gets the key's list itself, not a copy. A key is kept when its last value is removed.</summary>
    public bool TryGetValue(TKey key, [NotNullWhen(true)] out List<TValue>? values) => _lists.TryGetValue(key, out values);

    public void RemoveAllValues(Predicate<TValue> predicate) =>
        RemoveAllValues(predicate, static (predicate, value) => predicate(value));

    /// <summary>Removes all values that match, without allocating a closure.</summary>
    public void RemoveAllValues<TState>(TState state, Func<TState, TValue, bool> isMatch)
    {
        foreach (var list in _lists.Values)
        {
            for (var i = list.Count - 1; i >= 0; i--)
            {
                if (isMatch(state, list[i]))
                    list.RemoveAt(i);
            }
        }
    }
}
