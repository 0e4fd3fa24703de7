using Game.Common.Definitions.Models.Inventory;

namespace Game.Common.Definitions.Derived;

/// <summary>The items that fit each character, and the levels that unlock its slots.</summary>
public sealed partial class CharacterModelCollection
{
    private readonly Dictionary<int, CharacterModel> _models;

    public CharacterModelCollection(BaseDataFacade bdf)
    {
        var inventory = bdf.InventoryModel;

        // Checked here, because the lists are only read on first use, when an invalid file can't be rejected any more.
        ISlotInventory[] shared = [.. inventory.PedestalDefs.Values, .. inventory.GraveDefs.Values];
        if (Array.Find(shared, item => item.ValidCharacters is null) is { } broken)
            throw new ArgumentException($"Item {broken.Id} has no list of characters");

        // Grouped by character once, because filtering all items for each character would take much longer.
        var skins = inventory.CharacterSkinDefs.Values.ToLookup(def => def.CharacterId);
        var weapons = bdf.WeaponDefs.Values.ToLookup(def => (def.CharacterId, def.WeaponType));
        var perks = bdf.PerkDefs.Values.ToLookup(def => def.CharacterId);

        _models = bdf.CharacterDefs.Values.ToDictionary(character => character.Id, character => new CharacterModel(character, inventory)
        {
            Skins = skins[character.Id].ToDictionary(def => def.Id),
            MainWeapons = weapons[(character.Id, WeaponType.Main)].ToDictionary(def => def.Id),
            RageWeapons = weapons[(character.Id, WeaponType.Rage)].ToDictionary(def => def.Id),
            Perks = perks[character.Id].ToDictionary(def => def.Id),
        });
    }

    public CharacterModel this[int characterId] =>
        _models.TryGetValue(characterId, out var model) ? model : throw new ArgumentException($"Unknown character: {characterId}");
}
