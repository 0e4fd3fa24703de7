using Client.Rewards;
using Client.Widgets.Scoring;
using Core.Client.Vellum.UI.Extensions;
using Game.Client.DevTools;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.StoreShop;
using Screens.Formatting;

namespace Lobby.Purchases;

/// <summary>Asks before something is bought. Presents are taken unasked, and nothing of the window is seen.</summary>
public sealed partial class ShopPurchasingViewModel(
    ShopPurchasingModel model,
    IUserProfileController profile,
    IVisualUserProfile visualProfile,
    IUIManager uiManager,
    INotEnoughCurrency notEnoughCurrency,
    ILocalizer localizer,
    ISubViewModelFactory subViewModelFactory,
    IDevToolSettings devToolSettings,
    ILogger log) : ViewModelWithSubViewModelBase<ShopPurchasingModel, ShopPurchasingViewModel>(model, subViewModelFactory, log)
{
    [Observable] public partial IShopPurchasingDataViewModel? PurchasingDataViewModel { get; private set; }

    public ShopPurchasingDataCommonViewModel? Good => PurchasingDataViewModel as ShopPurchasingDataCommonViewModel;

    public IShopPurchasingOffer? Offer => PurchasingDataViewModel as IShopPurchasingOffer;

    public bool IsOffer => Offer is not null;

    [Observable] public partial OwnMoney? Money { get; private set; }

    [Observable] public partial bool ShowGoodId { get; private set; }

    public bool ForceHideAllWindow => Model.IsDailyReward;

    /// <summary>Piggy banks grow for a championship only.</summary>
    public bool IsAvailable =>
        Model.IsAvailable && (Model.CurrentStuff?.Type != ClientStuffType.TreasuryMultipliers || Model.IsChampionshipActive);

    public bool IsOnSale => Model.IsOnSale;

    public string SaleLabel => localizer.LocalizeAndFormat(Model.CurrentGood?.GetSaleLocalizationKey());

    public bool IsSaleLabelActive => SaleLabel.Length > 0;

    public string OldPriceValue => Model.CurrentGood is { } good ? $"<size=45>{Icon(good)}</size>{good.CalculateOldPrice().ToStringInvariant("N0")}" : "";

    public string NewPriceValue => Model.CurrentGood is { } good ? $"<size=50>{Icon(good)}</size>{good.CurrencyAmount.ToStringInvariant("0.##")}" : "";

    public string PriceOrLoaderState => Model.CurrentGood is null ? "Loading_State" : "Price-State";

    public bool IsInteractable => Model.CurrentGood is not null;

    public bool IsBuying => Model.IsBuying;

    public string GoodId => Model.CurrentGood?.Id.ToStringInvariant() ?? "NULL";

    public void Buy()
    {
        if (Model.CurrentGood is not { } good)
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
        Money = new OwnMoney(visualProfile, Model.CompositeDisposable);
        BindSubViewModel(model => model.PurchasingData, viewModel => viewModel.PurchasingDataViewModel);
        Model.When(model => model.IsBuying).Where(static isBuying => !isBuying).Subscribe(_ => EndPurchase()).AddTo(Model.CompositeDisposable);
        var settings = devToolSettings.MetaSettings;
        settings.When(settings => settings.ShowDebugInfo).StartWith(settings.ShowDebugInfo).Subscribe(isShown => ShowGoodId = isShown)
            .AddTo(Model.CompositeDisposable);
    }

    /// <summary>Another screen may have come between the question and the answer.</summary>
    protected override void OnFocusedChanged(bool isFocused) => ShowBundle();

    private static string Icon(GoodDef good) => $"<sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\">";

    private void EndPurchase()
    {
        // Nobody could close a window that he doesn't see.
        if (Model is { RewardBundle: null, IsDailyReward: true })
            CloseNow();
        else
            ShowBundle();
    }

    private void ShowBundle()
    {
        if (!IsFocused || Model is not { IsBuying: false, RewardBundle: { } bundle })
            return;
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
