/*
 * Presents the popup for choosing equipment: headings for the kind of item, the character's figure
 * and a card for each item. The popup's view model binds its cards to the models and draws the
 * figure anew when the kind of equipment changes. Each card turns the raw values of its model into
 * texts, sprite names and sizes, and passes clicks on: a permitted choice goes to the model, which
 * reports it to the popup model for saving.
 */
using System.Numerics;
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Skeletons;
using Game.Client.DevTools;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Arsenal;

/// <summary>The screen on which the player chooses a character's weapon, rage weapon or perk.</summary>
public sealed partial class ArsenalPerkInfoPopupViewModel(
    ViewModelCollection<ArsenalPerkInfoViewModel, ArsenalEquipmentInfoModel> perks,
    ITopControlsController topControls,
    ILocalizer localizer,
    ISkeltaSkeletonManager skeletons,
    ArsenalEquipmentInfoPopupModel model,
    ILogger log) : ViewModelBase<ArsenalEquipmentInfoPopupModel, ArsenalPerkInfoPopupViewModel>(model, log)
{
    /// <summary>
    /// Null until OnInitialize, which is why OnDispose checks it.
    /// </summary>
    private PlayerFigure? _figure;

    public ViewModelCollection<ArsenalPerkInfoViewModel, ArsenalEquipmentInfoModel> Perks => perks;

    public string EquipmentHeaderLabel => Localize("HEADER");

    public string EquipmentSubHeaderLabel => Localize("SUBHEADER");

    public string EquipmentDescriptionLabel => Localize("DESCRIPTION");

    public string EquipmentFooterLabel => Localize("FOOTER");

    /// <summary>
    /// Asks for the locked variant whatever the state of the slot, such as
    /// "icon_arsenal_perk_locked". Null until a kind is set that has an icon.
    /// </summary>
    public string? EquipmentSprite => Model.CurrentEquipments.GetSlotSprite(isLocked: true);

    public string PedestalSprite => PlayerPictures.GetPedestal(Model.PedestalId);

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public IReadOnlyList<string> PlayerAnimationNames { get; } = ["start_menu_idle2", "start_menu_look"];

    /// <summary>
    /// The middle part of the heading keys. Null for other types, which leaves the headings empty.
    /// </summary>
    private string? Kind => Model.CurrentEquipments switch
    {
        InventoryItemType.Perk => "PERK",
        InventoryItemType.MainWeapon => "WEAPON",
        InventoryItemType.RageWeapon => "RAGE",
        _ => null,
    };

    public void CloseClickHandler() => CloseScreen();

    protected override void OnInitialize()
    {
        perks.Bind(Model.InfoModels);
        // Built figures come back through the callback into the observable property that the view
        // shows.
        _figure = new PlayerFigure(skeletons, Log, result => PlayerSkeltaSkeletonBuilderResult = result);
        // The popup model sets the character before CurrentEquipments, so the descriptor read here
        // belongs to the items on show. The subscription ends with the model.
        Model.When(model => model.CurrentEquipments).Subscribe(_ => _figure.Show(Model.RxArsenalCharacter?.PlayerDescriptor)).AddTo(Model.CompositeDisposable);
    }

    /// <summary>
    /// Changes the top controls only when the screen gains focus; on losing it, nothing is restored
    /// here.
    /// </summary>
    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose()
    {
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
        perks.Unbind();
    }

    /// <summary>
    /// A perk's header, for example, has the key "ARSENAL_EQUIPMENTS_PERK_HEADER". Keys for all
    /// kinds and suffixes must exist in this form.
    /// </summary>
    private string Localize(string keySuffix) => Kind is { } kind ? localizer.Localize($"ARSENAL_EQUIPMENTS_{kind}_{keySuffix}") : "";
}

/// <summary>The card of a weapon or perk. Its back lists all values.</summary>
public sealed partial class ArsenalPerkInfoViewModel(
    ArsenalEquipmentInfoModel model,
    ILocalizer localizer,
    IUIManager uiManager,
    IDevToolSettings developerSettings,
    IUserProfileController profile,
    ILogger log)
    : ViewModelBase<ArsenalEquipmentInfoModel, ArsenalPerkInfoViewModel>(model, log)
{
    // The length of a metre in interface units. The longest range has to fit on a card.
    private const float Meter = 38f;

    /// <summary>
    /// The first entry is the side that shows at the start; InfoClickHandler steps through them in
    /// this order.
    /// </summary>
    private static readonly string[] States = ["Preview-State", "Parameters-State"];

    public string NameLabel => localizer.Localize(Model.Name);

    public string DescriptionLabel => localizer.Localize(Model.Description);

    /// <summary>
    /// An empty icon name becomes null, so that no sprite is looked up under an empty name.
    /// </summary>
    public string? EquipmentSprite => Model.Icon.Length == 0 ? null : Model.Icon;

    public bool IsSelected => Model.IsSelected;

    /// <summary>
    /// An item that is owned or carried doesn't look locked, even while its slot is. That is the
    /// case for a default item at a low level, for which IsTooEarly may still be true.
    /// </summary>
    public bool IsEquipmentSlotLocked => !Model.IsEquipmentSlotUnlocked && !Model.IsEquipmentReceived && !Model.IsSelected;

    /// <summary>
    /// The carried item counts as received even if the model doesn't say so.
    /// </summary>
    public bool IsEquipmentReceived => Model.IsEquipmentReceived || Model.IsSelected;

    /// <summary>
    /// Picks the group of values on the back of the card; both kinds of weapon share one.
    /// </summary>
    public string ParametersGroupId => Model.InventoryItemType switch
    {
        InventoryItemType.Perk => "EquipmentPerk-State",
        InventoryItemType.MainWeapon or InventoryItemType.RageWeapon => "EquipmentWeapon-State",
        _ => "",
    };

    public string PerkTargetLabel => localizer.Localize(Model.PerkTarget);

    public string PerkDurationLabel => localizer.FormatSeconds(Model.PerkDuration);

    public string PerkDistanceLabel => localizer.FormatMeters(Model.PerkDistance);

    public string PerkRadiusLabel => localizer.FormatMeters(Model.PerkRadius);

    public string PerkCooldownLabel => localizer.FormatSeconds(Model.PerkCooldown);

    public string WeaponAttackLabel => Model.WeaponAttack;

    public string WeaponAttackTypeLabel => string.Join(", ", Model.WeaponAttackTypes?.Select(type => localizer.Localize(type.ToLocalizationKey())) ?? []);

    public string WeaponDistanceLabel => localizer.FormatReach(Model.WeaponDistance);

    /// <summary>
    /// The model already holds text here: a time for main weapons, which gets a unit, and energy
    /// for the rest, which gets a battery icon.
    /// </summary>
    public string WeaponReloadRateLabel => Model.InventoryItemType == InventoryItemType.MainWeapon
        ? localizer.FormatSeconds(Model.WeaponReloadRate)
        : $"{Model.WeaponReloadRate} <size=40><sprite=\"CommonFontIcons\" name=\"Icons-font_battery\">";

    /// <summary>Whether there is a reload time or energy to show. Most main weapons never run out.</summary>
    public bool HasReloadRate => Model.WeaponReloadRate is not "" and not "0";

    /// <summary>
    /// The order matters: the carried item shows as selected even if its slot is locked. Any other
    /// item gets a button only once the slot is unlocked, and otherwise an empty footer.
    /// </summary>
    public string FooterStates => Model.IsSelected ? "Selected-State" : Model.IsEquipmentSlotUnlocked ? "Button-State" : "";

    /// <summary>Where to find the item, or nothing if the player owns it.</summary>
    public string PlaceLabel => IsEquipmentReceived ? "" : localizer.GetPlaceLabel(profile, Model.Id);

    public string ButtonLabel => localizer.Localize(Model.IsEquipmentReceived ? "SELECT_BUTTON" : "SEARCH_IN_BACKPACKS");

    /// <summary>The side of the card that is visible.</summary>
    [Observable] public partial string EquipmentState { get; private set; } = States[0];

    [Observable] public partial bool IsCardRotated { get; private set; }

    /// <summary>
    /// Joins the aiming type's enum name to a prefix, so renaming an enum member changes the name
    /// that the view receives. Null for perks.
    /// </summary>
    public string? WeaponAttackPreview => Model.WeaponAttackPreview.Length == 0 ? null : $"AimType-{Model.WeaponAttackPreview}";

    /// <summary>The size of the shot's path. All cards use the same scale.</summary>
    public Vector2 ReachSize => new(Reach * Meter, 90f);

    /// <summary>The size of the ruler below, which has a mark for each metre and needs room for the last one.</summary>
    public Vector2 RulerSize => new(Reach * Meter + Meter / 2f, 24f);

    public string ReachLabel => Model.InventoryItemType == InventoryItemType.Perk
        ? $"{localizer.Localize("ARSENAL_ATTRIBUTE_PERK_DISTANCE")} {PerkDistanceLabel}"
        : WeaponDistanceLabel;

    public string ReloadSprite => Model.InventoryItemType == InventoryItemType.MainWeapon ? "again" : "energy";

    /// <summary>
    /// False for a perk without a distance, so that no path or ruler of length 0 needs to be drawn.
    /// </summary>
    public bool HasReach => Reach > 0f;

    /// <summary>Whether a key selects this item.</summary>
    public bool IsSuggested => Model.IsSuggested;

    /// <summary>Whether the item can't be chosen yet, because its slot is locked.</summary>
    public bool IsTooEarly => !Model.IsSelected && !Model.IsEquipmentSlotUnlocked;

    /// <summary>The level that unlocks the slot.</summary>
    public string SlotLevelLabel => Model.CharacterId == 0 ? "" : $"{localizer.Localize("LEVEL_LABEL")} {Model.SlotLevel + 1}";

    public string ReloadCaption => localizer.Localize(Model.InventoryItemType == InventoryItemType.MainWeapon ? "ARSENAL_RELOAD" : "ARSENAL_ENERGY");

    public string EquipmentId => Model.Id.ToStringInvariant();

    [Observable] public partial bool ShowEquipmentId { get; private set; }

    /// <summary>
    /// The distance in metres behind both sizes. For 7 m, the path is 7 * 38 = 266 wide and the
    /// ruler 266 + 19 = 285.
    /// </summary>
    private float Reach => Model.InventoryItemType == InventoryItemType.Perk ? Model.PerkDistance : Model.WeaponDistance;

    /// <summary>
    /// Sorts out three cases: the carried item goes straight to the model, which closes the choice;
    /// an item not received only gives a message; any other is reported to analytics and then
    /// chosen.
    /// </summary>
    public void SelectClickHandler()
    {
        if (!Model.IsSelected)
        {
            if (!Model.IsEquipmentReceived)
            {
                uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_ARSENAL_EQUIPMENT_LOCKED"));
                return;
            }
            // Published before the save is requested, so the event records the player's choice,
            // not its success.
            new GameViewEventCharacterSlotAlteration(Model.CharacterId, (int)Model.InventoryItemType, Model.Id).Publish();
        }
        Model.Select();
    }

    public void InfoClickHandler()
    {
        // Moves to the next side and wraps around: index 0 gives 1, and 1 gives (1 + 1) % 2 = 0.
        EquipmentState = States[(Array.IndexOf(States, EquipmentState) + 1) % States.Length];
        // Flips together with EquipmentState, so the rotation and the visible side stay in step.
        IsCardRotated = !IsCardRotated;
    }

    public void SlotLockedClickHandler() => uiManager.ShowInfoMessage(localizer.Localize("MESSAGE_ARSENAL_EQUIPMENT_SLOT_LOCKED"));

    /// <summary>
    /// Shows the item's id while the debug setting is on, and follows changes of the setting as
    /// long as the model lives.
    /// </summary>
    protected override void OnInitialize() =>
        Model.CompositeDisposable.Follow(developerSettings.MetaSettings, settings => settings.ShowDebugInfo, isShown => ShowEquipmentId = isShown);
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class ArsenalPerkInfoView : ViewBase<ArsenalPerkInfoPopupViewModel>;
