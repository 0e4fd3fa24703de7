using Client.Rewards;
using Client.Widgets.Scoring;
using Core.Rx.IoC;
using Game.Common.ABTest;
using Game.Common.Definitions.Enums;
using Lobby.Championships;
using Lobby.Purchases;

namespace Lobby.Shop;

/// <summary>A block of the shop that belongs to the tab of another one.</summary>
public sealed record GroupedCollection(ClientStoreGroupType Type, ClientStoreGroupType Tab);

/// <summary>All goods that the player can buy at present, in blocks, and the tabs that scroll to them.</summary>
public sealed partial class ShopModel(
    IVisualUserProfile visualProfile,
    IUserProfileController profile,
    IStuffExtractorService stuffs,
    IRoomController roomController,
    ITimerManager timerManager,
    IGameServerState serverState,
    IOfferOrderingSettings offerOrdering,
    ModelCollection<OffersGoodModel> offers,
    ModelCollection<OffersMediumGoodModel> offersMedium,
    ModelCollection<DailyRewardGoodModel> dailyRewards,
    ModelCollection<AdsRewardShopModel> advertisingRewards,
    ModelCollection<ChestGoodModel> chests,
    ModelCollection<SkinsGoodModel> skins,
    ModelCollection<KrobleMultipliersGoodModel> krobleMultipliers,
    ModelCollection<BpMultipliersGoodModel> bpMultipliers,
    ModelCollection<ChampionshipGoodModel> championships,
    ModelCollection<SoftCurrencyGoodModel> softCurrency,
    ModelCollection<HardCurrencyGoodModel> hardCurrency,
    ModelCollection<VipPassShopModel> vipPass,
    ModelCollection<VipPassRewardGoodModel> vipPassRewards,
    ModelCollection<ShopCategoryModel> categories,
    ISubModelFactory subModelFactory,
    ILogger log) : ModelWithSubModelBase<ShopModel>(subModelFactory, log)
{
    // If an offer hasn't arrived this long after it was due, the client asks for it.
    private static readonly TimeSpan OfferRefreshDelay = TimeSpan.FromSeconds(20);

    private readonly ICompositeDisposable _offerRefresh = RxExtensions.CreateCompositeDisposable();
    private ISubject<bool> _contentUpdateTrigger = null!;
    private ISubject<ClientStoreGroupType> _onCategorySelected = null!;
    private ISubject<int> _onChestWanted = null!;
    private ShopAssortment _assortment = null!;
    private IOfferContext? _offerContext;
    private float _lastAttention;

    /// <summary>The tabs of blocks without one of their own. Not a dictionary, since it would have to be compiled at the first click.</summary>
    public IReadOnlyList<GroupedCollection> GroupedCollections { get; } =
    [
        new(ClientStoreGroupType.OffersMedium, ClientStoreGroupType.Offers),
        new(ClientStoreGroupType.VipPass, ClientStoreGroupType.Offers),
        new(ClientStoreGroupType.AdvertisingReward, ClientStoreGroupType.DailyReward),
        new(ClientStoreGroupType.VipPassReward, ClientStoreGroupType.DailyReward),
        new(ClientStoreGroupType.KrobleMultipliers, ClientStoreGroupType.Bonuses),
        new(ClientStoreGroupType.BpMultipliers, ClientStoreGroupType.Bonuses),
        new(ClientStoreGroupType.Championships, ClientStoreGroupType.Bonuses),
    ];

    public ModelCollection<OffersGoodModel> OffersCollection => offers;

    public ModelCollection<OffersMediumGoodModel> OffersMediumCollection => offersMedium;

    public ModelCollection<DailyRewardGoodModel> DailyRewardsCollection => dailyRewards;

    public ModelCollection<AdsRewardShopModel> AdvertisingRewardsCollection => advertisingRewards;

    public ModelCollection<ChestGoodModel> ChestsCollection => chests;

    public ModelCollection<SkinsGoodModel> SkinsCollection => skins;

    public ModelCollection<KrobleMultipliersGoodModel> KrobleMultipliersCollection => krobleMultipliers;

    public ModelCollection<BpMultipliersGoodModel> BpMultipliersCollection => bpMultipliers;

    public ModelCollection<ChampionshipGoodModel> ChampionshipsCollection => championships;

    public ModelCollection<SoftCurrencyGoodModel> SoftCurrencyCollection => softCurrency;

    public ModelCollection<HardCurrencyGoodModel> HardCurrencyCollection => hardCurrency;

    public ModelCollection<VipPassShopModel> VipPassCollection => vipPass;

    public ModelCollection<VipPassRewardGoodModel> VipPassRewardsCollection => vipPassRewards;

    public ModelCollection<ShopCategoryModel> Categories => categories;

    [Observable] public partial int SoftCurrency { get; private set; }

    [Observable] public partial int HardCurrency { get; private set; }

    [Observable] public partial bool IsChampionshipActive { get; private set; }

    /// <summary>Whether gold krobles are further to the front, which is the subject of an A/B test.</summary>
    [Observable] public partial bool IsHardCurrencyAbTestActive { get; private set; }

    /// <summary>From 0 to 1. Also notifies if the value stays the same, since the player may have scrolled.</summary>
    public float ScrollToValue
    {
        get;
        private set
        {
            field = value;
            OnPropertyChanged();
        }
    }

    public IObservable<bool> ContentUpdateTrigger => _contentUpdateTrigger;

    /// <summary>Emits the block to scroll to.</summary>
    public IObservable<ClientStoreGroupType> OnCategorySelected => _onCategorySelected;

    /// <summary>Emits the index of the card to scroll to among the chests.</summary>
    public IObservable<int> OnChestWanted => _onChestWanted;

    /// <summary>Returns the tab of a block.</summary>
    public ClientStoreGroupType GetTab(ClientStoreGroupType groupType) =>
        GroupedCollections.FirstOrDefault(block => block.Type == groupType)?.Tab ?? groupType;

    /// <summary>Scrolls to a block.</summary>
    public void SetCategory(ClientStoreGroupType groupType) => _onCategorySelected.OnNext(groupType);

    /// <summary>Scrolls to the cards of a character, which are sold beside the chests, or else to the first chest, which may contain some.</summary>
    public void SetCards(int characterId)
    {
        _onChestWanted.OnNext(Math.Max(chests.ToList().FindIndex(IsWanted), 0));

        bool IsWanted(ChestGoodModel card) =>
            card.CurrentStuff is { Type: ClientStuffType.CharactersCard } cards && cards.Data["Id"] is int id && id == characterId;
    }

    /// <param name="attentionProgress">The scroll position, from 0 to 1.</param>
    public void SetUserAttention(float attentionProgress) => _lastAttention = attentionProgress;

    /// <summary>Dismisses expired offers, so that they aren't shown again.</summary>
    public void HandleClose()
    {
        var expired = (_offerContext?.AllActiveOffers ?? []).Where(offer => serverState.CheckServerExpire(offer.ExpireTime))
            .Select(static offer => offer.AssociatedGoodId).ToArray();
        if (expired.Length > 0)
            _offerContext!.SkipSpecialOfferState(expired);
    }

    protected override void OnInitialize()
    {
        var room = roomController.Room ?? throw new InvalidOperationException("There is no room");
        var shop = room.RequestContext<IShopContext>() ?? throw new InvalidOperationException("The shop is not available in this room");
        _assortment = new ShopAssortment(shop, profile, stuffs, offerOrdering, Log);
        _offerContext = room.RequestContext<IOfferContext>();
        _contentUpdateTrigger = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        _onCategorySelected = RxExtensions.CreateSubject<ClientStoreGroupType>().AddTo(CompositeDisposable);
        _onChestWanted = RxExtensions.CreateSubject<int>().AddTo(CompositeDisposable);
        // Krobles that are still to fly to the lobby's counter can already be spent here.
        visualProfile.UpdateResourceNow(ResourceType.Krobles);
        visualProfile.GetResourceValueStream(ResourceType.Krobles).Subscribe(amount => SoftCurrency = amount).AddTo(CompositeDisposable);
        profile.GetResourceValueStream(ResourceType.GoldKrobles).Subscribe(amount => HardCurrency = amount).AddTo(CompositeDisposable);
        profile.DataUpdated.StartWith(true).Subscribe(_ => UpdateShopContent()).AddTo(CompositeDisposable);
        _offerContext?.When(context => context.AllPendingOffers).StartWith(_offerContext.AllPendingOffers).Subscribe(UpdateOffersRefresh)
            .AddTo(CompositeDisposable);
        if (room.RequestContext<IChampionshipsContext>() is { } championshipsContext)
        {
            CompositeDisposable.Follow(championshipsContext, context => context.IsChampionshipActive, isActive => IsChampionshipActive = isActive);
        }
        var video = advertisingRewards.AddNew();
        video.Initialize();
        video.UserWantVipPass.Subscribe(SetCategory).AddTo(CompositeDisposable);
        vipPass.AddNew().Initialize();
    }

    protected override void OnDispose()
    {
        _offerRefresh.Clear();
        offers.Clear();
        offersMedium.Clear();
        dailyRewards.Clear();
        advertisingRewards.Clear();
        chests.Clear();
        skins.Clear();
        krobleMultipliers.Clear();
        bpMultipliers.Clear();
        championships.Clear();
        softCurrency.Clear();
        hardCurrency.Clear();
        vipPass.Clear();
        vipPassRewards.Clear();
        categories.Clear();
    }

    private static bool IsGroupStatic(ClientStoreGroupType type) =>
        type is ClientStoreGroupType.Chests or ClientStoreGroupType.SoftCurrency or ClientStoreGroupType.HardCurrency;

    /// <summary>Updates the goods after a change of the profile. Unchanged cards are kept, since the player may be clicking one.</summary>
    private void UpdateShopContent()
    {
        var blocks = _assortment.Collect(_offerContext?.AllActiveOffers);
        if (!UpdateCategories(blocks) & !UpdateGoods(blocks))
            return;
        ScrollToValue = _lastAttention;
        _contentUpdateTrigger.OnNext(true);
    }

    /// <returns>Whether the tabs have changed.</returns>
    private bool UpdateCategories(IReadOnlyList<ShopBlock> blocks)
    {
        // No LINQ over value types: it has dozens of methods compiled, which would delay the first click on the shop.
        var types = new List<ClientStoreGroupType>();
        // The VIP pass belongs to the tab of offers, which therefore exists even without any.
        AddTab(ClientStoreGroupType.VipPass);
        foreach (var block in blocks)
        {
            if (block.Goods.Count > 0)
                AddTab(block.Type);
        }
        AddTab(ClientStoreGroupType.AdvertisingReward);
        AddTab(ClientStoreGroupType.Bonuses);
        IsHardCurrencyAbTestActive = profile.GetTestGroup(AbTestNames.HardCurrencyLocation) == "b";
        if (IsHardCurrencyAbTestActive)
            MoveHardCurrencyCategoryForTest(types);
        if (types.Count == categories.Count && !categories.Where((tab, i) => tab.CategoryType != types[i]).Any())
            return false;
        categories.Clear();
        foreach (var type in types)
        {
            categories.AddNew(type, static (type, tab) => tab.InitializeFromData(type))
                .OnCategorySelected.Subscribe(tab => SetCategory(tab.CategoryType)).AddTo(CompositeDisposable);
        }
        return true;

        void AddTab(ClientStoreGroupType type)
        {
            var tab = GetTab(type);
            if (!types.Contains(tab))
                types.Add(tab);
        }
    }

    private static void MoveHardCurrencyCategoryForTest(List<ClientStoreGroupType> types)
    {
        var index = Math.Max(types.IndexOf(ClientStoreGroupType.DailyReward), 0);
        types.Remove(ClientStoreGroupType.HardCurrency);
        types.Insert(index, ClientStoreGroupType.HardCurrency);
    }

    /// <returns>Whether the goods have changed.</returns>
    private bool UpdateGoods(IReadOnlyList<ShopBlock> blocks)
    {
        var hasChanged = false;
        Update(offers, ClientStoreGroupType.Offers);
        Update(offersMedium, ClientStoreGroupType.OffersMedium);
        Update(dailyRewards, ClientStoreGroupType.DailyReward);
        Update(chests, ClientStoreGroupType.Chests);
        Update(skins, ClientStoreGroupType.Skins);
        Update(krobleMultipliers, ClientStoreGroupType.KrobleMultipliers);
        Update(bpMultipliers, ClientStoreGroupType.BpMultipliers);
        Update(championships, ClientStoreGroupType.Championships);
        Update(softCurrency, ClientStoreGroupType.SoftCurrency);
        Update(hardCurrency, ClientStoreGroupType.HardCurrency);
        Update(vipPassRewards, ClientStoreGroupType.VipPassReward);
        return hasChanged;

        void Update<T>(ModelCollection<T> cards, ClientStoreGroupType type)
            where T : GoodModel<T>
        {
            if (cards.Count > 0 && IsGroupStatic(type))
                return;
            var entries = blocks.FirstOrDefault(block => block.Type == type)?.Goods ?? [];
            if (entries.Count == cards.Count && !entries.Where((entry, i) => !entry.LooksLike(cards[i].CurrentGoodData!)).Any())
                return;
            hasChanged = true;
            cards.Clear();
            cards.AddRange(entries, static (entry, card) => card.InitializeFromData(entry));
        }
    }

    private void UpdateOffersRefresh(IReadOnlyList<SpecialOffer>? pending)
    {
        _offerRefresh.Clear();
        if (pending is not { Count: > 0 })
            return;
        var next = pending.Min(static offer => offer.ExpireTime);
        // A time close to the maximum means never, and can't be increased.
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(
            next < DateTime.MaxValue - OfferRefreshDelay ? next + OfferRefreshDelay : next).AddTo(_offerRefresh);
        timer.When(timer => timer.IsExpired).StartWith(timer.IsExpired).Where(static isExpired => isExpired)
            .Subscribe(_ => _offerContext!.GetUpdateSpecialOffer()).AddTo(_offerRefresh);
    }
}
