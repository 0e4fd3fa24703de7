using System.ComponentModel.DataAnnotations;
using Core.Collections;
using Game.Common.Base;
using Game.Common.Definitions.Models.BattleEvent;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A zone that releases enemies when something happens in the match, while its triggers keep it switched on.</summary>
[ProtoRecord]
public partial class EnemyEventSpawnZoneConfig : IDeepCloneable<EnemyEventSpawnZoneConfig>
{
    public int Id;
    public Rect SpawnArea;

    /// <summary>Enemies of the zone alive at once; 0 or less for no limit.</summary>
    [Range(0, 500)] public int Capacity;

    public int EnemyTypeId;
    public int[] EnemySubTypesId;
    public BattleEventConfigBase[]? SpawnEvents;

    /// <summary>Ticks between a request and the release.</summary>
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
