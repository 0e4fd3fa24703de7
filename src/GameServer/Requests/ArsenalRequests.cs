/*
 * Upgrades characters and items, changes what a character wears, and turns universal cards into
 * cards of one character. Register binds each request to a method that gets a ProfileChange,
 * checks the request against the profile and the game definitions, edits the profile and calls
 * Accept. A refused request returns without Accept, even if the profile of the change has been
 * edited by then. Payment is the last check of both upgrades, so that nothing can fail once the
 * krobles are spent.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Game.Common.Entities.Inventory;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using GameServer.Players;

namespace GameServer.Requests;

/// <summary>Requests for characters and their equipment.</summary>
internal static class ArsenalRequests
{
    public static void Register(RequestTable requests)
    {
        var world = requests.World;
        requests.Change((ProfileChange change, PlayerMessage.UpdateCharacterC2S request) =>
            new PlayerMessage.UpdateCharacterS2C { Status = Upgrade(change, request.CharacterId, world) });
        requests.Change((ProfileChange change, PlayerMessage.UpgradeInventoryItemC2S request) =>
            new PlayerMessage.UpgradeInventoryItemS2C { StatusCode = UpgradeItem(change, request.ItemId, world) ? StatusCode.Ok : StatusCode.Error });
        requests.Change((ProfileChange change, PlayerMessage.SelectInventoryC2S request) =>
            new PlayerMessage.SelectInventoryS2C { StatusCode = Select(change, request) ? StatusCode.Ok : StatusCode.Error });
        // Trying a character only needs a reply; no profile is read or changed.
        requests.Answer(static (Player _, PlayerMessage.TryCharacterC2S _) => new PlayerMessage.TryCharacterS2C());
        requests.Change((ProfileChange change, PlayerMessage.ConvertUniversalCardsC2S request) => ConvertCards(change, request.CharacterId, world));
    }

    /// <summary>
    /// Prices are indexed by the level to reach, so the top level is prices.Count - 1. With 10
    /// entries, a character of level 8 pays prices[9] and becomes level 9; at level 9, 9 + 1 &gt;=
    /// 10 refuses the upgrade.
    /// </summary>
    private static UpdateInventoryStatus Upgrade(ProfileChange change, int characterId, GameWorld world)
    {
        var prices = BaseDataFacade.Instance.CharacterUpgradeRequirementsDefs;
        if (!change.Profile.Characters.TryGetValue(characterId, out var character) || character.Level + 1 >= prices.Count)
            return UpdateInventoryStatus.UnknownError;
        var price = prices[character.Level + 1];
        if (character.Cards < price.CardsAmount)
            return UpdateInventoryStatus.NoCard;
        // Cards are checked before this call, because TryPay takes the krobles. No later step may
        // refuse the upgrade.
        if (!change.TryPay(ResourceType.Krobles, price.KroblesAmount))
            return UpdateInventoryStatus.NoResource;
        character.Cards -= price.CardsAmount;
        character.Level++;
        // Follows the level change, so that the items are added for the new level.
        NewPlayers.AddDefaultItems(change.Profile);
        change.Save.Past.Upgrades[characterId] = world.Now;
        // Runs after the price in cards was deducted and the level raised, because both decide
        // which cards are left over.
        ProfileUpkeep.SellUselessCards(change.Profile, world.Rules.Doubles);
        change.Accept();
        return UpdateInventoryStatus.Success;
    }

    /// <summary>
    /// Unlike those of characters, these prices are indexed by the current level: an item of level
    /// 0 pays entry 0 and becomes level 1. The chain of conditions stops at the first one that is
    /// true, so TryPay, at its end, only runs when everything else allows the upgrade.
    /// </summary>
    private static bool UpgradeItem(ProfileChange change, int itemId, GameWorld world)
    {
        if (!change.Profile.CustomizationItems.TryGetValue(itemId, out var item)
            || !BaseDataFacade.Instance.InventoryModel.UpgradableInventoryItems.TryGetValue(itemId, out var definition)
            || item.Level >= definition.MaxLevel
            || definition.UpgradeLevelsDef.LevelRequirements.ElementAtOrDefault(item.Level) is not { } price
            || item.Cards < price.CardsAmount
            || !change.TryPay(ResourceType.Krobles, price.KroblesAmount))
            return false;
        item.Cards -= price.CardsAmount;
        item.Level++;
        ProfileUpkeep.SellUselessCards(change.Profile, world.Rules.Doubles);
        change.Accept();
        return true;
    }

    /// <summary>
    /// Applies the entries one by one and refuses the whole request at the first bad one. Earlier
    /// entries have edited the profile by then, which is why Accept must stay behind the loop. A
    /// null or empty selection skips the loop and is accepted.
    /// </summary>
    private static bool Select(ProfileChange change, PlayerMessage.SelectInventoryC2S request)
    {
        var profile = change.Profile;
        foreach (var (slot, itemId) in request.SelectedItems ?? [])
        {
            if (slot == InventoryItemType.Character)
            {
                // Only this slot selects the active character. All others dress TargetCharacterId,
                // which must be in the profile but needn't be the active one.
                if (!profile.Characters.ContainsKey(itemId))
                    return false;
                profile.InventorySlot = new InventorySlotEntry { Character = itemId };
            }
            else if (!profile.Characters.TryGetValue(request.TargetCharacterId, out var character)
                || !Owns(profile, request.TargetCharacterId, slot, itemId)
                || !IsSlotOpen(character, request.TargetCharacterId, slot, itemId)
                || !TryWear(character, slot, itemId))
            {
                return false;
            }
        }
        LobbyLessons.Update(profile);
        change.Accept();
        return true;
    }

    /// <summary>
    /// Checks that the item fits the slot and the character, then that the player may use it: as a
    /// default of the character, as a default for everyone, or as an own item above level 0. A null
    /// or empty ValidCharacters list means that there is no restriction. An entry of level 0
    /// doesn't count as owned.
    /// </summary>
    private static bool Owns(UserProfileEntry profile, int characterId, InventoryItemType slot, int itemId)
    {
        var definitions = BaseDataFacade.Instance;
        if (!definitions.InventoryModel.InventoryItems.TryGetValue(itemId, out var item)
            || item.ItemType != slot
            || (item is ISlotInventory { ValidCharacters: { Count: > 0 } wearers } && !wearers.Contains(characterId)))
            return false;
        // The indexer throws for an unknown character, so callers must look the character up in
        // the profile first, as Select does.
        var defaults = definitions.CharacterDefs[characterId].DefaultItems;
        return new[] { defaults.MainWeapon, defaults.RageWeapon, defaults.Perk, defaults.Skin, defaults.Pedestal, defaults.Grave }.Contains(itemId)
            || definitions.InventoryModel.DefaultInventory.Contains(slot, itemId)
            || profile.CustomizationItems.TryGetValue(itemId, out var owned) && owned.Level > 0;
    }

    /// <summary>Whether the character can use an item of this slot. It can use its default ones at any level.</summary>
    private static bool IsSlotOpen(UserCharacterDto character, int characterId, InventoryItemType slot, int itemId)
    {
        var model = BaseDataFacade.Instance.CharacterModels[characterId];
        return model.IsSlotUnlocked(slot, character.Level) || model.DefaultInventory.Contains(itemId);
    }

    /// <summary>
    /// Does the actual edit and therefore comes last in the conditions of Select. A slot without a
    /// case here, such as Character, gives false and refuses the request.
    /// </summary>
    private static bool TryWear(UserCharacterDto character, InventoryItemType slot, int itemId)
    {
        switch (slot)
        {
            case InventoryItemType.Perk:
                character.Perk = itemId;
                return true;
            case InventoryItemType.MainWeapon:
                character.MainWeapon = itemId;
                return true;
            case InventoryItemType.RageWeapon:
                character.RageWeapon = itemId;
                return true;
            case InventoryItemType.Pedestal:
                character.Pedestal = itemId;
                return true;
            case InventoryItemType.Grave:
                character.Grave = itemId;
                return true;
            case InventoryItemType.Skin:
                character.Skin = itemId;
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Converts all universal cards at once: with 7 of them, the counter drops to 0 and the
    /// character is granted 7 cards. Without cards or without the character, the reply has no
    /// rewards and the change isn't accepted.
    /// </summary>
    private static PlayerMessage.ConvertUniversalCardsS2C ConvertCards(ProfileChange change, int characterId, GameWorld world)
    {
        var cards = change.Profile.UniversalCards;
        if (cards == 0 || !change.Profile.Characters.ContainsKey(characterId))
            return new() { Rewards = [] };
        // The amount was copied above, because the grant below still needs it after this reset.
        change.Profile.UniversalCards = 0;
        change.Accept();
        var stuff = BaseDataFacade.Instance.StuffModel.GetStuffDef(StuffTypeCode.Character, SlotCode.InventoryCard, characterId);
        return new() { Status = StatusCode.Ok, Rewards = [.. change.Grant(new() { StuffId = stuff.Id, Amount = cards }, world)] };
    }
}
