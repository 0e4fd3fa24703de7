using Game.Common.Protocol;

namespace Game.Common.Definitions.Models.Inventory;

/// <summary>What a character leaves when it dies, with the krobles it carried.</summary>
[ProtoRecord]
public partial class GraveDef : BaseUpgradableItemDef, ISlotInventory
{
    /// <summary>
    /// The time between two packs, divided by the receiver's PlayerKrobleSpeed. Packs come with the next tick: 200 to 299 mean 300 ms.
    /// </summary>
    public int TransferPackLoadTimeMs;

    /// <summary>Players receive krobles within the square root of twice this value: 1.5 means about 1.75 units, and 2 means 2.</summary>
    public float Radius;

    /// <summary>The share of its initial krobles that the grave gives with each pack.</summary>
    public float TransferPackMultiplier;

    /// <summary>Empty when the grave fits every character.</summary>
    public int[] CharacterIds = [];

    public override InventoryItemType ItemType => InventoryItemType.Grave;

    public IReadOnlyList<int> ValidCharacters => CharacterIds;
}
