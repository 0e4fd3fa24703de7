/*
 * Defines the concrete shop cards on top of GoodModel, which holds the good and runs the
 * countdown. The variants differ in where their end time comes from: special offers, the daily
 * rewards of the profile, or the championship. InitializeFromData first runs the base, which calls
 * OnInitialize and stores the good, and then the offer and present cards subscribe to their
 * source. Presents also ask the server for the next one when the countdown expires. The VIP and
 * championship cards add a condition of their own to IsAvailable.
 */
using Game.Common.Definitions.Enums;
using Game.Common.Entities.DailyReward;
using Lobby.Championships;
using Lobby.Purchases;
using ITimer = Client.Server.ITimer;

namespace Lobby.Shop;

/// <summary>
/// Like the five simple types after it, this one adds nothing to GoodModel. None of them starts a
/// countdown, so SecondsToRefresh stays 0.
/// </summary>
public sealed class ChestGoodModel(ITimerManager timerManager, ILogger log) : GoodModel<ChestGoodModel>(timerManager, log);

public sealed class SoftCurrencyGoodModel(ITimerManager timerManager, ILogger log) : GoodModel<SoftCurrencyGoodModel>(timerManager, log);

public sealed class HardCurrencyGoodModel(ITimerManager timerManager, ILogger log) : GoodModel<HardCurrencyGoodModel>(timerManager, log);

public sealed class SkinsGoodModel(ITimerManager timerManager, ILogger log) : GoodModel<SkinsGoodModel>(timerManager, log);

public sealed class KrobleMultipliersGoodModel(ITimerManager timerManager, ILogger log) : GoodModel<KrobleMultipliersGoodModel>(timerManager, log);

public sealed class BpMultipliersGoodModel(ITimerManager timerManager, ILogger log) : GoodModel<BpMultipliersGoodModel>(timerManager, log);

/// <summary>A good that is available until its offer ends.</summary>
public abstract class OfferGoodModel<TSelf>(ITimerManager timerManager, IRoomController roomController, ILogger log) : GoodModel<TSelf>(timerManager, log)
    where TSelf : OfferGoodModel<TSelf>
{
    /// <summary>
    /// Null without a room. The card then works, but shows no countdown.
    /// </summary>
    private IOfferContext? _offers;

    public override void InitializeFromData(GoodData goodData)
    {
        base.InitializeFromData(goodData);
        // Must follow the base call, which sets _offers and CurrentGood. StartWith delivers the
        // current offers at once, and OnOfferUpdated reads CurrentGood right away.
        _offers?.When(context => context.AllActiveOffers).StartWith(_offers.AllActiveOffers).Subscribe(OnOfferUpdated).AddTo(CompositeDisposable);
    }

    protected override void OnInitialize() => _offers = roomController.Room?.RequestContext<IOfferContext>();

    /// <summary>
    /// The rareness of the offer wins over that of the stuff in it. Without either, the result is
    /// None.
    /// </summary>
    protected override RarenessCode ExtractGoofRarenessCode(GoodData currentGood) =>
        currentGood.Offer?.Rareness ?? base.ExtractGoofRarenessCode(currentGood);

    private void OnOfferUpdated(IReadOnlyList<SpecialOffer> offers)
    {
        // An offer without a good has a null id here and never matches. If no offer matches, the
        // countdown stops and the default time passed below isn't used.
        var offer = offers.FirstOrDefault(offer => offer.GoodDef?.Id == CurrentGood!.Id);
        UpdateRefillingTimer(offer is not null, offer?.ExpireTime ?? default);
    }
}

public sealed class OffersGoodModel(ITimerManager timerManager, IRoomController roomController, ILogger log)
    : OfferGoodModel<OffersGoodModel>(timerManager, roomController, log);

public sealed class OffersMediumGoodModel(ITimerManager timerManager, IRoomController roomController, ILogger log)
    : OfferGoodModel<OffersMediumGoodModel>(timerManager, roomController, log);

/// <summary>A daily present. When the next one is due, the server is asked for it.</summary>
public abstract class PresentGoodModel<TSelf>(ITimerManager timerManager, IRoomController roomController, ILogger log) : GoodModel<TSelf>(timerManager, log)
    where TSelf : PresentGoodModel<TSelf>
{
    private IShopContext? _shop;

    /// <summary>
    /// Tells the server which of the daily timers has run out.
    /// </summary>
    protected abstract RewardTimerType RewardTimer { get; }

    protected override void OnInitialize() => _shop = roomController.Room?.RequestContext<IShopContext>();

    /// <summary>
    /// A missing entry, or one for another good, compares as unequal and stops the countdown.
    /// </summary>
    protected void OnDailyRewardUpdated(DailyRewardEntry? entry) =>
        UpdateRefillingTimer(entry?.GoodId == CurrentGood!.Id, entry?.ExpireTime ?? default);

    /// <summary>
    /// The base calls this for countdowns to a server time and for restarted ones alike, so both
    /// lead to a request when they expire.
    /// </summary>
    protected override void TimerSubscriptions(ITimer timer)
    {
        base.TimerSubscriptions(timer);
        RunningTimer.Follow(timer, timer => timer.IsExpired, OnExpiredChanged);
    }

    private void OnExpiredChanged(bool isExpired)
    {
        if (isExpired)
        {
            // Kept in CompositeDisposable and not in RunningTimer, because a new countdown clears
            // RunningTimer and would cancel a request still under way.
            _shop?.UpdateShopByTimer(RewardTimer)
                .Subscribe(OnUpdateTreasuryByTimer, error => Log.Error("Unable to ask for the next present", error)).AddTo(CompositeDisposable);
        }
    }

    private void OnUpdateTreasuryByTimer(ShopUpdateByTimerData data)
    {
        // A restarted countdown asks again when it ends: with 60 seconds left, the next request
        // goes out a minute later.
        if (data.NeedRestartTimer)
            RestartRefillingTimer(data.TimeUntilUpdate);
    }
}

public sealed class DailyRewardGoodModel(ITimerManager timerManager, IUserProfileController profile, IRoomController roomController, ILogger log)
    : PresentGoodModel<DailyRewardGoodModel>(timerManager, roomController, log)
{
    protected override RewardTimerType RewardTimer => RewardTimerType.DailyRewardRegular;

    public override void InitializeFromData(GoodData goodData)
    {
        base.InitializeFromData(goodData);
        // Comes after the base call because OnDailyRewardUpdated compares the entry with
        // CurrentGood.
        CompositeDisposable.Follow(profile, profile => profile.DailyReward, OnDailyRewardUpdated);
    }
}

/// <summary>The daily present for players with the VIP pass.</summary>
public sealed partial class VipPassRewardGoodModel(ITimerManager timerManager, IUserProfileController profile, IRoomController roomController, ILogger log)
    : PresentGoodModel<VipPassRewardGoodModel>(timerManager, roomController, log)
{
    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>
    /// The setter stores the flag of the good alone, and the pass is added on reading. Losing the
    /// pass makes the present unavailable without touching the stored flag, so it returns with the
    /// pass.
    /// </summary>
    public override bool IsAvailable
    {
        get => base.IsAvailable && IsVipPassActive;
        protected set => base.IsAvailable = value;
    }

    protected override RewardTimerType RewardTimer => RewardTimerType.DailyRewardVip;

    public override void InitializeFromData(GoodData goodData)
    {
        base.InitializeFromData(goodData);
        CompositeDisposable.Follow(profile, profile => profile.VipDailyReward, OnDailyRewardUpdated);
    }

    protected override void OnInitialize()
    {
        // Sets _shop. Without this call, an expired countdown would ask nobody for the next
        // present.
        base.OnInitialize();
        CompositeDisposable.Follow(profile, profile => profile.Licences, licences => IsVipPassActive = licences.HasLicence(LicenceFlags.RoleVipPass));
    }

    /// <summary>
    /// IsAvailable is computed from this flag but has its own stored value, so its listeners must
    /// be told when only the pass changes.
    /// </summary>
    partial void OnIsVipPassActiveChanged(bool oldValue, bool newValue) => OnPropertyChanged(nameof(IsAvailable));
}

/// <summary>A good that is only sold during a championship.</summary>
public sealed partial class ChampionshipGoodModel(ITimerManager timerManager, IRoomController roomController, ILogger log)
    : GoodModel<ChampionshipGoodModel>(timerManager, log)
{
    [Observable] public partial bool IsChampionshipActive { get; private set; }

    /// <summary>
    /// Both the good itself and a running championship are needed. The setter changes only the
    /// first.
    /// </summary>
    public override bool IsAvailable
    {
        get => base.IsAvailable && IsChampionshipActive;
        protected set => base.IsAvailable = value;
    }

    protected override void OnInitialize()
    {
        // Without a championship context the flag stays false, so the good is never available and
        // no countdown starts.
        if (roomController.Room?.RequestContext<IChampionshipsContext>() is not { } championships)
            return;
        CompositeDisposable.Follow(championships, context => context.IsChampionshipActive, isActive => IsChampionshipActive = isActive);
        // The countdown follows the end time whether or not the championship is active, since that
        // is decided by the flag above.
        CompositeDisposable.Follow(championships, context => context.ExpireTime, time => UpdateRefillingTimer(true, time));
    }

    /// <summary>
    /// Tells listeners that the computed IsAvailable may have changed, although its stored part
    /// hasn't.
    /// </summary>
    partial void OnIsChampionshipActiveChanged(bool oldValue, bool newValue) => OnPropertyChanged(nameof(IsAvailable));
}
