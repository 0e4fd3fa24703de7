using Client.App;
using Client.Battle;
using Client.Events.Analytics;
using Client.Features;
using Client.Platform;
using Core.Client.UI;
using Core.Reactive;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Definitions.Enums;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.Results;

/// <summary>Offers to fill up a treasury that has run dry.</summary>
public sealed partial class TreasuryEmptyModel(
    IRoomController roomController, IAdvertisingManager advertisingManager, IAdRewardsInfo adRewardsInfo, IVipPassInfo vipPassInfo, ILogger log)
    : ModelBase<TreasuryEmptyModel>(log)
{
    private const string Placement = "Treasury";

    // Of a video that was begun here. Others show some, too.
    private bool _isWaiting;
    private IMatchBonusGiftContext? _gifts;
    private ISubject<bool> _advertisingVideoWatched = null!;
    private ISubject<AdvertisingErrorType> _advertisingVideoError = null!;

    [Observable] public partial int TreasuryLevel { get; private set; }

    [Observable] public partial int Krobles { get; private set; }

    [Observable] public partial int Bp { get; private set; }

    [Observable] public partial int KroblesCapacity { get; private set; }

    [Observable] public partial int BpCapacity { get; private set; }

    /// <summary>What comes by itself, time by time.</summary>
    [Observable] public partial int KroblesRefillAmount { get; private set; }

    [Observable] public partial int BpRefillAmount { get; private set; }

    [Observable] public partial bool IsAdvertisingVideoAvailable { get; private set; }

    [Observable] public partial int CurrentAdsCount { get; private set; }

    [Observable] public partial int MaxAdsCount { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>The server has filled it up.</summary>
    public IObservable<bool> AdvertisingVideoWatched => _advertisingVideoWatched;

    public IObservable<AdvertisingErrorType> AdvertisingVideoError => _advertisingVideoError;

    public void ShowAdvertisingVideo()
    {
        _isWaiting = true;
        new GameEventAdVideoStarted(Placement, (int)ScreenType.TreasuryPopUpMatchResultScreen, nameof(ActionName.TopUp50Percent), 0, 0).Publish();
        advertisingManager.ShowRewardedVideo(Placement);
    }

    protected override void OnInitialize()
    {
        _advertisingVideoWatched = RxExtensions.CreateSubject<bool>().AddTo(CompositeDisposable);
        _advertisingVideoError = RxExtensions.CreateSubject<AdvertisingErrorType>().AddTo(CompositeDisposable);
        _gifts = roomController.Room?.RequestContext<IMatchBonusGiftContext>();
        _gifts?.OnTreasuryRefilled.Subscribe(OnTreasuryRefilled).AddTo(CompositeDisposable);
        advertisingManager.VideoWatchResult.Subscribe(OnVideoWatched).AddTo(CompositeDisposable);
        advertisingManager.AdvertisingError.Subscribe(error => OnAdvertisingError(error.Type, error.Code)).AddTo(CompositeDisposable);
        vipPassInfo.When(info => info.IsVipPassActive)
            .StartWith(vipPassInfo.IsVipPassActive)
            .Subscribe(isActive => IsVipPassActive = isActive)
            .AddTo(CompositeDisposable);
        var context = roomController.Room?.RequestContext<IMatchContext>();
        context?.When(match => match.Treasury).Subscribe(_ => Update(context)).AddTo(CompositeDisposable);
        adRewardsInfo.When(info => info.AdRewards).Subscribe(_ => Update(context)).AddTo(CompositeDisposable);
        Update(context);
    }

    protected override void OnDispose() => _isWaiting = false;

    private void Update(IMatchContext? context)
    {
        if (context is not { Treasury: { } treasury, TreasuryDef: { Levels.Count: > 0 } def })
            return;
        var index = Math.Clamp(treasury.Level, 0, def.Levels.Count - 1);
        var (level, isVip) = (def.Levels[index], vipPassInfo.IsVipPassActive);
        TreasuryLevel = treasury.Level;
        (Krobles, Bp) = (treasury.Krobles, treasury.Bp);
        KroblesCapacity = def.GetKroblesCapacity(index, treasury.BoosterLevel, isVip);
        KroblesRefillAmount = def.GetKroblesRefill(index, treasury.BoosterLevel, isVip);
        BpCapacity = def.GetBpCapacity(index, isVip);
        BpRefillAmount = level.RefillBp;
        MaxAdsCount = _gifts?.AdsDef?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.CountPerDay ?? 0;
        CurrentAdsCount = adRewardsInfo.AdRewards?.Points.GetValueOrDefault(AdRewardPointCode.TreasuryRefill)?.UsedCount ?? 0;
        IsAdvertisingVideoAvailable = (MaxAdsCount == 0 || MaxAdsCount > CurrentAdsCount)
            && (treasury.Bp < level.BpCapacity || treasury.Krobles < level.KroblesCapacity);
    }

    private void OnVideoWatched(AdsWatchResult result)
    {
        if (!_isWaiting)
            return;
        if (result.Status == AdsWatchStatus.Success)
            _gifts?.RequestTreasuryRefill(result.VideoId);
        else
            _isWaiting = false;
    }

    private void OnTreasuryRefilled(AdRewardResultCode code)
    {
        if (code != AdRewardResultCode.Success)
        {
            var (type, number) = code.ToAdvertisingStatusCode();
            OnAdvertisingError(type, number);
            return;
        }
        _isWaiting = false;
        new GameEventAdVideoFinished(Placement, (int)ScreenType.TreasuryPopUpMatchResultScreen, nameof(ActionName.TopUp50Percent), 0, 0).Publish();
        // Whoever hears of it closes the screen.
        _advertisingVideoWatched.OnNext(true);
    }

    private void OnAdvertisingError(AdvertisingErrorType type, int code)
    {
        if (!_isWaiting)
            return;
        _isWaiting = false;
        _advertisingVideoError.OnNext(type);
        new GameEventAdVideoError(Placement, (int)ScreenType.TreasuryPopUpMatchResultScreen, code, 0, 0).Publish();
    }
}
