using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

[ProtoRecord]
public partial class PlayerSpawnZoneInfo
{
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
    public Rect SpawnArea;
    public EnemySpawnZoneSize Size;
    public SpecialZombieInfo? SpecialZombie;

    /// <summary>The zone's label in a level editor.</summary>
    [NotSent]
    public string? EditorPath;
}

[ProtoRecord]
public partial class SpecialZombieInfo
{
    public int EnemyTypeId;
    public int EnemySubTypeId;

    /// <summary>The wave whose factors apply to the enemy.</summary>
    public int WaveNumber;

    public int DelaySec;
}

/// <summary>A zone that regularly drops pickups of one loot table.</summary>
[ProtoRecord]
public partial class PickupSpawnZoneInfo
{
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
    public Rect SpawnArea;

    /// <summary>The only type of collector that can appear here; negative for any.</summary>
    public int CollectorId = -1;
}
