/*
 * Turns the player's licences, badges and treasury into the figures with which the VIP pass is
 * presented, and supplies the buttons that buy it. The plans and badge steps are read from the
 * base data during construction, which must therefore be available by then. OnInitialize creates
 * the buttons, follows the profile and the room's contexts, and fills the presents once. A change
 * of the licences runs Update, which recomputes the figures and replaces the countdown.
 */
using Client.Rewards;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.BattlePass;
using Game.Common.Definitions.Models.StoreShop;
using Lobby.BattlePass;
using Lobby.TitleScreen;

namespace Lobby.Shop;

/// <summary>The benefits of the VIP pass for this player, and its price.</summary>
public sealed partial class VipPassModel(
    IUserProfileController profile,
    IRoomController roomController,
    ITimerManager timerManager,
    IGameServerState serverState,
    IStuffExtractorService stuffs,
    ModelCollection<VipGiftModel> gifts,
    ISubModelFactory subModelFactory,
    ILogger log) : ModelWithSubModelBase<VipPassModel>(subModelFactory, log)
{
    /// <summary>
    /// Holds only the timer of the current licences. It is separate from CompositeDisposable so
    /// that Update can replace the timer alone, and OnDispose has to clear it itself.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();

    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>The seconds until the pass ends.</summary>
    [Observable] public partial int SecondsLeft { get; private set; }

    [Observable] public partial string PlayerName { get; private set; } = "";

    [Observable] public partial PlayerDescriptor? PlayerDescriptor { get; private set; }

    /// <summary>The level of the badge with the next pass, or with the current one.</summary>
    [Observable] public partial int BadgeLevel { get; private set; }

    /// <summary>How much the pass increases the treasury's capacity for krobles.</summary>
    [Observable] public partial int KroblesGain { get; private set; }

    /// <summary>
    /// Depends on the treasury's level only, while KroblesGain also takes in the booster level.
    /// </summary>
    [Observable] public partial int BpGain { get; private set; }

    [Observable] public partial PurchaseButtonSubModel? PassButton { get; private set; }

    /// <summary>Buys the VIP pass together with the battle pass.</summary>
    [Observable] public partial PurchaseButtonSubModel? BothPassesButton { get; private set; }

    /// <summary>Whether to offer both passes. Not if the player has the battle pass, unless the plan lasts until the next season.</summary>
    [Observable] public partial bool AreBothPassesOffered { get; private set; } = true;

    /// <summary>The possible daily presents.</summary>
    public ModelCollection<VipGiftModel> Gifts => gifts;

    /// <summary>The number of passes that each badge needs.</summary>
    public IReadOnlyList<int> BadgeSteps { get; } = BaseDataFacade.Instance.BadgesModel.VipPassLevels;

    /// <summary>
    /// Null if the base data has no such plan; then the matching button stays null too.
    /// </summary>
    public VipPassSubscriptionPlan? PassPlan { get; } = FindPlan(hasSeasonPass: false);

    public VipPassSubscriptionPlan? BothPassesPlan { get; } = FindPlan(hasSeasonPass: true);

    protected override void OnInitialize()
    {
        PassButton = CreateButton(PassPlan);
        BothPassesButton = CreateButton(BothPassesPlan);
        CompositeDisposable.Follow(profile, profile => profile.Licences, Update);
        CompositeDisposable.Follow(profile, profile => profile.Name, name => PlayerName = name ?? "");
        if (roomController.Room?.RequestContext<ITitleScreenContext>() is { } player)
        {
            CompositeDisposable.Follow(player, player => player.PlayerDescriptor, descriptor => PlayerDescriptor = descriptor);
        }
        if (roomController.Room?.RequestContext<IBattlePassContext>() is { } season)
        {
            // With the battle pass bought, a plan of 30 days is offered if the season ends in 10
            // days, but not if it ends in 40. Without a plan, the days are 0. If the room has no
            // such context, the initial true remains.
            CompositeDisposable.Follow(season, season => season.IsCurrentSeasonBought, season => season.SeasonExpiration, (isBought, end) =>
                AreBothPassesOffered = !isBought || end < serverState.GetServerNow().AddDays(BothPassesPlan?.Days ?? 0));
        }
        var group = Array.Find(BaseDataFacade.Instance.Shop.StoreGroupDefs, static group => group.GroupType == StoreGroupType.VipDailyReward);
        // A missing group gives an empty list, and OfType below drops goods for which GetData
        // returns null.
        var giftItems = (group?.GoodIds ?? []).Select(BaseDataFacade.Instance.Shop.GetGoodById).Select(good => stuffs.GetData(good.StuffId, good.Amount));
        gifts.AddRange(giftItems.OfType<StuffData>(), static (item, gift) => gift.InitializeFromData(item));
    }

    protected override void OnDispose()
    {
        _countdown.Clear();
        PlayerDescriptor = null;
        gifts.Clear();
    }

    private static VipPassSubscriptionPlan? FindPlan(bool hasSeasonPass) =>
        Array.Find(BaseDataFacade.Instance.VipPass.VipPassSubscriptionPlans, plan => plan.CheckIsVipContainsBP(BaseDataFacade.Instance) == hasSeasonPass);

    private PurchaseButtonSubModel? CreateButton(VipPassSubscriptionPlan? plan)
    {
        if (plan is null)
            return null;
        var button = CreateSubModel<PurchaseButtonSubModel>();
        CompositeDisposable.Add(button);
        button.InitializeFromData(plan.GoodId);
        return button;
    }

    /// <summary>
    /// Badges and treasury are read at the time of the call, not followed on their own.
    /// </summary>
    private void Update(LicenceData licences)
    {
        IsVipPassActive = licences.HasLicence(LicenceFlags.RoleVipPass);
        // The old timer goes first, or both would write SecondsLeft.
        _countdown.Clear();
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(licences.GetLicenceExpireDate(LicenceFlags.RoleVipPass)).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => SecondsLeft = seconds);
        // Without an active pass, the one to be bought is counted in: a count of 2 gives 3, but
        // stays 2 while a pass is active. Missing badges count as 0.
        var passes = (profile.UserBadges?.VipMonthsCount ?? 0) + (IsVipPassActive ? 0 : 1);
        BadgeLevel = Math.Max(BaseDataFacade.Instance.BadgesModel.GetVipPassLevel(passes), 1);
        var treasury = BaseDataFacade.Instance.TreasuryDef;
        // The level is kept between 0 and the last index: with 5 levels, a stored 7 becomes 4. The
        // list must not be empty, since Math.Clamp throws if the maximum is below the minimum.
        var (level, booster) = (Math.Clamp(profile.Treasury?.Level ?? 0, 0, treasury.Levels.Count - 1), profile.Treasury?.BoosterLevel ?? 0);
        // Only isVip differs between the two calls, so the difference is what the pass adds by
        // itself.
        KroblesGain = treasury.GetKroblesCapacity(level, booster, isVip: true) - treasury.GetKroblesCapacity(level, booster, isVip: false);
        BpGain = treasury.GetBpCapacity(level, isVip: true) - treasury.GetBpCapacity(level, isVip: false);
    }
}

/// <summary>A possible daily present of the VIP pass.</summary>
public sealed partial class VipGiftModel(ILogger log) : ModelBase<VipGiftModel>(log)
{
    /// <summary>
    /// Null until VipPassModel fills its list of presents through InitializeFromData.
    /// </summary>
    [Observable] public partial StuffData? StuffData { get; private set; }

    public void InitializeFromData(StuffData stuffData)
    {
        Initialize();
        StuffData = stuffData;
    }
}
