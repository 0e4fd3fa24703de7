using System.Runtime.CompilerServices;

namespace Tessivar.Common;

/// <summary>
/// A list as a struct that allocates no memory until the first item is added. Nodes have several of them, most are empty, and a busy server
/// has a million nodes.
/// </summary>
public struct SmallList<T>
{
    private T[]? _items;

    public int Count { get; private set; }

    /// <summary>The items. The span is valid until the next change of the list.</summary>
    public readonly Span<T> Items => _items.AsSpan(0, Count);

    public readonly bool Contains(T item) => IndexOf(item) >= 0;

    public void Add(T item)
    {
        if (_items is null)
            _items = new T[1];
        else if (Count == _items.Length)
            Array.Resize(ref _items, Count * 2);
        _items[Count++] = item;
    }

    public bool Remove(T item)
    {
        var index = IndexOf(item);
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    public void RemoveAt(int index)
    {
        Count--;
        Array.Copy(_items!, index + 1, _items!, index, Count - index);
        _items![Count] = default!;
    }

    public void Clear()
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            _items.AsSpan(0, Count).Clear();
        Count = 0;
    }

    private readonly int IndexOf(T item) => _items is null ? -1 : Array.IndexOf(_items, item, 0, Count);
}
