namespace Game.Common.Definitions.Models.Inventory;

/// <summary>The type of an item, which is also its slot.</summary>
public enum InventoryItemType
{
    None = 0,
    Perk = 1,
    MainWeapon = 2,
    RageWeapon = 3,
    Pedestal = 4,
    Grave = 5,
    Character = 6,
    Skin = 7,
}
