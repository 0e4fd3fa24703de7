using Core.Time;
using Game.Common.Helpers;

namespace Core.Collections.Concurrent;

/// <summary>Asks for a value when it has none, or none young enough. Absent values are asked for each time.</summary>
/// <param name="fnGetter">Called by one thread at a time. It must not use this dictionary.</param>
/// <param name="timeout">How long a value is kept; the largest time span keeps it for ever.</param>
public sealed class CachedDictionary<TKey, TValue>(Func<TKey, TValue?> fnGetter, TimeSpan timeout)
    where TKey : notnull
{
    // Looking something up may also store it, so nobody only reads.
    private readonly SmartLockSlim _lock = new();
    private readonly ExpiringEntries<TKey, TValue> _entries = new();

    /// <summary>Keeps values for ever.</summary>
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
                if (_entries.TryGetValue(key, out var known))
                    return known;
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
