/*
 * Carries the data for creating interactive objects as immutable records, each for a single kind
 * and with just the values that kind needs. Code that holds only the interface can read Type to
 * learn the kind and then cast to the matching record. Two descriptors of the same record type are
 * equal when their constructor values are equal.
 */
using Game.Common.Fight.Actors;

namespace Game.Common.Fight.InteractiveObjects.Descriptors;

/// <summary>
/// The numbers are explicit, so inserting or reordering members doesn't change the value of the
/// others.
/// </summary>
public enum InteractiveObjectType
{
    None = 0,
    Trap = 1,
    Pickup = 2,
    Collector = 3,
    Magnet = 4,
    Wall = 5,
    EnemyTrap = 6,
    Grave = 7,
    HotSpotCollector = 8,
    StealZone = 9,
    StealCloud = 10,
    PulledCollector = 11,
    PulledCollectorGoalZone = 12,
    PushedCollector = 13,
    PushedCollectorCheckpoint = 14,
}

/// <summary>The initial values of an interactive object.</summary>
public interface IInteractiveObjectDescriptor
{
    /// <summary>
    /// Each record computes this from a constant instead of taking it as a parameter, so it can't
    /// contradict the record's type.
    /// </summary>
    InteractiveObjectType Type { get; }
}

public sealed record TrapDescriptor(Vector2 Position, int TrapDefId, byte TriggeredByProfileId, int Lifetime) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.Trap;
}

public sealed record PickupDescriptor(Vector2 Position, int PickupDefId, bool Enable) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.Pickup;
}

public sealed record CollectorDescriptor(Vector2 Position, int CollectorInfoId) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.Collector;
}

/// <summary>
/// Holds the player itself, while a wall has only the id of its owner. A descriptor that is kept
/// also keeps the player in memory.
/// </summary>
public sealed record MagnetDescriptor(Vector2 Position, PlayerCommon Owner, float Radius, int Lifetime) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.Magnet;
}

public sealed record WallDescriptor(Vector2 Position, float Radius, byte OwnerPlayerId, int Lifetime) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.Wall;
}

/// <summary>
/// The amount and the definition id are neighbouring integers, so swapped arguments would still
/// compile.
/// </summary>
public sealed record GraveDescriptor(Vector2 Position, int DroppedKrobles, int GraveDefId, PlayerCommon OwnerPlayer)
    : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.Grave;
}

public sealed record HotSpotCollectorDescriptor(Vector2 Position, int CollectorInfoId, int Capacity) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.HotSpotCollector;
}

/// <summary>
/// Unlike the cloud, the zone has no position here, so its creator has to determine one.
/// </summary>
public sealed record StealZoneDescriptor(PlayerCommon Owner, int PerkDefId, int Lifetime) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.StealZone;
}

public sealed record StealCloudDescriptor(Vector2 Position, PlayerCommon Owner, int PerkDefId, int Lifetime) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.StealCloud;
}

/// <summary>
/// The id comes before the position, the reverse of CollectorDescriptor, which matters for
/// positional arguments and deconstruction.
/// </summary>
public sealed record PulledCollectorDescriptor(int CollectorInfoId, Vector2 Position) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.PulledCollector;
}

/// <summary>
/// Only an id is given, so the place and size of the zone have to be looked up with it.
/// </summary>
public sealed record PulledCollectorGoalZoneDescriptor(int ZoneInfoId) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.PulledCollectorGoalZone;
}

public sealed record PushedCollectorDescriptor(int CollectorInfoId) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.PushedCollector;
}

public sealed record PushedCollectorCheckpointDescriptor(int InfoId) : IInteractiveObjectDescriptor
{
    public InteractiveObjectType Type => InteractiveObjectType.PushedCollectorCheckpoint;
}
