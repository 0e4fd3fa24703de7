/*
 * Turns the state of the ad button's model into labels, visibility flags and tweens for the match
 * result screen. A click locks the button and starts the video; a granted reward fills GainsLabel,
 * which hides the counter and the timer, while an error unlocks the button again. The reset time
 * from the model drives a countdown, whose timer is replaced when that time changes. The
 * scale-down tween continues where the scale-up tween ends, and finishes by graying the button
 * out.
 */
using System.Globalization;
using System.Numerics;
using Client.Battle;
using Client.Platform;
using Client.Results;
using Client.Server;
using Client.VipPass;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Core.Rx.IoC;
using Microsoft.Extensions.Logging;
using Screens.Formatting;
using Screens.Widgets.Tweens;

namespace Game.Client.Vellum.Fight.UI.ViewModels.MatchResults;

/// <summary>The button for the video. Like the other bonuses, it is animated while its share of the reward is counted.</summary>
public sealed partial class AdButtonSubViewModel(
    AdButtonSubModel model, ITweenManager tweenManager, IUIManager uiManager, ILocalizer localizer, ITimerManager timerManager, ILogger log)
    : SubViewModelBase<AdButtonSubModel, AdButtonSubViewModel>(model, log), IBonusTemplate
{
    private const float PulseScale = 1.3f;
    private const float PulseDuration = 0.7f;

    /// <summary>
    /// Holds the timer for the current reset time and its subscription. It is cleared, not
    /// disposed, so that it can be filled again.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();

    public string AdLabel => string.Format(
        CultureInfo.InvariantCulture, localizer.Localize("MATCHES_ADVERTISING_DESCRIPTION"), Model.BonusBattlesAmount);

    public string AdsCounterLabel => $"{Model.CurrentAdsCount.ToStringInvariant()}/{Model.MaxAdsCount.ToStringInvariant()}";

    /// <summary>
    /// Also true if the limit is 0, as it is without an ad definition, because 0 &gt;= 0.
    /// </summary>
    public bool IsAllAdsViewed => Model.CurrentAdsCount >= Model.MaxAdsCount;

    /// <summary>
    /// An active VIP pass wins over the other states, and tutorial modes get an empty one.
    /// Otherwise the choice depends on whether a video has already increased the reward of this
    /// match.
    /// </summary>
    public string AdsGroupStates =>
        Model.IsVipPassActive ? "VipActive-State" : Model.IsTutorialGameMode ? "" : Model.AdConditionsMet ? "NoVip-State" : "Vip-State";

    /// <summary>Whether to show the time until videos are available again.</summary>
    public bool IsTimerShown => IsAllAdsViewed && AdsResetTimerLabel.Length > 0 && !HasGains;

    /// <summary>
    /// Counter and timer exclude each other, and both give way to the gains once a video has paid
    /// out.
    /// </summary>
    public bool IsCountShown => !IsTimerShown && !HasGains;

    /// <summary>The reward that the video has given at once. The results of the next matches show a badge with its bonus instead.</summary>
    [Observable] public partial string GainsLabel { get; private set; } = "";

    public bool HasGains => GainsLabel.Length > 0;

    [Observable] public partial bool IsInteractable { get; private set; }

    /// <summary>Whether the bonus has already been counted.</summary>
    [Observable] public partial bool IsGrayedOut { get; private set; }

    [Observable] public partial Vector3 Scale { get; private set; } = Vector3.One;

    [Observable] public partial string AdsResetTimerLabel { get; private set; } = "";

    public Source Source => Source.AdActivation;

    public IReadOnlyCollection<Resource> Resources { get; } = [Resource.Bp, Resource.Kroble];

    public void OnButtonClick()
    {
        if (!IsInteractable)
            return;
        // The lock stays until an error arrives, so a second click can't start another video
        // meanwhile.
        IsInteractable = false;
        Model.ShowAdvertisingVideo();
    }

    public void OnVipPassButtonClick() => Model.GoToStore();

    public ITween BuildScaleUpTween() => tweenManager.BuildTween().Float(1f, PulseScale, PulseDuration, SetScale, Ease.EaseOutQuint);

    /// <summary>
    /// Starts at PulseScale, where the scale-up tween ends; with different values the button would
    /// jump. It turns gray only after the scale is back at 1.
    /// </summary>
    public ITween BuildScaleDownTween() => tweenManager.BuildTweenChain()
        .Float(PulseScale, 1f, PulseDuration, SetScale, Ease.EaseOutQuint)
        .TweenAction(() => IsGrayedOut = true)
        .Sequence();

    /// <summary>
    /// The button has no number that grows with delta, so this step is an empty sequence.
    /// </summary>
    public ITween BuildProcessTween(int delta) => tweenManager.BuildTweenChain().EmptyTween().Sequence();

    protected override void OnInitialize()
    {
        IsGrayedOut = false;
        Model.AdvertisingVideoWatched.Subscribe(OnAdVideoWatched).AddTo(Model.CompositeDisposable);
        Model.AdvertisingError.Subscribe(OnAdvertisingError).AddTo(Model.CompositeDisposable);
        Model.CompositeDisposable.Follow(Model, model => model.UpdateTime, OnUpdateTimeChanged);
        // Evaluated once, so the model must already hold its condition and counts.
        IsInteractable = Model.AdConditionsMet && !IsAllAdsViewed;
    }

    protected override void OnDispose() => _countdown.Clear();

    private void SetScale(float scale) => Scale = new Vector3(scale);

    private void OnAdVideoWatched(BattleBonusRewards rewards)
    {
        GainsLabel = RewardExtensions.DescribeGains(rewards.Krobles, rewards.Bp);
        if (Model.IsReadyToShowVipPassOffer)
            uiManager.ShowView<VipPassOfferBattleViewModel>();
    }

    private void OnAdvertisingError(AdvertisingErrorType type)
    {
        IsInteractable = true;
        uiManager.ShowAdvertisingError(type);
    }

    private void OnUpdateTimeChanged(DateTime time)
    {
        // The old timer has to go first, or it would keep writing its own seconds to the label.
        _countdown.Clear();
        // MinValue is what the model gives without ad rewards. Neither bound is a real reset time,
        // so no timer is started, and while the label is empty IsTimerShown stays false.
        if (time == DateTime.MinValue || time == DateTime.MaxValue)
            return;
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(time).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => AdsResetTimerLabel = seconds.SecondsToUIFormat(localizer));
    }
}
