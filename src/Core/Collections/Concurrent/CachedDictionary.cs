using Core.Time;
using Game.Common.Helpers;

namespace Core.Collections.Concurrent;

/// <summary>A thread-safe cache that loads missing or expired values on access. Null results are not cached.</summary>
/// <param name="fnGetter">Loads a value. Runs inside the lock, so it must not access this dictionary.</param>
/// <param name="timeout">How long a value is cached; <see cref="TimeSpan.MaxValue"/> means forever.</param>
public sealed class CachedDictionary<TKey, TValue>(Func<TKey, TValue?> fnGetter, TimeSpan timeout)
    where TKey : notnull
{
    // Lookups add and remove entries too, so every access takes the write lock.
    private readonly SmartLockSlim _lock = new();
    private readonly ExpiringEntries<TKey, TValue> _entries = new();

    /// <summary>Creates a cache whose values never expire.</summary>
    public CachedDictionary(Func<TKey, TValue?> fnGetter)
        : this(fnGetter, TimeSpan.MaxValue)
    {
    }

    public TValue? this[TKey key]
    {
        get
        {
            using (_lock.Write())
            {
                var now = PreciseDateTime.Now;
                _entries.RemoveExpired(now);
                if (_entries.TryGetValue(key, out var cached))
                    return cached;
                var value = fnGetter(key);
                if (value is not null)
                    _entries.Add(key, value, timeout < TimeSpan.MaxValue ? now + timeout : null);
                return value;
            }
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
