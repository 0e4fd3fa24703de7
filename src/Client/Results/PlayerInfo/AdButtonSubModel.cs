/*
 * Runs the rewarded video offered on the match result screen and publishes what its button shows:
 * the daily counts, the reset time, the VIP state and whether a video may still raise the reward.
 * OnInitialize connects it to the room's gift and match contexts, the ad rewards and the VIP pass.
 * ShowAdvertisingVideo starts the video, whose id goes to the gift context as a claim, and an
 * accepted answer comes out of AdvertisingVideoWatched. Both observables and ShowAdvertisingVideo
 * need OnInitialize to have run, because it creates the subject and the video.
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
using Game.Common.Entities.Ads;
using Game.Common.Entities.MatchResult;
using Microsoft.Extensions.Logging;

namespace Client.Results;

/// <summary>A video that gives a fixed reward at once, and increases the rewards of the next matches.</summary>
public sealed partial class AdButtonSubModel(
    IAdvertisingManager advertisingManager, IAdRewardsInfo adRewardsInfo, IRoomController roomController, IVipPassInfo vipPassInfo, ILogger log)
    : SubModelBase<AdButtonSubModel>(log)
{
    private IMatchBonusGiftContext? _giftContext;
    private RewardedVideo _video = null!;
    private ISubject<BattleBonusRewards> _advertisingVideoWatched = null!;

    [Observable] public partial bool IsTutorialGameMode { get; private set; }

    /// <summary>Whether no earlier video has increased the reward of this match. If one has, a VIP pass is offered, not another video.</summary>
    [Observable] public partial bool AdConditionsMet { get; private set; }

    [Observable] public partial int BonusBattlesAmount { get; private set; }

    [Observable] public partial bool IsVipPassActive { get; private set; }

    /// <summary>Whether to offer the VIP pass, which happens after a certain number of videos.</summary>
    [Observable] public partial bool IsReadyToShowVipPassOffer { get; private set; }

    [Observable] public partial int CurrentAdsCount { get; private set; }

    [Observable] public partial int MaxAdsCount { get; private set; }

    /// <summary>When the number of watched videos is reset, by the server's clock.</summary>
    [Observable] public partial DateTime UpdateTime { get; private set; }

    public IObservable<BattleBonusRewards> AdvertisingVideoWatched => _advertisingVideoWatched;

    public IObservable<AdvertisingErrorType> AdvertisingError => _video.Failed;

    public void ShowAdvertisingVideo() => _video.Show();

    /// <summary>Leaves for the lobby, where the VIP pass is offered.</summary>
    public void GoToStore() => vipPassInfo.LeaveForShop(roomController);

    protected override void OnInitialize()
    {
        _advertisingVideoWatched = RxExtensions.CreateSubject<BattleBonusRewards>().AddTo(CompositeDisposable);
        // The callback reads _giftContext when it is called, not now, so the field may be assigned
        // after the video is created. Without a gift context no claim is sent.
        _video = new RewardedVideo(
                advertisingManager, GameEventAdEx.Placement.Booster, ScreenType.MatchResultScreen, ActionName.Booster,
                videoId => _giftContext?.RequestClaimBattleReward(videoId))
            .AddTo(CompositeDisposable);
        _giftContext = roomController.Room?.RequestContext<IMatchBonusGiftContext>();
        BonusBattlesAmount = _giftContext?.AdsDef?.BattleReward.BonusCount ?? 0;
        // Without a gift context the null-conditional call skips the whole chain, AddTo included.
        // Rewards are passed on only if the video accepts the code of the claim.
        _giftContext?.OnBattleBonusClaimed.Subscribe(claim =>
        {
            if (_video.OnClaimed(claim.Code))
                _advertisingVideoWatched.OnNext(claim.Rewards);
        }).AddTo(CompositeDisposable);
        CompositeDisposable.Follow(vipPassInfo, info => info.IsVipPassActive, isActive => IsVipPassActive = isActive);
        var context = roomController.Room?.RequestContext<IMatchContext>();
        // StartWith supplies the current mode, so IsTutorialGameMode is set without waiting for a
        // change.
        context?.When(match => match.GameModeIdent)
            .StartWith(context.GameModeIdent)
            .Subscribe(mode => IsTutorialGameMode = mode.IsTutorialOrOnboardMode())
            .AddTo(CompositeDisposable);
        // UpdateCondition needs both the ad rewards and the match reward. Whichever of them
        // changes arrives as the argument, and the other is read at that moment. _giftContext has
        // to be set by now, since the daily limit comes from it.
        context?.When(match => match.MatchReward)
            .Subscribe(reward => UpdateCondition(adRewardsInfo.AdRewards, reward))
            .AddTo(CompositeDisposable);
        CompositeDisposable.Follow(adRewardsInfo, info => info.AdRewards, rewards => UpdateCondition(rewards, context?.MatchReward));
    }

    private void UpdateCondition(AdRewardsEntry? adRewards, PlayerMatchRewardDto? matchReward)
    {
        // A missing reward doesn't match the pattern, so the condition is false until the match
        // reward is known.
        AdConditionsMet = matchReward is { IsAdBonusApplied: false };
        CurrentAdsCount = adRewards?.Points.GetValueOrDefault(AdRewardPointCode.BattleBonus)?.UsedCount ?? 0;
        // A missing daily limit becomes 0, which the view model treats as all videos viewed.
        MaxAdsCount = _giftContext?.AdsDef?.Points.GetValueOrDefault(AdRewardPointCode.BattleBonus)?.CountPerDay ?? 0;
        // Without ad rewards this is DateTime.MinValue, for which the view model starts no
        // countdown.
        UpdateTime = adRewards?.UpdateTime ?? default;
        IsReadyToShowVipPassOffer = !vipPassInfo.IsVipPassActive && _giftContext?.VipPass.IsOfferDue(adRewards) == true;
    }
}
