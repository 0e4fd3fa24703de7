using System.ComponentModel.DataAnnotations;
using Game.Common.Base;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Level.Activatable.Activator;

public enum ActivatorType
{
    None = 0,
    Health = 1,
    PlayerTouch = 2,
    Time = 3,
    Compound = 4,
    PlayerInZone = 5,
}

/// <summary>When a state of an activatable object fires.</summary>
[ProtoFamily(52, typeof(ActivatorType))]
public abstract partial class ActivatorConfigBase
{
    /// <summary>Selects the part of the object's view that belongs to this activator.</summary>
    public string? ActivatorKey;
}

/// <summary>Fires when enough damage was done to the object.</summary>
[ProtoSubtype(ActivatorType.Health)]
public partial class ActivatorConfigHealth : ActivatorConfigBase
{
    public int InitialHealthAmount;

    /// <summary>Who can damage the object: everyone without a list, nobody with an empty one.</summary>
    public List<ActorType>? Types;

    /// <summary>The body is a circle with this radius, or a rectangle if it is 0.</summary>
    public float Radius;

    /// <summary>The center of the rectangle, relative to the object.</summary>
    public Vector2 CenterPosition;

    /// <summary>Half of the rectangle's width and of its height.</summary>
    public Vector2 Size;

    /// <summary>The angle of the rectangle in degrees, counter-clockwise.</summary>
    public float Rotation;
}

[ProtoSubtype(ActivatorType.PlayerTouch)]
public partial class ActivatorConfigPlayerTouch : ActivatorConfigBase
{
    /// <summary>The distance from the object to the edge of a player.</summary>
    public float Radius;

    /// <summary>Who can activate the object: everyone without a list or with an empty one.</summary>
    public List<ActorType>? Types;
}

[ProtoSubtype(ActivatorType.Time)]
public partial class ActivatorConfigTime : ActivatorConfigBase
{
    [Range(0, 100000)] public int Ticks;
}

/// <summary>Fires with any of its children, none of which may be a compound itself.</summary>
[ProtoSubtype(ActivatorType.Compound)]
public partial class ActivatorConfigCompound : ActivatorConfigBase
{
    public List<ActivatorConfigBase> Configs;
}

[ProtoSubtype(ActivatorType.PlayerInZone)]
public partial class ActivatorConfigPlayerInZone : ActivatorConfigBase
{
    /// <summary>The distance from the object to the edge of a player.</summary>
    public float Radius;

    /// <summary>Who can activate the object: everyone without a list or with an empty one.</summary>
    public List<ActorType>? Types;

    /// <summary>How long players must stay. The time starts again when all of them have left.</summary>
    public int TicksToActivate;
}
