/*
 * Shows the sheet of one character: attributes, perk and both weapons as ready-made text, bar
 * fills, sprite names and sizes. Nearly all properties are computed on demand from the model, so
 * the view model itself holds little more than the debug switch and the character's skeleton.
 * OnInitialize connects three sources: a change of CharacterId rebuilds the figure, the native
 * back button closes the focused screen, and a developer setting shows the equipment ids. Clicks
 * on the perk or a weapon open a shared popup, which is then filled for that slot.
 */
using System.Globalization;
using System.Numerics;
using Client.Platform;
using Client.Skeletons;
using Game.Client.DevTools;
using Game.Common.Definitions.Models.Attributes;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Arsenal;

/// <summary>The attributes of a character, with the gains of its next level in green beside them.</summary>
public sealed partial class ArsenalUpgradeCharacterViewModel(
    ArsenalUpgradeCharacterModel model,
    ILogger log,
    ILocalizer localizer,
    ITopControlsController topControls,
    IUIManager uiManager,
    INativeButtonsHandler nativeButtons,
    IDevToolSettings developerSettings,
    ISkeltaSkeletonManager skeletons) : ViewModelBase<ArsenalUpgradeCharacterModel, ArsenalUpgradeCharacterViewModel>(model, log)
{
    /// <summary>
    /// The attribute value that fills a bar completely. A value of 2.5 gives a fill of 0.5. The
    /// result isn't clamped here, so a value above 5 gives a fill above 1.
    /// </summary>
    private const float MaxAttributeValue = 5f;

    // The length of a metre in interface units. Both weapons use the same scale, so that their ranges can be compared.
    private const float Meter = 56f;

    /// <summary>
    /// Extra width for both ends of the ruler together, so 17.5 units on each side.
    /// </summary>
    private static readonly Vector2 RulerEnds = new(35f, 0f);

    /// <summary>
    /// Null until OnInitialize has run, which is why OnDispose calls it conditionally.
    /// </summary>
    private PlayerFigure? _figure;

    /// <summary>
    /// An id of 0 means that no character is set yet. It gives an empty name instead of a lookup of
    /// a key that belongs to no character.
    /// </summary>
    public string NameLabel => Model.CharacterId == 0 ? "" : localizer.Localize($"CHARACTER_{Model.CharacterId.ToStringInvariant()}_NAME");

    /// <summary>
    /// Stored levels count from 0 and shown levels from 1. A stored level of 0 reads "1" here and
    /// "2" in NextLevelLabel.
    /// </summary>
    public string LevelLabel => (Model.Level + 1).ToStringInvariant();

    public string NextLevelLabel => (Model.Level + 2).ToStringInvariant();

    public bool HasNextLevel => !Model.IsLevelMaximum;

    public float VitalityFill => Model.Vitality / MaxAttributeValue;

    public string VitalityDescription => localizer.Localize(Model.VitalityDescription);

    /// <summary>
    /// Rounded to a whole number. A half goes to the even neighbour, so 1012.5 reads "1012".
    /// </summary>
    public string HealthLabel => MathF.Round(Model.Health).ToString(CultureInfo.CurrentCulture);

    public string? HealthGainLabel => FormatGain(Model.HealthGain);

    public string StaminaLabel => FormatShare(Model.Stamina);

    public string HasteLabel => $"{localizer.LocalizeNumber($"{Model.MovementSpeed}")} {localizer.Localize("METERS_PER_SECONDS_LABEL")}";

    public string ArmorLabel => FormatShare(Model.Armor);

    public string KrobleRateLabel => localizer.Localize(Model.KrobleSpeed);

    public float PerkFill => Model.Bully / MaxAttributeValue;

    public string PerkName => localizer.Localize(Model.PerkName);

    public string PerkTargetLabel => localizer.Localize(Model.PerkTarget);

    public string PerkDurationLabel => localizer.FormatSeconds(Model.PerkDuration);

    public string? PerkDurationGainLabel => FormatGain(Model.PerkDurationGain);

    public string PerkDistanceLabel => localizer.FormatMeters(Model.PerkDistance);

    public string PerkRadiusLabel => localizer.FormatMeters(Model.PerkRadius);

    public string PerkCooldownLabel => localizer.FormatSeconds(Model.PerkCooldown);

    public string? PerkCooldownGainLabel => FormatGain(Model.PerkCooldownGain);

    public float WeaponFill => Model.Attack / MaxAttributeValue;

    public string WeaponNameLabel => localizer.Localize(Model.WeaponName);

    public string WeaponAttackLabel => Model.WeaponAttack;

    public string? WeaponAttackGainLabel => FormatGain(Model.WeaponAttackGain);

    public string WeaponDamageTypeLabel => FormatTypes(Model.WeaponDamageTypes);

    /// <summary>
    /// This and WeaponReachLabel show the same distance through different formatters.
    /// </summary>
    public string WeaponDistanceLabel => localizer.FormatReach(Model.WeaponDistance);

    public string WeaponReachLabel => localizer.FormatMeters(Model.WeaponDistance);

    /// <summary>
    /// The width follows the reach: 10 metres give 560 units, and the ruler around it is 595 wide.
    /// </summary>
    public Vector2 WeaponReachSize => ToSize(Model.WeaponDistance);

    /// <summary>The size of the ruler, with room for half a mark at each end.</summary>
    public Vector2 WeaponRulerSize => WeaponReachSize + RulerEnds;

    public string WeaponReloadRateLabel => localizer.FormatSeconds(Model.WeaponReloadRate);

    /// <summary>Whether there is a reload time to show. Most main weapons never run out.</summary>
    public bool HasWeaponReloadRate => Model.WeaponReloadRate is not "" and not "0";

    public string RageWeaponNameLabel => localizer.Localize(Model.RageWeaponName);

    public string RageWeaponAttackLabel => Model.RageWeaponAttack;

    public string? RageWeaponAttackGainLabel => FormatGain(Model.RageWeaponAttackGain);

    public string RageWeaponDamageTypeLabel => FormatTypes(Model.RageWeaponDamageTypes);

    public string RageWeaponDistanceLabel => localizer.FormatReach(Model.RageWeaponDistance);

    public string RageWeaponReachLabel => localizer.FormatMeters(Model.RageWeaponDistance);

    public Vector2 RageWeaponReachSize => ToSize(Model.RageWeaponDistance);

    /// <inheritdoc cref="WeaponRulerSize"/>
    public Vector2 RageWeaponRulerSize => RageWeaponReachSize + RulerEnds;

    /// <summary>
    /// The rate is followed by a battery icon from a font sprite sheet, not by a unit of time as
    /// for the main weapon, so the text must be drawn with rich text enabled.
    /// </summary>
    public string RageWeaponReloadRateLabel => $"{Model.RageWeaponReloadRate} <size=40><sprite=\"CommonFontIcons\" name=\"Icons-font_battery\">";

    public string? PerkIcon => ToSprite(Model.PerkIcon);

    public string? WeaponIcon => ToSprite(Model.WeaponIcon);

    public string? RageWeaponIcon => ToSprite(Model.RageWeaponIcon);

    public string? WeaponAttackPreview => ToAimSprite(Model.WeaponAttackPreview);

    public string? RageWeaponAttackPreview => ToAimSprite(Model.RageWeaponAttackPreview);

    public string PerkEquipmentId => Model.PerkId.ToStringInvariant("D");

    public string WeaponEquipmentId => Model.WeaponId.ToStringInvariant("D");

    public string RageWeaponEquipmentId => Model.RageWeaponId.ToStringInvariant("D");

    /// <summary>
    /// Follows the ShowDebugInfo developer setting through the subscription in OnInitialize.
    /// </summary>
    [Observable] public partial bool ShowEquipmentId { get; private set; }

    public string PedestalSprite => PlayerPictures.GetPedestal(Model.PedestalId);

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    /// <summary>
    /// If the popup isn't shown, ShowEquipment returns null and nothing is filled. Otherwise the
    /// model must already have its character, because the "!" silences the compiler but checks
    /// nothing at run time. The same holds for the two weapon handlers.
    /// </summary>
    public void PerkClickHandler() => ShowEquipment()?.InitializePerksFromRxArsenalCharacter(Model.RxArsenalCharacter!);

    public void WeaponClickHandler() => ShowEquipment()?.InitializeWeaponsFromRxArsenalCharacter(Model.RxArsenalCharacter!);

    public void RageWeaponClickHandler() => ShowEquipment()?.InitializeRageWeaponsFromRxArsenalCharacter(Model.RxArsenalCharacter!);

    public void CloseClickHandler() => CloseScreen();

    public void OnNativeBackButtonClicked()
    {
        // The button event arrives whether or not this screen has the focus, so without the check
        // a press could close it while another screen is being used.
        if (IsFocused)
            CloseScreen();
    }

    protected override void OnInitialize()
    {
        // Created before the subscriptions, because the CharacterId handler uses it. The callback
        // passes each finished skeleton to the observable property that the view reads.
        _figure = new PlayerFigure(skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        // The descriptor is read from the model at the moment of the change, so the model's
        // character has to be in place before CharacterId changes.
        Model.When(model => model.CharacterId).Subscribe(_ => _figure.Show(Model.RxArsenalCharacter?.PlayerDescriptor)).AddTo(Model.CompositeDisposable);
        nativeButtons.OnNativeButtonClicked.Subscribe(_ => OnNativeBackButtonClicked()).AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(developerSettings.MetaSettings, settings => settings.ShowDebugInfo, isShown => ShowEquipmentId = isShown);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose()
    {
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
    }

    /// <summary>
    /// An empty name becomes null, which stands for no sprite, so that no sprite with an empty name
    /// is requested.
    /// </summary>
    private static string? ToSprite(string name) => name.Length == 0 ? null : name;

    private static string? ToAimSprite(string name) => name.Length == 0 ? null : $"AimType-{name}";

    /// <summary>
    /// The height is the same for every reach, only the width grows.
    /// </summary>
    private static Vector2 ToSize(float meters) => new(meters * Meter, 70f);

    /// <summary>Returns null if there is no gain.</summary>
    private string? FormatGain(float gain) => gain == 0f ? null : localizer.LocalizeNumber($"{gain:+0.#;-0.#}");

    /// <summary>
    /// All three slots share this popup, and the caller's Initialize method decides what it lists.
    /// Returns null if no model comes back.
    /// </summary>
    private ArsenalEquipmentInfoPopupModel? ShowEquipment() => uiManager.ShowView<ArsenalPerkInfoPopupViewModel, ArsenalEquipmentInfoPopupModel>();

    /// <summary>Returns the percentage by which armor reduces damage, or stamina the duration of harmful effects.</summary>
    private string FormatShare(float strength) => 1f - 1f / strength is > 0f and var share
        ? $"{MathF.Round(share * 100f)} %"
        : localizer.Localize("NO_LABEL");

    /// <summary>
    /// Types are joined with commas in the order of the array. Null gives an empty string.
    /// </summary>
    private string FormatTypes(WeaponDamageTypeForUI[]? types) => string.Join(", ", types?.Select(type => localizer.Localize(type.ToLocalizationKey())) ?? []);
}
