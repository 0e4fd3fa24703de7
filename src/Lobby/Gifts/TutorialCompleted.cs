/*
 * Shows the present for the tutorial once the profile reports the tutorial battle as current mode
 * and the reward as not yet received. The trigger sets IsReadyToShow from these two values, and
 * its base class claims the gift and calls Show. Model and view model add nothing to their base
 * classes, so the parts of all rewards are shown at once, and CloseHandler just closes the screen.
 */
using Client.Platform;
using Client.Rewards;
using Core.Coroutines;
using Game.Client.Vellum.GameViewEvents.Tutorial;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;

namespace Lobby.Gifts;

/// <summary>The present for finishing the first matches.</summary>
public sealed class TutorialCompletedModel(IStuffExtractorService stuffs, ModelCollection<SmallRewardModel> rewards, ILogger log)
    : PresentModel<TutorialCompletedModel>(stuffs, rewards, log);

public sealed class TutorialCompletedViewModel(
    ITopControlsController topControls,
    INativeButtonsHandler nativeButtons,
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> rewards,
    TutorialCompletedModel model,
    ILogger log) : PresentViewModel<TutorialCompletedModel, TutorialCompletedViewModel>(topControls, nativeButtons, rewards, model, log);

public sealed class TutorialCompletedView : ViewBase<TutorialCompletedViewModel>
{
    /// <summary>
    /// Runs each time the view is enabled, so enabling it again publishes another event.
    /// </summary>
    protected override void OnEnable() => new GameViewEventTutorialCompletedAppear().Publish();
}

public sealed class TutorialCompletedViewTrigger(IUserProfileController profile, IRoomController roomController, IUIManager uiManager, ILogger log)
    : GiftViewTrigger<TutorialCompletedViewTrigger, IReadOnlyList<StuffRewardDescription>>(roomController, uiManager, log)
{
    protected override string Name => "tutorial";

    protected override void OnInitialize()
    {
        // Requests the gift context, without which the base class cannot claim.
        base.OnInitialize();
        // StartWith evaluates the current values at once, so readiness does not depend on a later
        // change. Item1 is the received flag and Item2 the mode: (false, TutorialBattle) makes the
        // trigger ready, (true, TutorialBattle) does not.
        profile.WhenAny(profile => profile.IsTutorialRewardReceived, profile => profile.CurrentGameMode)
            .StartWith((profile.IsTutorialRewardReceived, profile.CurrentGameMode))
            .Subscribe(now => IsReadyToShow = !now.Item1 && now.Item2 == GameModeCode.TutorialBattle).AddTo(CompositeDisposable!);
    }

    protected override IObservable<(StatusCode Status, IReadOnlyList<StuffRewardDescription> Gift)> Claim(IBonusGiftContext gifts) =>
        gifts.ClaimTutorialReward();

    protected override IEnumerator<YieldData> Show(IReadOnlyList<StuffRewardDescription> gift)
    {
        var model = UIManager.ShowView<TutorialCompletedViewModel, TutorialCompletedModel>();
        // Skipped if no view was opened, since the model is then null.
        model?.SetRewards(gift);
        return WaitUntilClosed(model);
    }
}
