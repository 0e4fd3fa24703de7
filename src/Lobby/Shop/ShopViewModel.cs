/*
 * Mirrors the model's blocks of goods to the view and keeps the selected tab in step with the
 * horizontal scroll position. OnInitialize binds the collections, then builds a ShopLayout from
 * their counts and the window width; a content update or a new width builds another one. Requests
 * to scroll go through the model, come back through its observables to GoTo, and reach the view as
 * ScrollToValue. The view reports its position in ScrollNormalizedValue, from which
 * SetUserAttention picks the active tab and informs the model. The small view class at the end
 * only feeds in the width.
 */
using System.Numerics;
using Client.Events.Analytics;
using Engine.Ui;
using Screens.Formatting;

namespace Lobby.Shop;

/// <summary>The shop as a long strip of cards in blocks. The tabs scroll to the blocks, and follow the scroll position.</summary>
public sealed partial class ShopViewModel(
    ITopControlsController topControls,
    ViewModelCollection<OffersGoodViewModel, OffersGoodModel> offers,
    ViewModelCollection<OffersMediumGoodViewModel, OffersMediumGoodModel> mediumOffers,
    ViewModelCollection<DailyRewardGoodViewModel, DailyRewardGoodModel> dailyReward,
    ViewModelCollection<AdsRewardShopViewModel, AdsRewardShopModel> advertisingReward,
    ViewModelCollection<ChestGoodViewModel, ChestGoodModel> chests,
    ViewModelCollection<SkinsGoodViewModel, SkinsGoodModel> skins,
    ViewModelCollection<KrobleMultipliersGoodViewModel, KrobleMultipliersGoodModel> krobleMultipliers,
    ViewModelCollection<BpMultipliersGoodViewModel, BpMultipliersGoodModel> bpMultipliers,
    ViewModelCollection<ChampionshipGoodViewModel, ChampionshipGoodModel> championships,
    ViewModelCollection<SoftCurrencyGoodViewModel, SoftCurrencyGoodModel> softCurrency,
    ViewModelCollection<HardCurrencyGoodViewModel, HardCurrencyGoodModel> hardCurrency,
    ViewModelCollection<VipPassShopViewModel, VipPassShopModel> vipPass,
    ViewModelCollection<VipPassRewardGoodViewModel, VipPassRewardGoodModel> vipPassReward,
    ViewModelCollection<ShopCategoryViewModel, ShopCategoryModel> categories,
    ShopModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<ShopModel, ShopViewModel>(model, subViewModelFactory, log)
{
    // The positions of the block with gold krobles: in the A/B test, and otherwise.
    private const int FirstPlace = 2;
    private const int LastPlace = 10;

    // Without the present for a video, which is always shown.
    private static readonly ClientStoreGroupType[] ListedGroups =
    [
        ClientStoreGroupType.Offers, ClientStoreGroupType.OffersMedium, ClientStoreGroupType.DailyReward, ClientStoreGroupType.Chests,
        ClientStoreGroupType.Skins, ClientStoreGroupType.KrobleMultipliers, ClientStoreGroupType.BpMultipliers, ClientStoreGroupType.Championships,
        ClientStoreGroupType.SoftCurrency, ClientStoreGroupType.HardCurrency, ClientStoreGroupType.VipPassReward, ClientStoreGroupType.VipPass,
    ];

    /// <summary>
    /// The names of tabs, not of blocks, that were reported since the last content update.
    /// </summary>
    private readonly HashSet<string> _seenGroups = [];
    /// <summary>
    /// Null before OnInitialize and after OnDispose. While it is null, a new width starts no
    /// content update and SetUserAttention changes no tab.
    /// </summary>
    private ShopLayout? _layout;
    /// <summary>
    /// The tab that GoTo last aimed at. It isn't reset when the player scrolls away, so it is
    /// selected again once IsAt accepts the position.
    /// </summary>
    private ClientStoreGroupType? _targetTab;

    public string SoftCurrency => Model.SoftCurrency.ToStringInvariant("D");

    public string HardCurrency => Model.HardCurrency.ToStringInvariant("D");

    public bool IsChampionshipActive => Model.IsChampionshipActive;

    /// <summary>In canvas units. Changes with the size of the window.</summary>
    public float ViewWidth
    {
        get;
        set
        {
            // The tolerance is relative to the larger width: at 1920 units, changes below about
            // 0.0019 are ignored. Otherwise rounding noise would rebuild the layout and let tabs
            // be reported as seen again.
            if (Math.Abs(value - field) < Math.Max(value, field) * 1e-6f)
                return;
            field = value;
            OnPropertyChanged();
            if (_layout is not null)
                OnContentUpdate();
        }
    } = ShopLayout.ScreenSize;

    /// <summary>The current scroll position, which is set by the view.</summary>
    public Vector2 ScrollNormalizedValue
    {
        get;
        set
        {
            // The squared limit 1e-10 stands for a distance of 1e-5, so 0.500001 after 0.5 is
            // ignored. The comparison is with the last accepted value, so slow movement adds up
            // until it passes the limit.
            if (Vector2.DistanceSquared(value, field) < 1e-10f)
                return;
            field = value;
            SetUserAttention(value.X);
        }
    }

    /// <summary>The position to scroll to, from 0 to 1. Also notifies if the value stays the same, since the player may have scrolled.</summary>
    public float ScrollToValue
    {
        get;
        private set
        {
            field = value;
            OnPropertyChanged();
        }
    }

    /// <summary>The names of all blocks with goods, as in the view.</summary>
    [Observable] public partial string[] VisibleGoodLists { get; private set; } = [];

    public int HardCurrencySiblingIndex => Model.IsHardCurrencyAbTestActive ? FirstPlace : LastPlace;

    public ViewModelCollection<ShopCategoryViewModel, ShopCategoryModel> Categories => categories;

    public ViewModelCollection<OffersGoodViewModel, OffersGoodModel> GoodsOffers => offers;

    public ViewModelCollection<OffersMediumGoodViewModel, OffersMediumGoodModel> GoodsMediumOffers => mediumOffers;

    public ViewModelCollection<DailyRewardGoodViewModel, DailyRewardGoodModel> GoodsDailyReward => dailyReward;

    public ViewModelCollection<AdsRewardShopViewModel, AdsRewardShopModel> AdvertisingReward => advertisingReward;

    public ViewModelCollection<ChestGoodViewModel, ChestGoodModel> GoodsChests => chests;

    public ViewModelCollection<SkinsGoodViewModel, SkinsGoodModel> GoodsSkins => skins;

    public ViewModelCollection<KrobleMultipliersGoodViewModel, KrobleMultipliersGoodModel> GoodsKrobleMultipliers => krobleMultipliers;

    public ViewModelCollection<BpMultipliersGoodViewModel, BpMultipliersGoodModel> GoodsBpMultipliers => bpMultipliers;

    public ViewModelCollection<ChampionshipGoodViewModel, ChampionshipGoodModel> GoodsChampionships => championships;

    public ViewModelCollection<SoftCurrencyGoodViewModel, SoftCurrencyGoodModel> GoodsSoftCurrency => softCurrency;

    public ViewModelCollection<HardCurrencyGoodViewModel, HardCurrencyGoodModel> GoodsHardCurrency => hardCurrency;

    public ViewModelCollection<VipPassShopViewModel, VipPassShopModel> VipPass => vipPass;

    public ViewModelCollection<VipPassRewardGoodViewModel, VipPassRewardGoodModel> GoodsVipPassReward => vipPassReward;

    /// <summary>
    /// Goes through the model, whose OnCategorySelected calls GoTo, so this takes the same path as
    /// a click on a tab.
    /// </summary>
    public void CurrencyShopSoftCurrencyClickHandler() => Model.SetCategory(ClientStoreGroupType.SoftCurrency);

    public void CurrencyShopHardCurrencyClickHandler() => Model.SetCategory(ClientStoreGroupType.HardCurrency);

    public void BackButtonClickHandler()
    {
        Model.HandleClose();
        CloseScreen();
    }

    /// <summary>
    /// These handlers report the tab of a block, so blocks that share a tab count once: after
    /// MakeOffersSeen, MakeVipPassSeen publishes nothing until the content is updated.
    /// </summary>
    public void MakeOffersSeen() => SetCategoryShown(ClientStoreGroupType.Offers);

    public void MakeOffersMediumSeen() => SetCategoryShown(ClientStoreGroupType.OffersMedium);

    public void MakeDailyRewardsSeen() => SetCategoryShown(ClientStoreGroupType.DailyReward);

    public void MakeChestsSeen() => SetCategoryShown(ClientStoreGroupType.Chests);

    public void MakeSkinsSeen() => SetCategoryShown(ClientStoreGroupType.Skins);

    public void MakeKrobleMultipliersSeen() => SetCategoryShown(ClientStoreGroupType.KrobleMultipliers);

    public void MakeBpMultipliersSeen() => SetCategoryShown(ClientStoreGroupType.BpMultipliers);

    public void MakeChampionshipsSeen() => SetCategoryShown(ClientStoreGroupType.Championships);

    public void MakeSoftCurrencySeen() => SetCategoryShown(ClientStoreGroupType.SoftCurrency);

    public void MakeHardCurrencySeen() => SetCategoryShown(ClientStoreGroupType.HardCurrency);

    public void MakeVipPassSeen() => SetCategoryShown(ClientStoreGroupType.VipPass);

    public void MakeVipPassRewardSeen() => SetCategoryShown(ClientStoreGroupType.VipPassReward);

    protected override void OnInitialize()
    {
        // The collections are bound before OnContentUpdate runs below, because the layout and the
        // list of visible blocks are computed from their counts.
        offers.Bind(Model.OffersCollection);
        mediumOffers.Bind(Model.OffersMediumCollection);
        dailyReward.Bind(Model.DailyRewardsCollection);
        advertisingReward.Bind(Model.AdvertisingRewardsCollection);
        chests.Bind(Model.ChestsCollection);
        skins.Bind(Model.SkinsCollection);
        krobleMultipliers.Bind(Model.KrobleMultipliersCollection);
        bpMultipliers.Bind(Model.BpMultipliersCollection);
        championships.Bind(Model.ChampionshipsCollection);
        softCurrency.Bind(Model.SoftCurrencyCollection);
        hardCurrency.Bind(Model.HardCurrencyCollection);
        vipPass.Bind(Model.VipPassCollection);
        vipPassReward.Bind(Model.VipPassRewardsCollection);
        categories.Bind(Model.Categories);
        Model.When(model => model.ScrollToValue).Subscribe(value => ScrollToValue = value).AddTo(Model.CompositeDisposable);
        Model.ContentUpdateTrigger.Subscribe(_ => OnContentUpdate()).AddTo(Model.CompositeDisposable);
        // Taken over by hand, together with the first layout, since the model may have been filled
        // before these subscriptions existed. The layout must also exist before the two
        // subscriptions below, as GoTo uses it without a null check.
        ScrollToValue = Model.ScrollToValue;
        OnContentUpdate();
        Model.OnCategorySelected.Subscribe(type => GoTo(type)).AddTo(Model.CompositeDisposable);
        Model.OnChestWanted.Subscribe(cardIndex => GoTo(ClientStoreGroupType.Chests, cardIndex)).AddTo(Model.CompositeDisposable);
    }

    protected override void OnVisibilityChanged(bool isShown)
    {
        // Notifies the view even if the value is the same, so that a shop shown again returns to
        // where the player left it.
        if (isShown)
            ScrollToValue = ScrollNormalizedValue.X;
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        // The shop has its own counters.
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose()
    {
        offers.Unbind();
        mediumOffers.Unbind();
        dailyReward.Unbind();
        advertisingReward.Unbind();
        chests.Unbind();
        skins.Unbind();
        krobleMultipliers.Unbind();
        bpMultipliers.Unbind();
        championships.Unbind();
        softCurrency.Unbind();
        hardCurrency.Unbind();
        vipPass.Unbind();
        vipPassReward.Unbind();
        categories.Unbind();
        // The window may be resized before the view is destroyed.
        _layout = null;
        // With the layout gone, this only resets the position that the model would scroll back to.
        // In the opposite order, it would still select a tab. A position within 1e-5 of the start
        // is left as it is.
        ScrollNormalizedValue = default;
    }

    /// <summary>
    /// Runs after changed goods and after a new width. Both can move the blocks, so the layout is
    /// built anew from the current counts.
    /// </summary>
    private void OnContentUpdate()
    {
        _layout = new ShopLayout(Count, Model.GetTab, ViewWidth, Model.IsHardCurrencyAbTestActive);
        _seenGroups.Clear();
        // Needs the new layout. ScrollToValue is used because ScrollNormalizedValue still holds
        // what the view reported for the old content.
        SetUserAttention(ScrollToValue);
        var listNames = new List<string>();
        // Yields names such as "GoodsOffers-Collection". Renaming an enum member changes the name,
        // which has to match the view.
        foreach (var type in ListedGroups)
        {
            if (Count(type) > 0)
                listNames.Add($"Goods{type.ToString()}-Collection");
        }
        VisibleGoodLists = [.. listNames];

        // Also serves ShopLayout. A type without a case counts as empty, so a new block needs one
        // here to be laid out.
        int Count(ClientStoreGroupType type) => type switch
        {
            ClientStoreGroupType.Offers => offers.Count,
            ClientStoreGroupType.OffersMedium => mediumOffers.Count,
            ClientStoreGroupType.DailyReward => dailyReward.Count,
            ClientStoreGroupType.AdvertisingReward => advertisingReward.Count,
            ClientStoreGroupType.Chests => chests.Count,
            ClientStoreGroupType.Skins => skins.Count,
            ClientStoreGroupType.KrobleMultipliers => krobleMultipliers.Count,
            ClientStoreGroupType.BpMultipliers => bpMultipliers.Count,
            ClientStoreGroupType.Championships => championships.Count,
            ClientStoreGroupType.SoftCurrency => softCurrency.Count,
            ClientStoreGroupType.HardCurrency => hardCurrency.Count,
            ClientStoreGroupType.VipPass => vipPass.Count,
            ClientStoreGroupType.VipPassReward => vipPassReward.Count,
            _ => 0,
        };
    }

    /// <summary>
    /// Called for accepted scroll positions, content updates and GoTo. The model gets the position
    /// even without a layout, since it scrolls back there after its next content update.
    /// </summary>
    private void SetUserAttention(float attentionProgress)
    {
        Model.SetUserAttention(attentionProgress);
        if (_layout is null)
            return;
        var active = Model.Categories.FirstOrDefault(static tab => tab.IsActive)?.CategoryType ?? default;
        // In a wide window, several tabs may scroll to the end of the strip. The one that was clicked stays selected.
        var selected = _targetTab is { } wanted && _layout.IsAt(wanted, attentionProgress) ? wanted : _layout.Select(attentionProgress, active);
        // Writes the flag of each tab, since the model may just have created them anew.
        foreach (var tab in Model.Categories)
            tab.IsActive = tab.CategoryType == selected;
    }

    /// <summary>
    /// Scrolls to a block or, if the layout lacks it, to the block of its tab: without
    /// KrobleMultipliers, it looks for Bonuses. If that fails too, the strip goes to its start at 0
    /// and no tab is kept as the target.
    /// </summary>
    private void GoTo(ClientStoreGroupType type, int cardIndex = 0)
    {
        var target = _layout!.Find(type) ?? _layout.Find(Model.GetTab(type));
        // Set before the position, because the view may answer the notification at once by setting
        // ScrollNormalizedValue, which selects a tab with the help of this field.
        _targetTab = target?.GroupType;
        ScrollToValue = target is null ? 0f : _layout.GetScrollPosition(target, cardIndex);
        // The scroll position may not change at all.
        SetUserAttention(ScrollNormalizedValue.X);
    }

    private void SetCategoryShown(ClientStoreGroupType storeGroupType)
    {
        var tab = Model.GetTab(storeGroupType).ToString();
        if (_seenGroups.Add(tab))
            new GameViewEventShopItemGroupShown(tab).Publish();
    }
}

/// <summary>Reports the visible width to the view model.</summary>
public sealed class ShopView : ViewBase<ShopViewModel>, IRectListener
{
    /// <summary>
    /// Without a view model the size isn't read and the change is lost, which is why OnInitialize
    /// calls this again.
    /// </summary>
    public void OnRectChanged() => ViewModel?.ViewWidth = RectTransform.Size.X;

    protected override void OnInitialize() => OnRectChanged();
}
