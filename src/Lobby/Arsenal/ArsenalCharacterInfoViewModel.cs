using Client.Events.Analytics;
using Client.Rewards;
using Client.Skeletons;
using Core.Client.Vellum.UI.Extensions;
using Game.Client.DevTools;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Attributes;
using Game.Common.Definitions.Models.Inventory;
using Game.Common.Entities.Enums;
using Lobby.Customization;
using Lobby.Quests;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Arsenal;

/// <summary>The screen of a character, on which the player upgrades, equips and selects it.</summary>
public sealed partial class ArsenalCharacterInfoViewModel(
    ViewModelCollection<ArsenalSausagePerkInfoViewModel, ArsenalSausagePerkInfoModel> perks,
    ILocalizer localizer,
    ITopControlsController topControls,
    IUIManager uiManager,
    ISkeltaSkeletonManager skeletons,
    IGamePreloader preloader,
    CharacterUpgrade upgrade,
    IDevToolSettings developerSettings,
    IUserProfileController profile,
    ArsenalCharacterInfoModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<ArsenalCharacterInfoModel, ArsenalCharacterInfoViewModel>(model, subViewModelFactory, log)
{
    private const float MaxAttributeValue = 5f;

    // Identifies this screen in analytics events.
    private const int ScreenId = 10;

    // The share of the track in front of the progress bar: 43 of 492 px in the view.
    private const float SausageStart = 0.087f;

    private PlayerFigure? _figure;

    public string LevelLabel => $"{(Model.Level + 1).ToStringInvariant()}<br><size=15>{localizer.Localize("LEVEL_LABEL")}</size>";

    public string RankLabel => $"{(Model.Rank + 1).ToStringInvariant()}<br><size=15>{localizer.Localize("RANK_LABEL")}</size>";

    public string NameLabel => localizer.Localize($"CHARACTER_{Model.Id.ToStringInvariant()}_NAME");

    public string DescriptionLabel => localizer.Localize($"CHARACTER_{Model.Id.ToStringInvariant()}_DESCRIPTION");

    public string AttributeDescriptionLabel => localizer.Localize($"CHARACTER_{Model.Id.ToStringInvariant()}_ATTRIBUTE_DESCRIPTION");

    public string WayOfReceivingLabel => localizer.Localize($"CHARACTER_WAY_OF_RECEIVING_{Model.WayOfReceiving.ToString().ToUpperInvariant()}");

    public float HealthAttributeValue => Model.Vitality / MaxAttributeValue;

    public float AttackAttributeValue => Model.Attack / MaxAttributeValue;

    public float BullyAttributeValue => Model.Bully / MaxAttributeValue;

    /// <summary>What the character's levels have added, in percent, or null if nothing. The bar beside it doesn't include this.</summary>
    public string? HealthGainLabel => Model.Id == 0 ? null : GetGainLabel(Model.Level, AttributeTypeForUi.Health);

    /// <inheritdoc cref="HealthGainLabel"/>
    public string? AttackGainLabel => Model.Id == 0 ? null : GetGainLabel(Model.Level, AttributeTypeForUi.BaseDamage);

    /// <inheritdoc cref="HealthGainLabel"/>
    public string? BullyGainLabel =>
        Model.Id == 0 ? null : GetGainLabel(Model.Level, AttributeTypeForUi.PerkCooldown, AttributeTypeForUi.PerkDuration);

    /// <summary>What the character's levels have added to the rage weapon's damage, in percent, or null if nothing.</summary>
    public string? RageGainLabel => Model.Id == 0 ? null : GetGainLabel(Model.Level, AttributeTypeForUi.RageDamage);

    public bool IsLocked => Model.IsLocked;

    public string LockedStateId => Model.IsLocked ? "Lock-State" : "Unlock-State";

    /// <inheritdoc cref="ArsenalProgress.GetRibbonsLabel"/>
    public string? RibbonsLabel => Model.Id == 0 ? null : localizer.GetRibbonsLabel(Model.RxArsenalCharacter.CharacterDef);

    /// <summary>Whether there are new or affordable customization items for the character.</summary>
    public bool IsAttentionMarkerActive =>
        Model.AttentionMarkerType is AttentionMarkerType.NewCustomization or AttentionMarkerType.CustomizationWithEnoughCards;

    public string WaySprite => $"WayOfReceiving-{Model.WayOfReceiving}";

    public bool IsSelected => Model.IsSelected;

    public string SelectLabel => $"{localizer.Localize("PLAY_AS_LABEL")} {NameLabel}";

    public string LevelProgressBarLabel => Model.IsLevelMaximum ? localizer.GetMaximumLabel() : Model.LevelProgressLabel;

    public float LevelProgressBarFillValue => ArsenalProgress.GetFillValue(Model.IsLevelMaximum, Model.CurrentCards, Model.RequireCards);

    /// <summary>The caption of the rank bar, which mentions the next rank unless there is none.</summary>
    public string RankCaption => localizer.Localize(Model.IsRankMaximum ? "RANK_LABEL" : "ARSENAL_CHARACTER_INFO_RIBBONS_TO_THE_NEXT_RANK");

    public string RankProgressBarLabel => localizer.GetRankProgressLabel(Model.IsRankMaximum, Model.RankProgressLabel);

    public float RankProgressBarFillValue => ArsenalProgress.GetFillValue(Model.IsRankMaximum, Model.CurrentReputation, Model.RequireReputation);

    public string UpgradeLabel => $"<size=24>{localizer.Localize("BUTTON_UPGRADE_TEXT")}</size><br>"
        + $"<size=40><sprite=\"CommonFontIcons\" name=\"Icons-{ResourceType.Krobles.CurrencyIconName()}\"></size>{Model.RequireKrobles.ToStringInvariant()}";

    public bool IsLevelUpButtonAvailable => !Model.IsLevelMaximum;

    public bool IsLevelUpAvailable =>
        !Model.IsLevelMaximum && Model.CurrentKrobles >= Model.RequireKrobles && Model.CurrentCards >= Model.RequireCards;

    /// <summary>Whether only cards or krobles are missing for the next level.</summary>
    public bool IsLevelUpLacking => !Model.IsLocked && !Model.IsLevelMaximum && !IsLevelUpAvailable;

    /// <summary>The krobles for the next level. They are shown even if cards are missing too, so that players know the full price.</summary>
    public string PriceLabel => Model.RequireKrobles.ToStringInvariant();

    public string LackingSprite => AreCardsLacking ? "cards" : "kroble";

    public string LackingLabel => AreCardsLacking
        ? localizer.LocalizeAndFormat("CARDS_LACKING_LABEL".ToLocalizedFormatString(Model.RequireCards - Model.CurrentCards))
        : localizer.LocalizeAndFormat("KROBLES_LACKING_LABEL".ToLocalizedFormatString(Model.RequireKrobles - Model.CurrentKrobles));

    public ViewModelCollection<ArsenalSausagePerkInfoViewModel, ArsenalSausagePerkInfoModel> Perks => perks;

    public float SausageProgress => Model.SausageFillProgress - SausageStart;

    /// <summary>The character's position between the previous equipment slot and the next one (or the last level), from 0 to 1.</summary>
    public float SausageStep => Model.SausageFillProgress;

    public bool HasSausageBegun => Model.SausageFillProgress > 0f;

    /// <summary>Whether the upgrades lead to an equipment slot.</summary>
    public bool IsPerkUpgradeAvailable => Model.SausageEquipmentType != InventoryItemType.None;

    public string? SausageEquipmentSprite => Model.SausageEquipmentType.GetSlotSprite(isLocked: !(Model.SausageEquipmentType switch
    {
        InventoryItemType.Perk => Model.IsPerkEquipmentUnlocked,
        InventoryItemType.MainWeapon => Model.IsWeaponEquipmentUnlocked,
        _ => Model.IsRageWeaponEquipmentUnlocked,
    }));

    public string SausageEquipmentLabel => localizer.Localize(Model.SausageEquipmentType switch
    {
        InventoryItemType.Perk => "NEW_PERK_LABEL",
        InventoryItemType.MainWeapon => "NEW_WEAPON_LABEL",
        InventoryItemType.RageWeapon => "NEW_RAGE_WEAPON_LABEL",
        _ => "LAST_LEVEL_LABEL",
    });

    /// <summary>The level that unlocks the slot.</summary>
    public string SausageLevelLabel => Model.SausageEquipmentType == InventoryItemType.None ? ""
        : $"{localizer.Localize("LEVEL_LABEL")} {GetUnlockLevel(Model.SausageEquipmentType)}";

    public string PedestalSprite => PlayerPictures.GetPedestal(Model.PedestalId);

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    public IReadOnlyList<string> PlayerAnimationNames { get; } = ["start_menu_jump", "start_menu_idle2", "start_menu_look"];

    [Observable] public partial QuestCounterSubViewModel? QuestCounter { get; private set; }

    /// <summary>Buys the character if the player doesn't own it.</summary>
    [Observable] public partial PurchaseButtonSubViewModel? PurchaseButton { get; private set; }

    /// <summary>The group of the view to activate: the button that selects the character, or the one that buys it.</summary>
    public string SelectOrBuyState => !Model.IsLocked ? "Select-Btn" : Model.IsDirectBuyAvailable ? "Purchase-Btn" : "";

    /// <summary>Whether the reply to an upgrade request is pending. Further clicks are ignored until then.</summary>
    [Observable] public partial bool IsUpgrading { get; private set; }

    private bool AreCardsLacking => Model.CurrentCards < Model.RequireCards;

    public void SelectClickHandler() => Model.Select().Subscribe(
        SelectCharacterHandler,
        error =>
        {
            Log.Error("something wrong on trying select character", error);
            SelectCharacterHandler(UpdateInventoryStatus.UnknownError);
        }).AddTo(Model.CompositeDisposable);

    public void UpgradeButtonClickHandler()
    {
        if (!IsUpgrading)
        {
            upgrade.Start(
                Model.RxArsenalCharacter, Model.Upgrade, "Error on upgrade character", Model.CompositeDisposable, isWaiting => IsUpgrading = isWaiting);
        }
    }

    public void CustomizeClickHandler()
    {
        new GameViewEventCustomizeScreenOpen(ScreenId).Publish();
        if (uiManager.ShowView<CustomizeViewModel, CustomizeModel>() is { } customize)
            Model.InitCustomizeModel(customize);
    }

    /// <summary>Opens the list of all levels and their upgrades.</summary>
    public void PerkSausageClickHandler() =>
        uiManager.ShowView<ArsenalRoadOfUpgradeViewModel, ArsenalRoadOfUpgradeModel>()?.InitializeFromArsenalCharacterModel(Model.RxArsenalCharacter);

    /// <summary>Opens the character's statistics.</summary>
    public void CharacterStatsInfoClickHandler() =>
        uiManager.ShowView<ArsenalUpgradeCharacterViewModel, ArsenalUpgradeCharacterModel>()?.InitializeFromRxArsenalCharacter(Model.RxArsenalCharacter);

    protected override void OnInitialize()
    {
        perks.Bind(Model.Perks);
        BindSubViewModel(model => model.QuestsCounter, viewModel => viewModel.QuestCounter);
        BindSubViewModel(model => model.PurchaseButton, viewModel => viewModel.PurchaseButton);
        Model.PurchaseButton!.SetColorState(PurchaseButtonSubModel.GreenColorState);
        Model.PurchaseButton.RewardBundleReceived.Subscribe(ShowBundle, _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
        _figure = new PlayerFigure(skeletons, Log, OnPlayerSkeletonsCreated);
        preloader.PreloaderState.Where(static isVisible => !isVisible).Subscribe(_ => PlayerSkeltaSkeletonBuilderResult = _figure.Result)
            .AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, SetPlayerDescriptor);
        Model.CompositeDisposable.Follow(developerSettings.MetaSettings, settings => settings.ShowDebugInfo, isShown => ShowEquipmentId = isShown);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.ArsenalRoadOgUpgradeState);
    }

    protected override void OnDispose()
    {
        SetPlayerDescriptor(null);
        perks.Unbind();
    }

    /// <summary>Returns the sum of the upgrades up to the level. Their signs are ignored, since a shorter cooldown is a gain too.</summary>
    private string? GetGainLabel(int level, params ReadOnlySpan<AttributeTypeForUi> attributes)
    {
        var gain = 0f;
        foreach (var upgrade in Model.RxArsenalCharacter.CharacterDef.UpgradesByLevels.AsSpan(0, level))
            gain += attributes.Contains(upgrade.Attribute) ? Math.Abs(upgrade.Delta) : 0f;
        return gain == 0f ? null : ArsenalRoadOfUpgradeItemModel.GetAttributeDeltaText(gain);
    }

    /// <summary>Shows the character's figure, or removes it if the descriptor is null.</summary>
    private void SetPlayerDescriptor(PlayerDescriptor? descriptor)
    {
        if (descriptor is null)
            PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(descriptor);
    }

    /// <summary>Keeps the figure hidden while the loading screen is visible, so that players see it jump in.</summary>
    private void OnPlayerSkeletonsCreated(ISkeltaSkeletonBuilderResult result)
    {
        if (!preloader.IsVisible)
            PlayerSkeltaSkeletonBuilderResult = result;
    }

    private void ShowBundle(RewardBundle? bundle)
    {
        if (bundle is not null)
            uiManager.RevealRewards(bundle.Rewards);
    }

    private void SelectCharacterHandler(UpdateInventoryStatus status)
    {
        if (status != UpdateInventoryStatus.Success)
        {
            Log.Error("Unable to select character");
            uiManager.NonCriticalErrorNotification();
            return;
        }
        new GameViewEventSelectCharacter(Model.Id).Publish();
        uiManager.ToMainView();
    }
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class ArsenalCharacterInfoView : ViewBase<ArsenalCharacterInfoViewModel>;
