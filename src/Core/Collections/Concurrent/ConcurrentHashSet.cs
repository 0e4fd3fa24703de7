/*
 * Wraps a HashSet in a reader-writer lock, so that queries can run side by side while changes run
 * alone. Each method holds the lock for just one call to the inner set, so two calls in a row are
 * not atomic: use the result of Add or Remove instead of asking Contains first. Methods that take
 * another collection read it while they hold this set's lock, but that doesn't stop other threads
 * from changing that collection.
 */
using System.Collections;
using Game.Common.Helpers;

namespace Core.Collections.Concurrent;

/// <summary>A thread-safe set, except for its enumerator: enumerate it only while no other thread writes.</summary>
public sealed class ConcurrentHashSet<T>(IEnumerable<T> collection, IEqualityComparer<T>? comparer) : ISet<T>, IDisposable
{
    /// <summary>
    /// Recursion lets a thread enter again while it holds the lock, for example when a set is
    /// compared with itself and its Count is read inside the comparison.
    /// </summary>
    private readonly SmartLockSlim _lock = new(new ReaderWriterLockSlim(LockRecursionPolicy.SupportsRecursion));
    private readonly HashSet<T> _hashSet = new(collection, comparer);

    public ConcurrentHashSet()
        : this([], null)
    {
    }

    public ConcurrentHashSet(IEqualityComparer<T>? comparer)
        : this([], comparer)
    {
    }

    public ConcurrentHashSet(IEnumerable<T> collection)
        : this(collection, null)
    {
    }

    public int Count
    {
        get
        {
            using (_lock.Read())
                return _hashSet.Count;
        }
    }

    public bool IsReadOnly => false;

    public bool Add(T item)
    {
        using (_lock.Write())
            return _hashSet.Add(item);
    }

    /// <summary>
    /// Calls the public Add, not itself, and drops the result, so a duplicate is ignored silently.
    /// </summary>
    void ICollection<T>.Add(T item) => Add(item);

    public bool Remove(T item)
    {
        using (_lock.Write())
            return _hashSet.Remove(item);
    }

    public void Clear()
    {
        using (_lock.Write())
            _hashSet.Clear();
    }

    public void UnionWith(IEnumerable<T> other)
    {
        using (_lock.Write())
            _hashSet.UnionWith(other);
    }

    public void IntersectWith(IEnumerable<T> other)
    {
        using (_lock.Write())
            _hashSet.IntersectWith(other);
    }

    public void ExceptWith(IEnumerable<T> other)
    {
        using (_lock.Write())
            _hashSet.ExceptWith(other);
    }

    /// <summary>
    /// Keeps what is in exactly one of the two; duplicates in the argument count once. {1, 2} with
    /// [2, 2, 3] becomes {1, 3}.
    /// </summary>
    public void SymmetricExceptWith(IEnumerable<T> other)
    {
        using (_lock.Write())
            _hashSet.SymmetricExceptWith(other);
    }

    public bool Contains(T item)
    {
        using (_lock.Read())
            return _hashSet.Contains(item);
    }

    /// <summary>
    /// The set may grow between reading Count and this call, and an array that is then too short
    /// makes it throw.
    /// </summary>
    public void CopyTo(T[] array, int arrayIndex)
    {
        using (_lock.Read())
            _hashSet.CopyTo(array, arrayIndex);
    }

    public bool IsSubsetOf(IEnumerable<T> other)
    {
        using (_lock.Read())
            return _hashSet.IsSubsetOf(other);
    }

    public bool IsSupersetOf(IEnumerable<T> other)
    {
        using (_lock.Read())
            return _hashSet.IsSupersetOf(other);
    }

    public bool IsProperSubsetOf(IEnumerable<T> other)
    {
        using (_lock.Read())
            return _hashSet.IsProperSubsetOf(other);
    }

    public bool IsProperSupersetOf(IEnumerable<T> other)
    {
        using (_lock.Read())
            return _hashSet.IsProperSupersetOf(other);
    }

    public bool Overlaps(IEnumerable<T> other)
    {
        using (_lock.Read())
            return _hashSet.Overlaps(other);
    }

    public bool SetEquals(IEnumerable<T> other)
    {
        using (_lock.Read())
            return _hashSet.SetEquals(other);
    }

    /// <summary>
    /// A lock taken here would be released on return, before the first item is read.
    /// </summary>
    public IEnumerator<T> GetEnumerator() => _hashSet.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => _lock.Dispose();
}
