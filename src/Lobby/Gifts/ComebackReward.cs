/*
 * Offers the comeback present whenever the profile marks it as available, and shows it in two
 * stages. The trigger follows the profile entry, its base class claims the present through
 * ClaimComebackRewards, and Show hands the answer to the model. The screen then displays the parts
 * of the initial reward, while RawRewards holds everything granted until CloseHandler reveals it
 * and disposes of the model.
 */
using Client.Events.Analytics;
using Client.Platform;
using Client.Rewards;
using Core.Coroutines;
using Game.Common.Definitions.Models.Stuff;
using Screens.Storage;

namespace Lobby.Gifts;

/// <summary>The present for a player who returns after a longer time.</summary>
public sealed class ComebackRewardModel(IStuffExtractorService stuffs, ModelCollection<SmallRewardModel> rewards, ILogger log)
    : PresentModel<ComebackRewardModel>(stuffs, rewards, log)
{
    /// <summary>All granted rewards, which are revealed when the player clicks on the button that takes them.</summary>
    public IReadOnlyList<StuffRewardDescription> RawRewards { get; private set; } = [];

    public void SetRewards(IReadOnlyList<StuffRewardDescription> rawRewards, StuffRewardDescription? initialReward)
    {
        // Stored apart from the displayed rewards, because CloseHandler needs the full list later.
        RawRewards = rawRewards;
        // Only the initial reward goes to the base overload, which splits it into the parts on the
        // screen.
        SetRewards([initialReward]);
    }
}

public sealed class ComebackRewardViewModel(
    ITopControlsController topControls,
    INativeButtonsHandler nativeButtons,
    IUIManager uiManager,
    ILocalPlayerPrefs preferences,
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> rewards,
    ComebackRewardModel model,
    ILogger log) : PresentViewModel<ComebackRewardModel, ComebackRewardViewModel>(topControls, nativeButtons, rewards, model, log)
{
    private const string AppearCount = "ComebackRewardAppearCount";

    /// <summary>Reveals all rewards one by one, and then closes this screen.</summary>
    public override void CloseHandler() => uiManager.RevealRewards(Model.RawRewards, Model.Dispose);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // Counts the current appearance too: with nothing stored the event reports 1, the next
        // time 2.
        var count = preferences.GetInt(AppearCount, 0) + 1;
        preferences.SetInt(AppearCount, count);
        new GameViewEventComebackRewardScreenAppear(count).Publish();
    }
}

public sealed class ComebackRewardViewTrigger(IUserProfileController profile, IRoomController roomController, IUIManager uiManager, ILogger log)
    : GiftViewTrigger<ComebackRewardViewTrigger, ComebackRewardData>(roomController, uiManager, log)
{
    protected override string Name => "comeback";

    protected override void OnInitialize()
    {
        base.OnInitialize();
        // The pattern is also false for a null entry, so a profile without this reward shows
        // nothing.
        CompositeDisposable!.Follow(profile, profile => profile.ComebackReward, entry => IsReadyToShow = entry is { IsAvailable: true });
    }

    protected override IObservable<(StatusCode Status, ComebackRewardData Gift)> Claim(IBonusGiftContext gifts) => gifts.ClaimComebackRewards();

    protected override IEnumerator<YieldData> Show(ComebackRewardData gift)
    {
        var model = UIManager.ShowView<ComebackRewardViewModel, ComebackRewardModel>();
        // ShowView can yield null, in which case no rewards are handed over.
        model?.SetRewards(gift.Rewards, gift.InitialReward);
        return WaitUntilClosed(model);
    }
}
