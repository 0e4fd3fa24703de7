using System.Diagnostics.CodeAnalysis;
using Core.Time;
using Game.Common.Helpers;

namespace Core.Collections.Concurrent;

/// <summary>A thread-safe dictionary that removes each entry after its own timeout.</summary>
public sealed class TimeoutDictionary<TKey, TValue>
    where TKey : notnull
{
    // Lookups remove expired entries too, so every access takes the write lock.
    private readonly SmartLockSlim _lock = new();
    private readonly ExpiringEntries<TKey, TValue> _entries = new();

    /// <summary>Adds an entry. Throws if the key exists and hasn't expired yet.</summary>
    public void Add(TKey key, TValue value, TimeSpan timeout)
    {
        using (_lock.Write())
        {
            var now = PreciseDateTime.Now;
            _entries.RemoveExpired(now);
            _entries.Add(key, value, now + timeout);
        }
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        using (_lock.Write())
        {
            _entries.RemoveExpired(PreciseDateTime.Now);
            return _entries.TryGetValue(key, out value);
        }
    }

    public void Remove(TKey key)
    {
        using (_lock.Write())
            _entries.Remove(key);
    }

    public void CheckExpired()
    {
        using (_lock.Write())
            _entries.RemoveExpired(PreciseDateTime.Now);
    }
}
