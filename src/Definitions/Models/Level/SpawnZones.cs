using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

[ProtoRecord]
public partial class PlayerSpawnZoneInfo
{
    /// <summary>Left, bottom, width and height.</summary>
    public Rect SpawnArea;

    /// <summary>The maximum number of players who start here, and the weight of the zone when players respawn at random.</summary>
    [Range(0, 100)] public int Capacity;

    /// <summary>0 for all teams.</summary>
    public byte TeamId;
}

/// <summary>A zone that releases a share of each wave, or one special enemy.</summary>
[ProtoRecord]
public partial class EnemySpawnZoneInfo
{
    /// <summary>Left, bottom, width and height.</summary>
    public Rect SpawnArea;

    /// <summary>The zone's share of each wave is the number for this size in the SpawnZoneSizes of EnemySettings.</summary>
    public EnemySpawnZoneSize Size;

    /// <summary>If set, the zone releases this enemy once, and has no share of the waves.</summary>
    public SpecialZombieInfo? SpecialZombie;

    /// <summary>The zone's label in a level editor.</summary>
    [NotSent]
    public string? EditorPath;
}

[ProtoRecord]
public partial class SpecialZombieInfo
{
    /// <summary>One of the EnemyTypes in the location's EnemySettings.</summary>
    public int EnemyTypeId;

    public int EnemySubTypeId;

    /// <summary>The wave whose factors apply to the enemy.</summary>
    public int WaveNumber;

    /// <summary>The time from the start of the match.</summary>
    public int DelaySec;
}

/// <summary>A zone that regularly drops pickups of one loot table.</summary>
[ProtoRecord]
public partial class PickupSpawnZoneInfo
{
    /// <summary>Left, bottom, width and height.</summary>
    public Rect SpawnArea;

    /// <summary>The loot table.</summary>
    public int PickupTypeId;

    /// <summary>In ticks.</summary>
    public int StartCooldown;

    /// <summary>In ticks.</summary>
    public int Cooldown;

    /// <summary>The delay after all dropped pickups are gone, in ticks. With 0, the zone doesn't wait for that.</summary>
    public int CooldownAfterWaveClear;

    /// <summary>The number of drops after which the zone stops. Ignored if it waits until its pickups are gone.</summary>
    [Range(0, 10000)] public int SpawnTimes;
}

[ProtoRecord]
public partial class CollectorSpawnZoneInfo
{
    /// <summary>Left, bottom, width and height.</summary>
    public Rect SpawnArea;

    /// <summary>The only type of collector that can appear here; negative for any.</summary>
    public int CollectorId = -1;
}
