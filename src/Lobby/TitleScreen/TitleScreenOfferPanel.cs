/*
 * Chooses one of the active special offers, shows it in a panel and opens it in a purchase window,
 * after a click or by itself. The sub-model picks an offer whenever the list of active offers
 * changes, and respects two intervals: one between popups, and one before the same offer takes its
 * turn again. The view model copies the chosen offer into its pictures, colors and texts only
 * while the panel is visible. A popup goes through ShowPopup, which lets the sub-model store the
 * time, and that time steers both the next popup and the next choice.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Client.Themes;
using Core.Rx.IoC;
using Engine;
using Engine.Graphics;
using Game.Client.DevTools;
using Game.Common.Definitions.Models.StoreShop;
using Game.Common.Entities.SpecialOffer;
using Lobby.Purchases;
using Screens.Formatting;

namespace Lobby.TitleScreen;

/// <summary>The offer on the title screen. Offers take turns, and none opens by itself too often.</summary>
public sealed partial class TitleScreenOfferSubModel(
    ILogger log,
    IRoomController roomController,
    ITimerManager timerManager,
    IOfferOrderingSettings offerOrdering,
    IOfferStateModel offerState,
    IStuffExtractorService stuffs) : BaseOfferDataModel<TitleScreenOfferSubModel>(timerManager, log)
{
    // If an offer hasn't arrived this long after it was due, the client asks for it.
    private static readonly TimeSpan RefreshDelay = TimeSpan.FromSeconds(20);

    /// <summary>
    /// Holds the timer for late offers apart from CompositeDisposable, so that it can be emptied
    /// and filled again each time the pending offers change.
    /// </summary>
    private readonly ICompositeDisposable _refresh = RxExtensions.CreateCompositeDisposable();
    private IOfferContext? _offers;
    /// <summary>
    /// Null means that no popup time is known, and then a popup is allowed at once.
    /// </summary>
    private DateTime? _lastPopupTime;

    [Observable] public partial bool IsOnSale { get; private set; }

    /// <summary>Whether the offer may open by itself now.</summary>
    [Observable] public partial bool IsReadyToShowPopup { get; private set; }

    public void InitShopPurchasingModel(IShopPurchasingModel purchasing)
    {
        if (CurrentGood is { } good)
            purchasing.SetGood(good);
        // The end of an interval raises no event here, so the flag is worked out again when the
        // window opens.
        CheckIsPopupAllowed();
    }

    /// <summary>Shows the offer in a window that has opened by itself, and remembers the time.</summary>
    public void PreparePopupShopPurchasingModel(IShopPurchasingModel purchasing)
    {
        InitShopPurchasingModel(purchasing);
        if (CurrentGood is not { } good)
            return;
        // One value goes to the field and to the stored state, so both intervals count from the
        // same moment. The check at the end has to follow, or IsReadyToShowPopup would still
        // reflect the old time.
        var now = DateTime.UtcNow;
        _lastPopupTime = now;
        offerState.SetLastOfferShowTime(good.GoodDef.Id, now);
        CheckIsPopupAllowed();
    }

    protected override void OnInitialize()
    {
        if (roomController.Room?.RequestContext<IOfferContext>() is not { } offers)
            return;
        // ChooseOffer needs the context and the last popup time, so both are set before the lists
        // are followed.
        _offers = offers;
        offerState.MaintenanceShownOffers(offers.OfferInterval);
        _lastPopupTime = offerState.LastOfferPopupDateTime;
        CompositeDisposable.Follow(offers, offers => offers.AllActiveOffers, ChooseOffer);
        CompositeDisposable.Follow(offers, offers => offers.AllPendingOffers, UpdateOffersRefresh);
    }

    protected override void OnDispose()
    {
        _refresh.Clear();
        base.OnDispose();
    }

    private void ChooseOffer(IReadOnlyList<SpecialOffer> activeOffers)
    {
        var offer = activeOffers.Count == 0 ? null : FindCurrentOffer(activeOffers);
        // Without an active offer, or with one that has no good, the current offer is cleared.
        UpdateCurrentOffer(offer?.GoodDef is not { } good ? null : new GoodData(
            good,
            stuffs.GetData(good.StuffId, good.Amount),
            IsAvailable: true,
            good.Size == GoodSize.Large ? ClientStoreGroupType.Offers : ClientStoreGroupType.OffersMedium,
            offer));
        // Reads CurrentGood, so it has to come after UpdateCurrentOffer.
        IsOnSale = CurrentGood?.GoodDef.IsOnSale ?? false;
        CheckIsPopupAllowed();
    }

    /// <summary>
    /// Suppose the order is A, B, C, with an hour between popups and a day for each offer. After A
    /// has popped up and is the last offer, A stays for that hour. The next change of the list then
    /// picks B, the first one not on cooldown. The list must not be empty, since the fallback takes
    /// its first element.
    /// </summary>
    private SpecialOffer FindCurrentOffer(IReadOnlyList<SpecialOffer> activeOffers)
    {
        SpecialOffer[] ordered = [.. offerOrdering.OrderOffersDueToSettings(activeOffers)!];
        // With all offers on cooldown the search below would find none, so the cooldowns are
        // dropped and the turns start again.
        if (Array.TrueForAll(ordered, IsOnCooldown))
        {
            Log.Info("All offers on cooldown, reset");
            offerState.ResetAllOffersCooldown();
        }
        // The last offer stays until the next one may open.
        var offer = IsPopupAllowed
            ? Array.Find(ordered, offer => !IsOnCooldown(offer))
            : Array.Find(ordered, offer => offer.GoodDef?.Id == offerState.LastOfferId);
        if (offer is not null)
            return offer;
        Log.Warn("ActiveOffer is null, take first one");
        return ordered[0];
    }

    private bool IsPopupAllowed => _lastPopupTime is not { } time || IOfferStateModel.NotOnCooldown(time, _offers!.OfferPopupInterval);

    /// <summary>
    /// The time is looked up by AssociatedGoodId, but PreparePopupShopPurchasingModel stores it
    /// under the id of the GoodDef. The turns rely on both ids being equal.
    /// </summary>
    private bool IsOnCooldown(SpecialOffer offer) =>
        !IOfferStateModel.NotOnCooldown(offerState.GetLastOfferShowTime(offer.AssociatedGoodId), _offers!.OfferInterval);

    private void CheckIsPopupAllowed() => IsReadyToShowPopup = CurrentGood is not null && IsPopupAllowed;

    /// <summary>
    /// The earliest pending offer decides. If it's due at 12:00:00, the timer expires at 12:00:20
    /// and the client asks for an update, unless the pending offers change before that, which drops
    /// the timer and starts over.
    /// </summary>
    private void UpdateOffersRefresh(IReadOnlyList<SpecialOffer> pendingOffers)
    {
        _refresh.Clear();
        // A time close to the maximum means never, and can't be increased.
        if (pendingOffers.Count == 0 || pendingOffers.Min(static offer => offer.ExpireTime) is var next && next > DateTime.MaxValue - RefreshDelay)
            return;
        var timer = TimerManager.GetClientServerTimerWithMandatoryCall(next + RefreshDelay).AddTo(_refresh);
        // The current state goes first, so a timer that has already expired leads to a request at
        // once.
        timer.When(timer => timer.IsExpired).StartWith(timer.IsExpired).Where(static isExpired => isExpired)
            .Subscribe(_ => _offers!.GetUpdateSpecialOffer()).AddTo(_refresh);
    }
}

/// <summary>The panel of an offer with its price and time, which opens the purchase window.</summary>
public sealed partial class TitleScreenOfferSubViewModel(
    TitleScreenOfferSubModel model,
    IUIManager uiManager,
    ILocalizer localizer,
    IStuffTemplateProcessor templates,
    IColorThemeConfigs themes,
    IDevToolSettings devToolSettings,
    ILogger log) : SubViewModelBase<TitleScreenOfferSubModel, TitleScreenOfferSubViewModel>(model, log)
{
    public bool IsOnSale => Model.IsOnSale;

    /// <summary>
    /// A hidden panel may still hold an old offer, so it doesn't ask for a popup.
    /// </summary>
    public bool IsReadyToShowPopup => Model.IsReadyToShowPopup && IsShown;

    public bool IsLastChance => Model.IsLastChance;

    public string TimerLabel => Model.SecondsToRefresh.SecondsToUIFormat(localizer);

    /// <summary>The offer in the panel, which isn't updated while the panel is invisible.</summary>
    [Observable] public partial GoodData? Good { get; private set; }

    [Observable] public partial bool IsOfferVisible { get; private set; }

    [Observable] public partial Color BackgroundColor { get; private set; }

    [Observable] public partial Color GradientColor { get; private set; }

    /// <summary>The picture of the most valuable item.</summary>
    [Observable] public partial SceneObject? SelectedTemplateInstanceOffer { get; private set; }

    /// <summary>The picture of the second item, with its amount.</summary>
    [Observable] public partial SceneObject? NextTemplateInstanceOffer { get; private set; }

    /// <summary>
    /// Shows at most two decimals, so 4.99 stays and 5.00 becomes 5. The old price is rounded to a
    /// whole number instead.
    /// </summary>
    public string PriceValue => Good?.GoodDef is { } good ? $"<size=30>{Icon(good)}</size>{good.CurrencyAmount.ToStringInvariant("0.##")}" : "";

    public string OldPriceValue => Good?.GoodDef is { } good ? $"<size=25>{Icon(good)}</size>{good.CalculateOldPrice().ToStringInvariant("N0")}" : "";

    public string SaleLabel => localizer.LocalizeAndFormat(Good?.GoodDef.GetSaleLocalizationKey());

    public bool IsSaleLabelActive => SaleLabel.Length > 0;

    public string GoodId => Good?.GoodDef.Id.ToStringInvariant() ?? "NULL";

    [Observable] public partial bool ShowGoodId { get; private set; }

    /// <summary>Opens the offer without a click.</summary>
    public void ShowPopup()
    {
        // If the window doesn't open, no time is stored, so the offer keeps its turn.
        if (uiManager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>() is not { } purchasing)
            return;
        purchasing.IsUnasked = true;
        Model.PreparePopupShopPurchasingModel(purchasing);
        GameEventEx.GameViewEventOfferScreenEnabled(Model.IsLastChance, Model.SecondsToRefresh * 100, Model.CurrentGood?.GoodDef.StoreProductId).Publish();
    }

    public void OfferClickHandler()
    {
        // A click stores no time, so it delays neither the next popup nor this offer's next turn.
        if (uiManager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>() is { } purchasing)
            Model.InitShopPurchasingModel(purchasing);
    }

    protected override void OnInitialize()
    {
        Model.When(model => model.CurrentGood).Subscribe(_ => UpdateCurrentOffer()).AddTo(Model.CompositeDisposable);
        var settings = devToolSettings.MetaSettings;
        Model.CompositeDisposable.Follow(settings, settings => settings.ShowDebugInfo, isShown => ShowGoodId = isShown);
    }

    /// <summary>
    /// Catches up with changes that were skipped while the panel was hidden.
    /// </summary>
    protected override void OnVisibilityChanged(bool isShown) => UpdateCurrentOffer();

    protected override void OnDispose() => ShowItems(null);

    private static string Icon(GoodDef good) => $"<sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\">";

    private void UpdateCurrentOffer()
    {
        // Each change of the profile creates the same offer again.
        if (!IsShown || Good?.GoodDef == Model.CurrentGood?.GoodDef)
            return;
        Good = Model.CurrentGood;
        IsOfferVisible = Good?.Offer?.State == SpecialOfferState.Active;
        ShowItems(Good?.StuffData);
        if (Good?.StuffData is { } stuff)
        {
            // The rareness of the offer takes precedence over that of its item.
            var theme = themes.GetTheme(stuff.Type, Good.Offer?.Rareness ?? stuff.Rareness);
            (BackgroundColor, GradientColor) = (theme.TitleScreenOfferBackground, theme.TitleScreenOfferGradient);
        }
    }

    private void ShowItems(StuffData? stuff)
    {
        // A set brings its own list, and any other item becomes a list of one. From a set of A, B
        // and C, A gets the main picture, B the small one, and C isn't shown. Null clears both
        // pictures, which OnDispose uses.
        var items = stuff?.Data.GetValueOrDefault("SetData") as StuffData?[] ?? [stuff];
        SelectedTemplateInstanceOffer = templates.Replace(SelectedTemplateInstanceOffer, StuffContextType.Common, items.FirstOrDefault());
        NextTemplateInstanceOffer = templates.Replace(NextTemplateInstanceOffer, StuffContextType.OfferSmall, items.ElementAtOrDefault(1));
    }
}
