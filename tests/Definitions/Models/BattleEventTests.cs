/*
 * Checks equality, hashing and deep cloning of battle event configurations and of the spawn zones
 * that contain them. The first test compares events by value; the second changes a zone after
 * cloning it to show that the copy is independent.
 */
using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Definitions.Models.Level;
using Game.Common.Protocol;

namespace Definitions.Tests.Models;

public class BattleEventTests
{
    [Fact]
    public void EqualEventsHaveTheSameHashCodeUnlessOnlyOneIsOneShot()
    {
        var once = new TimeSinceStartElapsedConfig { Seconds = 30, IsOneShot = true };
        var always = new TimeSinceStartElapsedConfig { Seconds = 30 };

        // IsOneShot changes the hash code but takes no part in Equals, so both numbers are pinned
        // here.
        Assert.Equal(158429, once.GetHashCode());
        Assert.Equal(772, always.GetHashCode());
        Assert.True(once.Equals((object)always));
        Assert.False(always.Equals(new TimeSinceStartElapsedConfig { Seconds = 31 }));
        // Neither object has any values set, so only their types can make them unequal.
        Assert.False(new PlayerIntersectsEnemySpawnZoneConfig().Equals(new PlayerEnemySpawnBorderIntersectsEnemySpawnZoneConfig()));
    }

    [Fact]
    public void ClonedZoneSharesNothingWithTheOriginal()
    {
        var zone = new EnemyEventSpawnZoneConfig
        {
            Id = 3,
            EnemySubTypesId = [1, 2],
            SpawnEvents = [new EnemySpawnZoneEnemyCountConfig { IsOneShot = true, Count = 5, SpawnZoneId = 2, EnemyType = 3, EnemySubType = 4 }],
            EnableTriggers = [Proto.FromBytes<SpawnTrigger>(Proto.ToBytes(new SpawnTrigger { Delay = 7, BattleEvent = new LastTimerHasStartedConfig() }))!],
        };

        var clone = zone.DeepClone();
        zone.EnemySubTypesId[0] = 9;

        Assert.Equal([1, 2], clone.EnemySubTypesId);
        Assert.NotSame(zone.SpawnEvents[0], clone.SpawnEvents![0]);
        Assert.Equal(zone.SpawnEvents, clone.SpawnEvents);
        // The event was created with IsOneShot = true, but the clone has false. The comparison
        // above still succeeds because equality ignores this member.
        Assert.False(clone.SpawnEvents[0].IsOneShot);
        Assert.Equal((7, BattleEventType.LastTimerHasStarted), (clone.EnableTriggers![0].Delay, clone.EnableTriggers[0].BattleEventTypeCode));
        Assert.Null(clone.DisableTriggers);
    }
}
