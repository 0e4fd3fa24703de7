/*
 * Runs the title screen: it shows the player's figure, passes visibility and focus on to the
 * panels, opens popups and handles the native back button. OnInitialize creates the figure,
 * subscribes to the model and the loading screen, and binds a view model to each sub-model. When
 * the screen is visible and loading is over, ShowGains plays the gained currencies and passes
 * TryShowPopup on as the next step. The figure follows a similar rule, since its skeleton is only
 * published once the loading screen is gone. Time of focus and time of the last press together
 * decide whether two presses ask the player to leave.
 */
using System.Globalization;
using Client.Events.Analytics;
using Client.Platform;
using Client.Skeletons;
using Client.Themes;
using Client.Widgets;
using Client.Widgets.Scoring;
using Core.Client.Vellum.UI.Extensions;
using Core.Coroutines;
using Engine;
using Lobby.App;
using Lobby.Arsenal;
using Lobby.Profile;
using Lobby.Quests;
using Screens.Skeletons;
using Screens.Storage;

namespace Lobby.TitleScreen;

/// <summary>The first screen of the lobby, with the player's character, the button that starts a match, and panels for all features.</summary>
public sealed partial class TitleScreenViewModel(
    ISkeltaSkeletonManager skeletons,
    IUIManager uiManager,
    ITopControlsController topControls,
    IGamePreloader preloader,
    INativeButtonsHandler nativeButtons,
    IMetaTutorialStateModel lessons,
    IViewTriggerSystem popups,
    ITextEffectConfigs textEffects,
    IScoringManager scoring,
    ICoroutineManager coroutines,
    ILocalPlayerPrefs preferences,
    GameConfig server,
    TitleScreenModel model,
    ISubViewModelFactory subViewModelFactory,
    ILogger log) : ViewModelWithSubViewModelBase<TitleScreenModel, TitleScreenViewModel>(model, subViewModelFactory, log)
{
    // The maximum time between the presses of a double click, in seconds.
    private const float DoubleClickCatchTime = 0.5f;

    // The profile screen sets this key.
    private const string PromocodeShown = "ReferalPromocodeShown";

    private PlayerFigure? _figure;
    /// <summary>
    /// The skin that was last passed to the figure, or 0 after the descriptor was cleared.
    /// </summary>
    private int _actualCharacterSkinId;
    /// <summary>
    /// Null until a first press has counted. A comparison with null is false, so that press can't
    /// complete a double click.
    /// </summary>
    private float? _lastInputTime;
    /// <summary>
    /// Becomes true at the first attempt to show a popup, even if none opens.
    /// </summary>
    private bool _hasAppeared;
    private float _focusTime;

    [Observable] public partial ISkeltaSkeletonBuilderResult? PlayerSkeltaSkeletonBuilderResult { get; private set; }

    [Observable] public partial TitleScreenZoviGameModeSubViewModel? ZoviGameModeSubViewModel { get; private set; }

    [Observable] public partial TitleScreenOfferSubViewModel? OfferSubViewModel { get; private set; }

    [Observable] public partial TitleScreenBattlePassSubViewModel? BattlePassSubViewModel { get; private set; }

    [Observable] public partial TitleScreenTrophyRoadSubViewModel? TrophyRoadSubViewModel { get; private set; }

    [Observable] public partial TitleScreenArsenalSubViewModel? ArsenalSubViewModel { get; private set; }

    [Observable] public partial TitleScreenShopSubViewModel? ShopSubViewModel { get; private set; }

    [Observable] public partial TitleScreenQuestsSubViewModel? QuestsSubViewModel { get; private set; }

    [Observable] public partial TitleScreenDailyRewardSubViewModel? DailyRewardSubViewModel { get; private set; }

    [Observable] public partial TitleScreenReferralBonusSubViewModel? ReferralBonusSubViewModel { get; private set; }

    [Observable] public partial TitleScreenChampionshipSubViewModel? ChampionshipSubViewModel { get; private set; }

    [Observable] public partial TitleScreenCustomizeSubViewModel? CustomizeSubViewModel { get; private set; }

    [Observable] public partial TitleScreenGroupByInvitationSubViewModel? GroupByInvitationSubViewModel { get; private set; }

    /// <summary>The animations in their order. The last one is repeated.</summary>
    public IReadOnlyList<string> PlayerAnimationNames { get; } =
    [
        "start_menu_jump", "start_menu_idle", "start_menu_idle_2", "start_menu_idle",
        "start_menu_look", "start_menu_idle_2", "start_menu_shop", "start_menu_idle",
    ];

    /// <summary>
    /// The model counts from 0 and players see numbers from 1, so level 0 is shown as 1. The same
    /// goes for the rank.
    /// </summary>
    public string LevelValueLabel => (Model.LevelValue + 1).ToString(CultureInfo.InvariantCulture);

    public string RankValueLabel => (Model.RankValue + 1).ToString(CultureInfo.InvariantCulture);

    public string RatingLabel => Model.BattleRating.ToString(CultureInfo.InvariantCulture);

    public string PlayerValueLabel => Model.PlayerName.Trim();

    public ITextEffectTheme? PlayerNameTheme => textEffects.GetNameTheme(Model.IsVipPassActive);

    public bool IsVipActive => Model.IsVipPassActive;

    public string PedestalSprite => PlayerPictures.GetPedestal(Model.PedestalId);

    public string GraveSprite => PlayerPictures.GetGrave(Model.GraveId);

    public string? PlayerAvatarSprite => PlayerPictures.GetAvatar(Model.AvatarId);

    /// <summary>The buttons on the left side.</summary>
    public string[] LeftButtonsGroupIds =>
    [
        "SubVM_ShopButton", "SubVM_ArsenalButton",
        .. Model.IsQuestAvailable ? ["SubVM_QuestsButton"] : Array.Empty<string>(),
        .. Model.IsReferralBonusAvailable && !server.IsAlone ? ["SubVM_ReferralBonusButton"] : Array.Empty<string>(),
        "SubVM_DailyRewardButton",
    ];

    /// <summary>Whether there are quests about the selected character.</summary>
    [Observable] public partial bool HasQuests { get; private set; }

    [Observable] public partial QuestCounterSubViewModel? QuestCounter { get; private set; }

    /// <summary>Whether the player is no longer new, and hasn't opened the screen for promo codes yet.</summary>
    [Observable] public partial bool IsProfileButtonHighlighted { get; private set; }

    public void BattleClickHandler()
    {
        // A player in a team doesn't start the match directly. The panel of the team gets the
        // start as a callback and decides when to call it.
        if (GroupByInvitationSubViewModel is { IsUserInTeam: true } team)
            team.RequestNotTeamBattle(Model.GoToBattle);
        else
            Model.GoToBattle();
    }

    public void CharacterNamePanelClickHandler() => uiManager.ShowView<ProfileViewModel>();

    public void OpenArsenalByCharacterClickHandler() => uiManager.ShowView<ArsenalViewModel>();

    public void OpenCustomizeByGraveClickHandler() => CustomizeSubViewModel?.OpenCustomizeWindow(CustomizationSection.Grave);

    public void OpenCustomizeByPedestalClickHandler() => CustomizeSubViewModel?.OpenCustomizeWindow(CustomizationSection.Pedestal);

    protected override void OnInitialize()
    {
        topControls.SetState(TopControlsState.TitleState);
        // Has to exist before the descriptor is followed. Otherwise SetPlayerDescriptor would
        // remember the skin without showing it, and would later skip the same skin as already
        // shown.
        _figure = new PlayerFigure(skeletons, Log, OnPlayerSkeletonsCreated);
        Model.CompositeDisposable.Follow(Model, model => model.PlayerDescriptor, SetPlayerDescriptor);
        nativeButtons.OnNativeButtonClicked.Subscribe(_ => OnNativeBackButtonDoubleClicked()).AddTo(Model.CompositeDisposable);
        preloader.PreloaderState.Where(static isVisible => !isVisible).Subscribe(_ =>
        {
            // A skeleton that was finished during loading has been held back by
            // OnPlayerSkeletonsCreated, so it's published here. One that finishes later is
            // published there.
            PlayerSkeltaSkeletonBuilderResult = _figure?.Result;
            ShowGains();
        }).AddTo(Model.CompositeDisposable);
        BindSubViewModel(model => model.ArsenalSubModel, viewModel => viewModel.ArsenalSubViewModel);
        BindSubViewModel(model => model.ZoviGameModeSubModel, viewModel => viewModel.ZoviGameModeSubViewModel);
        BindSubViewModel(model => model.OfferSubModel, viewModel => viewModel.OfferSubViewModel);
        BindSubViewModel(model => model.BattlePassSubModel, viewModel => viewModel.BattlePassSubViewModel);
        BindSubViewModel(model => model.TrophyRoadSubModel, viewModel => viewModel.TrophyRoadSubViewModel);
        BindSubViewModel(model => model.CustomizeSubModel, viewModel => viewModel.CustomizeSubViewModel);
        BindSubViewModel(model => model.ShopSubModel, viewModel => viewModel.ShopSubViewModel);
        BindSubViewModel(model => model.QuestsSubModel, viewModel => viewModel.QuestsSubViewModel);
        BindSubViewModel(model => model.QuestsCounter, viewModel => viewModel.QuestCounter);
        BindSubViewModel(model => model.ChampionshipSubModel, viewModel => viewModel.ChampionshipSubViewModel);
        BindSubViewModel(model => model.ReferralBonusSubModel, viewModel => viewModel.ReferralBonusSubViewModel);
        BindSubViewModel(model => model.DailyRewardSubModel, viewModel => viewModel.DailyRewardSubViewModel);
        BindSubViewModel(model => model.GroupByInvitationSubModel, viewModel => viewModel.GroupByInvitationSubViewModel);
        // The counter is optional. Without it HasQuests stays false.
        if (Model.QuestsCounter is { } quests)
        {
            Model.CompositeDisposable.Follow(quests, quests => quests.RelatedQuestsAmount, amount => HasQuests = amount > 0);
        }
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        // Passed on before the early return, so that the panel learns of both gaining and losing
        // focus.
        ZoviGameModeSubViewModel?.IsFocused = isFocused;
        if (!isFocused)
        {
            // Currencies must not keep flying over the screen that has taken the focus.
            scoring.StopAll();
            return;
        }
        // Set again on each return, since the state may have changed while another screen had the
        // focus.
        topControls.SetState(TopControlsState.TitleState);
        _focusTime = Time.SinceStart;
    }

    protected override void OnVisibilityChanged(bool isVisible)
    {
        // These panels get their visibility from here. The offer and the trophy road wait for it
        // before they create pictures, and the referral bonus updates its marker, so leaving one
        // out would keep it from updating. Panels that aren't bound are skipped.
        foreach (var panel in new IViewModel?[]
            { TrophyRoadSubViewModel, OfferSubViewModel, ChampionshipSubViewModel, ReferralBonusSubViewModel, DailyRewardSubViewModel })
        {
            panel?.IsShown = isVisible;
        }
        if (!isVisible)
            return;
        new GameViewEventTitleScreenViewEnabled().Publish();
        ShowGains();
        // Read again each time the screen appears, since nothing here reports a change of the
        // stored key.
        IsProfileButtonHighlighted = !Model.IsOnboardInProgress && !preferences.GetBool(PromocodeShown);
    }

    protected override void OnDispose()
    {
        // Null passes the check for an equal skin, so this clears the skin id, the published
        // skeleton and the figure.
        SetPlayerDescriptor(null);
        _lastInputTime = null;
    }

    /// <summary>Lets new currencies fly to their counters. Only then a popup may open.</summary>
    private void ShowGains()
    {
        // Both the end of loading and the screen becoming visible lead here. Whichever comes first
        // is turned away by this check, and the second one goes on.
        if (!IsShown || preloader.IsVisible)
            return;
        // Waits for the next frame, because a click may lead through the lobby to another screen or to a match.
        coroutines.ExecuteWithDelay(
            () =>
            {
                // Checked again, because the screen may have been hidden during the delay.
                if (IsShown)
                    scoring.Play(ScoringContext.TitleScreen, TryShowPopup, final: true);
            },
            0f);
    }

    /// <summary>Opens at most one popup each time the lobby appears.</summary>
    private void TryShowPopup()
    {
        // No popup if other views have opened just before the lobby.
        var isFirstAfterOthers = popups.HasOpened && !_hasAppeared;
        // Set before the checks below, so that an attempt they stop still counts, and the next one
        // isn't held back as the first.
        _hasAppeared = true;
        if (isFirstAfterOthers || !IsFocused || lessons.IsTutorialActive)
            return;
        // The offer goes first, but only if no other view has opened. Otherwise, or if the offer
        // isn't ready, the championship gets its chance. The else keeps the two from opening
        // together.
        if (!popups.HasOpened && OfferSubViewModel is { IsReadyToShowPopup: true } offer)
            offer.ShowPopup();
        else if (ChampionshipSubViewModel is { IsReadyToShowPopup: true } championship)
            championship.ShowPopup();
    }

    private void SetPlayerDescriptor(PlayerDescriptor? descriptor)
    {
        // A new descriptor with the same skin doesn't rebuild the figure, so its animation isn't
        // interrupted.
        if (descriptor is not null && descriptor.SkinDef.Id == _actualCharacterSkinId)
            return;
        _actualCharacterSkinId = descriptor?.SkinDef.Id ?? 0;
        // The old skeleton is withdrawn before the new one is requested, so the previous character
        // isn't shown in the meantime.
        PlayerSkeltaSkeletonBuilderResult = null;
        _figure?.Show(descriptor);
    }

    /// <summary>Keeps the figure hidden while the loading screen is visible, so that players see it jump in.</summary>
    private void OnPlayerSkeletonsCreated(ISkeltaSkeletonBuilderResult result)
    {
        if (!preloader.IsVisible)
            PlayerSkeltaSkeletonBuilderResult = result;
    }

    /// <summary>
    /// Suppose the screen gets the focus at 10.0 seconds. A press at 10.3 is ignored, one at 11.0
    /// is remembered, and one at 11.4 comes within 0.5 seconds and asks whether to leave. A second
    /// press at 11.7 would be too late and would count as a new first press.
    /// </summary>
    private void OnNativeBackButtonDoubleClicked()
    {
        if (!IsFocused || !Model.IsInitialized)
            return;
        var now = Time.SinceStart;
        if (now - _lastInputTime <= DoubleClickCatchTime)
        {
            uiManager.AskToLeave()
                .WithCloseButton(static () => { })
                .WithNativeClose(nativeButtons, static () => { });
        }
        // The press that has closed another screen doesn't count.
        else if (now - _focusTime > DoubleClickCatchTime)
        {
            _lastInputTime = now;
        }
    }
}

/// <summary>A class of its own, so that the lobby tutorial can find the view by its type.</summary>
public sealed class TitleScreenView : ViewBase<TitleScreenViewModel>;
