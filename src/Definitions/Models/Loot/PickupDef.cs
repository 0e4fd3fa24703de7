using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Loot;

/// <summary>Something that lies in the arena for a player to run over.</summary>
[ProtoRecord]
public partial class PickupDef
{
    public int Id;
    public string Name;
    public ArenaResourceType ResourceType;

    /// <summary>Krobles, percent of the taker's health, or rage energy.</summary>
    public float Value;

    /// <summary>Ticks after which it vanishes; below 1 it stays.</summary>
    public int Lifetime;
}
