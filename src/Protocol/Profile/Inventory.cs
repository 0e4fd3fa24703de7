using Core.Collections;
using Game.Common.Protocol;

namespace Game.Common.Entities.Inventory;

/// <summary>The selected character.</summary>
[ProtoRecord]
public sealed partial class InventorySlotEntry : IDeepCloneable<InventorySlotEntry>
{
    public int Character;

    public bool IsEqual(InventorySlotEntry? other) => other is not null && Character == other.Character;
}

/// <summary>A character that the player owns, with its equipment.</summary>
[ProtoRecord]
public sealed partial class UserCharacterDto : IDeepCloneable<UserCharacterDto>
{
    public int Cards;

    /// <summary>Starts at 0, but is shown to players starting at 1.</summary>
    public byte Level;

    public int Reputation;
    public byte Rank;
    public DateTime ReceivingTime;
    public int Skin;
    public int MainWeapon;
    public int RageWeapon;
    public int Perk;
    public int Pedestal;
    public int Grave;
}

[ProtoRecord]
public sealed partial class CustomizationItemEntry : IDeepCloneable<CustomizationItemEntry>
{
    public int Cards;
    public byte Level;
}
