/*
 * Eight parallel workers fill one plain dictionary under the read, upgradeable and write modes of
 * a shared lock. A missing exclusion or a scope left unreleased would show up as a duplicate key,
 * a wrong count or a hang.
 */
using Game.Common.Helpers;

namespace Core.Tests.Helpers;

public class SmartLockSlimTests
{
    [Fact]
    public void LockIsExclusiveForWritersAndReleasedInEveryMode()
    {
        using var guard = new SmartLockSlim();
        var counts = new Dictionary<int, int>();
        Parallel.For(0, 8, thread =>
        {
            for (var i = 0; i < 10_000; i++)
            {
                var key = (i + thread) % 100;
                using (guard.Read())
                    Assert.InRange(counts.GetValueOrDefault(key), 0, 1);
                using (guard.UpgradeableRead())
                {
                    // The check and the Add share one upgradeable scope; otherwise two workers
                    // could both miss the key and the second Add would throw.
                    if (counts.ContainsKey(key))
                        continue;
                    using (guard.Write())
                        counts.Add(key, 1);
                }
            }
        });
        Assert.Equal(100, counts.Count);
        // Recursion is refused: a thread that holds the write lock can't also take the read lock.
        using (guard.Write())
            Assert.Throws<LockRecursionException>(() => guard.Read().Dispose());
    }
}
