using System.Diagnostics.CodeAnalysis;

namespace Core.Collections.Concurrent;

/// <summary>Values with expiry times. Not thread-safe: the collections that use it hold a lock.</summary>
internal sealed class ExpiringEntries<TKey, TValue>
    where TKey : notnull
{
    private readonly Dictionary<TKey, (TValue Value, DateTime? Expiry)> _storage = [];
    private readonly SortedDictionary<DateTime, TKey> _timeouts = [];

    /// <summary>Adds an entry; without an expiry time it never expires. Entries with equal times expire in insertion order.</summary>
    public void Add(TKey key, TValue value, DateTime? expiry)
    {
        while (expiry is { } candidate && _timeouts.ContainsKey(candidate))
            expiry = candidate.AddMilliseconds(1);
        _storage.Add(key, (value, expiry));
        if (expiry is { } time)
            _timeouts.Add(time, key);
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        var isFound = _storage.TryGetValue(key, out var entry);
        value = entry.Value;
        return isFound;
    }

    public void Remove(TKey key)
    {
        if (_storage.Remove(key, out var entry) && entry.Expiry is { } expiry)
            _timeouts.Remove(expiry);
    }

    public void RemoveExpired(DateTime now)
    {
        while (_timeouts.Count > 0)
        {
            var (expiry, key) = _timeouts.First();
            if (expiry > now)
                return;
            _timeouts.Remove(expiry);
            _storage.Remove(key);
        }
    }
}
