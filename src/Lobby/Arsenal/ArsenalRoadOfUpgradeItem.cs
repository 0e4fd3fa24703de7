/*
 * Describes a single upgrade on a character's road in two layers: a model that works out what the
 * upgrade brings, and a view model that turns this into labels, sprites and sizes. Both
 * initializers of the model go through Fill; a slot ends in an item name and its alternatives, an
 * attribute in two formatted numbers. InventoryItemType records which case applies, and the view
 * model branches on it. OnInitialize has to run before anything subscribes to Clicked, because it
 * creates the subject. A click travels from ClickHandler through TransitionRequest to that
 * subject.
 */
using System.Globalization;
using System.Numerics;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;

namespace Lobby.Arsenal;

/// <summary>The upgrade of a level: a better attribute, or a slot for another weapon or perk.</summary>
public sealed partial class ArsenalRoadOfUpgradeItemModel(ILogger log) : ModelBase<ArsenalRoadOfUpgradeItemModel>(log)
{
    /// <summary>
    /// Null until OnInitialize runs. It is added to CompositeDisposable, so it ends together with
    /// the model.
    /// </summary>
    private ISubject<InventoryItemType> _clicked = null!;

    /// <summary>What to show of a level that brings both.</summary>
    public enum ForceRenderMode
    {
        /// <summary>
        /// Shows the attribute even when the upgrade also unlocks a slot.
        /// </summary>
        Attribute = 0,
        /// <summary>
        /// Shows the slot if the upgrade unlocks one, and falls back to the attribute if
        /// UnlockedSlot is None.
        /// </summary>
        Equipment = 1,
    }

    /// <summary>
    /// Emits the current InventoryItemType, which is None for an attribute, so subscribers have to
    /// expect None.
    /// </summary>
    public IObservable<InventoryItemType> Clicked => _clicked;

    /// <summary>The localization key of the attribute.</summary>
    [Observable] public partial string EquipmentType { get; private set; } = "";

    /// <summary>
    /// Set for attributes. A slot leaves it as it is, and the view model takes the sprite from the
    /// slot type instead.
    /// </summary>
    [Observable] public partial string IconName { get; private set; } = "";

    /// <summary>The attribute's value at the character's level, or the localization key of the item.</summary>
    [Observable] public partial string UpgradeText { get; private set; } = "";

    /// <summary>The attribute's value one level earlier.</summary>
    [Observable] public partial string PreviousText { get; private set; } = "";

    /// <summary>The localization key of the unit, or an empty string if there is none.</summary>
    [Observable] public partial string Unit { get; private set; } = "";

    /// <summary>In percent.</summary>
    [Observable] public partial string Delta { get; private set; } = "";

    [Observable] public partial bool IsLocked { get; private set; }

    /// <summary>Whether the character gets this upgrade next.</summary>
    [Observable] public partial bool IsNext { get; private set; }

    /// <summary>The character's level before the upgrade, counted from 0.</summary>
    [Observable] public partial int UpgradeLevel { get; private set; }

    /// <summary>The slot that the level unlocks, or None for an attribute.</summary>
    [Observable] public partial InventoryItemType InventoryItemType { get; private set; }

    /// <summary>The items for the slot, without the default one.</summary>
    public IReadOnlyList<BaseInventoryItemWithAttributesDef> Others { get; private set; } = [];

    /// <summary>
    /// Returns a localization key, not a text for display. An attribute without an arm, such as
    /// BaseFireRate, yields an empty string, so a new attribute needs an arm here to get a label.
    /// </summary>
    public static string GetAttributeType(AttributeTypeForUi attribute) => attribute switch
    {
        AttributeTypeForUi.Health => "ARSENAL_ATTRIBUTE_HEALTH",
        AttributeTypeForUi.Stamina => "ARSENAL_ATTRIBUTE_STAMINA",
        AttributeTypeForUi.Speed => "ARSENAL_ATTRIBUTE_SPEED",
        AttributeTypeForUi.Armor => "ARSENAL_ATTRIBUTE_ARMOR",
        AttributeTypeForUi.BaseDamage => "ARSENAL_ATTRIBUTE_WEAPON_ATTACK",
        AttributeTypeForUi.RageDamage => "ARSENAL_ATTRIBUTE_WEAPON_ATTACK_RAGE",
        AttributeTypeForUi.PerkDuration => "ARSENAL_ATTRIBUTE_PERK_DURATION",
        AttributeTypeForUi.PerkCooldown => "ARSENAL_ATTRIBUTE_PERK_COOLDOWN",
        AttributeTypeForUi.PerkTarget => "ARSENAL_ATTRIBUTE_PERK_TARGET",
        AttributeTypeForUi.PerkDistance => "ARSENAL_ATTRIBUTE_PERK_DISTANCE",
        _ => "",
    };

    /// <summary>
    /// Adds the plus sign by hand, since number formatting writes just the minus: 5 gives +5%, -10
    /// gives -10% and 0 gives 0%. The current culture picks the decimal separator.
    /// </summary>
    public static string GetAttributeDeltaText(float delta) => string.Create(CultureInfo.CurrentCulture, $"{(delta > 0f ? "+" : "")}{delta}%");

    /// <summary>
    /// In Equipment mode, an upgrade with a slot is handed to InitializeFromBaseInventoryItem.
    /// Otherwise the attribute is shown, with values from GetValueText.
    /// </summary>
    public void InitializeFromRxArsenalCharacter(IRxArsenalCharacter character, CharacterDef.LevelChangeInfo upgrade, ForceRenderMode renderMode)
    {
        ArgumentNullException.ThrowIfNull(character);
        ArgumentNullException.ThrowIfNull(upgrade);
        // The upgrade has to be an element of this character's array, since IndexOf returns -1 for
        // anything else. At character level 3, upgrades 0 to 2 are received, upgrade 3 is next and
        // still locked, and those from 4 on are locked.
        UpgradeLevel = Array.IndexOf(character.CharacterDef.UpgradesByLevels, upgrade);
        (IsLocked, IsNext) = (UpgradeLevel >= character.Level, UpgradeLevel == character.Level);
        if (renderMode == ForceRenderMode.Equipment && upgrade.UnlockedSlot != InventoryItemType.None)
        {
            // UpgradeLevel and IsNext are set above because this call doesn't touch them.
            InitializeFromBaseInventoryItem(character.CharacterDef.GetDefaultItem(upgrade.UnlockedSlot), upgrade, IsLocked);
            return;
        }
        // None marks the item as an attribute, even if the upgrade has a slot that the Attribute
        // mode passes over.
        Fill(upgrade, InventoryItemType.None);
        IconName = ArsenalSausagePerkInfoViewModel.GetSpriteName(upgrade.Attribute, IsLocked);
        PreviousText = GetValueText(character, upgrade.Attribute, character.Level - 1);
        UpgradeText = GetValueText(character, upgrade.Attribute, character.Level);
        Unit = upgrade.Attribute is AttributeTypeForUi.PerkDuration or AttributeTypeForUi.PerkCooldown ? "SECONDS_SHORT_LABEL" : "";
    }

    /// <param name="item">The character's default item for the slot.</param>
    /// <param name="upgrade">The upgrade that unlocks the slot.</param>
    /// <param name="isLocked">Whether the character hasn't reached the level yet.</param>
    public void InitializeFromBaseInventoryItem(BaseInventoryItemWithAttributesDef? item, CharacterDef.LevelChangeInfo upgrade, bool isLocked)
    {
        ArgumentNullException.ThrowIfNull(upgrade);
        IsLocked = isLocked;
        // Passing the slot makes the view model choose the equipment state and makes clicks carry
        // that slot.
        Fill(upgrade, upgrade.UnlockedSlot);
        // A localization key here, whereas attributes keep a number in the same property. That is
        // why ItemLabel localizes it and ValueLabel formats it as a number.
        UpgradeText = item.GetNameKey();
        // The spread builds a separate list, so ChoiceLabel can go through the alternatives again
        // without evaluating GetAlternatives anew.
        Others = [.. item.GetAlternatives()];
    }

    public void TransitionRequest() => _clicked.OnNext(InventoryItemType);

    protected override void OnInitialize() => _clicked = RxExtensions.CreateSubject<InventoryItemType>().AddTo(CompositeDisposable);

    /// <summary>
    /// Numbers are formatted invariantly because the view model passes them to LocalizeNumber
    /// later. The attributes listed here get a marker text with their name and never reach
    /// GetValue.
    /// </summary>
    private static string GetValueText(IRxArsenalCharacter character, AttributeTypeForUi attribute, int level) => attribute
        is AttributeTypeForUi.BaseFireRate or AttributeTypeForUi.BaseDamageType
        or AttributeTypeForUi.RageAccumulateRate or AttributeTypeForUi.RageDamageType or AttributeTypeForUi.PerkTarget
            ? $"UNHANDLED_ATTRIBUTE_TYPE: {attribute}"
            : GetValue(character, attribute, level).ToStringInvariant();

    /// <summary>
    /// Computes an attribute at the given level from whatever carries it: the character, its perk
    /// or one of its weapons. Duration, cooldown and distance have their own helper methods, while
    /// the rest go through Get.
    /// </summary>
    private static float GetValue(IRxArsenalCharacter character, AttributeTypeForUi attribute, int level)
    {
        var (definitions, defaultItems) = (BaseDataFacade.Instance, character.CharacterDef.DefaultItems);
        return attribute switch
        {
            AttributeTypeForUi.Health or AttributeTypeForUi.Stamina => Get(character.CharacterDef, AttributeType.PlayerMaxHealth),
            AttributeTypeForUi.Speed => Get(character.CharacterDef, AttributeType.PlayerMovementSpeed),
            AttributeTypeForUi.Armor => Get(character.CharacterDef, AttributeType.PlayerArmor),
            AttributeTypeForUi.PerkDuration => ArsenalAttributeHelper.GetPerkDuration(GetPerk(), level),
            AttributeTypeForUi.PerkCooldown => ArsenalAttributeHelper.GetPerkCooldown(GetPerk(), level),
            AttributeTypeForUi.PerkDistance => ArsenalAttributeHelper.GetPerkDistance(GetPerk(), level),
            AttributeTypeForUi.RageDamage => Get(GetWeapon(character.RageWeaponId, defaultItems.RageWeapon), AttributeType.WeaponDamage),
            AttributeTypeForUi.BaseDamage => Get(GetWeapon(character.WeaponId, defaultItems.MainWeapon), AttributeType.WeaponDamage),
            _ => Get(character.CharacterDef, AttributeType.WeaponDamage),
        };

        // Keeps the value and drops the gain that CalculateAttributes also returns; the road shows
        // upgrade.Delta as the gain.
        float Get(BaseInventoryItemWithAttributesDef item, AttributeType type) => ArsenalAttributeHelper.CalculateAttributes(level, item, type).Value;

        // An id of 0 means that no perk is chosen, so the default is looked up: with PerkId 0 and
        // a default of 7, the result is PerkDefs[7].
        PerkDef GetPerk() => definitions.PerkDefs[character.PerkId != 0 ? character.PerkId : defaultItems.Perk];

        // Follows the same rule as GetPerk: worn is the chosen id and first is the default.
        WeaponDef GetWeapon(int worn, int first) => definitions.WeaponDefs[worn != 0 ? worn : first];
    }

    /// <summary>
    /// Sets what both kinds of upgrade share. A slot gets the attribute's name and delta too,
    /// because a level can bring both.
    /// </summary>
    private void Fill(CharacterDef.LevelChangeInfo upgrade, InventoryItemType type)
    {
        InventoryItemType = type;
        EquipmentType = GetAttributeType(upgrade.Attribute);
        Delta = GetAttributeDeltaText(upgrade.Delta);
    }
}

public sealed partial class ArsenalRoadOfUpgradeItemViewModel(
    ArsenalRoadOfUpgradeItemModel model, ILocalizer localizer, IUserProfileController profile, ILogger log)
    : ViewModelBase<ArsenalRoadOfUpgradeItemModel, ArsenalRoadOfUpgradeItemViewModel>(model, log)
{
    // In interface units.
    private const float StairWidth = 218f;
    /// <summary>
    /// The height at level 0, to which each level adds StairRise: level 1 is 520 high and level 3
    /// is 596.
    /// </summary>
    private const float FirstStairHeight = 482f;
    private const float StairRise = 38f;

    /// <summary>
    /// A slot type without an arm gives an empty string, so a new one needs an arm here and in
    /// ItemHeaderLabel.
    /// </summary>
    public string ItemType => Model.InventoryItemType switch
    {
        InventoryItemType.None => "Attribute-State",
        InventoryItemType.Perk or InventoryItemType.MainWeapon or InventoryItemType.RageWeapon => "Equipment-State",
        _ => "",
    };

    public string ItemState => Model.IsLocked ? "Locked-State" : "Received-State";

    public bool IsItemReceived => !Model.IsLocked;

    /// <summary>
    /// Null for attributes, which have no header.
    /// </summary>
    public string? ItemHeaderLabel => Model.InventoryItemType switch
    {
        InventoryItemType.Perk => localizer.Localize("ARSENAL_NEW_PERK"),
        InventoryItemType.MainWeapon => localizer.Localize("ARSENAL_NEW_WEAPON"),
        InventoryItemType.RageWeapon => localizer.Localize("ARSENAL_NEW_RAGE"),
        _ => null,
    };

    /// <summary>Tells the player to choose an item for the slot, or where to find one if they only own the default one.</summary>
    public string ChoiceLabel => Model.Others is [var other, ..] others && !others.Any(item => profile.IsOwned(item.Id))
        ? string.Format(CultureInfo.InvariantCulture, localizer.Localize("ARSENAL_NOT_FOUND_YET"), localizer.Localize(other.GetNameKey()))
            + $"\n{localizer.GetPlaceLabel(profile, other.Id)}"
        : localizer.Localize("ARSENAL_NOW_YOU_CAN_CHOOSE");

    /// <summary>
    /// Meant for equipment, where UpgradeText is a key. The gain at the end is that of the
    /// attribute which comes with the slot.
    /// </summary>
    public string ItemLabel => $"{localizer.Localize(Model.UpgradeText)} {Gain}";

    /// <summary>The value with its unit.</summary>
    public string ValueLabel => $"{localizer.LocalizeNumber(Model.UpgradeText)} {localizer.Localize(Model.Unit)}".TrimEnd();

    public string PreviousLabel => localizer.LocalizeNumber(Model.PreviousText);

    public string GainLabel => Model.Delta;

    public string EquipmentTypeLabel => localizer.Localize(Model.EquipmentType);

    public string EquipmentTypeWithDeltaLabel => $"{localizer.Localize(Model.EquipmentType)} {Gain}";

    /// <summary>
    /// UpgradeLevel is the level before the upgrade, counted from 0. Adding 1 gives the level
    /// reached, and adding 1 more counts it from 1, so the first upgrade, with UpgradeLevel 0, is
    /// labelled level 2.
    /// </summary>
    public string LevelLabel => $"{localizer.Localize("LEVEL_LABEL")} {(Model.UpgradeLevel + 2).ToStringInvariant()}";

    public string LevelNumber => (Model.UpgradeLevel + 2).ToStringInvariant();

    public bool IsNext => Model.IsNext;

    /// <summary>
    /// The stair belongs to the level that the upgrade leads to, so the first upgrade takes the
    /// stair of level 1.
    /// </summary>
    public Vector2 StairSize => GetStairSize(Model.UpgradeLevel + 1);

    /// <summary>
    /// Null for equipment, which leaves IconName empty.
    /// </summary>
    public string? AttributeSprite => Model.IconName.Length == 0 ? null : Model.IconName;

    public string? EquipmentSprite => Model.InventoryItemType.GetSlotSprite(Model.IsLocked);

    /// <summary>
    /// Needs a text field that renders rich-text tags. GainLabel gives the same delta without them.
    /// </summary>
    private string Gain => $"<color=#4AE700>{Model.Delta}</color>";

    /// <summary>Returns the size of a level's stair. Levels count from 0.</summary>
    public static Vector2 GetStairSize(int level) => new(StairWidth, FirstStairHeight + level * StairRise);

    public void ClickHandler() => Model.TransitionRequest();
}
