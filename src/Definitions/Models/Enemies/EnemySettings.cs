using System.ComponentModel.DataAnnotations;
using Game.Common.Definitions.Models.Level;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Enemies;

/// <summary>The enemies of one location: waves, base statistics and kinds.</summary>
[ProtoRecord]
public partial class EnemySettings
{
    /// <summary>Full location id.</summary>
    public int LocationId;

    /// <summary>
    /// The maximum number of enemies at a time. Keep it higher than needed: a wave that reaches it can lose enemies that haven't appeared yet.
    /// </summary>
    [Range(0, 500)] public int MaxEnemies;

    /// <summary>0 is the same as 1.</summary>
    [Range(0, 1000)] public int WaveCount;

    /// <summary>The time from one wave to the next, unless MinEnemiesWaveTrigger starts it earlier.</summary>
    [Range(0, 3600)] public int WaveDelayInSeconds;

    /// <summary>The capacity of a spawn zone, by the name of its size.</summary>
    [Range(0, 500)] public Dictionary<string, int> SpawnZoneSizes;

    /// <summary>The values before the factors of sub-types and waves. Health and damage are rounded down after them.</summary>
    public BasicEnemyStats BasicEnemyStats;

    public List<EnemyType> EnemyTypes;

    /// <summary>The factor for health, speed and damage in each wave. The last one applies to all later waves.</summary>
    [Range(0, 100)] public List<float>? WaveMultipliers;

    /// <summary>The next wave starts early if at most this many enemies are left; never if negative.</summary>
    public int MinEnemiesWaveTrigger = -1;

    /// <summary>The minimum time between two enemies of a wave. Each comes with the next tick: 500 to 599 mean 600 ms.</summary>
    public int SpawnDelayMs;

    public int GetSpawnZoneCapacity(EnemySpawnZoneSize size)
    {
        var name = size.ToString();
        return SpawnZoneSizes is not null && SpawnZoneSizes.TryGetValue(name, out var capacity)
            ? capacity
            : throw new InvalidOperationException($"Cannot map spawn zone type \"{name}\" to capacity.");
    }
}

/// <summary>The values of enemies before all factors. Times end with the next tick: 1000 ms last 1100.</summary>
[ProtoRecord]
public partial class BasicEnemyStats
{
    public float MaxHealth;

    /// <summary>In units per second. Enemies without a target walk half as fast.</summary>
    [Range(0, 20)] public float MaxSpeed;

    /// <summary>The time between two attacks, in addition to AttackDelayMs.</summary>
    [Range(0, 60000)] public int AttackCooldownMs;

    [Range(0, 10000)] public float DamagePerHit;

    /// <summary>The distance at which an enemy attacks, from its center to the edge of the player, in units.</summary>
    [Range(0, 50)] public float Range;

    /// <summary>How much later each attack hits, in addition to the HitDelayRatio of the view. Malvor aims in this time.</summary>
    [Range(0, 60000)] public int AttackDelayMs;
}

[ProtoRecord]
public partial class BasicEnemyStatsMultipliers
{
    [Range(0, 100)] public float MaxHealthMultiplier;
    [Range(0, 100)] public float MaxSpeedMultiplier;

    /// <summary>A larger value makes the pause shorter.</summary>
    [Range(0, 100)] public float AttackCooldownMultiplier;

    [Range(0, 100)] public float DamagePerHitMultiplier;
    [Range(0, 100)] public float RangeMultiplier;

    /// <summary>A larger value makes the delay shorter.</summary>
    [Range(0, 100)] public float AttackDelayMultiplier;
}

[ProtoRecord]
public partial class EnemyType
{
    public int Id;

    /// <summary>The type's share of a wave, relative to the other types.</summary>
    [Range(0, 10000)] public int Weight;

    /// <summary>Whether a wave can have several sub-types of this type: in the listed waves, or in all without a list.</summary>
    public bool MultiWave;

    /// <summary>The waves for MultiWave, counted from 1.</summary>
    public List<int> MultiWaveNumbers = [];

    public List<EnemySubType> SubTypes;
}
