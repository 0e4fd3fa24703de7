using System.ComponentModel.DataAnnotations;
using Core.Collections;
using Game.Common.Base;
using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A zone that releases enemies on events of the match, while its triggers keep it enabled.</summary>
[ProtoRecord]
public partial class EnemyEventSpawnZoneConfig : IDeepCloneable<EnemyEventSpawnZoneConfig>
{
    public int Id;

    /// <summary>Left, bottom, width and height.</summary>
    public Rect SpawnArea;

    /// <summary>The maximum number of living enemies from this zone; 0 or less for no limit.</summary>
    [Range(0, 500)] public int Capacity;

    /// <summary>One of the EnemyTypes in the location's EnemySettings.</summary>
    public int EnemyTypeId;

    /// <summary>Each enemy is of one of these sub-types, at random by their Weight. Needed.</summary>
    public int[] EnemySubTypesId;

    /// <summary>Each event releases one enemy, but has no effect during the SpawnCooldown of another one. Needed.</summary>
    public BattleEventConfigBase[]? SpawnEvents;

    /// <summary>The delay between an event and the release of enemies, in ticks.</summary>
    public int SpawnCooldown;

    /// <summary>They enable the zone, which is disabled at the start. Needed.</summary>
    public SpawnTrigger[]? EnableTriggers;

    /// <summary>They disable the zone until one of the <see cref="EnableTriggers"/> follows.</summary>
    public SpawnTrigger[]? DisableTriggers;

    /// <summary>The zone's label in a level editor.</summary>
    [NotSent]
    public string? EditorPath;

    public EnemyEventSpawnZoneConfig DeepClone() => new()
    {
        Id = Id,
        SpawnArea = SpawnArea,
        Capacity = Capacity,
        EnemyTypeId = EnemyTypeId,
        EnemySubTypesId = [.. EnemySubTypesId ?? throw new ArgumentException($"Event zone {Id} has no enemy sub-types")],
        SpawnEvents = SpawnEvents.DeepClone(),
        SpawnCooldown = SpawnCooldown,
        EnableTriggers = EnableTriggers.DeepClone(),
        DisableTriggers = DisableTriggers.DeepClone(),
        EditorPath = EditorPath,
    };
}
