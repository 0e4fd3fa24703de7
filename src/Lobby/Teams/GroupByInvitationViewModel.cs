/*
 * Switches between a form to create or join a team and the view of the current team, depending on
 * the model's IsTeamMember. Clicks are passed to the model, whereas the typed code, the open list
 * of modes, the hint and the visit to the arsenal are kept here. OnInitialize binds the three
 * collections and subscribes to errors, the end of the team and the native back button. A visit to
 * the arsenal spans several calls: OpenArsenal sets a flag, regained focus schedules ComeBack, and
 * that tells the model. The view restarts the hint whenever it is enabled.
 */
using System.Globalization;
using Client.App.Notices;
using Client.Events.Analytics;
using Client.Platform;
using Client.Widgets;
using Core.Client.UI.Models.MessageBox;
using Core.Client.Vellum.UI.Extensions;
using Core.Coroutines;
using Engine.Input;
using Lobby.Arsenal;
using Lobby.Matchmaking;
using Screens.Formatting;

namespace Lobby.Teams;

/// <summary>The team's screen. Players without a team can create one, or join another one with its code.</summary>
public sealed partial class GroupByInvitationViewModel(
    ILocalizer localizer,
    ViewModelCollection<GroupByInvitationPlayerViewModel, GroupByInvitationPlayerModel> players,
    ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> stickers,
    ViewModelCollection<ZoviModeGroupInviteItemViewModel, ZoviModeGroupInviteItemModel> locationModes,
    GroupByInvitationModel model,
    ITopControlsController topControls,
    ISocialSharing socialSharing,
    IDeepLinkSettings deepLinks,
    IUserProfileController profile,
    IUIManager uiManager,
    INativeButtonsHandler nativeButtons,
    IVellumAppAdapter appAdapter,
    ICoroutineManager coroutineManager,
    ILogger log) : ViewModelBase<GroupByInvitationModel, GroupByInvitationViewModel>(model, log), IMainScreen
{
    /// <summary>
    /// Both bounds are included: codes of 3 and 8 characters are valid, those of 2 and 9 aren't.
    /// </summary>
    private const int MinCodeLength = 3;
    private const int MaxCodeLength = 8;

    // In seconds.
    private const float HintDelay = 2f;
    /// <summary>
    /// Counted from the end of the delay, so the hint is visible from second 2 to second 5.
    /// </summary>
    private const float HintDisplayTime = 3f;

    /// <summary>
    /// The hint and the return have separate tags, since UpdateHint kills the first at any time and
    /// mustn't cancel the second.
    /// </summary>
    private readonly ulong _hintTag = coroutineManager.NewCoroutineTag();
    private readonly ulong _returnTag = coroutineManager.NewCoroutineTag();
    /// <summary>
    /// Kept so that the question can be closed if the team ends before the player answers.
    /// </summary>
    private MessageBoxModel? _leaveQuestion;
    /// <summary>
    /// True from OpenArsenal until ComeBack has told the model. It distinguishes a return from the
    /// arsenal from other gains of focus.
    /// </summary>
    private bool _isInArsenal;

    public ViewModelCollection<GroupByInvitationPlayerViewModel, GroupByInvitationPlayerModel> Players => players;

    public ViewModelCollection<MatchmakingStickerViewModel, MatchmakingStickerModel> Stickers => stickers;

    public ViewModelCollection<ZoviModeGroupInviteItemViewModel, ZoviModeGroupInviteItemModel> LocationModes => locationModes;

    public string ActiveLayer => Model.IsTeamMember ? "BattleWait" : "GroupSelect";

    public string GroupName => Model.GroupName;

    /// <summary>The code that the player types.</summary>
    [Observable] public partial string? GroupInput { get; set; }

    public bool IsGroupInputNotEmpty => !string.IsNullOrEmpty(GroupInput);

    /// <summary>
    /// A null input has no length, fails the pattern and is invalid.
    /// </summary>
    public bool IsGroupInputValid => GroupInput?.Length is >= MinCodeLength and <= MaxCodeLength;

    /// <summary>The key that creates a team. There is none once the player has typed a code, since Enter joins that team then.</summary>
    public Key? FoundingKey => IsGroupInputNotEmpty ? null : Key.Enter;

    /// <summary>
    /// The opposite of FoundingKey, so Enter belongs to just one of the two buttons at a time.
    /// </summary>
    public Key? JoiningKey => IsGroupInputNotEmpty ? Key.Enter : null;

    public bool IsTeamFull => Model.IsTeamFull;

    public bool IsCurrentPlayerLeader => Model.IsCurrentPlayerLeader;

    public bool IsCurrentPlayerReady => Model.CurrentMemberStatus == TeamInviteMemberStatus.OnTeamScreenReady;

    public string BattleButtonText => localizer.Localize(IsCurrentPlayerReady ? "TEAM_INVITE_BUTTON_DEACTIVATE_LABEL" : "TEAM_INVITE_BUTTON_ACTIVATE_LABEL");

    public bool IsShareButtonAvailable => socialSharing.IsSocialSharingAvailable;

    public bool StickersInteractive => Model.IsStickerAvailable;

    public float StickersPanelAlpha => Model.IsStickerAvailable ? 1f : 0.5f;

    /// <summary>
    /// A mode without texts is shown by the name of its code.
    /// </summary>
    public string ModeNameLabel => localizer.LocalizeTeamMode("NAME", Model.CurrentGameMode) ?? Model.CurrentGameMode.ToString();

    public string ModeExtraMessageLabel => localizer.LocalizeTeamMode("EXTRA_MESSAGE", Model.CurrentGameMode) ?? "";

    public string GameModeIcon => Model.CurrentGameMode.ToIcon();

    /// <summary>Whether the list of modes covers the screen.</summary>
    [Observable] public partial bool LocationSelectOpen { get; set; }

    /// <summary>
    /// Leaders who are ready have to withdraw that before they can change the mode.
    /// </summary>
    public bool LocationSelectAvailableModes => Model.IsCurrentPlayerLeader && !IsCurrentPlayerReady;

    /// <summary>
    /// An increased reward takes precedence over multiples that are merely available. An empty
    /// string means neither.
    /// </summary>
    public string NotificationsStates => Model.CurrentModeRewardLevel != IncreasedRewardLevel.None ? "Multiply-State"
        : Model.AmountOfMultiplesAvailable > 0 ? "Notification-State" : "";

    public string? MultiplyIcon => Model.CurrentModeRewardLevel == IncreasedRewardLevel.None ? null : $"Icons-icon_multiply_{Model.CurrentModeRewardLevel}";

    /// <summary>
    /// A capacity of 0 counts as 1, which avoids a division by zero. For example, 30 of 120 gives
    /// 0.25. The result isn't capped at 1.
    /// </summary>
    public float ProgressBarKrobleFillValue => (float)Model.Krobles / Math.Max(1, Model.KroblesCapacity);

    public string KroblesLabel => string.Create(CultureInfo.InvariantCulture, $"{Model.Krobles}/{Model.KroblesCapacity}");

    public bool IsKrobleProgressBarEmpty => Model.Krobles < 1;

    public float ProgressBarBattlePointFillValue => (float)Model.Bp / Math.Max(1, Model.BpCapacity);

    public string BattlePointsLabel => string.Create(CultureInfo.InvariantCulture, $"{Model.Bp}/{Model.BpCapacity}");

    public bool IsBattlePointProgressBarEmpty => Model.Bp < 1;

    public bool IsTreasuryTimerStarts => Model.SecondsToRefill > 0;

    public string TreasuryTimerLabel => $"{localizer.Localize("REFILL_TIMER_SMALL_LABEL")} {Model.SecondsToRefill.SecondsToUIFormat(localizer)}";

    /// <summary>
    /// Leagues are counted from 0 but shown from 1, so league 0 appears as "1".
    /// </summary>
    public string ZombieLvl => (Model.LeagueNumber + 1).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// A bonus of 15 gives "+15%". Without a bonus the text is empty rather than "+0%".
    /// </summary>
    public string ZombiePowerBonus => Model.LeagueBonusPercent > 0 ? string.Create(CultureInfo.InvariantCulture, $"+{Model.LeagueBonusPercent}%") : "";

    public string ZombiePowerSprite => Model.LeagueNumber.ToPowerSprite();

    public bool IsCloseButtonAvailable => !Model.IsMatchStarting;

    /// <summary>Whether to explain how other players can join.</summary>
    [Observable] public partial bool IsHintShown { get; private set; }

    public void CreateButtonClickHandler()
    {
        if (profile.IsOnboardInProgress)
            uiManager.ShowInfoMessage(localizer.Localize("TEAM_INVITE_LOCKED_LABEL"));
        else
            Model.CreateGroup();
    }

    public void JoinButtonClickHandler()
    {
        if (!string.IsNullOrEmpty(GroupInput))
            Model.JoinGroup(GroupInput);
    }

    public void ClearGroupInput() => GroupInput = null;

    public void DeepLinkButtonClickHandler()
    {
        // The team's name is also its code, so it is appended directly to the link.
        socialSharing.ShareLink($"{localizer.Localize("TEAM_INVITE_SHARED")} {deepLinks.GetDeepLinkUrl()}{Model.GroupName}");
        new GameViewEventGroupByInviteShareLink(Model.GroupName, IsShared: true).Publish();
    }

    /// <summary>
    /// Also runs when a free slot is clicked, see OnInitialize. Only the bare code is copied,
    /// without the link.
    /// </summary>
    public void CopyPasteButtonClickHandler()
    {
        appAdapter.SystemCopyBuffer = Model.GroupName;
        uiManager.ShowInfoMessage(localizer.Localize("TEAM_INVITE_COPIED_MESSAGE"), isGoodNews: true);
        new GameViewEventGroupByInviteShareLink(Model.GroupName, IsShared: false).Publish();
    }

    public void GoToBattleButtonClickHandler() => Model.GoToBattleToggle();

    /// <summary>
    /// Only the OK button leaves the team. The box is remembered because the team may be closed
    /// while it is open.
    /// </summary>
    public void LeaveButtonClickHandler() => _leaveQuestion = uiManager
        .SystemMessage("TEAM_INVITE_LEAVE_POPUP_HEADER", "TEAM_INVITE_LEAVE_POPUP_DESCRIPTION")
        .WithButton("CANCEL", null, isHighlighted: true)
        .WithCloseButton(static () => { })
        .WithNativeClose(nativeButtons, static () => { })
        .WithButton("BUTTON_OKAY_TEXT", Model.LeaveGroup, isHighlighted: false);

    public void LocationSelectBtnClicked()
    {
        if (Model.IsCurrentPlayerLeader)
            LocationSelectOpen = true;
        else
            uiManager.ShowInfoMessage(localizer.Localize("TEAM_INVITE_MODE_WARNING_MESSAGE"));
    }

    /// <summary>
    /// Also called when a mode has been selected, through the mode's OnSelected.
    /// </summary>
    public void LocationSelectedClose() => LocationSelectOpen = false;

    /// <summary>Explains after a short time how other players can join, if the team has room for them.</summary>
    public void UpdateHint()
    {
        // Stops the earlier run, which would otherwise hide the new hint too soon.
        coroutineManager.KillCoroutines(_hintTag);
        // A killed coroutine no longer hides the hint itself.
        IsHintShown = false;
        if (Model is { IsTeamMember: true, IsTeamFull: false })
            coroutineManager.RunCoroutine(ShowHint(), _hintTag);
    }

    public void CloseWindow()
    {
        // While the list of modes is open or another screen has the focus, closing isn't meant for
        // this screen.
        if (LocationSelectOpen || !IsFocused)
            return;
        Model.HandleClose();
        CloseScreen();
    }

    protected override void OnInitialize()
    {
        var owner = Model.CompositeDisposable;
        // The initial NoError is harmless, since ShowError ignores it.
        owner.Follow(Model, model => model.CriticalMessage, ShowError);
        // The flag selects the text: a leader reads that the team was disbanded, another member
        // that he was expelled. An open question about leaving has lost its subject and is closed
        // first.
        Model.OnGroupClosed.Subscribe(wasLeader =>
        {
            if (_leaveQuestion is { IsInitialized: true } question)
                question.Dispose();
            ShowMessage(wasLeader ? "TEAM_INVITE_DISBANDED_POPUP_DESCRIPTION" : "TEAM_INVITE_EXPELLED_POPUP_DESCRIPTION");
        }).AddTo(owner);
        stickers.Bind(Model.Stickers);
        // Must precede the loop, which attaches the handlers to the cards that exist after
        // binding.
        players.Bind(Model.Players);
        foreach (var player in players)
        {
            player.OnInvite += CopyPasteButtonClickHandler;
            player.OnChange += OpenArsenal;
        }
        // The list of modes may change while the screen is open.
        locationModes.CollectionChanged += (_, change) =>
        {
            foreach (var mode in change.NewItems?.OfType<ZoviModeGroupInviteItemViewModel>() ?? [])
                mode.OnSelected += LocationSelectedClose;
        };
        // Bound after the handler above is attached, so that modes added by the binding can reach
        // it too.
        locationModes.Bind(Model.LocationModes);
        nativeButtons.OnNativeButtonClicked.Subscribe(_ => OnNativeBackButtonClicked()).AddTo(owner);
        // The values are ignored because UpdateHint reads both from the model. A player who joins
        // or leaves can thus start or stop the hint.
        owner.Follow(Model, model => model.IsTeamMember, model => model.IsTeamFull, (_, _) => UpdateHint());
    }

    protected override void OnFocusedChanged(bool isFocused)
    {
        if (!isFocused)
            return;
        topControls.SetState(TopControlsState.None);
        // Waits for the next frame, because a click in the shop may lead through this screen to another one.
        if (_isInArsenal)
            coroutineManager.ExecuteWithDelay(ComeBack, 0f, _returnTag);
    }

    protected override void OnDispose()
    {
        // Both coroutines would otherwise go on to use this screen after its disposal.
        coroutineManager.KillCoroutines(_hintTag);
        coroutineManager.KillCoroutines(_returnTag);
        stickers.Unbind();
        players.Unbind();
        locationModes.Unbind();
    }

    /// <summary>Opens the list of characters, from which the player returns to this screen.</summary>
    private void OpenArsenal()
    {
        Model.HandleClose();
        // Set before the other screen opens, so that the next gain of focus counts as a return.
        _isInArsenal = true;
        uiManager.ShowView<ArsenalViewModel>();
    }

    private void ComeBack()
    {
        // Checked again, because the focus may have moved on during the delay. The flag then stays
        // set, and the next gain of focus tries again.
        if (!IsFocused || !_isInArsenal)
            return;
        _isInArsenal = false;
        Model.ComeBack();
    }

    private void OnNativeBackButtonClicked()
    {
        // The button can be pressed while the model isn't initialized, and there is nothing to
        // close then.
        if (!Model.IsInitialized)
            return;
        // Goes back one layer at a time: first the list of modes, then the screen.
        if (LocationSelectOpen)
            LocationSelectOpen = false;
        else
            CloseWindow();
    }

    /// <summary>
    /// The text key is built from the name of the enum member, so renaming a member changes its
    /// key. Invariant upper case keeps the key the same in all cultures.
    /// </summary>
    private void ShowError(GroupInviteContextErrors error)
    {
        if (error != GroupInviteContextErrors.NoError)
            ShowMessage($"TEAM_INVITE_ERROR_{error.ToString().ToUpperInvariant()}_MESSAGE");
    }

    private void ShowMessage(string message) => uiManager.SystemMessage("", message)
        .WithCloseButton(static () => { })
        .WithNativeClose(nativeButtons, static () => { })
        .WithButton("BUTTON_OKAY_TEXT", null, isHighlighted: true);

    /// <summary>
    /// Each number yielded is a wait in seconds. UpdateHint can kill the coroutine at either wait.
    /// </summary>
    private IEnumerator<YieldData> ShowHint()
    {
        yield return HintDelay;
        IsHintShown = true;
        yield return HintDisplayTime;
        IsHintShown = false;
    }
}

public sealed class GroupByInvitationView : ViewBase<GroupByInvitationViewModel>
{
    /// <summary>Also called when the player returns from another screen.</summary>
    protected override void OnEnable()
    {
        new GameViewEventGroupByInviteViewEnabled().Publish();
        // On the first call the view model may not be ready. The subscription in its OnInitialize
        // then takes care of the hint.
        if (IsInitialized)
            ViewModel!.UpdateHint();
    }
}
