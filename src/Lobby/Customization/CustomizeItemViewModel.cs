/*
 * Computes what a wardrobe tile shows from its CustomizeItemModel: picture, colors, card progress,
 * marker, price and states. Most properties are computed when read, and FollowItem links changes
 * in the model to the properties here that should refresh. The attention marker is stored instead,
 * and UpdateAttentionMarker works it out again whenever one of its inputs changes. DataChanged
 * emits when the marker or the tile's presence in the viewport changes. The purchase button is a
 * sub view model bound to the model's button, and the rewards it delivers open in a separate view.
 */
using System.Numerics;
using Client.Rewards;
using Client.Themes;
using Core.Client.Vellum.UI.Extensions;
using Core.Rx.IoC;
using Engine.Graphics;
using Game.Client.DevTools;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.Inventory;
using Screens.Formatting;
using Screens.Resources;

namespace Lobby.Customization;

/// <summary>The tile of an item in the wardrobe.</summary>
public sealed partial class CustomizeItemViewModel(
    IAtlasProvider atlasProvider,
    IResourcesLocator resources,
    IRxFacade rx,
    IDevToolSettings devToolSettings,
    IColorThemeConfigs colorThemes,
    IUIManager uiManager,
    CustomizeItemModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<CustomizeItemModel, CustomizeItemViewModel>(model, subViewModelFactory, log), ISeenElement
{
    private ISubject<bool> _dataChanged = null!;
    /// <summary>
    /// Keeps the subscription to RewardBundleReceived single, since a second one would show the
    /// same rewards twice.
    /// </summary>
    private bool _purchaseButtonInitialized;

    public bool IsSelected => Model.IsSelected;

    /// <summary>
    /// Level 0 with 3 cards shows the bar. Level 0 without cards, or level 1 with any number of
    /// them, doesn't.
    /// </summary>
    public bool IsProgressBarActive => Model is { IsHiddenInArsenal: false, Level: 0, CurrentCards: > 0 };

    public string ProgressBarValueLabel => $"{Model.CurrentCards.ToStringInvariant()}/{Model.RequiredCards.ToStringInvariant()}";

    /// <summary>
    /// Capped at 1, so 12 cards of 10 fill the bar exactly, while 3 of 10 give 0.3. The cast comes
    /// before the division, which would otherwise drop the fraction.
    /// </summary>
    public float ProgressBarFill => Model.CurrentCards > Model.RequiredCards ? 1f : (float)Model.CurrentCards / Model.RequiredCards;

    [Observable] public partial bool IsAttentionMarkerActive { get; private set; }

    public bool IsBlocked => !IsAttentionMarkerActive && (Model.IsHiddenInArsenal || Model.IsLocked);

    public Sprite ItemSprite => GetItemSprite(Model.ItemType, Model.Id);

    /// <summary>
    /// Unlike IsEquipped, this stays false for an equipped item that is locked.
    /// </summary>
    public bool IsCheckIconActive => Model is { IsEquipped: true, IsLocked: false };

    public bool IsEquipped => Model.IsEquipped;

    /// <summary>The offset of the picture from the tile's left edge. Wide pictures extend beyond the tile.</summary>
    public Vector2 OffsetMinForLeft => new(-GetOverhang(Model.ItemType), 1f);

    /// <summary>
    /// Mirrors the left offset, so the picture stays centered horizontally: a pedestal extends 70
    /// beyond each side, and a grave stays 15 inside.
    /// </summary>
    public Vector2 OffsetMaxForRight => new(GetOverhang(Model.ItemType), 1f);

    public bool IsBuyAvailable => Model.IsLocked && Model.IsDirectBuyAvailable;

    [Observable] public partial PurchaseButtonSubViewModel? PurchaseButton { get; private set; }

    /// <summary>Set by the view.</summary>
    [Observable] public partial bool IsInViewport { get; set; }

    [Observable] public partial bool ShowStuffId { get; private set; }

    [Observable] public partial string StuffId { get; private set; } = "";

    // The background shows how rare the item is.
    public Color BackColor => GetTheme().ShopCardBackgroundSprite;

    public Color LowBackColor => GetTheme().ShopPopupBackgroundSprite;

    /// <summary>Whether the item is a grave, whose picture is higher than it is wide.</summary>
    public bool IsGrave => Model.ItemType == InventoryItemType.Grave;

    /// <summary>Whether to show the price. It is hidden if the player has cards of the item, which unlock it without money.</summary>
    public bool IsPriceShown => IsBuyAvailable && !IsProgressBarActive;

    /// <summary>Whether the player can't buy the item here and has no cards of it.</summary>
    public bool IsOutOfReach => IsBlocked && !IsBuyAvailable && !IsProgressBarActive;

    /// <summary>Whether the character is trying on this item although the player doesn't own it.</summary>
    public bool IsTriedOn => Model.IsSelected && Model.IsLocked;

    public IObservable<bool> DataChanged => _dataChanged;

    public void Select()
    {
        // Goes first, so that the check below sees whether subscribers have equipped the item or
        // taken it off during this call.
        Model.OnClick();
        if (Model.IsEquipped)
            new GameViewEventForwardButtonClick().Publish();
        else
            new GameViewEventStandardButtonClick().Publish();
    }

    public Sprite GetItemSprite(InventoryItemType type, int itemId) => resources.GetSprite(GetAtlasNameBySectionType(type), GetSpriteName(type, itemId));

    /// <summary>
    /// Covers the same three types that CustomizeModel can present on the character. A new type
    /// needs an entry in both places.
    /// </summary>
    public string GetAtlasNameBySectionType(InventoryItemType type) => type switch
    {
        InventoryItemType.Pedestal => atlasProvider.PedestalsAtlas,
        InventoryItemType.Grave => atlasProvider.GravesAtlas,
        InventoryItemType.Skin => atlasProvider.CharactersAtlas,
        _ => "",
    };

    protected override void OnInitialize()
    {
        // Must exist before the marker is followed below, because a change of
        // IsAttentionMarkerActive emits on it.
        _dataChanged = rx.CreateSubject<bool>().AddTo(Model.CompositeDisposable);
        FollowItem();
        // This and the next two subscriptions cover the five inputs of UpdateAttentionMarker. An
        // input added there needs to be followed here too.
        Model.CompositeDisposable.Follow(Model, model => model.IsCharacterLocked, _ => UpdateAttentionMarker());
        Model.CompositeDisposable.Follow(Model, model => model.AttentionMarkerType, _ => UpdateAttentionMarker());
        Model.CompositeDisposable.Follow(
            Model, model => model.IsEquipped, model => model.IsHiddenInArsenal, model => model.IsLocked, (_, _, _) => UpdateAttentionMarker());
        Model.CompositeDisposable.Follow(devToolSettings.MetaSettings, settings => settings.ShowDebugInfo, isShown => ShowStuffId = isShown);
        Model.CompositeDisposable.Follow(Model, model => model.Id, id => StuffId = id.ToStringInvariant());
        BindSubViewModel(model => model.PurchaseButton, viewModel => viewModel.PurchaseButton);
        // The model's button is nullable and observable, so the setup waits until there is one.
        Model.CompositeDisposable.Follow(Model, model => model.PurchaseButton, button =>
        {
            if (button is not null)
                InitializePurchaseButton(button);
        });
    }

    private ColorTheme GetTheme() => colorThemes.GetThemeForRareness(Model.RxItem.Rareness);

    private static float GetOverhang(InventoryItemType type) => type switch
    {
        InventoryItemType.Pedestal or InventoryItemType.Character or InventoryItemType.Skin => 70f,
        InventoryItemType.Grave => -15f,
        _ => 40f,
    };

    /// <summary>Returns the sprite's name. The hundreds digit of a skin's id is the number of the look. Look 1 has the usual portrait.</summary>
    private static string GetSpriteName(InventoryItemType type, int itemId)
    {
        // Other types use the last three digits of the id, without leading zeros: a grave with id
        // 2003 gives grave_3.
        if (type != InventoryItemType.Skin)
            return $"{type.ToString().ToLowerInvariant()}_{(itemId % 1000).ToStringInvariant()}";
        // The character part keeps the thousands and the last two digits but sets the hundreds to
        // zero. Id 5201 gives 5001 and look 2, so the name is 5001skin2. Id 5101 gives look 1, so
        // the name is just 5001.
        var (character, skinNumber) = ((itemId / 1000 * 1000 + itemId % 100).ToStringInvariant(), itemId % 1000 / 100);
        return skinNumber == 1 ? character : $"{character}skin{skinNumber.ToStringInvariant()}";
    }

    /// <summary>Forwards changes of the item. Generated notifications miss them, since the model reads its properties from the item.</summary>
    private void FollowItem()
    {
        // A property needs one line for each model property that should refresh it.
        // ProgressBarValueLabel, for example, has one for CurrentCards and one for RequiredCards,
        // as either can change alone.
        WatchModelProperty(model => model.IsSelected, viewModel => viewModel.IsSelected);
        WatchModelProperty(model => model.IsHiddenInArsenal, viewModel => viewModel.IsProgressBarActive);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsProgressBarActive);
        WatchModelProperty(model => model.CurrentCards, viewModel => viewModel.IsProgressBarActive);
        WatchModelProperty(model => model.CurrentCards, viewModel => viewModel.ProgressBarValueLabel);
        WatchModelProperty(model => model.RequiredCards, viewModel => viewModel.ProgressBarValueLabel);
        WatchModelProperty(model => model.CurrentCards, viewModel => viewModel.ProgressBarFill);
        WatchModelProperty(model => model.RequiredCards, viewModel => viewModel.ProgressBarFill);
        WatchModelProperty(model => model.IsHiddenInArsenal, viewModel => viewModel.IsBlocked);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsBlocked);
        WatchModelProperty(model => model.ItemType, viewModel => viewModel.ItemSprite);
        WatchModelProperty(model => model.Id, viewModel => viewModel.ItemSprite);
        WatchModelProperty(model => model.IsEquipped, viewModel => viewModel.IsCheckIconActive);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsCheckIconActive);
        WatchModelProperty(model => model.IsEquipped, viewModel => viewModel.IsEquipped);
        WatchModelProperty(model => model.ItemType, viewModel => viewModel.OffsetMinForLeft);
        WatchModelProperty(model => model.ItemType, viewModel => viewModel.OffsetMaxForRight);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsBuyAvailable);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsOutOfReach);
        WatchModelProperty(model => model.CurrentCards, viewModel => viewModel.IsOutOfReach);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsPriceShown);
        WatchModelProperty(model => model.CurrentCards, viewModel => viewModel.IsPriceShown);
        WatchModelProperty(model => model.IsSelected, viewModel => viewModel.IsTriedOn);
        WatchModelProperty(model => model.IsLocked, viewModel => viewModel.IsTriedOn);
    }

    /// <summary>
    /// All conditions must hold at once, so equipping a new item hides the marker even while its
    /// AttentionMarkerType is still NewCustomization. A character that the player doesn't own shows
    /// no markers on its items.
    /// </summary>
    private void UpdateAttentionMarker() => IsAttentionMarkerActive = Model is
    {
        IsEquipped: false, IsHiddenInArsenal: false, IsLocked: false, IsCharacterLocked: false,
        AttentionMarkerType: AttentionMarkerType.NewCustomization or AttentionMarkerType.CustomizationWithEnoughCards,
    };

    private void InitializePurchaseButton(PurchaseButtonSubModel purchaseButtonModel)
    {
        if (_purchaseButtonInitialized)
            return;
        // An error in the stream ends in a notification to the player. Without the second handler,
        // Rx would rethrow it. The subscription ends with the model's CompositeDisposable.
        purchaseButtonModel.RewardBundleReceived.Subscribe(ShowBundle, _ => uiManager.NonCriticalErrorNotification()).AddTo(Model.CompositeDisposable);
        purchaseButtonModel.SetColorState(PurchaseButtonSubModel.GreenColorState);
        _purchaseButtonInitialized = true;
    }

    /// <summary>
    /// Does nothing for a null bundle, or if ShowView returns null.
    /// </summary>
    private void ShowBundle(RewardBundle? bundle)
    {
        if (bundle is not null)
            uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()?.SetRewards(bundle.Rewards, showCollectAllBtn: false, hideAllRewardsWindow: false);
    }

    /// <summary>
    /// Emits true whether the tile enters or leaves the viewport. The value says only that
    /// something has changed, so listeners must read the properties for the new state.
    /// </summary>
    partial void OnIsInViewportChanged(bool oldValue, bool newValue) => _dataChanged.OnNext(true);

    partial void OnIsAttentionMarkerActiveChanged(bool oldValue, bool newValue) => _dataChanged.OnNext(true);
}
