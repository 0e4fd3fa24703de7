namespace Core.Collections.Concurrent;

/// <summary>
/// Keeps objects for reuse by any thread, without a lock. Whoever returns one resets it. In a race one is made anew or dropped, never
/// handed out twice.
/// </summary>
public sealed class ObjectPool<T>
    where T : class
{
    private readonly Func<T> _factory;
    private readonly Slot[] _items;

    // With a single user at a time, the others are never looked at.
    private T? _head;

    /// <param name="factory">Makes one when none is left.</param>
    /// <param name="size">How many are kept beside the first.</param>
    public ObjectPool(Func<T> factory, int size)
    {
        ArgumentNullException.ThrowIfNull(factory);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(size);
        _factory = factory;
        _items = new Slot[size];
    }

    public T Get()
    {
        if (TryTake(ref _head) is { } head)
            return head;
        foreach (ref var slot in _items.AsSpan())
        {
            if (TryTake(ref slot.Item) is { } item)
                return item;
        }
        return _factory();
    }

    public void Return(T obj)
    {
        if (TryPut(ref _head, obj))
            return;
        foreach (ref var slot in _items.AsSpan())
        {
            if (TryPut(ref slot.Item, obj))
                return;
        }
    }

    private static T? TryTake(ref T? place) =>
        place is { } item && Interlocked.CompareExchange(ref place, null, item) == item ? item : null;

    private static bool TryPut(ref T? place, T item) => place is null && Interlocked.CompareExchange(ref place, item, null) is null;

    // An array of structs is written without the type check of an array of references.
    private struct Slot
    {
        public T? Item;
    }
}
