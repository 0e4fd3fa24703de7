using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>What a character leaves when it dies, with the krobles it carried.</summary>
[ProtoRecord]
public partial class GraveDef : BaseUpgradableItemDef, ISlotInventory
{
    public int TransferPackLoadTimeMs;
    public float Radius;

    /// <summary>The share of its initial krobles that the grave gives with each pack.</summary>
    public float TransferPackMultiplier;

    /// <summary>Empty when the grave fits every character.</summary>
    public int[] CharacterIds = [];

    public override InventoryItemType ItemType => InventoryItemType.Grave;

    public IReadOnlyList<int> ValidCharacters => CharacterIds;
}
