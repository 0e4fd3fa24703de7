/*
 * Describes one character: its default items, the levels that unlock its slots, and the items it
 * can use. CharacterModelCollection supplies skins, weapons and perks already grouped by
 * character, whereas pedestals and graves are filtered from the shared inventory on first use and
 * then kept.
 */
using Game.Common.Definitions.Models.Inventory;

namespace Game.Common.Definitions.Derived;

public sealed partial class CharacterModelCollection
{
    public sealed class CharacterModel
    {
        /// <summary>
        /// Only these slots get an unlock level. IsSlotUnlocked treats any other slot as unlocked.
        /// </summary>
        private static readonly InventoryItemType[] Slots =
        [
            InventoryItemType.Skin, InventoryItemType.Pedestal, InventoryItemType.Grave,
            InventoryItemType.MainWeapon, InventoryItemType.RageWeapon, InventoryItemType.Perk,
        ];

        // Created on first use: most of these items fit all characters, so creating all lists in advance would be expensive.
        private readonly Lazy<IReadOnlyDictionary<int, PedestalDef>> _pedestals;
        private readonly Lazy<IReadOnlyDictionary<int, GraveDef>> _graves;

        internal CharacterModel(CharacterDef character, InventorySharedModel inventory)
        {
            var items = character.DefaultItems;
            // The order differs from that of Slots, so an index into one list doesn't fit the
            // other.
            DefaultInventory = [items.MainWeapon, items.RageWeapon, items.Perk, items.Skin, items.Grave, items.Pedestal];
            // FindIndex returns -1 for a slot that no upgrade unlocks, so adding 1 gives level 0.
            // A slot unlocked by the upgrade at index 0 gets level 1.
            SlotUnlockLevels = Slots.ToDictionary(
                slot => slot,
                slot => Array.FindIndex(character.UpgradesByLevels, upgrade => upgrade.UnlockedSlot == slot) + 1);
            _pedestals = new(() => FittingItems(inventory.PedestalDefs.Values, character.Id));
            _graves = new(() => FittingItems(inventory.GraveDefs.Values, character.Id));
        }

        public IReadOnlyList<int> DefaultInventory { get; }

        /// <summary>The level that unlocks each slot. Levels start at 0, as in profiles, so 0 means that it is unlocked from the start.</summary>
        public IReadOnlyDictionary<InventoryItemType, int> SlotUnlockLevels { get; }

        public required IReadOnlyDictionary<int, CharacterSkinDef> Skins { get; init; }

        public required IReadOnlyDictionary<int, WeaponDef> MainWeapons { get; init; }

        public required IReadOnlyDictionary<int, WeaponDef> RageWeapons { get; init; }

        public required IReadOnlyDictionary<int, PerkDef> Perks { get; init; }

        public IReadOnlyDictionary<int, PedestalDef> Pedestals => _pedestals.Value;

        public IReadOnlyDictionary<int, GraveDef> Graves => _graves.Value;

        public bool IsSlotUnlocked(InventoryItemType slot, byte level) =>
            !SlotUnlockLevels.TryGetValue(slot, out var unlockLevel) || level >= unlockLevel;

        /// <summary>
        /// An empty list of characters means that the item fits all of them. The list must not be
        /// null, which CharacterModelCollection checks before it creates any model.
        /// </summary>
        private static Dictionary<int, T> FittingItems<T>(IEnumerable<T> items, int characterId)
            where T : ISlotInventory =>
            items.Where(item => item.ValidCharacters.Count == 0 || item.ValidCharacters.Contains(characterId)).ToDictionary(item => item.Id);
    }
}
