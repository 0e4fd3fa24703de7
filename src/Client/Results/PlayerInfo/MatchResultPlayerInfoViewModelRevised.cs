/*
 * Runs the player's own part of the match result screen: it binds the sub view models and then
 * plays one chained animation of the rank, the quests and the treasury. Tweens are started through
 * PlayTween, which tracks the current one in _tween and _isTweenPlaying. A tap during the
 * animation, or the treasury running empty, skips that tween and leads to HandlePopups, which
 * opens at most one treasury popup per instance. The popups report back through observables, whose
 * handlers start the next treasury tween.
 */
using Client.RateUs;
using Client.VipPass;
using Core.Client.UI;
using Core.Client.Vellum.UI;
using Core.Rx;
using Game.Client.Vellum.Fight.UI.ViewModels.MatchResults;
using Game.Client.Vellum.GameViewEvents.MatchResult;
using Microsoft.Extensions.Logging;
using Screens.Events;
using Screens.Widgets.Tweens;

namespace Client.Results;

/// <summary>Counts the rewards of the match one after another. A click skips the animation.</summary>
public sealed partial class MatchResultPlayerInfoViewModelRevised(
    ITweenManager tweenManager,
    MatchResultPlayerInfoModelRevised model,
    ISubViewModelFactory subViewModelFactory,
    TreasuryPanel treasuryPanel,
    IUIManager uiManager,
    ILogger log)
    : ViewModelWithSubViewModelBase<MatchResultPlayerInfoModelRevised, MatchResultPlayerInfoViewModelRevised>(model, subViewModelFactory, log)
{
    private ITween? _tween;
    /// <summary>
    /// True from PlayTween until the tween ends or StopTween skips it. _tween stays set after that,
    /// so it can't tell whether something is playing.
    /// </summary>
    private bool _isTweenPlaying;
    private bool _wasPopupShown;

    [Observable] public partial RankSubViewModel? RankSubViewModel { get; private set; }

    [Observable] public partial CharacterSubViewModel? CharacterSubViewModel { get; private set; }

    [Observable] public partial MatchResultQuestsSubViewModel? QuestsSubViewModel { get; private set; }

    [Observable] public partial AdButtonSubViewModel? AdButtonSubViewModel { get; private set; }

    public TreasuryPanel TreasuryPanel => treasuryPanel;

    public bool IsPlayAgainButtonEnabled => Model.IsPlayAgainAvailable;

    public void TapHandler()
    {
        // Once the animation is over a tap has nothing to skip, and it must not reach HandlePopups
        // either.
        if (!_isTweenPlaying)
            return;
        StopTween();
        // The skip may already have run HandlePopups through OnTreasuryEmptied; _wasPopupShown
        // then makes this second call do nothing.
        HandlePopups();
    }

    /// <summary>Returns to the lobby. After a good match, the first click may ask for a rating instead.</summary>
    public void ExitClickHandler()
    {
        // ShowView is only reached if a rating is allowed. If it returns null, the else branch
        // runs, so the button still leaves the match without the popup.
        if (Model.IsRateUsPopupAllowed(out var reason) && uiManager.ShowView<RateUsViewModel, RateUsModel>() is { } popup)
            popup.RatingReason = reason;
        else
            Model.ExitFromMatchResult();
    }

    public void PlayAgainClickHandler() => Model.PlayAgain();

    protected override void OnInitialize()
    {
        BindSubViewModel(model => model.RankSubModel, viewModel => viewModel.RankSubViewModel);
        BindSubViewModel(model => model.CharacterSubModel, viewModel => viewModel.CharacterSubViewModel);
        BindSubViewModel(model => model.QuestsSubModel, viewModel => viewModel.QuestsSubViewModel);
        BindSubViewModel(model => model.AdButtonSubModel, viewModel => viewModel.AdButtonSubViewModel);
        Model.ResourcesResult.OnAdActivationBonusReceived
            .Subscribe(_ => PlayTween(treasuryPanel.BuildAdTween()))
            .AddTo(Model.CompositeDisposable);
        // PlayIntro reads the sub view models bound above, so it waits for IsInitialized instead
        // of being called from here.
        this.When(viewModel => viewModel.IsInitialized).Subscribe(isInitialized =>
        {
            if (isInitialized)
                PlayIntro();
        }).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose()
    {
        _tween?.Dispose();
        _tween = null;
        treasuryPanel.Dispose();
    }

    private void PlayIntro()
    {
        treasuryPanel.Initialize(Model.ResourcesResult, Model.TreasuryResult, AdButtonSubViewModel!, Model.BonusInfo);
        treasuryPanel.OnTreasuryEmptied.Subscribe(_ => OnTreasuryEmptied()).AddTo(Model.CompositeDisposable);
        var intro = tweenManager.BuildTweenChain().TweenAction(static () => new GameViewEventMatchResultEnter().Publish());
        // Parts that couldn't be created are left out, so that the player can still continue.
        if (RankSubViewModel is { } rank)
            intro.Other(rank.BuildTween());
        if (QuestsSubViewModel is { } quests)
            intro.Other(quests.BuildTweenChain());
        PlayTween(intro.Other(treasuryPanel.BuildTweens()).Sequence());
    }

    private void PlayTween(ITween tween)
    {
        // The old tween has to be skipped before _tween is replaced, because StopTween acts on
        // that field. The flag is set before Play, so that a tween ending within Play leaves it
        // false.
        StopTween();
        _isTweenPlaying = true;
        _tween = tween.AddTo(Model.CompositeDisposable);
        tween.Play(() => _isTweenPlaying = false);
    }

    private void StopTween()
    {
        if (!_isTweenPlaying)
            return;
        // Cleared first, because skipping may empty the treasury, whose handler stops the animation as well.
        _isTweenPlaying = false;
        _tween?.SkipSilently();
    }

    private void OnTreasuryEmptied()
    {
        HandlePopups();
        StopTween();
    }

    private void HandlePopups()
    {
        // The flag is only set once the treasury was emptied, so a tap before that doesn't use up
        // the single popup.
        if (_wasPopupShown || !Model.TreasuryResult.WasEmptied)
            return;
        _wasPopupShown = true;
        // The explanation comes before the offer: when both conditions hold, the refill popup
        // isn't shown.
        if (Model.TreasuryResult.IsFirstEmptied)
            ShowFirstEmptyPopup();
        else if (Model.IsTreasuryRefillAvailable)
            ShowEmptyPopup();
    }

    private void ShowFirstEmptyPopup()
    {
        // Without a popup there is no OnClosed to wait for, so the rest of the rewards is played
        // at once.
        if (uiManager.ShowView<TreasuryFirstEmptyViewModel, TreasuryFirstEmptyModel>() is not { } popup)
        {
            PlayTween(treasuryPanel.BuildAfterFirstEmptyTween());
            return;
        }
        popup.InitFromPlayerResult();
        popup.OnClosed.Subscribe(_ => PlayTween(treasuryPanel.BuildAfterFirstEmptyTween())).AddTo(Model.CompositeDisposable);
    }

    private void ShowEmptyPopup()
    {
        if (uiManager.ShowView<TreasuryEmptyViewModel, TreasuryEmptyModel>() is not { } popup)
            return;
        popup.AdvertisingVideoWatched.Subscribe(_ =>
        {
            popup.Dispose();
            PlayTween(treasuryPanel.BuildTreasuryRefillTween());
            if (popup.IsReadyToShowVipPassOffer())
                uiManager.ShowView<VipPassOfferBattleViewModel>();
        }).AddTo(Model.CompositeDisposable);
    }
}
