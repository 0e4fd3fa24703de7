using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level;

/// <summary>A fixed collector of the team and newcomer modes.</summary>
[ProtoRecord]
public partial class CollectorInfo
{
    public int Id;
    [Range(0, 10000)] public int Capacity;
    [Range(0, 1000)] public int TransferPackSize;
    public int TransferPackLoadTimeMs;
    public int SpawnDelayMs;

    /// <summary>Above 0: appears once this many collectors of the location have ended.</summary>
    public int SpawnAfterFillCount;

    /// <summary>Above 0: appears this long after the start.</summary>
    public int SpawnAfterSeconds;

    public string GraphicsName;

    /// <summary>How often the kind may appear in all; 0 or less for no limit.</summary>
    [Range(0, 1000)] public int SpawnCount;
}

/// <summary>A fixed collector into which every team can bank up to its capacity.</summary>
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

/// <summary>A collector that follows the players who lead it.</summary>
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

    /// <summary>Units per second, by how many players the leading team has over the others: first entry for one more.</summary>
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

    /// <summary>Sets how fast it rolls back, per <see cref="StealTimeMs"/> and kroble of a pack.</summary>
    [Range(0, 50)] public float MovePerKrobleBackwards;

    public float ActivationDistance;
    public int StealTimeMs;
    public bool MoveBackwards;
    [Range(0, 10000)] public int InitialCount;

    /// <summary>Carried only: a match takes the checkpoints of the location.</summary>
    public PushedCollectorCheckpointInfo[] Checkpoints = [];
}

[ProtoRecord]
public partial class PushedCollectorCheckpointInfo
{
    public int Id;
    public Vector2 Position;
    public float Radius;

    /// <summary>Seconds won by reaching it.</summary>
    public int TimeAdd;

    public bool IsFinal;
}
