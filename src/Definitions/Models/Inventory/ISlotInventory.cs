namespace Game.Common.Definitions.Models.Inventory;

/// <summary>An item that fills a slot of a character.</summary>
public interface ISlotInventory
{
    int Id { get; }

    InventoryItemType ItemType { get; }

    /// <summary>Empty when the item fits every character.</summary>
    IReadOnlyList<int> ValidCharacters { get; }
}

/// <summary>An item that belongs to one character.</summary>
public interface ISingleCharacterSlotInventory : ISlotInventory
{
    int CharacterId { get; }

    bool RequiresCharacter { get; }
}
