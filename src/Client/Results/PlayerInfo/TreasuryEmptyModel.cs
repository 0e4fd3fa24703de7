/*
 * Supplies the popup that offers a treasury refill in exchange for a rewarded video.
 * ShowAdvertisingVideo starts the video, whose callback sends the video's id to the gift context
 * as a refill request. The answer arrives through OnTreasuryRefilled, and AdvertisingVideoWatched
 * emits only if the video object accepts its code. Separately, Update recalculates the amounts and
 * the number of videos whenever the treasury or the ad rewards change.
 */
using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Core.Client.UI;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>Offers to refill an empty treasury.</summary>
public sealed partial class TreasuryEmptyModel(
    IRoomController roomController, IAdvertisingManager advertisingManager, IAdRewardsInfo adRewardsInfo, IVipPassInfo vipPassInfo, ILogger log)
    : ModelBase<TreasuryEmptyModel>(log), ITreasuryModel
{
    /// <summary>
    /// Null without a room or a gift context. Refill requests are then dropped, and no VIP pass
    /// offer is made.
    /// </summary>
    private IMatchBonusGiftContext? _giftContext;
    /// <summary>
    /// Created in OnInitialize, like the subject below, so the members that use them need an
    /// initialized model.
    /// </summary>
    private RewardedVideo _video = null!;
    private ISubject<bool> _advertisingVideoWatched = null!;

    [Observable] public partial int TreasuryLevel { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    [Observable] public partial int KroblesRefillAmount { get; private set; }

    [Observable] public partial int BpRefillAmount { get; private set; }

    [Observable] public partial bool IsAdvertisingVideoAvailable { get; private set; }

    [Observable] public partial int CurrentAdsCount { get; private set; }

    [Observable] public partial int MaxAdsCount { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>Emits a value when the server has refilled the treasury.</summary>
    public IObservable<bool> AdvertisingVideoWatched => _advertisingVideoWatched;

    public IObservable<AdvertisingErrorType> AdvertisingVideoError => _video.Failed;

    public void ShowAdvertisingVideo() => _video.Show();

    /// <summary>Leaves for the lobby, where the VIP pass is offered.</summary>
    public void GoToStore() => vipPassInfo.LeaveForShop(roomController);

    /// <summary>Whether to offer the VIP pass, which happens after a certain number of videos.</summary>
    public bool IsReadyToShowVipPassOffer() =>
        !vipPassInfo.IsVipPassActive
        && _giftContext?.VipPass.IsOfferDue(adRewardsInfo.AdRewards) == true
        && roomController.Room?.RequestContext<IMatchContext>()?.GameModeIdent.IsTutorialOrOnboardMode() != true;

    protected override void OnInitialize()
    {
        // Created before the refill subscription, whose handler emits through it.
        _advertisingVideoWatched = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        // The callback reads _giftContext only when it is called, so the field may be assigned
        // after the video is created.
        _video = new RewardedVideo(
                advertisingManager, GameEventAdEx.Placement.Treasury, ScreenType.TreasuryPopUpMatchResultScreen, ActionName.TopUp50Percent,
                videoId => _giftContext?.RequestTreasuryRefill(videoId))
            .AddTo(CompositeDisposable);
        _giftContext = roomController.Room?.RequestContext<IMatchBonusGiftContext>();
        _giftContext?.OnTreasuryRefilled.Subscribe(code =>
        {
            // The subscriber closes the screen.
            if (_video.OnClaimed(code))
                _advertisingVideoWatched.OnNext(true);
        }).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(vipPassInfo, info => info.IsVipPassActive, isActive => IsVipPassActive = isActive);
        var context = roomController.Room?.RequestContext<IMatchContext>();
        context?.When(match => match.Treasury).Subscribe(_ => Update(context)).AddTo(CompositeDisposable);
        adRewardsInfo.When(info => info.AdRewards).Subscribe(_ => Update(context)).AddTo(CompositeDisposable);
        // Sets the first values without depending on a change of either source.
        Update(context);
    }

    private void Update(IMatchContext? context)
    {
        // Without a treasury or any level definition the previous values are kept, which are the
        // defaults on the first call.
        if (context is not { Treasury: { } treasury, TreasuryDef: { Levels.Count: > 0 } def })
            return;
        // The level serves as an index and is limited to the defined ones: with 5 levels, level 7
        // uses index 4. TreasuryLevel still shows 7.
        var level = def.Levels[Math.Clamp(treasury.Level, 0, def.Levels.Count - 1)];
        TreasuryLevel = treasury.Level;
        (Krobles, KroblesCapacity, KroblesRefillAmount, Bp, BpCapacity, BpRefillAmount) = def.GetSums(treasury, vipPassInfo.IsVipPassActive);
        // 0 also stands for a missing definition, and the check below takes 0 as no daily limit.
        MaxAdsCount = _giftContext?.AdsDef?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.CountPerDay ?? 0;
        CurrentAdsCount = adRewardsInfo.AdRewards?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.UsedCount ?? 0;
        // With a limit of 3, a third used video makes this false. There must also be something to
        // refill: one of the two resources below the capacity of its level is enough.
        IsAdvertisingVideoAvailable = (MaxAdsCount == 0 || MaxAdsCount > CurrentAdsCount)
            && (treasury.Bp < level.BpCapacity || treasury.Krobles < level.KroblesCapacity);
    }
}
