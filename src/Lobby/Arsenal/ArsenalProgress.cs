using System.Globalization;
using Client.Rewards;
using Game.Common.Definitions;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>How far somebody is on the way to his next level and rank. At the end of the way the last step counts.</summary>
public static class ArsenalProgress
{
    extension(IRxArsenalCharacter character)
    {
        public int GetMaxLevel() => character.CharacterDef.UpgradeRequirementsDefs.Count - 1;

        public UpgradeRequirementsDef GetNextLevelPrice() =>
            character.CharacterDef.UpgradeRequirementsDefs[Math.Min(character.Level + 1, character.GetMaxLevel())];

        public bool IsRankMaximum() => character.Rank >= character.RankDefs.Count;

        public CharacterRankDef GetRankDef() => character.RankDefs[Math.Min(character.Rank, character.RankDefs.Count - 1)];

        /// <summary>He may carry something else there than at first.</summary>
        public bool IsSlotUnlocked(InventoryItemType slot) =>
            character.CharacterDef.UpgradesByLevels.Take(character.Level).Any(upgrade => upgrade.UnlockedSlot == slot);
    }

    /// <summary>How far down the road he waits; none for those who come another way.</summary>
    public static string? GetRibbonsLabel(this ILocalizer localizer, CharacterDef character)
    {
        ArgumentNullException.ThrowIfNull(character);
        var stuff = StuffModel.StuffId(StuffTypeCode.Character, SlotCode.InventorySelf, character.Id);
        return BaseDataFacade.Instance.TrophyRoadDef.Goals.Find(goal => goal.Reward.StuffId == stuff) is { } goal
            ? localizer.LocalizeAndFormat("RIBBONS_LABEL".ToLocalizedFormatString(goal.Reputation))
            : null;
    }

    /// <summary>The nearest place that has a weapon or a perk: the road while it stands there, else the smallest chest. Some come with a level.</summary>
    /// <param name="localizer">Knows the words.</param>
    /// <param name="profile">Whose road it is.</param>
    /// <param name="itemId">What is looked for.</param>
    /// <param name="isAnother">It is told beside the thing that he carries, and must not seem to be about that one.</param>
    public static string GetPlaceLabel(this ILocalizer localizer, IUserProfileController profile, int itemId, bool isAnother = false)
    {
        ArgumentNullException.ThrowIfNull(profile);
        var definitions = BaseDataFacade.Instance;
        var stuff = StuffModel.StuffId(StuffTypeCode.Inventory, SlotCode.InventorySelf, itemId);
        if (definitions.TrophyRoadDef.Goals.Find(goal => goal.Reward.StuffId == stuff) is { } goal && !profile.TrophyRoadReachedGoals.GetValueOrDefault(goal.Id))
            return localizer.LocalizeAndFormat((isAnother ? "ARSENAL_ANOTHER_ON_ROAD" : "ARSENAL_FIND_ON_ROAD").ToLocalizedFormatString(goal.Reputation));
        return definitions.ChestDefs.Values.FirstOrDefault(chest => chest.Items.Exists(item => item.StuffId == stuff)) is { } chest
            ? string.Format(
                CultureInfo.InvariantCulture,
                localizer.Localize(isAnother ? "ARSENAL_ANOTHER_IN_CHEST" : "ARSENAL_FIND_IN_CHEST"),
                localizer.Localize(chest.ChestType.GetNameKey()))
            : "";
    }

    /// <summary>The weapon or the perk that somebody has from the start.</summary>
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

    /// <summary>What its owner may carry instead of the thing that he has from the start.</summary>
    public static IEnumerable<BaseInventoryItemWithAttributesDef> GetOthers(this BaseInventoryItemWithAttributesDef? own) =>
        own is ISingleCharacterSlotInventory { CharacterId: var character, ItemType: var slot }
            ? BaseDataFacade.Instance.InventoryModel.InventoryItems.Values.OfType<BaseInventoryItemWithAttributesDef>()
                .Where(item => item != own && item is ISingleCharacterSlotInventory other && (other.CharacterId, other.ItemType) == (character, slot))
            : [];

    public static string GetNameKey(this BaseInventoryItemWithAttributesDef? item) => item switch
    {
        PerkDef perk => perk.GetName(),
        WeaponDef weapon => weapon.GetName(),
        _ => "",
    };

    /// <summary>The picture of a kind of things; none for what can't be carried.</summary>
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

    /// <summary>A weapon, a perk or a look; what characters have from the start needn't be among them.</summary>
    public static bool IsOwned(this IUserProfileController profile, int itemId)
    {
        ArgumentNullException.ThrowIfNull(profile);
        return profile.CustomizationItems.TryGetValue(itemId, out var item) && item.Level > 0;
    }

    /// <summary>Of a bar; above 1 where there is more than needed.</summary>
    public static float GetFillValue(bool isMaximum, int current, int required) => isMaximum || required < 1 ? 1f : (float)current / required;

    public static string GetMaximumLabel(this ILocalizer localizer)
    {
        ArgumentNullException.ThrowIfNull(localizer);
        return $"<size=25>{localizer.Localize("MAXIMUM_LABEL")}</size>";
    }

    public static string GetRankProgressLabel(this ILocalizer localizer, bool isMaximum, string progress) => isMaximum
        // As low as the number is beside its ribbon, which is higher than the line.
        ? $"<voffset=-.36em>{localizer.GetMaximumLabel()}</voffset>"
        : $"<voffset=-.2em><size=200%><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size></voffset> {progress}";
}
