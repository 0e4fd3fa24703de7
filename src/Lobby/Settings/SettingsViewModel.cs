/*
 * Backs the settings screen: its three pages, the sound and full-screen switches, account linking
 * and deletion, and the links for support and social pages. Most properties read through to the
 * model, and most click handlers pass the request on to it. Sound and full-screen state belong to
 * the sound manager and the window, so the view model keeps observable copies, filled on
 * initialization and read again after a change. Questions to the player are dialogs whose buttons
 * call back into the model or into a stream of answers that the model subscribes to. HiddenButton
 * stands apart from this and turns a run of quick clicks into one event.
 */
using System.Globalization;
using Client.Platform;
using Core.Client.Vellum;
using Core.Client.Vellum.SoundSystem;
using Core.Client.Vellum.UI.Extensions;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents.Screens;
using Game.Common.Entities.Profile;
using Lobby.App;

namespace Lobby.Settings;

public sealed partial class SettingsViewModel(
    SettingsModel model,
    ISoundManager soundManager,
    IUIManager uiManager,
    ILocalizer localizer,
    IServerDiscoveryService servers,
    INativeButtonsHandler nativeButtons,
    GameConfig server,
    ILogger log) : ViewModelBase<SettingsModel, SettingsViewModel>(model, log)
{
    private enum Page
    {
        /// <summary>
        /// Zero is the default of the enum, so the screen starts on this page without OpenPage
        /// being set.
        /// </summary>
        Settings = 0,
        Support = 1,
        About = 2,
    }

    /// <summary>
    /// The three flags below compare against this one value, so opening a page closes the previous
    /// one.
    /// </summary>
    [Observable] private partial Page OpenPage { get; set; }

    public bool IsSettingsPageOpen => OpenPage == Page.Settings;

    public bool IsSupportPageOpen => OpenPage == Page.Support;

    public bool IsAboutPageOpen => OpenPage == Page.About;

    [Observable] public partial bool IsSoundOn { get; private set; }

    [Observable] public partial bool IsFullScreen { get; private set; }

    /// <summary>Whether there is a movement stick on the screen, which only touch screens have.</summary>
    public bool HasStick => GameInput.HasTouchScreen;

    public bool IsMoveJoyFollowToFinger => Model.IsMoveJoyFollowToFinger;

    /// <summary>
    /// Empty on platforms other than Android and Apple, which have no header text here.
    /// </summary>
    public string PlatformLabel => Model.Platform switch
    {
        PlayerMessage.PlatformCode.MobileAndroid => localizer.Localize("SETTINGS_GOOGLE_HEADER"),
        PlayerMessage.PlatformCode.MobileApple => localizer.Localize("SETTINGS_APPLE_HEADER"),
        _ => "",
    };

    /// <summary>Whether to offer a platform account. It gives access to the player from other devices, which can't reach a local server.</summary>
    public bool HasPlatformAccount => !server.IsAlone;

    public bool IsPlatformAccountLinked => Model.IsPlatformAccountLinked;

    public bool AccountLinkPending => Model.IsPlatformAccountLinkPending;

    /// <summary>Whether players can sign in with Facebook.</summary>
    public bool HasFacebook => Model.HasFacebook;

    public bool IsFacebookConnected => Model.IsFacebookConnected;

    public string UserName => Model.UserName;

    public string PlayerIdLabel => string.Create(CultureInfo.InvariantCulture, $"Id: {Model.ProfileId}");

    public string BuildLabel => $"{localizer.Localize("SETTINGS_BUILD_VERSION")}: {Model.BuildVersion}";

    /// <summary>
    /// The box id becomes part of the localization key: box 3 looks up SERVER_BOX_NAME_3, so a new
    /// box needs a text under its own key.
    /// </summary>
    public string BoxLabel => localizer.Localize(string.Create(CultureInfo.InvariantCulture, $"SERVER_BOX_NAME_{servers.BoxId}"));

    /// <summary>The name and id of the player, for support requests.</summary>
    public string PlayerLabel => $"{Model.UserName} {PlayerIdLabel}";

    /// <summary>The server and the version, for support requests.</summary>
    public string PlaygroundLabel => $"{BoxLabel} {BuildLabel}";

    /// <summary>Whether there is an email address for support requests.</summary>
    public bool HasSupport => Model.HasFeedback(FeedbackLincCode.Email);

    /// <summary>Whether the game has web pages.</summary>
    public bool HasPages => Model.HasFeedback(FeedbackLincCode.Faq);

    public bool HasTermsOfUse => Model.HasFeedback(FeedbackLincCode.TermsOfUse);

    public bool HasPrivacyPolicy => Model.HasFeedback(FeedbackLincCode.PrivacyPolicy);

    public bool HasHelp => HasSupport || HasPages;

    public bool IsDebugAllowed => Model.IsDebugAllowed;

    public void Close() => CloseScreen();

    public void OpenSettingsPage() => OpenPage = Page.Settings;

    public void OpenSupportPage() => OpenPage = Page.Support;

    public void OpenAboutPage() => OpenPage = Page.About;

    /// <summary>
    /// The current "on" state is passed as the wanted mute state: with sound on, Mute(true)
    /// silences it and IsSoundOn becomes false. The value is read back from the mapper instead of
    /// being flipped, so the switch shows what the mapper holds.
    /// </summary>
    public void SoundEnableClickHandler()
    {
        soundManager.Mapper.Mute(IsSoundOn);
        IsSoundOn = !soundManager.Mapper.IsSoundMute;
    }

    public void FullScreenClickHandler()
    {
        GameWindow.IsFullScreen = !GameWindow.IsFullScreen;
        // Reads the result back, so the switch follows the state that the window reports.
        ReadWindow();
    }

    public void LeaveClickHandler() => uiManager.AskToLeave().WithCloseButton(CloseByKey);

    public void MoveJoyFollowToFingerChangeClickHandler() => Model.ChangeFollowToFingerMode();

    /// <summary>
    /// The model gets AskToChangeUser as a callback, so it can put the question to the player
    /// without knowing about dialogs.
    /// </summary>
    public void LinkAccountClickHandler() => Model.LinkAccount(AskToChangeUser);

    public void FacebookConnectedClickHandler() => Model.FacebookConnected(AskToChangeUser);

    /// <summary>
    /// Deletion runs only from the OK button. Cancel has no action and is the highlighted choice,
    /// and closing the dialog deletes nothing either. A failure comes back through
    /// Model.DeleteAccountFailure.
    /// </summary>
    public void RequestToDeleteAccount() => uiManager.SystemMessage("DELETE_ACCOUNT_TITLE", "DELETE_ACCOUNT_TEXT")
        .WithButton("BUTTON_OKAY_TEXT", Model.DeleteAccount, isHighlighted: false)
        .WithButton("CANCEL", null, isHighlighted: true)
        .WithCloseButton(CloseByKey);

    public void FeedbackClickHandler() => Model.ShareFeedback(FeedbackLincCode.EmailBug);

    public void EmailClickHandler() => Model.ShareFeedback(FeedbackLincCode.Email);

    public void FAQClickHandler() => Model.ShareFeedback(FeedbackLincCode.Faq);

    public void GoDiscord() => Model.ShareFeedback(FeedbackLincCode.Discord);

    public void GoFacebook() => Model.ShareFeedback(FeedbackLincCode.Facebook);

    public void GoYoutube() => Model.ShareFeedback(FeedbackLincCode.Youtube);

    public void GoVkontakte() => Model.ShareFeedback(FeedbackLincCode.Vkontakte);

    public void GoInstagram() => Model.ShareFeedback(FeedbackLincCode.Instagram);

    public void GoTwitter() => Model.ShareFeedback(FeedbackLincCode.Twitter);

    public void GoReddit() => Model.ShareFeedback(FeedbackLincCode.Reddit);

    public void GoTiktok() => Model.ShareFeedback(FeedbackLincCode.Tiktok);

    public void PrivacyPolicyClickHandler() => Model.ShareFeedback(FeedbackLincCode.PrivacyPolicy);

    public void TermsOfUseClickHandler() => Model.ShareFeedback(FeedbackLincCode.TermsOfUse);

    public void OpenDebug() => Model.OpenDebug();

    protected override void OnInitialize()
    {
        IsSoundOn = !soundManager.Mapper.IsSoundMute;
        ReadWindow();
        // The event belongs to the window and keeps a reference to this view model, so OnDispose
        // has to remove the handler. The subscriptions below end with the model's
        // CompositeDisposable instead.
        GameWindow.Resized += ReadWindow;
        nativeButtons.OnNativeButtonClicked.Subscribe(_ => Close()).AddTo(Model.CompositeDisposable);
        Model.DeleteAccountFailure.Subscribe(_ => ShowDeleteAccountFailure()).AddTo(Model.CompositeDisposable);
    }

    protected override void OnDispose() => GameWindow.Resized -= ReadWindow;

    /// <summary>Reads the state of the window, which a key can change too.</summary>
    private void ReadWindow() => IsFullScreen = GameWindow.IsFullScreen;

    /// <summary>If the Escape key has closed a dialog above the settings, it closes the settings too.</summary>
    private void CloseByKey()
    {
        // A click on the dialog's close button finds Escape released, so the settings stay open.
        if (GameInput.IsHeld(Key.Escape))
            Close();
    }

    private void ShowDeleteAccountFailure() => uiManager.SystemMessage("DELETE_ACCOUNT_FAILURE_TITLE", "DELETE_ACCOUNT_FAILURE_TEXT")
        .WithButton("BUTTON_OKAY_TEXT", null, isHighlighted: true)
        .WithCloseButton(CloseByKey);

    /// <summary>Asks whether to switch to the player who owns the account. Closing the dialog means no, to prevent accidents.</summary>
    private IObservable<bool> AskToChangeUser(UserProfileStatsEntry? profile, bool currentLinked)
    {
        // Carries a single answer to the caller: true to switch to the other player, false to
        // stay.
        var answer = RxExtensions.CreateSubject<bool>();
        var text = localizer.Localize(currentLinked ? "CHANGE_USER_ACCOUNT_MESSAGE_RECONNECT" : "CHANGE_USER_ACCOUNT_MESSAGE_LOSE");
        // The text receives the name as {0} and the battle count as {1}. Without a profile these
        // are an empty string and 0.
        var dialog = uiManager
            .SystemMessage("CHANGE_USER_ACCOUNT_TITLE", string.Format(CultureInfo.InvariantCulture, text, profile?.Name ?? "", profile?.BattleCount ?? 0))
            .WithButton("CHANGE_USER_ACCOUNT_BTN_OK", () => Answer(true), isHighlighted: false)
            .WithButton("CHANGE_USER_ACCOUNT_BTN_CANCEL", () => Answer(false), isHighlighted: true);
        // The dialog also closes when the room ends. Without an answer, the player could never link an account again.
        dialog?.When(dialog => dialog.IsInitialized).Where(static isOpen => !isOpen).Subscribe(_ => Answer(false));
        // Without a dialog nobody can answer, so the subscriber gets false at once instead of
        // waiting.
        return dialog is null ? answer.StartWith(false) : answer;

        // The first answer wins, because completing the subject ends it. After OK, the subscriber
        // gets true, and a false that follows from the closing dialog is no longer delivered.
        void Answer(bool isWanted)
        {
            answer.OnNext(isWanted);
            answer.OnCompleted();
        }
    }
}

public sealed class SettingsView : ViewBase<SettingsViewModel>
{
    protected override void OnEnable() => new GameViewEventSettingsViewEnabled().Publish();
}

/// <summary>A button that reacts to three quick clicks, which don't happen by accident.</summary>
public sealed class HiddenButton : UITankoBase, IPointerClickHandler
{
    private const int DebugTappingAmount = 3;
    /// <summary>
    /// Limits the gap between two neighbouring clicks, not the whole series: clicks at 0, 0.7 and
    /// 1.4 seconds still count as three.
    /// </summary>
    private const float MaxSecondsBetween = 0.8f;

    private int _countedClicks;
    private float _lastClick;

    public UiEvent OnFound { get; } = new();

    public void OnPointerClick(PointerEvent pointer)
    {
        // A click after too long a gap is itself the first of a new series, hence 1 and not 0.
        // Clicks at 10.0, 10.5 and 11.5 seconds count 1, 2, 1. The very first click gives 1 on
        // either branch.
        _countedClicks = Time.Now - _lastClick > MaxSecondsBetween ? 1 : _countedClicks + 1;
        _lastClick = Time.Now;
        if (_countedClicks < DebugTappingAmount)
            return;
        // Reset before the event is raised, so a fourth quick click starts a new series and
        // doesn't raise it again.
        _countedClicks = 0;
        OnFound.Invoke();
    }
}
