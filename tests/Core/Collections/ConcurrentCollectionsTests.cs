/*
 * Tests the collections meant for several threads, and those whose entries expire or are loaded on
 * demand. Expiry is tested without sleeping: timeouts are zero, negative or an hour long, or the
 * test passes the time itself.
 */
using Core.Collections.Concurrent;

namespace Core.Tests.Collections;

public class ConcurrentCollectionsTests
{
    private static readonly TimeSpan Long = TimeSpan.FromHours(1);

    [Fact]
    public void ItemsAddedConcurrentlyAreNeitherLostNorDuplicated()
    {
        using var list = new ConcurrentList<int>();
        using var set = new ConcurrentHashSet<int>();
        var added = 0;
        // All eight iterations offer the same 500 numbers to the list, so only 500 of 4000
        // attempts may succeed. The set gets a separate range from each, such as 500 to 999 for
        // the second, so nothing may be missing from its 4000.
        Parallel.For(0, 8, thread =>
        {
            for (var i = 0; i < 500; i++)
            {
                if (list.TryAddIfNotExists(i))
                    Interlocked.Increment(ref added);
                set.Add(thread * 500 + i);
                // Enumerates the list while other threads write.
                Assert.DoesNotContain(-1, list);
            }
        });
        Assert.Equal(500, added);
        Assert.Equal(Enumerable.Range(0, 500), list.Order());
        Assert.Equal(4000, set.Count);
    }

    [Fact]
    public async Task ExceptionReleasesTheLock()
    {
        using var list = new ConcurrentList<int>();
        Assert.Throws<ArgumentOutOfRangeException>(() => list[3] = 1);
        // Runs on another thread, because a lock left behind by the failed setter would block that
        // thread.
        Assert.True(await Task.Run(() => list.TryAddIfNotExists(1), TestContext.Current.CancellationToken));
    }

    [Fact]
    public void EntriesAreRemovedAfterTheirTimeout()
    {
        var entries = new TimeoutDictionary<string, int>();
        // The first entry has expired by the time the second is added, so the repeated key is
        // accepted. The same attempt with "young" throws, as that entry is still alive.
        entries.Add("old", 1, TimeSpan.Zero);
        entries.Add("old", 2, TimeSpan.Zero);
        entries.Add("young", 3, Long);
        Assert.False(entries.TryGetValue("old", out _));
        Assert.True(entries.TryGetValue("young", out var value));
        Assert.Equal(3, value);
        Assert.Throws<ArgumentException>(() => entries.Add("young", 4, Long));
        entries.Remove("young");
        entries.Remove("young");
        Assert.False(entries.TryGetValue("young", out _));
    }

    [Fact]
    public void EntriesWithEqualExpiryTimesExpireInInsertionOrder()
    {
        var entries = new ExpiringEntries<string, int>();
        var time = DateTime.UnixEpoch;
        entries.Add("first", 1, time);
        entries.Add("second", 2, time);
        // Both entries expire at this time, yet only the first is removed; the second goes one
        // millisecond later.
        entries.RemoveExpired(time);
        Assert.False(entries.TryGetValue("first", out _));
        Assert.True(entries.TryGetValue("second", out _));
        entries.RemoveExpired(time.AddMilliseconds(1));
        Assert.False(entries.TryGetValue("second", out _));
    }

    [Fact]
    public void CachedDictionaryReloadsRemovedExpiredAndNullValues()
    {
        var calls = 0;
        var lasting = new CachedDictionary<string, string>(key => { calls++; return key == "none" ? null : key + calls; });
        Assert.Equal(["a1", "a1"], [lasting["a"], lasting["a"]]);
        lasting.Remove("a");
        Assert.Equal("a2", lasting["a"]);
        // A null result isn't kept, so both reads call the getter. With two loads of "a" that
        // makes 4 calls.
        Assert.Null(lasting["none"]);
        Assert.Null(lasting["none"]);
        Assert.Equal(4, calls);

        var brief = new CachedDictionary<string, string>(key => key + ++calls, TimeSpan.FromHours(-1));
        Assert.NotEqual(brief["a"], brief["a"]);
    }

    [Fact]
    public void GetterThatAccessesItsOwnDictionaryThrows()
    {
        CachedDictionary<int, string>? cache = null;
        // The getter asks for key 1 while key 0 is still loading. The dictionary must refuse this,
        // or the getter would call itself without end.
        cache = new CachedDictionary<int, string>(key => cache![key + 1]);
        Assert.Throws<LockRecursionException>(() => cache[0]);
    }
}
