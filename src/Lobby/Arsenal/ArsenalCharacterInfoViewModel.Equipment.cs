/*
 * Turns the model's equipped perk, weapon and rage weapon into sprites, names, hints and lock
 * flags for three slots. The model holds only ids, so the private lookups resolve them to
 * definitions on each read, and a missing definition gives a null sprite. The hints share GetHint,
 * which picks its text from the slot's lock state and item count. The click handlers open one
 * shared popup and differ only in the list they fill it with.
 */
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Arsenal;

// The character's equipment, and the buttons that let the player change it.
public sealed partial class ArsenalCharacterInfoViewModel
{
    public string? PerkSprite => Perk?.GetIconName(false);

    public string PerkNameLabel => localizer.Localize(Perk?.GetName());

    /// <summary>
    /// The slot type, lock flag and count must belong to the same slot, because GetHint doesn't
    /// check that they match.
    /// </summary>
    public string PerkHintLabel => GetHint(InventoryItemType.Perk, Model.IsPerkEquipmentUnlocked, Model.PerkCount);

    public bool IsEquipmentPerkLocked => !Model.IsPerkEquipmentUnlocked;

    public bool IsEquipmentPerkAttentionMarkerActive => Model.HaveNewPerk;

    public string? WeaponSprite => Weapon?.GetIconName();

    public string WeaponNameLabel => localizer.Localize(Weapon?.GetName());

    public string WeaponHintLabel => GetHint(InventoryItemType.MainWeapon, Model.IsWeaponEquipmentUnlocked, Model.WeaponCount);

    public bool IsEquipmentWeaponLocked => !Model.IsWeaponEquipmentUnlocked;

    public bool IsEquipmentWeaponAttentionMarkerActive => Model.HaveNewWeapon;

    public string? RageWeaponSprite => RageWeapon?.GetIconName();

    public string RageWeaponNameLabel => localizer.Localize(RageWeapon?.GetName());

    public string RageWeaponHintLabel => GetHint(InventoryItemType.RageWeapon, Model.IsRageWeaponEquipmentUnlocked, Model.RageWeaponCount);

    public bool IsEquipmentRageLocked => !Model.IsRageWeaponEquipmentUnlocked;

    public bool IsEquipmentRageAttentionMarkerActive => Model.HaveNewRageWeapon;

    /// <summary>
    /// Taken straight from the model rather than the definition, so an id can be shown even when
    /// its lookup finds nothing.
    /// </summary>
    public string PerkEquipmentId => Model.PerkId.ToStringInvariant();

    public string WeaponEquipmentId => Model.WeaponId.ToStringInvariant();

    public string RageWeaponEquipmentId => Model.RageWeaponId.ToStringInvariant();

    /// <summary>Whether to show the ids of items, which is a developer setting.</summary>
    [Observable] public partial bool ShowEquipmentId { get; private set; }

    /// <summary>
    /// Null if the table has no perk with this id, which is why the properties above use
    /// null-conditional access.
    /// </summary>
    private PerkDef? Perk => BaseDataFacade.Instance.PerkDefs.GetValueOrDefault(Model.PerkId);

    private WeaponDef? Weapon => BaseDataFacade.Instance.WeaponDefs.GetValueOrDefault(Model.WeaponId);

    /// <summary>
    /// Rage weapons are looked up in the same table as main weapons; only the id differs.
    /// </summary>
    private WeaponDef? RageWeapon => BaseDataFacade.Instance.WeaponDefs.GetValueOrDefault(Model.RageWeaponId);

    /// <summary>
    /// The popup is filled after it is opened. If ShowView returns null, the initialization is
    /// skipped and the click does nothing more.
    /// </summary>
    public void PerkInfoClickHandler() => OpenEquipment()?.InitializePerksFromRxArsenalCharacter(Model.RxArsenalCharacter);

    public void WeaponInfoClickHandler() => OpenEquipment()?.InitializeWeaponsFromRxArsenalCharacter(Model.RxArsenalCharacter);

    public void RageWeaponClickHandler() => OpenEquipment()?.InitializeRageWeaponsFromRxArsenalCharacter(Model.RxArsenalCharacter);

    private ArsenalEquipmentInfoPopupModel? OpenEquipment() => uiManager.ShowView<ArsenalPerkInfoPopupViewModel, ArsenalEquipmentInfoPopupModel>();

    /// <summary>Returns the level that unlocks the slot, counted from 1.</summary>
    private int GetUnlockLevel(InventoryItemType slot) => BaseDataFacade.Instance.CharacterModels[Model.Id].SlotUnlockLevels[slot] + 1;

    /// <summary>Returns how many items there are to choose from, or else where to find another one, or which level unlocks the slot.</summary>
    private string GetHint(InventoryItemType slot, bool isUnlocked, int count)
    {
        // One item is no choice, so the count appears from two upwards: an unlocked slot with 3
        // items shows 3, while one with a single item falls through to the next case.
        if (isUnlocked && count > 1)
            return Format("ARSENAL_SLOT_CHOICE", count);
        if (isUnlocked)
        {
            // Only the first alternative to the character's default item is used for the hint.
            // Without an alternative the hint is empty.
            return Model.RxArsenalCharacter.CharacterDef.GetDefaultItem(slot).GetAlternatives().FirstOrDefault() is { } other
                ? localizer.GetPlaceLabel(profile, other.Id, isAnother: true)
                : "";
        }
        // Id 0 returns early, so that GetUnlockLevel doesn't look up a character model for it.
        // Otherwise a stored unlock level of 4 is shown as 5.
        return Model.Id == 0 ? "" : Format("ARSENAL_SLOT_LOCKED", GetUnlockLevel(slot));

        string Format(string key, int number) => localizer.LocalizeAndFormat(key.ToLocalizedFormatString(number));
    }
}
