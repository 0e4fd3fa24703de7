/*
 * Tests how many objects the concurrent pool keeps, and that it lends each to one user at a time.
 */
using Core.Collections.Concurrent;

namespace Core.Tests.Collections;

public class ObjectPoolTests
{
    [Fact]
    public void PoolKeepsOneObjectMoreThanItsSize()
    {
        var pool = new ObjectPool<Tool>(static () => new Tool(), 2);
        // With size 2 the pool keeps three objects and drops the fourth, so the fourth Get has to
        // create one.
        Tool[] returned = [new(), new(), new(), new()];
        foreach (var tool in returned)
            pool.Return(tool);
        Assert.Equal(returned[..3], new[] { pool.Get(), pool.Get(), pool.Get() });
        Assert.DoesNotContain(pool.Get(), returned);
    }

    [Fact]
    public void PooledObjectIsNeverHandedToTwoThreads()
    {
        var made = 0;
        var pool = new ObjectPool<Tool>(() => { Interlocked.Increment(ref made); return new Tool(); }, 3);
        Parallel.For(0, 8, _ =>
        {
            for (var i = 0; i < 50_000; i++)
            {
                var tool = pool.Get();
                // The count would reach 2 if another thread held the same tool.
                Assert.Equal(1, Interlocked.Increment(ref tool.Users));
                Interlocked.Decrement(ref tool.Users);
                pool.Return(tool);
            }
        });
        // Of 400,000 calls to Get, at least half must reuse an object.
        Assert.InRange(made, 1, 400_000 / 2);
    }

    private sealed class Tool
    {
        public int Users;
    }
}
