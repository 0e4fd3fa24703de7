/*
 * Indexes inventory items by id, both by type and across types, and collects the default items of
 * players. The constructor adds only skins to the default items.
 * ApplyInitialProfileInventoryItemIds adds pedestals and graves, so DefaultInventory lacks them
 * until it has been called.
 */
using Core.Collections;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Inventory;

namespace Game.Common.Definitions.Derived;

public sealed class InventorySharedModel
{
    private readonly DictionaryOfSet<InventoryItemType, int> _defaultInventory = new();

    public InventorySharedModel(DefinitionsDto dto)
    {
        PedestalDefs = dto.PedestalDefs.ToDictionary(def => def.Id);
        GraveDefs = dto.GraveDefs.ToDictionary(def => def.Id);
        CharacterSkinDefs = dto.CharacterSkinDefs.ToDictionary(def => def.Id);

        // Weapons, perks and characters are left out here, although InventoryItems contains them.
        BaseUpgradableItemDef[] upgradable = [.. dto.PedestalDefs, .. dto.GraveDefs, .. dto.CharacterSkinDefs];
        UpgradableInventoryItems = upgradable.ToDictionary(def => def.Id);
        BaseInventoryItemDef[] all =
        [
            .. dto.WeaponDefs, .. dto.PerkDefs, .. dto.PedestalDefs, .. dto.GraveDefs, .. dto.CharacterDefs, .. dto.CharacterSkinDefs,
        ];
        // ToDictionary throws if two items share an id, even if their types differ, which keeps
        // the ids unique.
        InventoryItems = all.ToDictionary(def => def.Id);

        foreach (var character in dto.CharacterDefs)
        {
            // A character hidden in the arsenal adds no default skin.
            if (!character.IsHiddenInArsenal)
                _defaultInventory.Add(InventoryItemType.Skin, character.DefaultItems.Skin);
        }
    }

    /// <summary>Items of all types. Their ids are unique across all types.</summary>
    public IReadOnlyDictionary<int, BaseInventoryItemDef> InventoryItems { get; }

    public IReadOnlyDictionary<int, BaseUpgradableItemDef> UpgradableInventoryItems { get; }

    public IReadOnlyDictionary<int, PedestalDef> PedestalDefs { get; }

    public IReadOnlyDictionary<int, GraveDef> GraveDefs { get; }

    public IReadOnlyDictionary<int, CharacterSkinDef> CharacterSkinDefs { get; }

    /// <summary>The items that every player owns from the start.</summary>
    public IReadOnlyDictionaryOfSet<InventoryItemType, int> DefaultInventory => _defaultInventory;

    /// <summary>
    /// Skips ids that are neither pedestals nor graves. The additions also show in a
    /// DefaultInventory obtained earlier, because the property returns the same object.
    /// </summary>
    public void ApplyInitialProfileInventoryItemIds(IEnumerable<int> itemIds)
    {
        foreach (var id in itemIds)
        {
            if (PedestalDefs.ContainsKey(id))
                _defaultInventory.Add(InventoryItemType.Pedestal, id);
            else if (GraveDefs.ContainsKey(id))
                _defaultInventory.Add(InventoryItemType.Grave, id);
        }
    }
}
