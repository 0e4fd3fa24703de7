/*
 * Supplies the treasury screen with amounts, countdown, video offers and requests to open other
 * screens. OnInitialize creates the subjects and the video, fetches the contexts from the room and
 * then subscribes to them, so the observables can't be used before it has run. Changes of the
 * entry or the VIP pass go through UpdateTreasury, which also refreshes the video offer; changes
 * of the gift data refresh just the offer. A watched video leads to Claim, and its success to
 * AdvertisingVideoWatched.
 */
using Client.Events.Analytics;
using Client.Platform;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Lobby.Championships;
using Lobby.Gifts;

namespace Lobby.Treasury;

/// <summary>The contents of the treasury, the time until the next refill, and a video that refills half of it.</summary>
public sealed partial class TreasuryModel(
    IRoomController roomController,
    IAdvertisingManager advertising,
    IUserProfileController profile,
    IVipPassInfo vipPassInfo,
    ILogger log) : ModelBase<TreasuryModel>(log), ITreasuryModel
{
    /// <summary>
    /// These fields are null until OnInitialize assigns them. Members that use them, such as
    /// ShowAdvertisingVideo or GoToShop, need an initialized model.
    /// </summary>
    private ITreasuryContext _treasury = null!;
    private IBonusGiftContext _gifts = null!;
    private RewardedVideo _video = null!;
    private ISubject<bool> _advertisingVideoWatched = null!;
    private ISubject<ClientStoreGroupType> _goToShop = null!;
    private ISubject<bool> _goToVipPass = null!;

    [Observable] public partial int TreasuryLevel { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int KroblesRefillAmount { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int BpRefillAmount { get; private set; }

    /// <summary>0 if there is no refill.</summary>
    [Observable] public partial int SecondsToRefill { get; private set; }

    [Observable] public partial bool IsAdvertisingVideoAvailable { get; private set; }

    [Observable] public partial int CurrentAdsCount { get; private set; }

    [Observable] public partial int MaxAdsCount { get; private set; }

    /// <summary>Whether a championship is running. Only then does the shop sell larger treasuries.</summary>
    [Observable] public partial bool IsChampionshipActive { get; private set; }

    /// <summary>
    /// Comes from IVipPassInfo, whereas the amounts in UpdateTreasury depend on the licence in the
    /// profile.
    /// </summary>
    [Observable] public partial bool IsVipPassActive { get; private set; }

    [Observable] public partial bool IsTutorialGameMode { get; private set; }

    /// <summary>Emits when the server has refilled the treasury after a video.</summary>
    public IObservable<bool> AdvertisingVideoWatched => _advertisingVideoWatched;

    public IObservable<AdvertisingErrorType> AdvertisingVideoError => _video.Failed;

    /// <summary>Emits when the player wants to go there. The caller that has opened this screen replaces it with the other one.</summary>
    public IObservable<ClientStoreGroupType> GoToShop => _goToShop;

    /// <inheritdoc cref="GoToShop"/>
    public IObservable<bool> GoToVipPass => _goToVipPass;

    public void ShowAdvertisingVideo() => _video.Show();

    public void RequestOpenShop() => _goToShop.OnNext(ClientStoreGroupType.Bonuses);

    public void RequestOpenVipPass() => _goToVipPass.OnNext(true);

    public bool IsReadyToShowVipPassOffer() => _gifts.IsReadyToShowVipPassOffer();

    protected override void OnInitialize()
    {
        _advertisingVideoWatched = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        _goToShop = RxExtensions.CreateSubject<ClientStoreGroupType>().AddTo(CompositeDisposable);
        _goToVipPass = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        // Claim reads _gifts, which is assigned a few lines below. This works because the delegate
        // is merely passed here, and a video can be shown through this model after the
        // initialization.
        _video = new RewardedVideo(advertising, GameEventAdEx.Placement.Treasury, ScreenType.TreasuryPopUp, ActionName.TopUp50Percent, Claim)
            .AddTo(CompositeDisposable);
        var room = roomController.Room ?? throw new InvalidOperationException("There is no room");
        _treasury = room.RequestContext<ITreasuryContext>() ?? throw new InvalidOperationException("The treasury is not available in this room");
        // Both contexts are required and must be set before the subscriptions, because
        // UpdateTreasury reads the entry from one and the video counts from the other.
        _gifts = room.RequestContext<IBonusGiftContext>() ?? throw new InvalidOperationException("Presents are not available in this room");
        CompositeDisposable.Follow(_treasury, context => context.TreasuryEntry, _ => UpdateTreasury());
        CompositeDisposable.Follow(_treasury, context => context.SecondsToRefill, seconds => SecondsToRefill = seconds);
        _gifts.When(context => context.AdRewardsEntry).Subscribe(_ => UpdateAdvertisingData()).AddTo(CompositeDisposable);
        // Championships are optional: in a room without them, IsChampionshipActive stays false.
        if (room.RequestContext<IChampionshipsContext>() is { } championships)
            CompositeDisposable.Follow(championships, context => context.IsChampionshipActive, isActive => IsChampionshipActive = isActive);
        CompositeDisposable.Follow(vipPassInfo, info => info.IsVipPassActive, isActive =>
        {
            IsVipPassActive = isActive;
            UpdateTreasury();
        });
        CompositeDisposable.Follow(profile, profile => profile.IsOnboardInProgress, isInProgress => IsTutorialGameMode = isInProgress);
    }

    private void UpdateTreasury()
    {
        // Without an entry or any levels, the previous values stay, and the video offer isn't
        // refreshed either.
        if (_treasury is not { TreasuryEntry: { } entry, TreasuryDef: { Levels.Count: > 0 } definition })
            return;
        TreasuryLevel = entry.Level;
        (Krobles, KroblesCapacity, KroblesRefillAmount, Bp, BpCapacity, BpRefillAmount) =
            definition.GetSums(entry, profile.Licences.HasLicence(LicenceFlags.RoleVipPass));
        // Must come after the sums, since the offer depends on whether the new amounts have
        // reached their capacities.
        UpdateAdvertisingData();
    }

    private void UpdateAdvertisingData()
    {
        MaxAdsCount = _gifts.GetAdvertisingPointDailyViewsCount(AdRewardPointCode.TreasuryRefill);
        CurrentAdsCount = _gifts.GetUsedCount(AdRewardPointCode.TreasuryRefill);
        // Needs a remaining video and room for at least one resource. If Bp is 100 of 100 and
        // Krobles are 40 of 100, the video is offered; if both are full, it isn't, even with views
        // left.
        IsAdvertisingVideoAvailable = _gifts.HasVideoLeft(AdRewardPointCode.TreasuryRefill) && (Bp < BpCapacity || Krobles < KroblesCapacity);
    }

    /// <summary>
    /// Passes the request for the rewards to the video, together with a callback that notifies the
    /// subscribers of AdvertisingVideoWatched. The new amounts don't come from here but from the
    /// treasury entry, which UpdateTreasury follows.
    /// </summary>
    private void Claim(string videoId) =>
        _video.OnClaiming(_gifts.GetAdvertisingVideoRewards(videoId), () => _advertisingVideoWatched.OnNext(true), Log);
}
