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

/// <summary>Asks before something is bought. Presents are taken unasked, and nothing of the window is seen.</summary>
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
    // One sees one's money go before one sees what it has brought.
    private const float SpendingTime = 0.7f;

    private readonly ulong _coroutineTag = coroutineManager.NewCoroutineTag();
    private PlayerFigure? _figure;
    private bool _isBundleShown;

    [Observable] public partial IShopPurchasingDataViewModel? PurchasingDataViewModel { get; private set; }

    /// <summary>Has more to tell about what is inside. It is seen in one of three places.</summary>
    public ShopPurchasingDataCommonViewModel? Chest => HasInside ? PurchasingDataViewModel as ShopPurchasingDataCommonViewModel : null;

    /// <summary>Is as it is.</summary>
    public ShopPurchasingDataCommonViewModel? Thing => HasInside ? null : PurchasingDataViewModel as ShopPurchasingDataCommonViewModel;

    public IShopPurchasingOffer? Offer => PurchasingDataViewModel as IShopPurchasingOffer;

    public bool IsChest => Chest is not null;

    public bool IsThing => Thing is not null;

    public bool IsOffer => Offer is not null;

    [Observable] public partial OwnMoney? Money { get; private set; }

    /// <summary>The own animal looks over the edge.</summary>
    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial bool ShowGoodId { get; private set; }

    public bool ForceHideAllWindow => Model.IsDailyReward;

    /// <summary>Piggy banks grow for a championship only.</summary>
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

    /// <summary>Until it is seen what was bought.</summary>
    public bool IsBuying => Model.IsBuying || Model.RewardBundle is not null;

    public string GoodId => Model.CurrentGood?.Id.ToStringInvariant() ?? "NULL";

    /// <summary>Whoever is taking presents with a key buys nothing that opens in between.</summary>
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
        _figure.Show(profile.FindOwnLook());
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

    /// <summary>Another screen may have come between the question and the answer.</summary>
    protected override void OnFocusedChanged(bool isFocused) => ShowBundle();

    private static string Icon(GoodDef good) => $"<sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\">";

    private void EndPurchase()
    {
        // Nobody could close a window that he doesn't see.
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
        // An empty one is over at once, and this window would have its turn again.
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
