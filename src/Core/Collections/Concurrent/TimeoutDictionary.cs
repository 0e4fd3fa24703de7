using System.Diagnostics.CodeAnalysis;
using Core.Time;
using Game.Common.Helpers;

namespace Core.Collections.Concurrent;

/// <summary>Forgets each value after its own time.</summary>
public sealed class TimeoutDictionary<TKey, TValue>
    where TKey : notnull
{
    // Looking something up also drops what has expired, so nobody only reads.
    private readonly SmartLockSlim _lock = new();
    private readonly ExpiringEntries<TKey, TValue> _entries = new();

    /// <summary>A key that is still there is an error.</summary>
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
