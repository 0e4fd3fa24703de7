using Client.Rewards;
using Client.Skeletons;
using Client.Widgets.Scoring;
using Core.Client.Vellum.UI.Extensions;
using Core.Coroutines;
using Game.Client.DevTools;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;
using Screens.Skeletons;

namespace Lobby.Purchases;

/// <summary>The window in which the player confirms a purchase. Daily presents are taken at once, and the window stays invisible.</summary>
public sealed partial class ShopPurchasingViewModel(
    ShopPurchasingModel model,
    IUserProfileController profile,
    IVisualUserProfile visualProfile,
    ITopControlsController topControls,
    ICoroutineManager coroutineManager,
    IUIManager uiManager,
    INotEnoughCurrency notEnoughCurrency,
    PurchaseShowcase showcase,
    ISubViewModelFactory subViewModelFactory,
    IDevToolSettings devToolSettings,
    ILogger log) : ViewModelWithSubViewModelBase<ShopPurchasingModel, ShopPurchasingViewModel>(model, subViewModelFactory, log)
{
    // Time for the player to see the price being paid before the rewards appear.
    private const float SpendingTime = 0.7f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private PlayerFigure? _figure;
    private bool _isBundleShown;

    [Observable] public partial IShopPurchasingDataViewModel? PurchasingDataViewModel { get; private set; }

    /// <summary>The good if its contents are listed. The view has different layouts for these goods, for others and for offers.</summary>
    public ShopPurchasingDataCommonViewModel? Chest => HasInside ? PurchasingDataViewModel as ShopPurchasingDataCommonViewModel : null;

    /// <summary>The good if it has no contents to list.</summary>
    public ShopPurchasingDataCommonViewModel? Thing => HasInside ? null : PurchasingDataViewModel as ShopPurchasingDataCommonViewModel;

    public IShopPurchasingOffer? Offer => PurchasingDataViewModel as IShopPurchasingOffer;

    public bool IsChest => Chest is not null;

    public bool IsThing => Thing is not null;

    public bool IsOffer => Offer is not null;

    [Observable] public partial OwnMoney? Money { get; private set; }

    /// <summary>The player's character, which looks over the edge of the window.</summary>
    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial bool ShowGoodId { get; private set; }

    public bool ForceHideAllWindow => Model.IsDailyReward;

    /// <summary>Larger piggy banks are only sold during a championship.</summary>
    public bool IsAvailable =>
        Model.IsAvailable && (Model.CurrentStuff?.Type != ClientStuffType.TreasuryMultipliers || Model.IsChampionshipActive);

    public bool IsOnSale => Model.IsOnSale;

    public string SaleLabel => showcase.Localizer.LocalizeAndFormat(Model.CurrentGood?.GetSaleLocalizationKey());

    public bool IsSaleLabelActive => SaleLabel.Length > 0;

    public string OldPriceValue => Model.CurrentGood is { } good ? $"<size=45>{Icon(good)}</size>{good.CalculateOldPrice().ToStringInvariant("N0")}" : "";

    public string NewPriceValue => Model.CurrentGood is { } good ? $"<size=50>{Icon(good)}</size>{good.CurrencyAmount.ToStringInvariant("0.##")}" : "";

    public string PriceOrLoaderState => Model.CurrentGood is null ? "Loading_State" : "Price-State";

    public bool IsInteractable => Model.CurrentGood is not null;

    private bool HasInside => showcase.HasInside(Model.CurrentStuff);

    /// <summary>Whether a purchase is in progress, up to the moment when the rewards are shown.</summary>
    public bool IsBuying => Model.IsBuying || Model.RewardBundle is not null;

    public string GoodId => Model.CurrentGood?.Id.ToStringInvariant() ?? "NULL";

    /// <summary>Whether a key buys the good. Not if the window has opened by itself, since players may be pressing keys for another screen.</summary>
    public bool HasKey => !Model.IsUnasked;

    public void Buy()
    {
        if (IsBuying || Model.CurrentGood is not { } good)
            return;
        if (good.Currency is not (ResourceType.Krobles or ResourceType.GoldKrobles)
            || profile.Resources.GetValueOrDefault(good.Currency) >= good.CurrencyAmount)
        {
            Model.Buy();
        }
        else
        {
            notEnoughCurrency.Show(good);
        }
    }

    public void Close()
    {
        if (Model.RewardBundle is not null)
        {
            ShowBundle();
            return;
        }
        if (Model.PurchasingData?.GetCloseStatus() != ShopPurchasingDataModelCloseStatus.LastChance)
        {
            CloseNow();
            return;
        }
        uiManager.SystemMessage("OFFER_LAST_CHANCE_TITLE", "OFFER_LAST_CHANGE_MESSAGE")
            .WithButton("OFFER_LAST_CHANGE_CLOSE", CloseNow, isHighlighted: true)
            .WithButton("OFFER_LAST_CHANGE_RETURN", null, isHighlighted: false);
    }

    protected override void OnInitialize()
    {
        Money = new OwnMoney(visualProfile, topControls, Model.CompositeDisposable);
        _figure = new PlayerFigure(showcase.Skeletons, Log, figure => PlayerSkeltaSkeletonBuilderResult = figure);
        _figure.Show(profile.FindSelectedCharacterDescriptor());
        BindSubViewModel(model => model.PurchasingData, viewModel => viewModel.PurchasingDataViewModel);
        Model.When(model => model.IsBuying).Where(static isBuying => !isBuying).Subscribe(_ => EndPurchase()).AddTo(Model.CompositeDisposable);
        var settings = devToolSettings.MetaSettings;
        Model.CompositeDisposable.Follow(settings, settings => settings.ShowDebugInfo, isShown => ShowGoodId = isShown);
    }

    protected override void OnDispose()
    {
        coroutineManager.KillCoroutines(_coroutineTag);
        _figure?.Show(null);
    }

    /// <summary>Shows the rewards if another screen was open when they arrived.</summary>
    protected override void OnFocusedChanged(bool isFocused) => ShowBundle();

    private static string Icon(GoodDef good) => $"<sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\">";

    private void EndPurchase()
    {
        // The window is invisible, so the player couldn't close it.
        if (Model is { RewardBundle: null, IsDailyReward: true })
            CloseNow();
        else if (Model is { RewardBundle: not null, IsDailyReward: false })
            coroutineManager.RunCoroutine(ShowBundleLater(), _coroutineTag);
        else
            ShowBundle();
    }

    private IEnumerator<YieldData> ShowBundleLater()
    {
        yield return SpendingTime;
        ShowBundle();
    }

    private void ShowBundle()
    {
        // Without rewards the next screen closes at once, and the focus returns here.
        if (!IsFocused || _isBundleShown || Model is not { IsBuying: false, RewardBundle: { } bundle })
            return;
        _isBundleShown = true;
        coroutineManager.KillCoroutines(_coroutineTag);
        var hasMany = PurchasingDataViewModel?.RequiredCollectAllRewardsButton ?? false;
        uiManager.ShowView<RewardSeriesViewModel, RewardSeriesModel>()?.SetRewards(bundle.Rewards, showCollectAllBtn: hasMany, hideAllRewardsWindow: false);
        CloseScreen();
    }

    private void CloseNow()
    {
        if (!Model.IsInitialized)
            return;
        Model.HandleClose();
        CloseScreen();
    }
}
