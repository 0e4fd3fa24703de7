using Core.Time;

namespace Core.Collections;

/// <summary>A value that is cached until it expires, and then loaded again by one thread at a time.</summary>
public sealed class CachedValue<T>(TimeSpan timeout, Func<T> source)
{
    private readonly Func<T> _source = source ?? throw new ArgumentNullException(nameof(source));
    private readonly Lock _lock = new();

    // Value and expiry are replaced together, so that readers, which take no lock, never see a mixed pair.
    private volatile Entry? _cache;

    public T Value
    {
        get
        {
            var now = PreciseDateTime.Now;
            if (_cache is { } cache && now <= cache.Expire)
                return cache.Value;
            lock (_lock)
            {
                // Another thread may have refreshed the value while this one waited.
                if (_cache is { } refreshed && now <= refreshed.Expire)
                    return refreshed.Value;
                var value = _source();
                _cache = new Entry(value, PreciseDateTime.Now + timeout);
                return value;
            }
        }
    }

    private sealed record Entry(T Value, DateTime Expire);
}
