using System.Globalization;
using Client.Rewards;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>
/// Calculates the progress of characters to their next level and rank, and describes their equipment. At the maximum level or rank, the last
/// step counts as the next one.
/// </summary>
public static class ArsenalProgress
{
    extension(IRxArsenalCharacter character)
    {
        public int GetMaxLevel() => character.CharacterDef.UpgradeRequirementsDefs.Count - 1;

        public UpgradeRequirementsDef GetNextLevelPrice() =>
            character.CharacterDef.UpgradeRequirementsDefs[Math.Min(character.Level + 1, character.GetMaxLevel())];

        public bool IsRankMaximum() => character.Rank >= character.RankDefs.Count;

        public CharacterRankDef GetRankDef() => character.RankDefs[Math.Min(character.Rank, character.RankDefs.Count - 1)];

        /// <summary>Whether the character can carry other items than the default one in this slot.</summary>
        public bool IsSlotUnlocked(InventoryItemType slot) =>
            character.CharacterDef.UpgradesByLevels.Take(character.Level).Any(upgrade => upgrade.UnlockedSlot == slot);
    }

    /// <summary>Returns the number of ribbons at which the trophy road gives the character, or null if it isn't there.</summary>
    public static string? GetRibbonsLabel(this ILocalizer localizer, CharacterDef character)
    {
        ArgumentNullException.ThrowIfNull(character);
        var stuff = StuffModel.StuffId(StuffTypeCode.Character, SlotCode.InventorySelf, character.Id);
        return BaseDataFacade.Instance.TrophyRoadDef.Goals.Find(goal => goal.Reward.StuffId == stuff) is { } goal
            ? localizer.LocalizeAndFormat("RIBBONS_LABEL".ToLocalizedFormatString(goal.Reputation))
            : null;
    }

    /// <summary>
    /// Returns where to find a weapon or perk: on the trophy road, unless the player has taken it there, or else in the first chest that may hold
    /// it. Returns an empty string for items that come with a level.
    /// </summary>
    /// <param name="itemId">The weapon or perk.</param>
    /// <param name="isAnother">Whether the text stands beside the item in use, and must make clear that it is about another one.</param>
    public static string GetPlaceLabel(this ILocalizer localizer, IUserProfileController profile, int itemId, bool isAnother = false)
    {
        ArgumentNullException.ThrowIfNull(profile);
        var definitions = BaseDataFacade.Instance;
        var stuff = StuffModel.StuffId(StuffTypeCode.Inventory, SlotCode.InventorySelf, itemId);
        if (definitions.TrophyRoadDef.Goals.Find(goal => goal.Reward.StuffId == stuff) is { } goal
            && !profile.TrophyRoadReachedGoals.GetValueOrDefault(goal.Id))
        {
            return localizer.LocalizeAndFormat((isAnother ? "ARSENAL_ANOTHER_ON_ROAD" : "ARSENAL_FIND_ON_ROAD").ToLocalizedFormatString(goal.Reputation));
        }
        return definitions.ChestDefs.Values.FirstOrDefault(chest => chest.Items.Exists(item => item.StuffId == stuff)) is { } chest
            ? string.Format(
                CultureInfo.InvariantCulture,
                localizer.Localize(isAnother ? "ARSENAL_ANOTHER_IN_CHEST" : "ARSENAL_FIND_IN_CHEST"),
                localizer.Localize(chest.ChestType.GetNameKey()))
            : "";
    }

    /// <summary>Returns the weapon or perk that the character has from the start.</summary>
    public static BaseInventoryItemWithAttributesDef? GetDefaultItem(this CharacterDef character, InventoryItemType slot)
    {
        ArgumentNullException.ThrowIfNull(character);
        return slot switch
        {
            InventoryItemType.Perk => BaseDataFacade.Instance.PerkDefs[character.DefaultItems.Perk],
            InventoryItemType.MainWeapon => BaseDataFacade.Instance.WeaponDefs[character.DefaultItems.MainWeapon],
            InventoryItemType.RageWeapon => BaseDataFacade.Instance.WeaponDefs[character.DefaultItems.RageWeapon],
            _ => null,
        };
    }

    /// <summary>Returns the other items for the same slot of the character, whether the player owns them or not.</summary>
    public static IEnumerable<BaseInventoryItemWithAttributesDef> GetAlternatives(this BaseInventoryItemWithAttributesDef? current) =>
        current is ISingleCharacterSlotInventory { CharacterId: var character, ItemType: var slot }
            ? BaseDataFacade.Instance.InventoryModel.InventoryItems.Values.OfType<BaseInventoryItemWithAttributesDef>()
                .Where(item => item != current && item is ISingleCharacterSlotInventory other && (other.CharacterId, other.ItemType) == (character, slot))
            : [];

    public static string GetNameKey(this BaseInventoryItemWithAttributesDef? item) => item switch
    {
        PerkDef perk => perk.GetName(),
        WeaponDef weapon => weapon.GetName(),
        _ => "",
    };

    /// <summary>Returns the icon of an equipment slot, or null for other types.</summary>
    public static string? GetSlotSprite(this InventoryItemType slot, bool isLocked)
    {
        var name = slot switch
        {
            InventoryItemType.Perk => "icon_arsenal_perk",
            InventoryItemType.MainWeapon => "icon_arsenal_weapon",
            InventoryItemType.RageWeapon => "icon_arsenal_rage",
            _ => null,
        };
        return name is null || !isLocked ? name : name + "_locked";
    }

    /// <summary>Whether the player owns a weapon, perk or customization item. Default items of characters may be missing from the profile.</summary>
    public static bool IsOwned(this IUserProfileController profile, int itemId)
    {
        ArgumentNullException.ThrowIfNull(profile);
        return profile.CustomizationItems.TryGetValue(itemId, out var item) && item.Level > 0;
    }

    /// <summary>Returns the fill amount of a progress bar, which is above 1 if there is more than required.</summary>
    public static float GetFillValue(bool isMaximum, int current, int required) => isMaximum || required < 1 ? 1f : (float)current / required;

    public static string GetMaximumLabel(this ILocalizer localizer)
    {
        ArgumentNullException.ThrowIfNull(localizer);
        return $"<size=25>{localizer.Localize("MAXIMUM_LABEL")}</size>";
    }

    public static string GetRankProgressLabel(this ILocalizer localizer, bool isMaximum, string progress) => isMaximum
        // The label is lowered to where the progress would be beside its icon, which is taller than the line.
        ? $"<voffset=-.36em>{localizer.GetMaximumLabel()}</voffset>"
        : $"<voffset=-.2em><size=200%><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size></voffset> {progress}";
}
