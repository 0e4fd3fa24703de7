/*
 * Turns the model of a shop good into what its card displays: texts, colours, prices and the scene
 * objects of its items. GoodViewModel computes texts and prices from the model when they are read,
 * and stores the values that depend on the player's balance. OnInitialize follows the model's
 * stuff and good, whose callbacks UpdateStuffTemplate and UpdateGood refresh the templates and the
 * balance subscription. Medium cards replace their template when the stuff changes, while offer
 * cards clear theirs at that moment and fill them when the good changes. OnDispose ends the
 * subscription and removes the templates.
 */
using System.ComponentModel;
using System.Globalization;
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Rewards;
using Client.Themes;
using Engine;
using Engine.Graphics;
using Game.Client.DevTools;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.Purchases;
using Screens.Formatting;

namespace Lobby.Shop;

/// <summary>The services that all cards of the shop need.</summary>
public sealed record GoodCardServices(
    ILocalizer Localizer,
    IUIManager UIManager,
    IUserProfileController Profile,
    INotEnoughCurrency NotEnoughCurrency,
    IDevToolSettings DevSettings,
    IColorThemeConfigs Themes,
    IStuffTemplateProcessor Templates,
    ILogger Log);

/// <summary>The members that the cards of all goods share.</summary>
public interface IGoodCard : INotifyPropertyChanged
{
    string Name { get; }

    /// <summary>What the good is useful for.</summary>
    string Reason { get; }

    bool IsAvailable { get; }

    Color ShopCardBackgroundColor { get; }

    /// <summary>Whether the footer shows a price or a text.</summary>
    string FooterState { get; }

    string FooterLabel { get; }

    bool IsTimerActive { get; }

    /// <summary>The time for which the good is available, or until the next one. Seconds are only shown in the last hour.</summary>
    string TimeLabel { get; }

    /// <summary>Whether the good has expired, and only waits for the player to dismiss it.</summary>
    bool IsLastChance { get; }

    bool IsSaleLabelActive { get; }

    string SaleLabel { get; }

    bool IsOnSale { get; }

    string NewPriceValue { get; }

    string OldPriceValue { get; }

    string GoodId { get; }

    bool ShowGoodId { get; }

    /// <summary>Whether the player can afford the good.</summary>
    bool IsAffordable { get; }

    /// <summary>The share of the price that the player has, from 0 to 1.</summary>
    float SavedShare { get; }

    string SavedLabel { get; }

    void ClickOnGood();

    /// <summary>Shows where to get the rest of the price.</summary>
    void SavedClickHandler();
}

/// <inheritdoc cref="IGoodCard"/>
public abstract partial class GoodViewModel<TModel, TSelf>(TModel model, GoodCardServices services)
    : ViewModelBase<TModel, TSelf>(model, services.Log), IGoodCard
    where TModel : GoodModel<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>
{
    /// <summary>
    /// The subscription to the player's balance in the currency of the current good. UpdateGood
    /// replaces it, so a card listens to one currency at a time.
    /// </summary>
    private IDisposable? _savings;

    public virtual string Name => Model.CurrentStuff?.GetName(services.Localizer) ?? "";

    public virtual string Reason => Model.CurrentStuff?.GetReason(services.Localizer) ?? "";

    public bool IsAvailable => Model.IsAvailable;

    public bool IsReceived => !Model.IsAvailable;

    /// <summary>
    /// Without an item, the theme is still looked up, with the type None and the model's rareness.
    /// </summary>
    public Color ShopCardBackgroundColor =>
        services.Themes.GetTheme(Model.CurrentStuff?.Type ?? ClientStuffType.None, Model.Rareness).ShopCardBackgroundSprite;

    /// <summary>
    /// A present has no price, so it shows the footer even while it is available. Its view model
    /// must then override FooterLabel, which is empty here for available goods.
    /// </summary>
    public string FooterState => Model.IsAvailable && !IsPresent ? "Price-State" : "Footer-State";

    public virtual string FooterLabel => Model.IsAvailable ? "" : services.Localizer.Localize("RECEIVED_LABEL");

    public virtual string TimerValue => Model.SecondsToRefresh.SecondsToUIFormat(services.Localizer);

    public bool IsTimerActive => Model.SecondsToRefresh != 0;

    public string TimeLabel => services.Localizer.FormatShopTime(TimeKey, Model.SecondsToRefresh);

    public bool IsLastChance => Model.IsLastChance;

    /// <summary>Whether the good is free.</summary>
    public bool IsMarkerActive => Model.CurrentGood is { } good && (good.IsDailyReward || (good.IsVipDailyReward && Model.IsAvailable));

    public bool IsOnSale => Model.IsOnSale;

    public string SaleLabel => services.Localizer.LocalizeAndFormat(Model.CurrentGood?.GetSaleLocalizationKey());

    /// <summary>
    /// Derived from the finished text, so a good whose label comes out empty shows no label.
    /// </summary>
    public bool IsSaleLabelActive => SaleLabel.Length > 0;

    /// <summary>
    /// The size tag only enlarges the icon. The amount has up to two decimals and no group
    /// separators: 4.5 gives "4.5" and 1200 gives "1200".
    /// </summary>
    public string NewPriceValue => Model.CurrentGood is { } good
        ? string.Create(CultureInfo.InvariantCulture, $"<size=50>{GetCurrencyIcon(good)}</size>{good.CurrencyAmount:0.##}")
        : "";

    /// <summary>
    /// Unlike the new price, this one is rounded to a whole number and grouped, so 1200 gives
    /// "1,200".
    /// </summary>
    public string OldPriceValue => Model.CurrentGood is { } good
        ? string.Create(CultureInfo.InvariantCulture, $"<size=35>{GetCurrencyIcon(good)}</size>{good.CalculateOldPrice():N0}")
        : "";

    public string PriceOrLoaderState => Model.CurrentGood is null ? "Loading-State" : "Price-State";

    public string GoodId => Model.CurrentGood?.Id.ToStringInvariant() ?? "";

    /// <summary>
    /// Read once when the card is created, so a later change of the setting doesn't affect existing
    /// cards.
    /// </summary>
    public bool ShowGoodId { get; } = services.DevSettings.MetaSettings.ShowDebugInfo;

    /// <summary>
    /// Starts as true, so that a card doesn't look too expensive before the first balance arrives.
    /// Only ShowSavings changes it.
    /// </summary>
    [Observable] public partial bool IsAffordable { get; private set; } = true;

    [Observable] public partial float SavedShare { get; private set; }

    [Observable] public partial string SavedLabel { get; private set; } = "";

    /// <summary>
    /// Subclasses read the services here, because using their own constructor parameter in a member
    /// would store it a second time.
    /// </summary>
    protected GoodCardServices Services => services;

    protected virtual string TimeKey => "SHOP_TIME_LEFT";

    /// <summary>
    /// Ignores availability, unlike IsMarkerActive, so a VIP present that can't be taken doesn't
    /// show a price either.
    /// </summary>
    private bool IsPresent => Model.CurrentGood is { } good && (good.IsDailyReward || good.IsVipDailyReward);

    public void ClickOnGood()
    {
        if (!Model.IsAvailable)
        {
            services.UIManager.ShowInfoMessage(services.Localizer.Localize("MESSAGE_SHOP_NOT_AVAILABLE"));
            return;
        }
        // Presents aren't reported as opened purchases. A missing good isn't either, but the
        // purchasing view still opens for it.
        if (Model.CurrentGood is { IsDailyReward: false, IsVipDailyReward: false } good)
            new GameViewEventShopPurchasingOpen(good.Id, (int)good.MarkerType).Publish();
        Model.InitShopPurchasingModel(services.UIManager.ShowView<ShopPurchasingViewModel, ShopPurchasingModel>());
    }

    public void SavedClickHandler()
    {
        if (Model.CurrentGood is { } good)
            services.NotEnoughCurrency.Show(good);
    }

    protected override void OnInitialize()
    {
        // The stuff is followed before the good, because offer cards clear their templates in the
        // first callback and fill them in the second. Both subscriptions belong to the model's
        // CompositeDisposable and not to OnDispose.
        Model.CompositeDisposable.Follow(Model, model => model.CurrentStuff, stuff => UpdateStuffTemplate(stuff, Model.CurrentGood));
        Model.CompositeDisposable.Follow(Model, model => model.CurrentGood, UpdateGood);
    }

    protected override void OnDispose()
    {
        // This subscription isn't part of the CompositeDisposable, so it has to be ended here.
        _savings?.Dispose();
        DestroyTemplates();
    }

    /// <summary>
    /// Overrides must call this base method, or the card would keep showing the balance for the
    /// previous good.
    /// </summary>
    protected virtual void UpdateGood(GoodDef? goodDef)
    {
        // Ends the old subscription first, so that a change of the former currency can't overwrite
        // the values of the new good.
        _savings?.Dispose();
        // Goods without a price need no savings, and the check also keeps ShowSavings from
        // dividing by zero.
        if (goodDef is { CurrencyAmount: > 0 })
            _savings = services.Profile.GetResourceValueStream(goodDef.Currency).Subscribe(amount => ShowSavings(goodDef, amount));
    }

    protected abstract void UpdateStuffTemplate(StuffData? reward, GoodDef? goodDef);

    /// <summary>
    /// Runs on disposal. Implementations must remove each scene object that they have placed on the
    /// card.
    /// </summary>
    protected abstract void DestroyTemplates();

    private static string GetCurrencyIcon(GoodDef good) => $"<sprite=\"CommonFontIcons\" name=\"Icons-{good.Currency.CurrencyIconName()}\">";

    /// <summary>
    /// With a balance of 30 and a price of 120, the good isn't affordable, the share is 0.25 and
    /// the label ends in "30/120". With a balance of 200, the share is limited to 1, but the label
    /// still shows "200/120". The cast makes the division a floating-point one.
    /// </summary>
    private void ShowSavings(GoodDef good, int amount)
    {
        (IsAffordable, SavedShare) = (amount >= good.CurrencyAmount, Math.Clamp((float)amount / good.CurrencyAmount, 0f, 1f));
        SavedLabel = $"{GetCurrencyIcon(good)}{amount}/{good.CurrencyAmount}";
    }
}

/// <summary>The card of a good with a single item.</summary>
public abstract partial class GoodMediumTemplateViewModel<TModel, TSelf>(TModel model, GoodCardServices services)
    : GoodViewModel<TModel, TSelf>(model, services)
    where TModel : GoodModel<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>
{
    [Observable] public partial SceneObject? StuffTemplateInstance { get; private set; }

    /// <summary>
    /// Passes the previous instance along to be replaced. Without a good the item is dropped too,
    /// as the good determines the size.
    /// </summary>
    protected override void UpdateStuffTemplate(StuffData? reward, GoodDef? goodDef) =>
        StuffTemplateInstance = Services.Templates.Replace(StuffTemplateInstance, GetContext(goodDef), goodDef is null ? null : reward);

    protected override void DestroyTemplates() => UpdateStuffTemplate(null, null);

    /// <summary>
    /// A missing good and any other size count as medium.
    /// </summary>
    private static StuffContextType GetContext(GoodDef? good) => good?.Size switch
    {
        GoodSize.Small => StuffContextType.ShopSmall,
        GoodSize.Large => StuffContextType.ShopLarge,
        _ => StuffContextType.ShopMedium,
    };
}

/// <summary>A card of half the height, with others above or below it.</summary>
public abstract class GoodSmallTemplateViewModel<TModel, TSelf>(TModel model, GoodCardServices services)
    : GoodMediumTemplateViewModel<TModel, TSelf>(model, services)
    where TModel : GoodModel<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>;

/// <summary>The card of an offer, which shows each item of a set.</summary>
public abstract class GoodOfferTemplateViewModel<TModel, TSelf>(TModel model, GoodCardServices services)
    : GoodViewModel<TModel, TSelf>(model, services)
    where TModel : GoodModel<TModel>
    where TSelf : class, IViewModel<TSelf, TModel>
{
    protected override void UpdateStuffTemplate(StuffData? reward, GoodDef? goodDef) => DestroyTemplates();

    protected override void UpdateGood(GoodDef? goodDef)
    {
        base.UpdateGood(goodDef);
        // A set keeps its items under "SetData". If that entry is missing or has another type, the
        // item itself is treated as a set of one.
        if (Model.CurrentStuff is { } stuff)
            UpdateOfferStuffTemplates(stuff.Data.GetValueOrDefault("SetData") as StuffData?[] ?? [stuff]);
    }

    /// <summary>
    /// Receives the items in display order. The array can be empty or contain nulls, and its length
    /// isn't checked before.
    /// </summary>
    protected abstract void UpdateOfferStuffTemplates(StuffData?[] setData);
}
