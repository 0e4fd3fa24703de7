using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A fixed collector for the krobles of all players. It disappears when it is full.</summary>
[ProtoRecord]
public partial class CollectorInfo
{
    public int Id;
    [Range(0, 10000)] public int Capacity;

    /// <summary>The krobles that it takes from a player at once. Needed.</summary>
    [Range(0, 1000)] public int TransferPackSize;

    /// <summary>
    /// The time for each pack, divided by the player's PlayerKrobleSpeed. A pack ends with the next tick: 250 means 300 ms, and 300 means 400.
    /// </summary>
    public int TransferPackLoadTimeMs;

    /// <summary>The delay after it was full until it appears again. Also applies after <see cref="SpawnAfterFillCount"/>.</summary>
    public int SpawnDelayMs;

    /// <summary>If above 0, the collector appears after this many collectors of the location have been filled.</summary>
    public int SpawnAfterFillCount;

    /// <summary>If above 0, the collector appears this many seconds after the start.</summary>
    public int SpawnAfterSeconds;

    /// <summary>"tube" means the drawings figures/collectors/tube_idle and, on the floor, tube_blink.</summary>
    public string GraphicsName;

    /// <summary>How often a collector of this type can appear in total; 0 or less for no limit.</summary>
    [Range(0, 1000)] public int SpawnCount;
}

/// <summary>A fixed collector that each team can fill up to its capacity.</summary>
[ProtoRecord]
public partial class HotSpotCollectorInfo
{
    public int Id;
    public Vector2 Position;
    [Range(0, 10000)] public int Capacity;

    /// <summary>The krobles that it takes from a player at once. Needed.</summary>
    [Range(0, 1000)] public int TransferPackSize;

    /// <summary>
    /// The time for each pack, divided by the player's PlayerKrobleSpeed. A pack ends with the next tick: 250 means 300 ms, and 300 means 400.
    /// </summary>
    public int TransferPackLoadTimeMs;

    /// <summary>"hotspot" means the drawings figures/collectors/hotspot_idle and, on the floor, hotspot_blink.</summary>
    public string GraphicsName;
}

/// <summary>A collector that follows a player who loads it.</summary>
[ProtoRecord]
public partial class PulledCollectorInfo
{
    public int Id;

    /// <summary>"llama" means the drawing figures/collectors/llama_idle.</summary>
    public string GraphicsName;

    /// <summary>"llama" means the ring on the floor, llama_blink. Without it, the name is that in <see cref="GraphicsName"/>.</summary>
    public string? BlinkName;

    /// <summary>The krobles that it takes from a player at once. Needed.</summary>
    [Range(0, 1000)] public int TransferPackSize;

    /// <summary>The time for each pack, which ends with the next tick: 450 means 500 ms, and 500 means 600.</summary>
    public int TransferPackLoadTimeMs;

    public Vector2 StartPosition;

    /// <summary>Players load and lead it within this distance, measured to the edge of their body. Needed.</summary>
    public float ActivationDistance;

    /// <summary>The speed in units per second. The first entry is for a lead of one player over the other teams.</summary>
    [Range(0, 20)] public float[] Speed;

    /// <summary>Whether it appears again after it has reached a goal.</summary>
    public bool Respawn;

    public int RespawnDelayMs;
}

[ProtoRecord]
public partial class PulledCollectorGoalZoneInfo
{
    public int Id;

    /// <summary>The team that scores here.</summary>
    [Range(0, 16)] public int TeamId;

    public Vector2 Position;
    [Range(0, 50)] public float Radius;
}

/// <summary>A collector that rolls along a path as players load it, and back as enemies steal from it.</summary>
[ProtoRecord]
public partial class PushedCollectorInfo
{
    public int Id;

    /// <summary>The krobles that players load at once, and that enemies steal at once. Needed.</summary>
    [Range(0, 1000)] public int TransferPackSize;

    /// <summary>
    /// The time for each pack, divided by the player's PlayerKrobleSpeed. A pack ends with the next tick: 250 means 300 ms, and 300 means 400.
    /// Needed.
    /// </summary>
    public int TransferPackLoadTimeMs;

    /// <summary>"train" means the drawings figures/collectors/train_idle and, on the floor, train_blink.</summary>
    public string GraphicsName;

    /// <summary>The track from the start to the finish: at least two points.</summary>
    public Vector2[] Path;

    /// <summary>The distance that the collector rolls for each kroble. Needed.</summary>
    [Range(0, 50)] public float MovePerKroble;

    /// <summary>
    /// How fast the collector rolls back: this distance per kroble, at one pack per <see cref="StealTimeMs"/>.
    /// How far it rolls depends on <see cref="MovePerKroble"/>.
    /// </summary>
    [Range(0, 50)] public float MovePerKrobleBackwards;

    /// <summary>Players load the collector, and enemies steal from it, within this distance. Needed.</summary>
    public float ActivationDistance;

    /// <summary>The time in which an enemy steals one pack. Needed.</summary>
    public int StealTimeMs;

    /// <summary>Whether the collector rolls back when krobles are stolen.</summary>
    public bool MoveBackwards;

    /// <summary>The krobles in the collector at the start. The match ends when enemies have stolen all that it contains. Needed.</summary>
    [Range(0, 10000)] public int InitialCount;

    /// <summary>Not used: matches use the checkpoints of the location.</summary>
    public PushedCollectorCheckpointInfo[] Checkpoints = [];
}

[ProtoRecord]
public partial class PushedCollectorCheckpointInfo
{
    public int Id;
    public Vector2 Position;

    /// <summary>The distance at which the collector reaches the checkpoint. It doesn't change the picture.</summary>
    public float Radius;

    /// <summary>The additional time for reaching the checkpoint, in seconds.</summary>
    public int TimeAdd;

    /// <summary>Whether it only marks the finish. The match ends when the collector reaches the end of its path.</summary>
    public bool IsFinal;
}
