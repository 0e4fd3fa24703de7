/*
 * Tests the collections that are used from one thread, each with a short sequence of calls whose
 * result depends on the calls before it.
 */
using Core.Collections;

namespace Core.Tests.Collections;

public class PlainCollectionsTests
{
    [Fact]
    public void IdleItemsStayUntilTheNextSwap()
    {
        var events = new DoubleBufferArray<int>(2);
        events.Add(1);
        events.Add(2);
        // Add writes to the active half, and Swap makes that half idle. The second Swap must also
        // clear the half that becomes active, or 1 and 2 would appear there again.
        events.Swap();
        events.Add(3);
        Assert.Equal([1, 2], events.Idle);
        events.Swap();
        Assert.Equal([3], events.Idle);
        Assert.Empty(events.Active);
    }

    [Fact]
    public void PoolCreatesMissingObjectsAndResetsReturnedOnes()
    {
        var pool = new ToolPool();
        pool.Increase(2);
        Tool[] tools = [pool.GetObject()!, pool.GetObject()!, pool.GetObject()!];
        // Increase makes two tools and resets each as it enters the pool. The third is created on
        // demand and handed out without a reset.
        Assert.Equal([1, 1, 0], tools.Select(static tool => tool.Resets));
        Assert.Equal(3, pool.Made);
        pool.PutObject(tools[0]);
        pool.Dispose();
        // The count was 1 after Increase; PutObject makes it 2, and disposing of the pool, which
        // disposes of the tools inside, makes it 3.
        Assert.Equal(3, tools[0].Resets);
        Assert.Null(pool.GetObject());
    }

    [Fact]
    public void KeyIsRemovedWithItsLastValue()
    {
        var sets = new DictionaryOfSet<string, int>();
        sets.AddRange("a", [1, 2]);
        Assert.False(sets.Add("a", 1));
        Assert.True(sets.Remove("a", 1));
        Assert.True(sets.Contains("a"));
        Assert.True(sets.Remove("a", 2));
        Assert.False(sets.Contains("a"));
        // A missing key gives an empty sequence instead of an exception.
        Assert.Empty(sets.Enumerate("a"));
    }

    [Fact]
    public void MultiKeyDictionaryFindsValuesByTwoKeys()
    {
        var table = new[] { "ax", "ay", "bx" }.ToMultiKeyDictionary(static text => text[0], static text => text[1]);
        // The indexer replaces an existing value, while Add throws for a pair that is present.
        table['b', 'x'] = "new";
        Assert.Equal([('a', 'x'), ('a', 'y'), ('b', 'x')], table.Keys);
        Assert.Equal(["ax", "ay", "new"], table.Values);
        Assert.Throws<ArgumentException>(() => table.Add('a', 'x', ""));
        Assert.True(table.Remove('b', 'x'));
        Assert.Equal(2, table.Count);
        // Removing the only pair that starts with b also removes b as a first key.
        Assert.Equal(
            "The given key b was not present in the dictionary.", Assert.Throws<KeyNotFoundException>(() => table.KeysFor('b')).Message);
        Assert.Equal(
            "The given key (a, z) was not present in the dictionary.", Assert.Throws<KeyNotFoundException>(() => table['a', 'z']).Message);
    }

    [Fact]
    public void FullLruQueueEvictsTheLeastRecentItem()
    {
        var recent = new LruQueue<string>(2);
        // Adding "a" again moves it behind "b" without evicting anything, so "b" is the least
        // recent item when "c" arrives.
        foreach (var item in new[] { "a", "b", "a" })
            Assert.False(recent.Enqueue(item, out _));
        Assert.True(recent.Enqueue("c", out var evicted));
        Assert.Equal("b", evicted);
        Assert.False(recent.Enqueue("a", out _));
        Assert.Throws<ArgumentOutOfRangeException>("capacity", () => new LruQueue<string>(0));
    }

    [Fact]
    public void CachedValueIsReloadedWhenExpired()
    {
        var calls = 0;
        var lasting = new CachedValue<int>(TimeSpan.FromHours(1), () => ++calls);
        Assert.Equal([1, 1], new[] { lasting.Value, lasting.Value });
        // A negative lifetime means that the value has expired as soon as it is loaded, so each
        // read calls the getter again. The count goes on from 1.
        var brief = new CachedValue<int>(TimeSpan.FromHours(-1), () => ++calls);
        Assert.Equal([2, 3], new[] { brief.Value, brief.Value });
    }

    private sealed class Tool : IDisposable
    {
        public int Resets { get; private set; }

        public void Dispose() => Resets++;
    }

    /// <summary>
    /// The base class hands the pool to the factory, so a static lambda can count the objects of
    /// its own pool.
    /// </summary>
    private sealed class ToolPool() : SingleThreadObjectPool<ToolPool, Tool>(static pool => { pool.Made++; return new Tool(); })
    {
        public int Made { get; private set; }
    }
}
