using System.Diagnostics.CodeAnalysis;

namespace Tessivar.Common.Collections;

/// <summary>Several values to a key, in the order they came.</summary>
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

    /// <summary>The live list of the key. A key stays known when its last value is gone.</summary>
    public bool TryGetValue(TKey key, [NotNullWhen(true)] out List<TValue>? values) => _lists.TryGetValue(key, out values);

    public void RemoveAllValues(Predicate<TValue> predicate) =>
        RemoveAllValues(predicate, static (predicate, value) => predicate(value));

    /// <summary>The same for a test that captures nothing.</summary>
    public void RemoveAllValues<TState>(TState state, Func<TState, TValue, bool> isMeant)
    {
        foreach (var list in _lists.Values)
        {
            for (var i = list.Count - 1; i >= 0; i--)
            {
                if (isMeant(state, list[i]))
                    list.RemoveAt(i);
            }
        }
    }
}
