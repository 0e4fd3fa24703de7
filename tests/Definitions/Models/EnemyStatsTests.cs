/*
 * Checks how an enemy's effective stats follow from the basic stats in the shared settings, the
 * multipliers of its subtype and the wave, and how a zone size is mapped to its capacity.
 */
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;

namespace Definitions.Tests.Models;

public class EnemyStatsTests
{
    private static readonly EnemySettings Settings = new()
    {
        WaveMultipliers = [1f, 1.5f, 2f],
        SpawnZoneSizes = new() { ["Small"] = 3, ["Large"] = 8 },
        BasicEnemyStats = new() { MaxHealth = 100f, Range = 2f, AttackCooldownMs = 1000, AttackDelayMs = 500 },
    };

    /// <summary>
    /// Waves count from 1: wave 2 gives 100 * 1.5 * 1.5 = 225. Wave 0 uses the first multiplier and
    /// wave 7 the last, 100 * 1.5 * 2 = 300. The range is 2 * 1.5 = 3 in all rows.
    /// </summary>
    [Theory]
    [InlineData(0, 150f)]
    [InlineData(1, 150f)]
    [InlineData(2, 225f)]
    [InlineData(7, 300f)]
    public void HealthDependsOnTheWaveAndRangeDoesNot(int wave, float health)
    {
        var enemy = new EnemySubType { StatsMultipliers = new() { MaxHealthMultiplier = 1.5f, RangeMultiplier = 1.5f } };
        Assert.Equal((health, 3f), (enemy.GetMaxHealth(Settings, wave), enemy.GetRange(Settings, wave)));
    }

    /// <summary>
    /// The cooldown is divided by the multiplier: 1000 / 3 gives 333. A multiplier very close to
    /// zero gives 0 instead of a huge time.
    /// </summary>
    [Theory]
    [InlineData(3f, 333)]
    [InlineData(0.5f, 2000)]
    [InlineData(0.00005f, 0)]
    public void LargerMultiplierShortensTheCooldown(float multiplier, int milliseconds) =>
        Assert.Equal(milliseconds, new EnemySubType { StatsMultipliers = new() { AttackCooldownMultiplier = multiplier } }.GetAttackCooldown(Settings, 1));

    [Fact]
    public void ZoneSizeWithoutACapacityThrows()
    {
        Assert.Equal(8, Settings.GetSpawnZoneCapacity(EnemySpawnZoneSize.Large));
        // The settings above have no entry for Medium.
        var error = Assert.ThrowsAny<Exception>(() => Settings.GetSpawnZoneCapacity(EnemySpawnZoneSize.Medium));
        Assert.Equal("Cannot map spawn zone type \"Medium\" to capacity.", error.Message);
    }
}
