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
    public Rect SpawnArea;

    /// <summary>The maximum number of living enemies from this zone; 0 or less for no limit.</summary>
    [Range(0, 500)] public int Capacity;

    public int EnemyTypeId;
    public int[] EnemySubTypesId;
    public BattleEventConfigBase[]? SpawnEvents;

    /// <summary>The delay between an event and the release of enemies, in ticks.</summary>
    public int SpawnCooldown;

    public SpawnTrigger[]? EnableTriggers;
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
