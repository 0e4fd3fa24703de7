using System.Diagnostics.CodeAnalysis;

namespace Core.Collections;

/// <summary>A queue of limited capacity that evicts the least recently enqueued item.</summary>
public sealed class LruQueue<T>
    where T : notnull
{
    private readonly int _capacity;
    private readonly Dictionary<T, LinkedListNode<T>> _cache = [];
    private readonly LinkedList<T> _list = [];

    public LruQueue(int capacity)
    {
        if (capacity < 1)
            throw new ArgumentOutOfRangeException(nameof(capacity), "Greater than zero required");
        _capacity = capacity;
    }

    /// <summary>Adds an item, or makes it the newest if the queue contains it. Returns whether another item was evicted.</summary>
    public bool Enqueue(T item, [MaybeNullWhen(false)] out T evicted)
    {
        evicted = default;
        if (_cache.TryGetValue(item, out var node))
        {
            _list.Remove(node);
            _list.AddFirst(node);
            return false;
        }

        var isFull = _cache.Count == _capacity;
        if (isFull)
        {
            evicted = _list.Last!.Value;
            _list.RemoveLast();
            _cache.Remove(evicted);
        }
        _cache.Add(item, _list.AddFirst(item));
        return isFull;
    }
}
