using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Loot;

/// <summary>An item in the arena that players collect by running over it.</summary>
[ProtoRecord]
public partial class PickupDef
{
    public int Id;
    public string Name;
    public ArenaResourceType ResourceType;

    /// <summary>Krobles, percent of the player's health, or rage energy.</summary>
    public float Value;

    /// <summary>The time until the pickup disappears, in ticks; below 1, it stays.</summary>
    public int Lifetime;
}
