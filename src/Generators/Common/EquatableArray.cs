/*
 * Wraps an immutable array so that records holding it compare by content: equality and hash code
 * both go through the items in order. A default value, which has no array behind it, counts as
 * empty in Count, enumeration and comparison. The extension method collects a sequence into a new
 * wrapper.
 */
using System.Collections;
using System.Collections.Immutable;

namespace Generators.Common;

/// <summary>An array with value equality, so that incremental builds skip unchanged models.</summary>
internal readonly struct EquatableArray<T>(ImmutableArray<T> items) : IEquatable<EquatableArray<T>>, IReadOnlyList<T>
    where T : IEquatable<T>
{
    private readonly ImmutableArray<T> _items = items;

    public int Count => _items.IsDefault ? 0 : _items.Length;

    public T this[int index] => _items[index];

    public bool Equals(EquatableArray<T> other) => this.SequenceEqual(other);

    public override bool Equals(object? obj) => obj is EquatableArray<T> other && Equals(other);

    public override int GetHashCode()
    {
        // Order matters: items with the hash codes 1 and 2 give (17 * 31 + 1) * 31 + 2 = 16370.
        var hash = 17;
        foreach (var item in this)
            hash = unchecked(hash * 31 + item.GetHashCode());
        return hash;
    }

    public IEnumerator<T> GetEnumerator() => (_items.IsDefault ? Enumerable.Empty<T>() : _items).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

internal static class EquatableArray
{
    public static EquatableArray<T> ToEquatableArray<T>(this IEnumerable<T> items)
        where T : IEquatable<T> => new([.. items]);
}
