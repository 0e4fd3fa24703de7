/*
 * Runs the purchase of one good from a button, from the click to the result. The view model
 * formats prices and handles the click: it either reports missing currency or calls PurchaseGood
 * on the model. The model then announces the start, waits for the matching result from the
 * purchasing context and passes the reward on to its screen. IsPurchasing spans that time and
 * blocks further purchases. The model must be initialized before its streams are used, because
 * OnInitialize creates them.
 */
using Client.Events.Analytics;
using Client.Profile;
using Client.Rewards;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Models.StoreShop;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Formatting;

namespace Client.Features;

/// <summary>Tells the player how much currency is missing for a purchase, and where to get more.</summary>
public interface INotEnoughCurrency
{
    void Show(GoodDef good);
}

/// <summary>A button that buys one good. Its screen sets the good, and shows what was bought.</summary>
/// <example><code>
/// PurchaseButton = CreateSubModel&lt;PurchaseButtonSubModel&gt;();
/// CompositeDisposable.Add(PurchaseButton);
/// PurchaseButton.InitializeFromData(goodId);
/// </code>
/// On the screen: <c>use PurchaseButton right=28px bottom=35px size=322,92px context &lt;- PurchaseButton</c></example>
public sealed partial class PurchaseButtonSubModel(
    IPurchasingContext purchasingContext, IUserProfileController profile, IRxFacade rxFacade, ILogger log) : SubModelBase<PurchaseButtonSubModel>(log)
{
    public const string YellowColorState = "Yellow-State";
    public const string GreenColorState = "Green-State";

    private ISubject<int> _startPurchasing = null!;
    private ISubject<RewardBundle?> _rewardBundleReceived = null!;
    /// <summary>
    /// The subscription to the result of the running purchase, or null if there is none.
    /// </summary>
    private IDisposable? _purchase;

    [Observable] public partial GoodDef? GoodDef { get; private set; }

    [Observable] public partial string ColorState { get; private set; } = YellowColorState;

    [Observable] public partial bool IsPurchasing { get; private set; }

    /// <summary>Emits the good's id when a purchase starts.</summary>
    public IObservable<int> StartPurchasing => _startPurchasing;

    /// <summary>Emits the result of each purchase that was started here, or null if it has failed.</summary>
    public IObservable<RewardBundle?> RewardBundleReceived => _rewardBundleReceived;

    /// <summary>
    /// Can be called again to show another good. A running purchase keeps the good that it was
    /// started with.
    /// </summary>
    public void InitializeFromData(GoodDef goodDef) => GoodDef = goodDef;

    public void InitializeFromData(int goodId) => InitializeFromData(purchasingContext.GetGoodById(goodId));

    public void SetColorState(string colorState) => ColorState = colorState;

    public bool IsNotEnoughCurrency()
    {
        // Needs a good and throws without one, so callers have to set it first.
        var good = GoodDef ?? throw new InvalidOperationException(nameof(GoodDef));
        // A currency the player has no entry for counts as 0. Owning 80 is enough for a price of
        // 80, and 79 is not. Goods whose currency code isn't above 0 skip the comparison.
        return good.Currency > 0 && profile.Resources.GetValueOrDefault(good.Currency) < good.CurrencyAmount;
    }

    /// <summary>Starts a purchase, unless one is already running: a double click buys only once.</summary>
    public void PurchaseGood()
    {
        if (IsPurchasing || GoodDef is not { } good)
            return;
        // Set before the start is announced, so that a subscriber that calls PurchaseGood again is
        // turned away.
        IsPurchasing = true;
        _startPurchasing.OnNext(good.Id);
        // Subscribed before BuyGood is called, so that a quick result isn't missed. The filter
        // ignores results for other goods.
        _purchase = purchasingContext.Rewards.Where(result => result.Operation.GoodId == good.Id).Subscribe(
            result =>
            {
                if (result.Operation.IsFailed)
                    new GameEventShopItemBuyError(good.Id, result.Operation.PurchaseState.ToString()).Publish();
                // Ends the purchase before the result is emitted: subscribers then find
                // IsPurchasing false and may start the next one.
                EndPurchase();
                _rewardBundleReceived.OnNext(result.Bundle);
            },
            error =>
            {
                new GameEventShopItemBuyError(good.Id, error.Message).Publish();
                Log.Error("Failed to purchase good", error);
                EndPurchase();
                _rewardBundleReceived.OnError(error);
            });
        purchasingContext.BuyGood(good.Id);
    }

    protected override void OnInitialize()
    {
        // Adding the subjects here ties their lifetime to the model's.
        CompositeDisposable.Add(_startPurchasing = rxFacade.CreateSubject<int>());
        CompositeDisposable.Add(_rewardBundleReceived = rxFacade.CreateSubject<RewardBundle?>());
    }

    /// <summary>
    /// Stops waiting for a result, but doesn't call off a purchase that has already been requested.
    /// </summary>
    protected override void OnDispose() => EndPurchase();

    private void EndPurchase()
    {
        _purchase?.Dispose();
        _purchase = null;
        IsPurchasing = false;
    }
}

public sealed partial class PurchaseButtonSubViewModel(INotEnoughCurrency notEnoughCurrency, PurchaseButtonSubModel model, ILogger log)
    : SubViewModelBase<PurchaseButtonSubModel, PurchaseButtonSubViewModel>(model, log)
{
    public string NewPriceValue => Model.GoodDef is { } good ? Icon(good) + good.CurrencyAmount.ToStringInvariant("0.##") : "";

    /// <summary>
    /// With a price of 1500 and a discount of 25 %, the old price is 1500 / 75 * 100, shown as
    /// 2,000. This format groups thousands, whereas the one for the new price gives 1500.
    /// </summary>
    public string OldPriceValue => Model.GoodDef is { } good ? Icon(good) + good.CalculateOldPrice().ToStringInvariant("N0") : "";

    public string SaleValue => $"-{Model.GoodDef?.DiscountPercents ?? 0}%";

    public bool IsOnSale => Model.GoodDef is { IsOnSale: true };

    /// <summary>
    /// Clicks need a good, since the currency check in ClickHandler throws without one.
    /// </summary>
    public bool IsInteractable => Model.GoodDef is not null;

    public string PriceOrLoaderState => Model.GoodDef is null ? "Loading-State" : "Price-State";

    public string ColorState => Model.ColorState;

    public bool IsPurchasing => Model.IsPurchasing;

    public void ClickHandler()
    {
        // The check has thrown already if there is no good, which is why GoodDef can't be null in
        // the call below.
        if (Model.IsNotEnoughCurrency())
            notEnoughCurrency.Show(Model.GoodDef!);
        else
            Model.PurchaseGood();
    }

    private static string Icon(GoodDef good) => $"<size=130%><sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\"></size>";
}
