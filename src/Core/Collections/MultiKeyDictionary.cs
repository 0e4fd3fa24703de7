/*
 * Stores each value under a pair of keys in nested dictionaries: the first key leads to an inner
 * dictionary, and the second to the value in it. The indexer's setter and Add get the inner
 * dictionary from InnerOf, which creates it when needed, while lookups create nothing. Remove
 * drops an inner dictionary that has become empty. Keys and Values are built on the enumerator,
 * which flattens both levels into pairs. The extension methods fill a new dictionary from a
 * sequence.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Core.Collections;

/// <summary>A dictionary with two keys per value. A first key is removed together with its last value.</summary>
public sealed class MultiKeyDictionary<TKey1, TKey2, TValue>(IEqualityComparer<TKey1>? comparer1, IEqualityComparer<TKey2>? comparer2)
    : IEnumerable<KeyValuePair<(TKey1 Key1, TKey2 Key2), TValue>>
    where TKey1 : notnull
    where TKey2 : notnull
{
    private readonly Dictionary<TKey1, Dictionary<TKey2, TValue>> _dictionary = new(comparer1);

    public MultiKeyDictionary()
        : this(null, null)
    {
    }

    public IEqualityComparer<TKey1> Comparer1 => _dictionary.Comparer;

    /// <summary>
    /// Kept here because inner dictionaries are created later, one per first key, and need the same
    /// rule for second keys.
    /// </summary>
    public IEqualityComparer<TKey2> Comparer2 { get; } = comparer2 ?? EqualityComparer<TKey2>.Default;

    /// <summary>
    /// Adds up the inner counts on each call: with two values under A and one under B, it returns
    /// 3.
    /// </summary>
    public int Count => _dictionary.Values.Sum(static inner => inner.Count);

    public IEnumerable<(TKey1 Key1, TKey2 Key2)> Keys => this.Select(static entry => entry.Key);

    public IEnumerable<TValue> Values => this.Select(static entry => entry.Value);

    public TValue this[TKey1 key1, TKey2 key2]
    {
        get => TryGetValue(key1, key2, out var value) ? value : throw Missing((key1, key2));
        // Overwrites the value of an existing pair, where Add throws.
        set => InnerOf(key1)[key2] = value;
    }

    public void Add(TKey1 key1, TKey2 key2, TValue value) => InnerOf(key1).Add(key2, value);

    public bool TryGetValue(TKey1 key1, TKey2 key2, [MaybeNullWhen(false)] out TValue value)
    {
        // Assigned first because the second lookup, which would set it, is skipped if the first
        // key is missing.
        value = default;
        return _dictionary.TryGetValue(key1, out var inner) && inner.TryGetValue(key2, out value);
    }

    public bool ContainsKey(TKey1 key1, TKey2 key2) => TryGetValue(key1, key2, out _);

    public bool ContainsValue(TValue value) => _dictionary.Values.Any(inner => inner.ContainsValue(value));

    public bool Remove(TKey1 key1, TKey2 key2)
    {
        if (!_dictionary.TryGetValue(key1, out var inner))
            return false;
        var isRemoved = inner.Remove(key2);
        // Without this, KeysFor would return an empty sequence for the first key instead of
        // throwing, and GetLastDictionary an empty dictionary instead of null.
        if (inner.Count == 0)
            _dictionary.Remove(key1);
        return isRemoved;
    }

    public void Clear() => _dictionary.Clear();

    /// <summary>Returns the second keys under a first key. Throws if there are none.</summary>
    public IEnumerable<TKey2> KeysFor(TKey1 key1) => _dictionary.TryGetValue(key1, out var inner) ? inner.Keys : throw Missing(key1);

    /// <summary>Returns the values under a first key, or null if there are none.</summary>
    public Dictionary<TKey2, TValue>? GetLastDictionary(TKey1 key1) => _dictionary.GetValueOrDefault(key1);

    public IEnumerator<KeyValuePair<(TKey1 Key1, TKey2 Key2), TValue>> GetEnumerator()
    {
        foreach (var (key1, inner) in _dictionary)
        {
            foreach (var (key2, value) in inner)
                yield return new((key1, key2), value);
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static KeyNotFoundException Missing(object key) => new($"The given key {key} was not present in the dictionary.");

    /// <summary>
    /// Only for writing: a lookup through it would leave an empty inner dictionary behind.
    /// </summary>
    private Dictionary<TKey2, TValue> InnerOf(TKey1 key1) =>
        _dictionary.TryGetValue(key1, out var inner) ? inner : _dictionary[key1] = new(Comparer2);
}

public static class MultiKeyDictionaryExtensions
{
    public static MultiKeyDictionary<TKey1, TKey2, TSource> ToMultiKeyDictionary<TSource, TKey1, TKey2>(
        this IEnumerable<TSource> source, Func<TSource, TKey1> key1Selector, Func<TSource, TKey2> key2Selector)
        where TKey1 : notnull
        where TKey2 : notnull => source.ToMultiKeyDictionary(key1Selector, key2Selector, static item => item);

    public static MultiKeyDictionary<TKey1, TKey2, TElement> ToMultiKeyDictionary<TSource, TKey1, TKey2, TElement>(
        this IEnumerable<TSource> source,
        Func<TSource, TKey1> key1Selector,
        Func<TSource, TKey2> key2Selector,
        Func<TSource, TElement> elementSelector)
        where TKey1 : notnull
        where TKey2 : notnull
    {
        var dictionary = new MultiKeyDictionary<TKey1, TKey2, TElement>();
        // Reads the source to its end at once. Two items with the same pair of keys make Add
        // throw.
        foreach (var item in source)
            dictionary.Add(key1Selector(item), key2Selector(item), elementSelector(item));
        return dictionary;
    }
}
