using Client.Events.Analytics;
using Client.Platform;
using Client.Rewards;
using Core.Coroutines;
using Game.Common.Definitions.Models.Stuff;
using Screens.Storage;

namespace Lobby.Gifts;

/// <summary>A present for somebody who has been away.</summary>
public sealed class ComebackRewardModel(IStuffExtractorService stuffs, ModelCollection<SmallRewardModel> rewards, ILogger log)
    : ModelBase<ComebackRewardModel>(log)
{
    /// <summary>What the present is made of.</summary>
    public ModelCollection<SmallRewardModel> Rewards => rewards;

    /// <summary>All that was given, for the reveal.</summary>
    public IReadOnlyList<StuffRewardDescription> RawRewards { get; private set; } = [];

    public void SetRewards(IReadOnlyList<StuffRewardDescription> rawRewards, StuffRewardDescription? initialReward)
    {
        RawRewards = rawRewards;
        rewards.AddRange(stuffs.GetParts(initialReward), static (reward, model) => model.InitializeFromData(reward));
    }

    protected override void OnDispose() => rewards.Clear();
}

public sealed class ComebackRewardViewModel(
    ITopControlsController topControls,
    INativeButtonsHandler nativeButtons,
    IUIManager uiManager,
    ILocalPlayerPrefs preferences,
    ViewModelCollection<SmallRewardViewModel, SmallRewardModel> rewards,
    ComebackRewardModel model,
    ILogger log) : ViewModelBase<ComebackRewardModel, ComebackRewardViewModel>(model, log)
{
    private const string AppearCount = "ComebackRewardAppearCount";

    public ViewModelCollection<SmallRewardViewModel, SmallRewardModel> Rewards => rewards;

    /// <summary>Everything is shown once more, one after the other; this screen stays below until then.</summary>
    public void CloseHandler() => uiManager.RevealRewards(Model.RawRewards, Model.Dispose);

    protected override void OnInitialize()
    {
        rewards.Bind(Model.Rewards);
        // It is his already: who wants to play at once may.
        nativeButtons.OnNativeButtonClicked.Where(_ => IsFocused).Subscribe(_ => CloseScreen()).AddTo(Model.CompositeDisposable);
        var count = preferences.GetInt(AppearCount, 0) + 1;
        preferences.SetInt(AppearCount, count);
        new GameViewEventComebackRewardScreenAppear(count).Publish();
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (isFocused)
            topControls.SetState(TopControlsState.None);
    }

    protected override void OnDispose() => rewards.Unbind();
}

public sealed class ComebackRewardViewTrigger(IUserProfileController profile, IRoomController roomController, IUIManager uiManager, ILogger log)
    : GiftViewTrigger<ComebackRewardViewTrigger, ComebackRewardData>(roomController, uiManager, log)
{
    protected override string Name => "comeback";

    protected override void OnInitialize()
    {
        base.OnInitialize();
        CompositeDisposable!.Follow(profile, profile => profile.ComebackReward, entry => IsReadyToShow = entry is { IsAvailable: true });
    }

    protected override IObservable<(StatusCode Status, ComebackRewardData Gift)> Claim(IBonusGiftContext gifts) => gifts.ClaimComebackRewards();

    protected override IEnumerator<YieldData> Show(ComebackRewardData gift)
    {
        var model = UIManager.ShowView<ComebackRewardViewModel, ComebackRewardModel>();
        model?.SetRewards(gift.Rewards, gift.InitialReward);
        return WaitUntilClosed(model);
    }
}
