/*
 * Checks the screens for the name, avatar, profile, badges and privacy policy, from typed keys and
 * clicks to the requests that are sent. A test sets Server.Answer, shows a view, acts, and calls
 * Server.Reply to deliver the answer, then compares Server.Sent and the visible texts. The host,
 * the scene and the stage are created anew for each test case. Changes to the player go through
 * Card, which initializes the profile controller again with another profile.
 */
using System.Reflection;
using Autofac;
using Client.App;
using Client.Profile;
using Client.Server;
using Core.Client.Vellum.UI;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions;
using Game.Common.Entities.Badges;
using Game.Common.Entities.Profile;
using Game.Common.Helpers;
using Game.Common.Protocol;
using Lobby.Profile;
using Visual.App;
using Visual.Lobby;
using static Game.Common.Protocol.PlayerMessage;

namespace Lobby.Tests;

/// <summary>The player's name, avatar and profile.</summary>
public sealed class ProfileTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Card _lobby = new();
    /// <summary>
    /// Not readonly, because one test replaces the stage to change what is registered.
    /// </summary>
    private VisualStage _stage;

    public ProfileTests() => _stage = new VisualStage(_lobby.Register);

    /// <summary>
    /// An answer of null means that the client rejects the name itself and sends nothing: "Bob" has
    /// 3 letters once trimmed, and "Thirteen char" has 13. The name with the emoji is within 4 to
    /// 12, so it does reach the server, which refuses it.
    /// </summary>
    [Theory]
    [InlineData("  Bob ", null, "4 to 12 letters, numbers or simple signs, please.")]
    [InlineData("Thirteen char", null, "4 to 12 letters, numbers or simple signs, please.")]
    [InlineData(" Muddy Sock ", ChangeNameStatus.Duplicate, "Somebody else has this name already.")]
    [InlineData("Sock 🧦", ChangeNameStatus.InvalidLength, "4 to 12 letters, numbers or simple signs, please.")]
    [InlineData("Muddy Sock", ChangeNameStatus.ServerError, "That did not work. Please try again.")]
    [InlineData("Muddy Sock", ChangeNameStatus.Success, null)]
    public void RejectedNamesShowTheReason(string name, ChangeNameStatus? answer, string? expected)
    {
        // A lost reply is shown as an error of the server.
        _lobby.Server.Answer = _ => answer is { } status and not ChangeNameStatus.ServerError ? new ChangeNameS2C { Status = status } : null;
        _stage.Manager.ShowView<RegistrationViewModel>();
        ScreenInput.Run(_host, 0.3f);
        // The old name is selected, so that typing replaces it.
        InputDevices.Type(name);
        // A short run lets the typed letters arrive in the input before Enter submits it.
        ScreenInput.Run(_host, 0.05f);
        ScreenInput.Press(_host, Key.Enter);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.5f);
        // The request must carry the trimmed name, and there must be just one of them.
        Assert.Equal(answer is null ? [] : [name.Trim()], _lobby.Server.Sent.OfType<ChangeNameC2S>().Select(static request => request.Name));
        // The screen stays open exactly when there is a reason to show, so success is the only
        // case that closes it.
        Assert.Equal(expected is not null, ScreenInput.IsShown("What shall we call you?"));
        Assert.True(expected is null || ScreenInput.IsShown(expected));
        TestLog.Shared.Take();
    }

    [Fact]
    public void EscapeClosesTheNameScreenWhileTyping()
    {
        _stage.Manager.ShowView<RegistrationViewModel>();
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Press(_host, Key.Escape);
        Assert.False(ScreenInput.IsShown("What shall we call you?"));
    }

    [Fact]
    public void RandomNamesHaveAValidLength()
    {
        var names = BaseDataFacade.Instance.UserNameParts.GetNames();
        // Assert.All passes on an empty list, so the count has to be checked first.
        Assert.True(names.Count > 20);
        Assert.All(names, static name => Assert.InRange(name.Length, 4, 12));
    }

    /// <summary>
    /// Without an answer no request may be sent, but for two different reasons: the avatar in use
    /// just closes the screen, while a locked one leaves it open.
    /// </summary>
    [Theory]
    // The current avatar.
    [InlineData(0, null, false)]
    [InlineData(1, StatusCode.Ok, false)]
    [InlineData(1, StatusCode.Error, true)]
    // This avatar needs the battle pass.
    [InlineData(15, null, true)]
    public void ClickOnAnAvatarSelectsItAndClosesTheScreen(int avatarIndex, StatusCode? answer, bool staysOpen)
    {
        _lobby.Server.Answer = _ => new SetAvatarS2C { Status = answer ?? StatusCode.Error };
        _stage.Manager.ShowView<ChangeAvatarViewModel>();
        ScreenInput.Run(_host, 0.1f);
        var card = _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().Where(static button => button.SceneObject.Name == "Card")
            .ElementAt(avatarIndex).RectTransform;
        // The second click of a double click that has opened the screen.
        ScreenInput.Click(_host, card);
        // The click above comes 0.1 s after opening and must be ignored. After this pause the next
        // one counts, and the check below allows no second request.
        ScreenInput.Run(_host, 0.5f);
        ScreenInput.Click(_host, card);
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 0.5f);
        // Avatar ids start at 1 and the cards at index 0, so the card with index 1 stands for
        // avatar 2.
        Assert.Equal(answer is null ? [] : [avatarIndex + 1], _lobby.Server.Sent.OfType<SetAvatarC2S>().Select(static request => request.AvatarId));
        Assert.Equal(staysOpen, ScreenInput.IsShown("Who are you today?"));
    }

    [Fact]
    public void OtherPlayersAreShownBesideTheOwnStatistics()
    {
        _stage.Manager.ShowView<OtherProfileViewModel, OtherProfileModel>()!.InitializeFromData(
            new() { Id = 7, Name = "Tiny Teapot", BattleCount = 7, BattleWinCount = 3, UnlockedCharacters = 2, TotalReputationMax = 33 });
        ScreenInput.Run(_host, 0.3f);
        // 3 wins in 7 battles are 42.857 %, shown as 42.9%, and 2 of 15 characters are unlocked.
        // "1/15" and "0%" belong to the player's own column. The text is passed as the message, so
        // a failure names what is missing.
        Assert.All(["Tiny Teapot", "7", "42.9%", "2/15", "33", "1/15", "0%"], static text => Assert.True(ScreenInput.IsShown(text), text));
    }

    [Theory]
    [InlineData(UserBadgesFlags.None, 0, 0, "")]
    // The badges for assists and championships need no flag, and the champion's badge replaces that of the top league.
    [InlineData(
        UserBadgesFlags.TopLeague | UserBadgesFlags.VipPass | UserBadgesFlags.KroblePass, 100000, 0,
        "Vip-State KroblePass-State KillAssist-State Profi-State")]
    [InlineData(UserBadgesFlags.TopLeague, 0, 100, "Champion-State")]
    public void BadgesDependOnFlagsAndCounts(UserBadgesFlags flags, int assists, int wins, string expected)
    {
        _stage.Manager.ShowView<OtherProfileViewModel, OtherProfileModel>()!.InitializeFromData(
            new() { Id = 7, Name = "Tiny Teapot", Badges = new() { Flags = flags, KillAssistCount = assists, ChampionCount = wins, KroblePassCount = 1 } });
        ScreenInput.Run(_host, 0.3f);
        var badges = _stage.Canvas.SceneObject.GetComponentInChildren<View<OtherProfileViewModel>>()!.ViewModel!.UserBadges!;
        // The names are joined in the order of the list, so the order of the badges is checked as
        // well. KroblePassCount is 1 in all cases, which shows that this badge depends on its flag
        // and not on the count.
        Assert.Equal(expected, string.Join(' ', badges.ActiveBadgesStates));
        Assert.Equal(wins > 0, ScreenInput.IsShown("100"));
    }

    [Fact]
    public void HighestLeagueIsUpdatedWhileTheProfileIsOpen()
    {
        _stage.Manager.ShowView<ProfileViewModel>();
        ScreenInput.Run(_host, 0.3f);
        Assert.True(ScreenInput.IsShown("Sand league"));
        // The profile screen is not reopened, so the new name can only appear if the open view
        // listens to the controller.
        _lobby.Climb(2);
        ScreenInput.Run(_host, 0.3f);
        Assert.True(ScreenInput.IsShown("Marble league"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ProfileOffersTheReferralCodeUnlessTheServerIsLocal(bool isLocal)
    {
        // The container of the first stage can't be changed any more, so a second one is built.
        // The configuration is registered after the lobby's services, because Autofac uses the
        // latest registration. Dispose then takes down the new stage.
        _stage.Dispose();
        _stage = new VisualStage(builder =>
        {
            _lobby.Register(builder);
            builder.RegisterInstance(new GameConfig("http://127.0.0.1", "http://127.0.0.1") { IsAlone = isLocal });
        });
        _stage.Manager.ShowView<ProfileViewModel>();
        ScreenInput.Run(_host, 0.3f);
        Assert.Equal(!isLocal, ScreenInput.IsShown("Share"));
    }

    [Fact]
    public void PrivacyPolicyIsAcceptedForEachAccount()
    {
        var (profile, server) = (_lobby.Get<IUserProfileController>(), new GameServerState());
        server.Init(DateTime.UtcNow, DateTime.MaxValue, 1, [], privacyPolicyVersion: 2);
        _lobby.Server.Answer = static _ => new AcceptPrivacyPolicyS2C();
        var policy = new PrivacyPolicyApplier(profile, server, _stage.Manager);
        // Verify is a coroutine that the test steps by hand. The first MoveNext returns true
        // because it waits for the player, and the one after acceptance and reply returns false
        // because it is finished.
        var verification = policy.Verify();
        Assert.True(verification.MoveNext());
        _stage.Canvas.SceneObject.GetComponentInChildren<View<PrivacyPolicyViewModel>>()!.ViewModel!.AcceptPrivacyPolicyClickHandler();
        _lobby.Server.Reply();
        Assert.False(verification.MoveNext());
        Assert.True(policy.IsAccepted);

        // The same applier is kept while the account changes, so acceptance must be tied to the
        // account and not remembered for the whole session.
        _lobby.BeginAnew();
        Assert.False(policy.IsAccepted);
    }

    public void Dispose()
    {
        // The stage goes first, as it was created in the host and needs it until the end.
        _stage.Dispose();
        _host.Dispose();
    }

    private sealed class Card : LobbyScene
    {
        private ILifetimeScope _container = null!;

        public FakeServer Server { get; } = new() { Waiting = [] };

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Keeps the id, so this is the same player with a new highest league. BeginAnew changes
        /// the id to become somebody else.
        /// </summary>
        public void Climb(short league)
        {
            var profile = CreateProfile();
            profile.Champ = new() { LeagueMax = league };
            Get<IUserProfileController>().Initialize(profile);
        }

        public void BeginAnew()
        {
            var profile = CreateProfile();
            profile.Id = 2;
            Get<IUserProfileController>().Initialize(profile);
        }

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            // Creates an implementation of the interface at run time and passes its calls to
            // Nobody. The result has the type IErrorHandler, so it is registered as that service
            // without naming it.
            builder.RegisterInstance(DispatchProxy.Create<IErrorHandler, Nobody>());
            builder.RegisterBuildCallback(container => _container = container);
        }

        public override void Open(VisualStage stage)
        {
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            // Makes the first card the current avatar, which the avatar test relies on for index
            // 0.
            profile.AvatarId = 1;
            return profile;
        }
    }
}
