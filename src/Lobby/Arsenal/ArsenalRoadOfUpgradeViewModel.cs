/*
 * Presents a character's levels as a staircase with an animated figure on it, and starts upgrades.
 * The model's level drives the figure: Stand either places it or runs a tween that writes
 * PlayerPlace. PlayerFigure builds the skeleton, which is published once the preloader is hidden.
 * Clicks on equipment arrive through the model's ClickRequest and open a popup for the slot. The
 * subscriptions live in the model's CompositeDisposable, while OnDispose ends the tween and the
 * collection binding and clears the figure.
 */
using System.Globalization;
using System.Numerics;
using Client.Rewards;
using Client.Skeletons;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;
using Screens.Skeletons;
using Screens.Widgets.Tweens;

namespace Lobby.Arsenal;

/// <summary>The levels of a character as stairs. After an upgrade, the character hops to the next one.</summary>
public sealed partial class ArsenalRoadOfUpgradeViewModel(
    ViewModelCollection<ArsenalRoadOfUpgradeItemViewModel, ArsenalRoadOfUpgradeItemModel> collection,
    ISkeltaSkeletonManager skeletons,
    IGamePreloader preloader,
    IUIManager uiManager,
    ILocalizer localizer,
    ArsenalRoadOfUpgradeModel model,
    ITopControlsController topControls,
    CharacterUpgrade upgrade,
    ITweenManager tweens,
    ILogger log) : ViewModelBase<ArsenalRoadOfUpgradeModel, ArsenalRoadOfUpgradeViewModel>(model, log)
{
    private const float HopTime = 0.45f;
    /// <summary>
    /// The height of the arc above the straight line between two stairs, reached halfway.
    /// </summary>
    private const float HopHeight = 110f;

    private PlayerFigure? _figure;
    /// <summary>
    /// Kept so that the next Stand or OnDispose can stop a hop that is still running.
    /// </summary>
    private ITween? _hopTween;
    /// <summary>
    /// The level where the figure was last placed. The -1 means not yet placed, which keeps the
    /// first placement from being a hop.
    /// </summary>
    private int _standingLevel = -1;

    /// <summary>
    /// Empty while the id is 0, since there is no name to look up before the model has a character.
    /// </summary>
    public string HeaderLabel => Model.CharacterName == 0 ? "" : string.Format(
        CultureInfo.InvariantCulture,
        localizer.Localize("ARSENAL_UPGRADE_ROAD_HEADER"),
        localizer.Localize($"CHARACTER_{Model.CharacterName.ToStringInvariant()}_NAME"));

    public string UpgradeLabel => $"<size=24>{localizer.Localize("BUTTON_UPGRADE_TEXT")}</size><br>"
        + $"<size=40><sprite=\"CommonFontIcons\" name=\"Icons-{ResourceType.Krobles.CurrencyIconName()}\"></size>{Model.RequireKrobles.ToStringInvariant()}";

    /// <summary>
    /// The model counts from 0, so its level 0 is shown as 1.
    /// </summary>
    public string LevelLabel => $"{(Model.Level + 1).ToStringInvariant()}<br><size=15>{localizer.Localize("LEVEL_LABEL")}</size>";

    public bool IsLevelUpAvailable => !Model.IsLocked && !Model.IsLevelMaximum && HasKrobles && HasCards;

    /// <summary>Whether the character can still be upgraded, whatever it costs.</summary>
    public bool IsLevelUpButtonAvailable => !Model.IsLocked && !Model.IsLevelMaximum;

    /// <summary>
    /// True when cards or krobles are all that is missing. A locked character or one at the last
    /// level gives false, whatever the player owns.
    /// </summary>
    public bool IsLevelUpLacking => IsLevelUpButtonAvailable && !IsLevelUpAvailable;

    public bool HasCards => Model.CurrentCards >= Model.RequireCards;

    public bool HasKrobles => Model.CurrentKrobles >= Model.RequireKrobles;

    public float LevelProgressBarFillValue => ArsenalProgress.GetFillValue(Model.IsLevelMaximum, Model.CurrentCards, Model.RequireCards);

    public string LevelProgressBarLabel => Model.IsLevelMaximum ? localizer.GetMaximumLabel() : Model.LevelProgressLabel;

    public float KroblesProgressBarFillValue => ArsenalProgress.GetFillValue(Model.IsLevelMaximum, Model.CurrentKrobles, Model.RequireKrobles);

    public string KroblesProgressBarLabel => $"{Model.CurrentKrobles.ToStringInvariant()}/{Model.RequireKrobles.ToStringInvariant()}";

    /// <summary>The filled part of the road: 0 at the first two levels, 1 at the last.</summary>
    public float RoadProgressBarFillValue =>
        Model.Level < Model.MaximumUpgrades ? Math.Max(Model.Level - 1, 0) / (Model.MaximumUpgrades - 1f) : 1f;

    /// <summary>
    /// Null until a figure is ready and the preloader is hidden, and null again after OnDispose.
    /// </summary>
    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public IReadOnlyList<string> PlayerAnimationNames { get; } = ["start_menu_jump", "start_menu_idle2", "start_menu_look"];

    /// <summary>The character's position, from the lower left corner of the stairs.</summary>
    [Observable] public partial Vector2 PlayerPlace { get; private set; }

    /// <summary>The size of the first level's stair. It isn't in the list, since that level brings no upgrade.</summary>
    public Vector2 FirstStairSize => ArsenalRoadOfUpgradeItemViewModel.GetStairSize(0);

    /// <inheritdoc cref="ArsenalCharacterInfoViewModel.IsUpgrading"/>
    [Observable] public partial bool IsUpgrading { get; private set; }

    public ViewModelCollection<ArsenalRoadOfUpgradeItemViewModel, ArsenalRoadOfUpgradeItemModel> Collection => collection;

    /// <summary>
    /// Ignores clicks before the model has a character and while IsUpgrading is true. The callback
    /// passed to Start is what sets and clears that flag.
    /// </summary>
    public void UpgradeButtonClickHandler()
    {
        if (!IsUpgrading && Model.RxArsenalCharacter is { } character)
            upgrade.Start(character, Model.Upgrade, "Unable to upgrade character", Model.CompositeDisposable, isWaiting => IsUpgrading = isWaiting);
    }

    protected override void OnInitialize()
    {
        // Created before the next line, which hands its Show method to a subscription.
        _figure = new PlayerFigure(skeletons, Log, ShowFigure);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, _figure.Show);
        // Publishes the figure that ShowFigure held back while the preloader was visible.
        preloader.PreloaderState.Where(static isVisible => !isVisible).Subscribe(_ => PlayerSkeltaSkeletonBuilderResult = _figure.Result)
            .AddTo(Model.CompositeDisposable);
        // The figure's place depends on both properties: Level picks the stair, and
        // MaximumUpgrades caps the position on the last one. The model sets Level first, so this
        // subscription corrects a place that was computed with the earlier count.
        Model.When(model => model.MaximumUpgrades).Subscribe(_ => Stand()).AddTo(Model.CompositeDisposable);
        Model.When(model => model.Level).Subscribe(_ => Stand()).AddTo(Model.CompositeDisposable);
        Model.ClickRequest.Subscribe(OnEquipmentClicked).AddTo(Model.CompositeDisposable);
        collection.Bind(Model.UpgradeItemModels);
    }

    /// <summary>
    /// Losing focus changes nothing here; the default state of the top controls comes back in
    /// OnDispose.
    /// </summary>
    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.ArsenalRoadOgUpgradeState);
    }

    protected override void OnDispose()
    {
        // Stops the tween, so that it doesn't go on writing PlayerPlace after disposal.
        _hopTween?.Dispose();
        collection.Unbind();
        topControls.SetState(TopControlsState.DefaultState);
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(null);
    }

    /// <summary>
    /// Passed to PlayerFigure as its callback. Behind a visible preloader the figure isn't
    /// published here; the subscription in OnInitialize takes it from _figure.Result later.
    /// </summary>
    private void ShowFigure(ISkeltaSkeletonBuilderResult figure)
    {
        if (!preloader.IsVisible)
            PlayerSkeltaSkeletonBuilderResult = figure;
    }

    /// <summary>
    /// Moves the figure to the stair of the model's level. It hops when the level is higher than
    /// the one it stood on; the first placement, a repeated call and a lower level put it there
    /// directly.
    /// </summary>
    private void Stand()
    {
        // The start is the figure's present place, so a hop that is cut short goes on from mid-air
        // instead of jumping back to a stair.
        var (from, to) = (PlayerPlace, GetLevelPosition(Model.Level));
        _hopTween?.Dispose();
        if (_standingLevel >= 0 && _standingLevel < Model.Level)
        {
            // The added term is an arc: 4 * progress * (1 - progress) is 0 at both ends and 1
            // halfway. The figure is thus 110 units above the line at 0.5 and 82.5 at 0.25.
            _hopTween = tweens.BuildTween().Float(0f, 1f, HopTime, progress =>
                PlayerPlace = Vector2.Lerp(from, to, progress) + new Vector2(0f, HopHeight * 4f * progress * (1f - progress)));
            _hopTween.Play();
        }
        else
        {
            PlayerPlace = to;
        }
        // Has to follow the comparison above, which needs the previous level.
        _standingLevel = Model.Level;
    }

    /// <summary>Returns the middle of a stair. The last stair ends at the edge of the screen, so the character stands further left there.</summary>
    private Vector2 GetLevelPosition(int level)
    {
        // With 9 upgrades, level 8 lies at 8.5 stair widths, or 1853, while level 9 is capped from
        // 9.5 to 9.25 widths, or 2016.5. The height puts the figure on top of the stair.
        var size = ArsenalRoadOfUpgradeItemViewModel.GetStairSize(level);
        return new Vector2(Math.Min((level + 0.5f) * size.X, (Model.MaximumUpgrades + 0.25f) * size.X), size.Y);
    }

    private void OnEquipmentClicked((IRxArsenalCharacter Character, InventoryItemType Type) request)
    {
        // The slot is tested before ShowView is called, so a click on an attribute opens no popup.
        // If ShowView returns null, there is nothing to fill.
        if (request.Type is not (InventoryItemType.Perk or InventoryItemType.MainWeapon or InventoryItemType.RageWeapon)
            || uiManager.ShowView<ArsenalPerkInfoPopupViewModel, ArsenalEquipmentInfoPopupModel>() is not { } popup)
            return;
        // The three slots share one popup, and the method called here decides which kind of item
        // it offers.
        if (request.Type == InventoryItemType.Perk)
            popup.InitializePerksFromRxArsenalCharacter(request.Character);
        else if (request.Type == InventoryItemType.MainWeapon)
            popup.InitializeWeaponsFromRxArsenalCharacter(request.Character);
        else
            popup.InitializeRageWeaponsFromRxArsenalCharacter(request.Character);
    }
}
