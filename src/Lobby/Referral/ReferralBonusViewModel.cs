/*
 * Shows the referral code, the reward rows and either a progress counter or a countdown to the
 * next week. ReferralBonusViewModel listens to the model's two counts and switches to the
 * countdown once the claimed rewards reach the total. When the countdown expires it asks the model
 * to refresh, and the changed count leads back to the counter. Each ReferralBonusRewardViewModel
 * handles the click on its own row, and the rebuilt profile data later replaces that row.
 */
using Client.Events.Analytics;
using Client.Rewards;
using Client.Sharing;
using Core.Client.Vellum.UI.Extensions;
using Core.Rx.IoC;
using Core.Time;
using Lobby.Gifts;
using Screens.Formatting;
using Screens.Storage;

namespace Lobby.Referral;

/// <summary>The screen with the player's referral code, and with the rewards for inviting others.</summary>
public sealed partial class ReferralBonusViewModel(
    ReferralBonusModel model,
    ITopControlsController topControls,
    IUIManager uiManager,
    ILocalPlayerPrefs preferences,
    ILocalizer localizer,
    ITimerManager timerManager,
    IReferralBonusStateModel state,
    ViewModelCollection<ReferralBonusRewardViewModel, ReferralBonusRewardModel> rewards,
    ILogger log) : ViewModelBase<ReferralBonusModel, ReferralBonusViewModel>(model, log)
{
    // The button in the lobby reads this key too.
    private const string InfoShown = "ReferralInfoShown";

    /// <summary>
    /// Holds only the current timer and its subscriptions. It is separate from the model's
    /// disposables because it is emptied at each change of the counts, while the subscription to
    /// the counts has to live on.
    /// </summary>
    private readonly ICompositeDisposable _countdown = RxExtensions.CreateCompositeDisposable();

    /// <summary>Whether the rules cover the screen. They open by themselves the first time.</summary>
    [Observable] public partial bool IsInfoVisible { get; private set; }

    public string ReferralCode => state.ReferralCode;

    [Observable] public partial string RewardLabelState { get; private set; } = "";

    [Observable] public partial string RewardProgressCounter { get; private set; } = "";

    [Observable] public partial string RewardResetTimerLabel { get; private set; } = "";

    public ViewModelCollection<ReferralBonusRewardViewModel, ReferralBonusRewardModel> Rewards => rewards;

    public void ShareClickHandler() => uiManager.ShowView<ShareViewModel, ShareModel>()?.SetShareDataModel<ReferralBonusShareSubModel>();

    /// <summary>Opens the screen on which the player can enter another player's code.</summary>
    public void PromocodeClickHandler() => uiManager.ShowView<PromocodeViewModel>();

    public void InfoClickHandler() => ShowInfo(true);

    public void InfoCloseClickHandler() => ShowInfo(false);

    protected override void OnInitialize()
    {
        rewards.Bind(Model.Rewards);
        // Read before the next line sets the key, otherwise the rules would never open by
        // themselves.
        IsInfoVisible = !preferences.GetBool(InfoShown);
        preferences.SetBool(InfoShown, true);
        // StartWith shows the present counts at once, without waiting for a change.
        Model.WhenAny(model => model.ClaimedRewards, model => model.TotalRewards).StartWith((Model.ClaimedRewards, Model.TotalRewards))
            .Subscribe(counts => UpdateRewardCounter(counts.Item1, counts.Item2)).AddTo(Model.CompositeDisposable);
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        // Applies the top controls again on each return to this screen, since other screens set
        // their own state. Whether the rules are open is kept.
        if (isFocused)
            ShowInfo(IsInfoVisible);
    }

    protected override void OnDispose()
    {
        // Stops the timer, whose expiry would otherwise still refresh the model after the screen
        // is gone.
        _countdown.Clear();
        rewards.Unbind();
    }

    private void ShowInfo(bool isVisible)
    {
        // The top controls are hidden while the rules cover the screen, and come back when they
        // close.
        topControls.SetState(isVisible ? TopControlsState.None : TopControlsState.TrophyRoadState);
        IsInfoVisible = isVisible;
    }

    private void UpdateRewardCounter(int claimed, int total)
    {
        // Drops the previous timer first, so that two countdowns never write to the same label.
        _countdown.Clear();
        // With 2 of 5 claimed, the label shows "2/5" with the 2 coloured. At 5 of 5 the code goes
        // on to the timer, and so it does if the total is 0.
        if (claimed < total)
        {
            RewardProgressCounter = $"<color=#FFD80E>{claimed.ToStringInvariant()}</color>/{total.ToStringInvariant()}";
            RewardLabelState = "RewardCounter-State";
            return;
        }
        // The start of this week plus 7 days is the start of the next one, when the claimed
        // rewards of this week stop counting.
        var timer = timerManager.GetClientServerTimerWithMandatoryCall(PreciseDateTime.Now.StartOfWeek().AddDays(7)).AddTo(_countdown);
        _countdown.Follow(timer, timer => timer.TimeLeftInSeconds, seconds => RewardResetTimerLabel = seconds.SecondsToUIFormat(localizer));
        // After the week has changed, RefreshRewards leaves out the old claimed activations.
        // ClaimedRewards then falls, which calls this method again and clears this timer.
        timer.When(timer => timer.IsExpired).Subscribe(_ => Model.RefreshRewards()).AddTo(_countdown);
        RewardLabelState = "Timer-State";
    }
}

public sealed partial class ReferralBonusRewardViewModel(ReferralBonusRewardModel model, IUIManager uiManager, ILogger log)
    : ViewModelBase<ReferralBonusRewardModel, ReferralBonusRewardViewModel>(model, log)
{
    /// <summary>
    /// The index counts from 0, so the first row is labelled "1".
    /// </summary>
    public string RewardIndexLabel => (Model.RewardIndex + 1).ToStringInvariant();

    public bool IsRewardClaimed => Model.State == ReferralBonusRewardState.Claimed;

    public bool IsRewardAvailable => Model.State == ReferralBonusRewardState.Available;

    public bool IsRewardLocked => Model.State == ReferralBonusRewardState.Locked;

    /// <summary>Every other row has a background.</summary>
    public bool IsBackgroundActive => Model.RewardIndex % 2 == 0;

    public void ClickHandler()
    {
        if (!IsRewardAvailable)
            return;
        Model.ClaimReward().Subscribe(
            claim =>
            {
                // Published for each reply, even if the status below isn't Ok, but not when the
                // request ends in an error.
                new GameEventPromoCodeRewardClaim().Publish();
                if (claim.Status == StatusCode.Ok)
                    uiManager.RevealRewards(claim.Rewards);
                else
                    uiManager.NonCriticalErrorNotification();
            },
            error =>
            {
                Log.Error("Error while claiming referral bonus reward", error);
                uiManager.NonCriticalErrorNotification();
            });
    }
}
