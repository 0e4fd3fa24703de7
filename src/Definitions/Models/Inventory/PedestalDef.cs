using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>What a character stands on in the lobby and on player cards.</summary>
[ProtoRecord]
public partial class PedestalDef : BaseUpgradableItemDef, ISlotInventory
{
    /// <summary>Empty when the pedestal fits every character.</summary>
    public int[] CharacterIds = [];

    public override InventoryItemType ItemType => InventoryItemType.Pedestal;

    public IReadOnlyList<int> ValidCharacters => CharacterIds;
}
