/*
 * Drives the settings window of the lobby with simulated keys and clicks, in a host that has no
 * real window. The constructor builds a stage from the registrations of a fake lobby, Open shows
 * the window and returns its view model, and Dispose releases the stage before the host. The fake
 * lobby also plays the identity, the feedback links, the account links and the server, and records
 * what the window asks of them. Its Get works once the stage has built the container, because a
 * build callback stores the container.
 */
using Autofac;
using Client.App;
using Client.Platform;
using Client.Profile;
using Client.Server;
using Core.Client.Vellum.SoundSystem;
using Core.Reactive;
using Core.Rx;
using Engine.Hosting;
using Engine.Input;
using Game.Common.Definitions.Models;
using Game.Common.Entities.Account;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.DevTools;
using Lobby.Settings;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed partial class SettingsTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Settings _lobby = new();
    private readonly VisualStage _stage;

    public SettingsTests() => _stage = new VisualStage(_lobby.Register);

    [Fact]
    public void SettingsAreAppliedAndSaved()
    {
        var settings = Open();
        Assert.True(settings.IsSoundOn && settings.IsMoveJoyFollowToFinger);
        settings.SoundEnableClickHandler();
        settings.MoveJoyFollowToFingerChangeClickHandler();
        Assert.True(_lobby.Get<ISoundManager>().Mapper.IsSoundMute);
        ScreenInput.Press(_host, Key.Escape);
        Assert.False(ScreenInput.IsShown("Settings"));

        // Opening the window again shows whether the values outlived it: both must now be off, and
        // one more click on the sound removes the mute.
        settings = Open();
        Assert.False(settings.IsSoundOn || settings.IsMoveJoyFollowToFinger);
        settings.SoundEnableClickHandler();
        Assert.False(_lobby.Get<ISoundManager>().Mapper.IsSoundMute);
    }

    [Fact]
    public void LeavingTheGameAsksForConfirmation()
    {
        Open();
        ScreenInput.Click(_host, "Leave the game");
        Assert.True(ScreenInput.IsShown("Enough for today?"));
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Click(_host, "Yes");
        Assert.True(GameWindow.IsClosing);
    }

    /// <summary>
    /// Each row names a platform, the account type the server reports, the provider that a click
    /// must ask for and whether a second click leaves the account linked. A null provider means
    /// that the platform asks for none, as Standalone does.
    /// </summary>
    [Theory]
    [InlineData(PlayerMessage.PlatformCode.Unknown, AccountTypeCode.Unknown, SocialProviderType.Unknown, false)]
    [InlineData(PlayerMessage.PlatformCode.MobileAndroid, AccountTypeCode.SocialGoogle, SocialProviderType.GameServices, false)]
    [InlineData(PlayerMessage.PlatformCode.MobileApple, AccountTypeCode.SocialApple, SocialProviderType.GameCenter, true)]
    [InlineData(PlayerMessage.PlatformCode.Standalone, AccountTypeCode.Unknown, null, false)]
    public void PlatformsLinkTheirOwnAccounts(PlayerMessage.PlatformCode platform, AccountTypeCode account, SocialProviderType? provider, bool staysLinked)
    {
        _lobby.Platform = platform;
        var settings = Open();
        settings.LinkAccountClickHandler();
        Assert.Equal(provider is { } asked ? [asked] : [], _lobby.Asked);

        // The fake provider only records the request, so the linked state has to come from this
        // message. Standalone gets an account too, yet must stay unlinked.
        _lobby.Server.Push(new PlayerMessage.AccountChangeS2C { Accounts = [new() { AccountType = account, UserId = "me" }] });
        Assert.Equal(provider is not null, settings.IsPlatformAccountLinked);
        _lobby.Asked.Clear();
        // A second click unlinks the account without asking a provider, except in the MobileApple
        // row, where the account stays linked. Standalone skips the click, being unlinked already.
        if (provider is not null)
            settings.LinkAccountClickHandler();
        Assert.Equal(staysLinked, settings.IsPlatformAccountLinked);
        Assert.Empty(_lobby.Asked);
        TestLog.Shared.Take();
    }

    [Theory]
    [InlineData("Switch", true)]
    [InlineData("Stay", false)]
    // The dialog is closed without an answer, as at the end of the room.
    [InlineData(null, false)]
    public void QuestionAboutSwitchingAccountsIsAnsweredOnce(string? button, bool expected)
    {
        var settings = Open();
        // This click makes the window hand its question to the fake provider, which keeps it in
        // AskToChange. Without it, AskToChange would be null below.
        settings.LinkAccountClickHandler();
        var answers = new List<bool>();
        _lobby.AskToChange!(new UserProfileStatsEntry { Name = "Tiny Teapot", BattleCount = 12 }, false).Subscribe(answers.Add);
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("This account belongs to Tiny Teapot with 12 matches. If you switch, what you have now is lost. Switch?"));
        ScreenInput.Press(_host, Key.Escape);
        Assert.Empty(answers);
        if (button is null)
            _stage.Manager.CloseLastView();
        else
            ScreenInput.Click(_host, button);
        // Comparing the whole list checks the number of answers as well as the value: closing
        // without a button gives a single false.
        Assert.Equal([expected], answers);
    }

    [Theory]
    [InlineData(AccountOperationResultCode.NoError, DisconnectCodes.AUTH_DELETE_ACCOUNT)]
    [InlineData(AccountOperationResultCode.FatalError, null)]
    [InlineData(null, null)]
    public void FailedAccountDeletionIsReported(AccountOperationResultCode? status, DisconnectCodes? expected)
    {
        // A null status makes the server answer with null, which must end like FatalError: no
        // disconnect, and a message to the player.
        _lobby.Server.Answer = _ => status is { } result ? new PlayerMessage.AccountDeleteS2C { Status = result } : null;
        DisconnectCodes? disconnected = null;
        _lobby.Get<IGameStateMachine>().FatalConnectionError += code => disconnected = code;
        Open();
        ScreenInput.Click(_host, "Delete");
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Click(_host, "OK");
        // The answer to the deletion is delivered here, and the run that follows lets the window
        // react to it.
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.5f);
        Assert.Equal(expected, disconnected);
        Assert.Equal(expected is null, ScreenInput.IsShown("Still here"));
        TestLog.Shared.Take();
    }

    [Fact]
    public void EscapeClosesADialogWithTheSettings()
    {
        Open();
        ScreenInput.Click(_host, "Delete");
        ScreenInput.Run(_host, 0.5f);
        Assert.True(ScreenInput.IsShown("OK"));
        // One key press has to close both the dialog and the settings behind it.
        ScreenInput.Press(_host, Key.Escape);
        ScreenInput.Run(_host, 0.5f);
        Assert.False(ScreenInput.IsShown("OK"));
        Assert.False(ScreenInput.IsShown("Settings"));
    }

    [Fact]
    public void LinksOpenTheirPages()
    {
        var settings = Open();
        settings.OpenSupportPage();
        ScreenInput.Run(_host, 0.3f);
        // The labels are in the order of the codes expected at the end, so a button that opens
        // another page, or opens its page twice, fails the comparison.
        string[] links =
            ["Write to us", "Report a mistake", "Questions and answers", "Discord", "Reddit", "YouTube", "TikTok", "Instagram", "Facebook", "Twitter", "VK"];
        foreach (var link in links)
            ScreenInput.Click(_host, link);
        settings.OpenAboutPage();
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Terms of use");
        ScreenInput.Click(_host, "Privacy policy");
        Assert.Equal(
            "Email EmailBug Faq Discord Reddit Youtube Tiktok Instagram Facebook Twitter Vkontakte TermsOfUse PrivacyPolicy", string.Join(' ', _lobby.Opened));
    }

    [Fact]
    public void MissingPagesHaveNoButton()
    {
        _lobby.Missing = FeedbackLincCode.TermsOfUse;
        Open().OpenAboutPage();
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal((false, true), (ScreenInput.IsShown("Terms of use"), ScreenInput.IsShown("Privacy policy")));
    }

    /// <summary>
    /// The pause follows each click. With 0.1 seconds the three clicks count as quick, with 0.9
    /// they don't, and a plain user gets no console even with quick ones.
    /// </summary>
    [Theory]
    [InlineData(UserRoleCode.User, 0.1f, false)]
    [InlineData(UserRoleCode.Moderator, 0.1f, true)]
    [InlineData(UserRoleCode.Moderator, 0.9f, false)]
    public void ThreeQuickClicksOpenTheConsoleForDevelopers(UserRoleCode role, float pause, bool expected)
    {
        _lobby.Get<IPrivateUserProfileData>().Initialize(1, role);
        ((IAppService)_lobby.Get<IDebugToolsManager>()).Initialize();
        Open().OpenAboutPage();
        ScreenInput.Run(_host, 0.5f);
        var logo = _stage.Canvas.SceneObject.GetComponentInChildren<HiddenButton>()!;
        for (var i = 0; i < 3; i++)
        {
            ScreenInput.Click(_host, logo.RectTransform);
            ScreenInput.Run(_host, pause);
        }
        Assert.Equal(expected, ScreenInput.IsShown("ServerApi"));
        TestLog.Shared.Take();
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// Runs the host for half a second after showing the window, then takes the view model from the
    /// view on the canvas. The view must exist by then, as a missing one would throw here.
    /// </summary>
    private SettingsViewModel Open()
    {
        _stage.Manager.ShowView<SettingsViewModel>();
        ScreenInput.Run(_host, 0.5f);
        return _stage.Canvas.SceneObject.GetComponentInChildren<SettingsView>()!.ViewModel!;
    }

    private sealed partial class Settings : LobbyScene, IClientIdentity, IShareFeedbackManager
    {
        private readonly Links _links = new();
        private ILifetimeScope _container = null!;

        public FakeServer Server { get; } = new() { Waiting = [] };

        public PlayerMessage.PlatformCode Platform { get; set; }

        public List<SocialProviderType> Asked => _links.Asked;

        public List<FeedbackLincCode> Opened { get; } = [];

        public FeedbackLincCode? Missing { get; set; }

        public FnChangeUser? AskToChange => _links.AskToChange;

        string IClientIdentity.UniqueId => "me";

        string? IClientIdentity.AttributionId { get; set; }

        int IClientIdentity.Language => 0;

        int IClientIdentity.Version => 1;

        int IClientIdentity.Timezone => 0;

        string IClientIdentity.BattleProtocol => "";

        GameVersion IClientIdentity.GameVersion { get; } = new();

        DeviceInfo IClientIdentity.DeviceInfo { get; } = new();

        bool IShareFeedbackManager.HasLink(FeedbackLincCode code) => code != Missing;

        void IShareFeedbackManager.ShareFeedback(FeedbackLincCode code) => Opened.Add(code);

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// The base registrations come first: Autofac resolves a service to its last registration,
        /// so the fakes below win over earlier ones. The scene is marked as externally owned, which
        /// keeps the container from disposing it.
        /// </summary>
        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            builder.RegisterInstance<IClientIdentity>(this).ExternallyOwned();
            builder.RegisterInstance<IShareFeedbackManager>(this).ExternallyOwned();
            builder.RegisterInstance<IAccountLinkProvider>(_links);
            builder.RegisterBuildCallback(container => _container = container);
        }

        public override void Open(VisualStage stage)
        {
        }
    }

    private sealed partial class Links : ReactiveObject<IAccountLinkProvider>, IAccountLinkProvider
    {
        public List<SocialProviderType> Asked { get; } = [];

        public FnChangeUser? AskToChange { get; private set; }

        bool IAccountLinkProvider.Pending => false;

        /// <summary>
        /// Keeps the callback without calling it, so a test can ask the question itself. A second
        /// request replaces the callback, while Asked keeps both entries.
        /// </summary>
        void IAccountLinkProvider.Link(SocialProviderType providerType, FnChangeUser fnChangeUser)
        {
            Asked.Add(providerType);
            AskToChange = fnChangeUser;
        }
    }
}
