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
    [Range(0, 1000)] public int TransferPackSize;
    public int TransferPackLoadTimeMs;
    public int SpawnDelayMs;

    /// <summary>If above 0, the collector appears after this many collectors of the location have been filled.</summary>
    public int SpawnAfterFillCount;

    /// <summary>If above 0, the collector appears this many seconds after the start.</summary>
    public int SpawnAfterSeconds;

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
    [Range(0, 1000)] public int TransferPackSize;
    public int TransferPackLoadTimeMs;
    public string GraphicsName;
}

/// <summary>A collector that follows a player who loads it.</summary>
[ProtoRecord]
public partial class PulledCollectorInfo
{
    public int Id;
    public string GraphicsName;
    public string? BlinkName;
    [Range(0, 1000)] public int TransferPackSize;
    public int TransferPackLoadTimeMs;
    public Vector2 StartPosition;
    public float ActivationDistance;

    /// <summary>The speed in units per second. The first entry is for a lead of one player over the other teams.</summary>
    [Range(0, 20)] public float[] Speed;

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
    [Range(0, 1000)] public int TransferPackSize;
    public int TransferPackLoadTimeMs;
    public string GraphicsName;
    public Vector2[] Path;
    [Range(0, 50)] public float MovePerKroble;

    /// <summary>
    /// How fast the collector rolls back: this distance per kroble, at one pack per <see cref="StealTimeMs"/>.
    /// How far it rolls depends on <see cref="MovePerKroble"/>.
    /// </summary>
    [Range(0, 50)] public float MovePerKrobleBackwards;

    public float ActivationDistance;
    public int StealTimeMs;
    public bool MoveBackwards;
    [Range(0, 10000)] public int InitialCount;

    /// <summary>Not used: matches use the checkpoints of the location.</summary>
    public PushedCollectorCheckpointInfo[] Checkpoints = [];
}

[ProtoRecord]
public partial class PushedCollectorCheckpointInfo
{
    public int Id;
    public Vector2 Position;
    public float Radius;

    /// <summary>The additional time for reaching the checkpoint, in seconds.</summary>
    public int TimeAdd;

    public bool IsFinal;
}
