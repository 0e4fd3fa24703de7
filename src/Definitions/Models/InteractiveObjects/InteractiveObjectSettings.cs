using Game.Common.Definitions.Models.Level;
using Game.Common.Definitions.Models.Level.Activatable;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.InteractiveObjects;

/// <summary>The objects of one location, in addition to the fixed level.</summary>
[ProtoRecord]
public partial class InteractiveObjectSettings
{
    /// <summary>Full location id.</summary>
    public int LocationId;

    public List<PlayerSpawnZoneInfo> PlayerSpawnZones;
    public List<EnemySpawnZoneInfo> EnemySpawnZones;
    public List<CollectorSpawnZoneInfo>? CollectorSpawnZones;
    public List<CollectorInfo>? Collectors;
    public List<HotSpotCollectorInfo>? HotSpotCollectors;
    public List<PickupSpawnZoneInfo>? PickupSpawnZones;

    /// <summary>Matches identify these by their index in the list.</summary>
    public List<ActivatableObjectConfig>? ActivatableObjects;

    public List<PulledCollectorInfo>? PulledCollectors;
    public List<PulledCollectorGoalZoneInfo>? PulledCollectorGoalZones;
    public List<PushedCollectorInfo>? PushedCollectors;
    public List<PushedCollectorCheckpointInfo>? PushedCollectorCheckpoints;
    public List<EnemyEventSpawnZoneConfig>? EnemyEventSpawnZones;
    public CameraSpawnConfig? CameraSpawn;
}
