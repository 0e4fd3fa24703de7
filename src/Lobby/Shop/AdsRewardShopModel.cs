/*
 * Offers a present in the shop for watching an advertising video and keeps track of how many
 * videos are left today. Changes of the ad rewards entry drive it: Refresh reads the counts, shows
 * the present and starts a countdown to the next reset. When that countdown expires, the server is
 * asked for new information, which leads back to Refresh. Showing a video goes through
 * RewardedVideo, which calls Claim with the id of the video, and the granted rewards then come out
 * of AdvertisingVideoWatched.
 */
using Client.Events.Analytics;
using Client.Platform;
using Client.Rewards;
using Core.Rx.IoC;
using Game.Common.Definitions;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Ads;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Ads;
using Lobby.Gifts;
using ITimer = Client.Server.ITimer;

namespace Lobby.Shop;

/// <summary>A present for watching a video, limited to a number of videos per day.</summary>
public sealed partial class AdsRewardShopModel(
    IStuffExtractorService stuffs,
    IAdvertisingManager advertising,
    IRoomController roomController,
    ITimerManager timerManager,
    IVipPassInfo vipPassInfo,
    ILogger log) : ModelBase<AdsRewardShopModel>(log)
{
    /// <summary>
    /// Holds the current timer and its subscriptions apart from CompositeDisposable, because they
    /// are replaced with each new entry while the other subscriptions live on.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();
    /// <summary>
    /// This field and the three below are set in OnInitialize, so the members that use them need an
    /// initialized model.
    /// </summary>
    private IBonusGiftContext _gifts = null!;
    private RewardedVideo _video = null!;
    private ISubject<IReadOnlyList<StuffRewardDescription>> _advertisingVideoWatched = null!;
    private ISubject<ClientStoreGroupType> _userWantVipPass = null!;

    /// <summary>The current present.</summary>
    [Observable] public partial StuffData? CurrentStuff { get; private set; }

    /// <summary>
    /// Set in one statement with Amount and the reward of the video, so the card and the video name
    /// the same present.
    /// </summary>
    [Observable] public partial int StuffId { get; private set; }

    [Observable] public partial int Amount { get; private set; }

    [Observable] public partial bool IsUnlimited { get; private set; }

    /// <summary>The number of videos that the player has watched today.</summary>
    [Observable] public partial int WatchedCount { get; private set; }

    /// <summary>The number of videos per day.</summary>
    [Observable] public partial int TotalCount { get; private set; }

    [Observable] public partial bool IsAvailable { get; private set; }

    /// <summary>The seconds until the daily number of videos is reset, even if some are left.</summary>
    [Observable] public partial int SecondsToRefresh { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>Emits the rewards that the server has granted for a video.</summary>
    public IObservable<IReadOnlyList<StuffRewardDescription>> AdvertisingVideoWatched => _advertisingVideoWatched;

    public IObservable<AdvertisingErrorType> AdvertisingVideoError => _video.Failed;

    /// <summary>Emits the category to show when the player is interested in the VIP pass.</summary>
    public IObservable<ClientStoreGroupType> UserWantVipPass => _userWantVipPass;

    public void ShowAdvertisingVideo() => _video.Show();

    public bool IsReadyToShowVipPassOffer() => _gifts.IsReadyToShowVipPassOffer();

    public void OnUserWantVipPass(ClientStoreGroupType category) => _userWantVipPass.OnNext(category);

    protected override void OnInitialize()
    {
        _advertisingVideoWatched = RxExtensions.CreateSubject<IReadOnlyList<StuffRewardDescription>>().AddTo(CompositeDisposable);
        _userWantVipPass = RxExtensions.CreateSubject<ClientStoreGroupType>().AddTo(CompositeDisposable);
        // Claim is handed over as the callback that asks the server for the reward. It must report
        // back with OnClaimed or OnClaimLost.
        _video = new RewardedVideo(advertising, GameEventAdEx.Placement.Store, ScreenType.ItemShopScreen, ActionName.FreeButton, Claim)
            .AddTo(CompositeDisposable);
        // Without a room or its gift context there is nothing to offer, so initialization fails
        // here instead of at a later call.
        _gifts = roomController.Room?.RequestContext<IBonusGiftContext>() ?? throw new InvalidOperationException("Presents are not available in this room");
        // Refresh reads _gifts and writes the reward into _video, so both must be set before this
        // subscription.
        CompositeDisposable.Follow(_gifts, gifts => gifts.AdRewardsEntry, Refresh);
        CompositeDisposable.Follow(vipPassInfo, info => info.IsVipPassActive, isActive => IsVipPassActive = isActive);
    }

    /// <summary>
    /// The countdown isn't part of CompositeDisposable, so it has to be stopped here.
    /// </summary>
    protected override void OnDispose() => _countdown.Clear();

    private void Refresh(AdRewardsEntry? entry)
    {
        // The counts come from the context and not from the entry, so they are updated even when
        // the entry is null. The present and the countdown then stay as they were.
        IsUnlimited = _gifts.IsAdvertisingPointUnlimited(AdRewardPointCode.StoreGifts);
        TotalCount = _gifts.GetAdvertisingPointDailyViewsCount(AdRewardPointCode.StoreGifts);
        WatchedCount = _gifts.GetUsedCount(AdRewardPointCode.StoreGifts);
        // With 3 of 5 videos watched the present is available, with 5 of 5 it isn't, unless the
        // point is unlimited.
        IsAvailable = IsUnlimited || WatchedCount < TotalCount;
        if (entry is null)
            return;
        ShowGift(_gifts.Ads, entry.CurrentStoreGift);
        Follow(timerManager.GetClientServerTimerWithMandatoryCall(entry.UpdateTime));
    }

    private void ShowGift(AdsDef? ads, int index)
    {
        // An index outside the list yields 0, which fails the test just as missing definitions do.
        // The previous present then stays on the card.
        if (ads?.StoreGiftGoodIds.ElementAtOrDefault(index) is not (> 0 and var goodId))
            return;
        var good = BaseDataFacade.Instance.Shop.GetGoodById(goodId);
        CurrentStuff = stuffs.GetData(good.StuffId, good.Amount);
        (StuffId, Amount) = _video.Reward = (good.StuffId, good.Amount);
    }

    private void Follow(ITimer timer)
    {
        // Ends the previous timer first, so two countdowns never write SecondsToRefresh in turns.
        // Thanks to StartWith below, a timer that has already expired asks for new videos at once.
        _countdown.Clear();
        _countdown.Follow(timer.AddTo(_countdown), timer => timer.TimeLeftInSeconds, seconds => SecondsToRefresh = seconds);
        // The new number of videos arrives with the profile.
        timer.When(timer => timer.IsExpired).StartWith(timer.IsExpired).Where(static isExpired => isExpired)
            .Subscribe(_ => _gifts.UpdateAdvInfo().Subscribe(static _ => { }, error => Log.Error("Unable to ask for new videos", error)))
            .AddTo(_countdown);
    }

    private void Claim(string videoId) => _gifts.GetAdvertisingVideoRewardsForStore(videoId).Subscribe(
        answer =>
        {
            // Rewards are announced only if the video accepts the result of the claim.
            if (_video.OnClaimed(answer.Result))
                _advertisingVideoWatched.OnNext(answer.Rewards);
        },
        error =>
        {
            Log.Error(error.Message);
            // A failed request has no result to pass on, so the video is told separately that the
            // claim is over.
            _video.OnClaimLost();
        }).AddTo(CompositeDisposable);
}
