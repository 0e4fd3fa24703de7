using Core.Time;

namespace Core.Collections;

/// <summary>A value that is asked for again when it has become too old, by one thread at a time.</summary>
public sealed class CachedValue<T>(TimeSpan timeout, Func<T> source)
{
    private readonly Func<T> _source = source ?? throw new ArgumentNullException(nameof(source));
    private readonly Lock _lock = new();

    // Replaced as a whole, so that no thread sees half of it.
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
                // Another thread may have been faster.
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
