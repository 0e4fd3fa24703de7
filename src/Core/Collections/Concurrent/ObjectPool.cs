namespace Core.Collections.Concurrent;

/// <summary>
/// A lock-free object pool for any thread. Callers reset objects before they return them. If threads race, an object may be created or
/// dropped needlessly, but never handed out twice.
/// </summary>
public sealed class ObjectPool<T>
    where T : class
{
    private readonly Func<T> _factory;
    private readonly Slot[] _items;

    // The fast path: the array isn't searched while only one object is in use at a time.
    private T? _head;

    /// <param name="factory">Creates an object when the pool is empty.</param>
    /// <param name="size">How many objects the pool keeps, besides the first.</param>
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

    private static T? TryTake(ref T? slot) =>
        slot is { } item && Interlocked.CompareExchange(ref slot, null, item) == item ? item : null;

    private static bool TryPut(ref T? slot, T item) => slot is null && Interlocked.CompareExchange(ref slot, item, null) is null;

    // Writes to an array of structs skip the type check that arrays of references need.
    private struct Slot
    {
        public T? Item;
    }
}
