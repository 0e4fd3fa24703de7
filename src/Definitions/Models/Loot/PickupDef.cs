using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Loot;

/// <summary>An item in the arena that players collect by running over it.</summary>
[ProtoRecord]
public partial class PickupDef
{
    /// <summary>Decides the picture. Health needs 6 or 7, and rage energy 10, 12, 13 or 14.</summary>
    public int Id;

    /// <summary>The code refers to some pickups by their names. The content builder reports those that are missing.</summary>
    public string Name;

    public ArenaResourceType ResourceType;

    /// <summary>Krobles, percent of the player's maximum health, or rage energy.</summary>
    public float Value;

    /// <summary>The time until the pickup disappears, in ticks; below 1, it stays.</summary>
    public int Lifetime;
}
