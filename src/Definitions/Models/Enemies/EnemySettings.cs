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

    [Range(0, 500)] public int MaxEnemies;
    [Range(0, 1000)] public int WaveCount;
    [Range(0, 3600)] public int WaveDelayInSeconds;

    /// <summary>The capacity of a spawn zone, by the name of its size.</summary>
    [Range(0, 500)] public Dictionary<string, int> SpawnZoneSizes;

    public BasicEnemyStats BasicEnemyStats;
    public List<EnemyType> EnemyTypes;

    /// <summary>The factor for health, speed and damage in each wave. The last one applies to all later waves.</summary>
    [Range(0, 100)] public List<float>? WaveMultipliers;

    /// <summary>The next wave starts early if at most this many enemies are left; never if negative.</summary>
    public int MinEnemiesWaveTrigger = -1;

    public int SpawnDelayMs;

    public int GetSpawnZoneCapacity(EnemySpawnZoneSize size)
    {
        var name = size.ToString();
        return SpawnZoneSizes is not null && SpawnZoneSizes.TryGetValue(name, out var capacity)
            ? capacity
            : throw new InvalidOperationException($"Cannot map spawn zone type \"{name}\" to capacity.");
    }
}

[ProtoRecord]
public partial class BasicEnemyStats
{
    public float MaxHealth;
    [Range(0, 20)] public float MaxSpeed;
    [Range(0, 60000)] public int AttackCooldownMs;
    [Range(0, 10000)] public float DamagePerHit;
    [Range(0, 50)] public float Range;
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

    public List<int> MultiWaveNumbers = [];
    public List<EnemySubType> SubTypes;
}
