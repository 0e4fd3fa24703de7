/*
 * Guards a List with a reader-writer lock that each member takes for itself. Reads share the lock,
 * and writes exclude everything else. A result can be outdated as soon as a call returns, so steps
 * that depend on each other need one method that holds the lock throughout, as TryAddIfNotExists
 * does. Enumeration and Clone both build on ToList, which copies the items under the read lock.
 */
using System.Collections;
using Game.Common.Helpers;

namespace Core.Collections.Concurrent;

/// <summary>A thread-safe list. It enumerates a copy, so other threads may change the list meanwhile.</summary>
public sealed class ConcurrentList<T> : IList<T>, IDisposable
{
    private readonly SmartLockSlim _lock = new(new ReaderWriterLockSlim(LockRecursionPolicy.SupportsRecursion));
    private readonly List<T> _list;

    public ConcurrentList()
        : this(new List<T>())
    {
    }

    public ConcurrentList(int capacity)
        : this(new List<T>(capacity))
    {
    }

    public ConcurrentList(IEnumerable<T> collection)
        : this(new List<T>(collection))
    {
    }

    /// <summary>Wraps the list without copying it. The caller must not use it afterwards.</summary>
    public ConcurrentList(List<T> list) => _list = list;

    public int Count
    {
        get
        {
            using (_lock.Read())
                return _list.Count;
        }
    }

    public bool IsReadOnly => false;

    /// <summary>
    /// An index checked against Count can be out of range by now if another thread removed items,
    /// and then this throws.
    /// </summary>
    public T this[int index]
    {
        get
        {
            using (_lock.Read())
                return _list[index];
        }
        set
        {
            using (_lock.Write())
                _list[index] = value;
        }
    }

    public void Add(T item)
    {
        using (_lock.Write())
            _list.Add(item);
    }

    /// <summary>Adds the item unless the list contains it, as one atomic operation. Returns whether it was added.</summary>
    public bool TryAddIfNotExists(T item)
    {
        // One thread at a time can hold this mode, and writers wait for it, so no equal item can
        // slip in between the search and Add. Readers can continue during the search.
        using (_lock.UpgradeableRead())
        {
            if (_list.Contains(item))
                return false;
            // Takes the write lock inside the upgradeable one; under a plain read lock this would
            // throw.
            Add(item);
            return true;
        }
    }

    public void Insert(int index, T item)
    {
        using (_lock.Write())
            _list.Insert(index, item);
    }

    public bool Remove(T item)
    {
        using (_lock.Write())
            return _list.Remove(item);
    }

    public void RemoveAt(int index)
    {
        using (_lock.Write())
            _list.RemoveAt(index);
    }

    public void Clear()
    {
        using (_lock.Write())
            _list.Clear();
    }

    public bool Contains(T item)
    {
        using (_lock.Read())
            return _list.Contains(item);
    }

    /// <summary>
    /// The index is valid only until another thread inserts or removes; to delete an item, Remove
    /// searches and removes under one lock.
    /// </summary>
    public int IndexOf(T item)
    {
        using (_lock.Read())
            return _list.IndexOf(item);
    }

    public void CopyTo(T[] array, int arrayIndex)
    {
        using (_lock.Read())
            _list.CopyTo(array, arrayIndex);
    }

    public T[] ToArray()
    {
        using (_lock.Read())
            return [.. _list];
    }

    public List<T> ToList()
    {
        using (_lock.Read())
            return [.. _list];
    }

    /// <summary>
    /// The clone has its own lock and list, but items of reference types are shared.
    /// </summary>
    public ConcurrentList<T> Clone() => new(ToList());

    /// <summary>
    /// Copies all items on each call, and the loop doesn't see later changes.
    /// </summary>
    public IEnumerator<T> GetEnumerator() => ToList().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => _lock.Dispose();
}
