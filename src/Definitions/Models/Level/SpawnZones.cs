using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

[ProtoRecord]
public partial class PlayerSpawnZoneInfo
{
    public Rect SpawnArea;

    /// <summary>Players placed here at the start, and the weight of the zone in a random respawn.</summary>
    [Range(0, 100)] public int Capacity;

    /// <summary>0 is open to every team.</summary>
    public byte TeamId;
}

/// <summary>Takes a share of every wave, or releases one special enemy.</summary>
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

    /// <summary>The wave whose multipliers scale the enemy.</summary>
    public int WaveNumber;

    public int DelaySec;
}

/// <summary>Drops pickups of one loot table again and again.</summary>
[ProtoRecord]
public partial class PickupSpawnZoneInfo
{
    public Rect SpawnArea;

    /// <summary>The loot table.</summary>
    public int PickupTypeId;

    /// <summary>Ticks.</summary>
    public int StartCooldown;

    /// <summary>Ticks.</summary>
    public int Cooldown;

    /// <summary>Ticks to wait after everything dropped is gone; 0 does not wait for that.</summary>
    public int CooldownAfterWaveClear;

    /// <summary>Drops after which the zone stops, unless it waits for its pickups to be gone.</summary>
    [Range(0, 10000)] public int SpawnTimes;
}

[ProtoRecord]
public partial class CollectorSpawnZoneInfo
{
    public Rect SpawnArea;

    /// <summary>The one kind of collector that may stand here; negative for any.</summary>
    public int CollectorId = -1;
}
