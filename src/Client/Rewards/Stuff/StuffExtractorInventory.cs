/*
 * Describes an inventory item by finding its definition and filling a dictionary with the values
 * that templates read. Extract starts with neutral defaults, so that the same keys exist for each
 * kind of item, and then overwrites them by kind: upgradable items get their card progress and a
 * fitting character, perks and weapons their character and name. Progress and the choice of
 * character come from the profile during the call, so a description shows the state of that
 * moment.
 */
using Client.Profile;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Microsoft.Extensions.Logging;
using Screens.Formatting;

namespace Client.Rewards;

/// <summary>Describes skins, pedestals, graves, perks and weapons.</summary>
[StuffExtractor(StuffTypeCode.Inventory)]
public sealed class StuffExtractorInventory(IUserProfileController profile, ILogger log) : StuffExtractorBase(log)
{
    protected override Dictionary<string, object?>? Extract(StuffDef stuff, int amount, out ClientStuffType type)
    {
        type = ClientStuffType.None;
        if (FindItem(stuff.EntityId) is not { } item)
            return null;
        type = GetStuffType(item, stuff.SlotId);
        var data = new Dictionary<string, object?>
        {
            ["Id"] = item.Id,
            ["Name"] = item.Name,
            ["Rareness"] = item.Rareness,
            ["LabelLocalizationKey"] = $"CUSTOMIZE_ITEM_{item.Id.ToStringInvariant()}_NAME",
            ["LevelProgressBarFill"] = 0f,
            ["LevelProgressBarLabel"] = "",
            ["RequiredCardsCollected"] = false,
            ["LevelLabel"] = "0",
            ["IsItemForKid"] = false,
            ["CharacterName"] = "",
            ["CharacterId"] = null,
        };
        switch (item)
        {
            case BaseUpgradableItemDef upgradable:
                DescribeProgress(data, upgradable);
                // Without an owner the item fits all characters; CharacterId then stays null and
                // CharacterName empty.
                if (FindOwner(upgradable) is { } owner)
                {
                    data["IsItemForKid"] = true;
                    SetCharacter(data, owner);
                }
                break;
            case PerkDef perk:
                SetCharacter(data, perk.CharacterId);
                data["LabelLocalizationKey"] = perk.GetName();
                break;
            case WeaponDef weapon:
                SetCharacter(data, weapon.CharacterId);
                data["LabelLocalizationKey"] = weapon.GetName();
                break;
        }
        return data;
    }

    /// <summary>
    /// The definition tells what the item is, the slot whether the item itself or cards for it are
    /// given. The main weapon has to come before the general weapon case. Other pairs, such as a
    /// perk in the card slot, give None, but the item is still described.
    /// </summary>
    private static ClientStuffType GetStuffType(BaseInventoryItemDef item, SlotCode slot) => (item, slot) switch
    {
        (GraveDef, SlotCode.InventorySelf) => ClientStuffType.InventoryGrave,
        (GraveDef, SlotCode.InventoryCard) => ClientStuffType.InventoryGraveCards,
        (PedestalDef, SlotCode.InventorySelf) => ClientStuffType.InventoryPedestal,
        (PedestalDef, SlotCode.InventoryCard) => ClientStuffType.InventoryPedestalCards,
        (CharacterSkinDef, SlotCode.InventorySelf) => ClientStuffType.InventorySkin,
        (CharacterSkinDef, SlotCode.InventoryCard) => ClientStuffType.InventorySkinCards,
        (PerkDef, SlotCode.InventorySelf) => ClientStuffType.InventoryPerk,
        (WeaponDef { WeaponType: WeaponType.Main }, SlotCode.InventorySelf) => ClientStuffType.InventoryWeapon,
        (WeaponDef, SlotCode.InventorySelf) => ClientStuffType.InventoryRageWeapon,
        _ => ClientStuffType.None,
    };

    private static void SetCharacter(Dictionary<string, object?> data, int characterId)
    {
        data["CharacterName"] = CharacterNames.GetKey(characterId);
        data["CharacterId"] = characterId;
    }

    /// <summary>
    /// The first collection that contains the id wins, so the order matters if an id occurs in more
    /// than one.
    /// </summary>
    private BaseInventoryItemDef? FindItem(int id)
    {
        var inventory = DataProvider.InventoryModel;
        return inventory.GraveDefs.GetValueOrDefault(id)
            ?? inventory.PedestalDefs.GetValueOrDefault(id)
            ?? inventory.CharacterSkinDefs.GetValueOrDefault(id)
            ?? DataProvider.PerkDefs.GetValueOrDefault(id)
            ?? (BaseInventoryItemDef?)DataProvider.WeaponDefs.GetValueOrDefault(id);
    }

    private void DescribeProgress(Dictionary<string, object?> data, BaseUpgradableItemDef item)
    {
        // An item that the player doesn't have counts as level 0 with 0 cards.
        var owned = profile.CustomizationItems.GetValueOrDefault(item.Id);
        var (cards, level) = (owned?.Cards ?? 0, owned?.Level ?? 0);
        // Level 2 with 5 cards and a requirement of 20 gives a fill of 0.25 and the label 5/20.
        // From MaxLevel on, the requirement at that index stays in use, so LevelRequirements must
        // reach up to it.
        var needed = item.UpgradeLevelsDef.LevelRequirements[Math.Min(level, item.MaxLevel)].CardsAmount;
        data["LevelLabel"] = ((int)level).ToStringInvariant();
        // An item that needs no cards is complete.
        data["LevelProgressBarFill"] = needed == 0 ? 1f : (float)cards / needed;
        data["LevelProgressBarLabel"] = $"{cards}/{needed}";
        data["RequiredCardsCollected"] = cards >= needed;
    }

    /// <summary>Returns a character that can use the item, preferably the selected one or another that the player has. Null if all can.</summary>
    private int? FindOwner(BaseUpgradableItemDef item)
    {
        if (item is CharacterSkinDef skin)
            return skin.CharacterId;
        if (item is not ISlotInventory { ValidCharacters: { Count: > 0 } fitting })
            return null;
        if (profile.SelectedItems?.Character is { } selected && fitting.Contains(selected))
            return selected;
        foreach (var ownedId in profile.Characters.Keys)
        {
            if (fitting.Contains(ownedId))
                return ownedId;
        }
        // None of the player's characters fits, so the first one allowed represents the item.
        return fitting[0];
    }
}
