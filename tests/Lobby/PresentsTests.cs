/*
 * Checks the presents, promo code and referral screens against a server whose replies each test
 * chooses. xUnit creates a new instance for each test case, so the host, the Presents scene and
 * the stage are fresh each time, and Dispose takes them down again. Tests reach services through
 * Presents.Get, change the player through its properties followed by Gain, and let time pass with
 * ScreenInput.Run. Where a reply matters, Server.Reply has to be called as well.
 */
using Autofac;
using Client.Features;
using Client.Server;
using Core.Client.Vellum.UI;
using Core.Coroutines;
using Core.Time;
using Engine;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Common.Definitions.Derived;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;
using Game.Common.Entities.ReferralBonuses;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.Gifts;
using Lobby.Profile;
using Lobby.Referral;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The presents that players get when they enter the lobby, with all kinds of replies from the server.</summary>
public sealed class PresentsTests : IDisposable
{
    /// <summary>
    /// The order matters: if several of these are on screen, Array.Find picks the one that comes
    /// first here.
    /// </summary>
    private static readonly string[] ContinueButtons = ["Take it", "Open", "Next", "Got it"];

    /// <summary>
    /// Field initializers run before the constructor, so the host already exists when the stage is
    /// created.
    /// </summary>
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Presents _lobby = new();
    private readonly VisualStage _stage;

    public PresentsTests() => _stage = new VisualStage(_lobby.Register);

    /// <summary>The reply, the number of presents that can be taken, and whether their contents are revealed.</summary>
    public static TheoryData<string, int, bool> Answers => new()
    {
        { "none", 0, false },
        { "refusal", 0, false },
        { "nothing", 2, false },
        { "nonsense", 2, false },
        { "krobles", 2, true },
    };

    [Fact]
    public void PromoCodeIsClearedWithOneClick()
    {
        _stage.Manager.ShowView<PromocodeViewModel>();
        ScreenInput.Run(_host, 0.3f);
        // Typed without a click first, so this also proves that the input has the focus as soon as
        // the screen opens.
        InputDevices.Type("7UP");
        ScreenInput.Run(_host, 0.1f);
        Assert.True(ScreenInput.IsShown("7UP"));
        ScreenInput.Click(_host, SceneManager.FindComponents<Button>().Single(static button => button.SceneObject.Name == "Clear").RectTransform);
        ScreenInput.Run(_host, 0.1f);
        Assert.False(ScreenInput.IsShown("7UP"));
    }

    [Theory]
    [MemberData(nameof(Answers))]
    public void LobbyOpensWhateverPresentsTheServerReturns(string answer, int presents, bool hasThings)
    {
        // The nonsense has a missing entry, one without an amount and one with negative numbers.
        // For the other answers but "krobles" the list itself is null, which the lobby has to
        // survive too.
        List<StuffRewardDescription?>? rewards = answer switch
        {
            "nonsense" => [null, new() { StuffId = 7 }, new() { StuffId = -1, Amount = -1 }],
            "krobles" => [new() { StuffId = StuffModel.StuffId(StuffTypeCode.Resources, SlotCode.Any, (int)ResourceType.Krobles), Amount = 5 }],
            _ => null,
        };
        var status = answer == "refusal" ? StatusCode.Error : StatusCode.Ok;
        // For "none" no answer is set at all, so the requests stay without a reply and no present
        // may appear.
        if (answer != "none")
        {
            // There are two kinds of claims, and whatever is not the comeback claim is treated as
            // the tutorial one. The initial reward is the last entry, so for "nonsense" it is the
            // one with negative numbers.
            _lobby.Server.Answer = request => request is PlayerMessage.ClaimComebackRewardC2S
                ? new PlayerMessage.ClaimComebackRewardS2C { Status = status, Rewards = rewards, InitialReward = rewards?[^1] }
                : new PlayerMessage.ClaimTutorialRewardS2C { Status = status, Rewards = rewards! };
        }
        var popups = _lobby.Get<IViewTriggerSystem>();
        popups.Initialize();
        _lobby.Get<ICoroutineManager>().RunCoroutine(ShowAll());

        var (taken, wasShown) = (0, false);
        // At most 60 rounds of 0.2 s, which is 12 s of game time, so a lobby that never opens
        // fails the test instead of hanging it.
        for (var i = 0; i < 60 && !ScreenInput.IsShown("PLAY"); i++)
        {
            ScreenInput.Run(_host, 0.2f);
            _lobby.Server.Reply();
            // Between two windows no button is visible, and then the loop just lets more time
            // pass.
            if (Array.Find(ContinueButtons, ScreenInput.IsShown) is not { } button)
                continue;
            // Each click on "Take it" is one present. "Got it" is the sign that contents were
            // revealed, so "krobles" ends with two presents and true, and "nothing" with two and
            // false.
            taken += button == "Take it" ? 1 : 0;
            wasShown |= button == "Got it";
            ScreenInput.Click(_host, button);
        }
        Assert.True(ScreenInput.IsShown("PLAY"));
        Assert.Equal((presents, hasThings), (taken, wasShown));
        TestLog.Shared.Take();

        IEnumerator<YieldData> ShowAll()
        {
            // Join waits for the preparation to finish, so the windows are only shown once the
            // claims have been dealt with.
            yield return YieldData.Join(popups.PrepareAsync());
            yield return YieldData.Join(popups.UpdateAsync());
        }
    }

    [Fact]
    public void ReceivedPresentsAreNotRequestedAgain()
    {
        _lobby.HasPresents = false;
        // The stage was built in the constructor, while HasPresents was still true. Only a new
        // profile tells the lobby that the presents have been received.
        _lobby.Gain();
        var popups = _lobby.Get<IViewTriggerSystem>();
        popups.Initialize();
        _lobby.Get<ICoroutineManager>().RunCoroutine(popups.PrepareAsync());
        ScreenInput.Run(_host, 0.2f);
        Assert.Empty(_lobby.Server.Sent.OfType<PlayerMessage.ClaimComebackRewardC2S>());
        Assert.Empty(_lobby.Server.Sent.OfType<PlayerMessage.ClaimTutorialRewardC2S>());
    }

    [Fact]
    public void InvitedPlayersAreListedForTheWeekAndUntilTheirRewardsAreTaken()
    {
        var sunday = new DateTime(2026, 12, 20, 23, 0, 0);
        // Sunday is the first value of DayOfWeek but the last day of this week, so 23:00 on Sunday
        // belongs to the Monday six days before. One hour later a new week begins.
        Assert.Equal(new DateTime(2026, 12, 14), sunday.StartOfWeek());
        Assert.Equal(new DateTime(2026, 12, 21), sunday.AddHours(1).StartOfWeek());

        var monday = DateTime.UtcNow.StartOfWeek();
        // Friend 3 is from last week but has not been rewarded, so he stays. Friend 4 is rewarded
        // but from this week, so he stays too. Friend 5 is rewarded and one second too old, so he
        // is dropped, and a locked place with the id 0 fills the third position.
        _lobby.Friends = new()
        {
            [3] = new() { CreatedAt = monday.AddDays(-5) },
            [4] = new() { CreatedAt = monday, IsReceived = true },
            [5] = new() { CreatedAt = monday.AddSeconds(-1), IsReceived = true },
        };
        _lobby.Gain();
        var model = _stage.Manager.ShowView<ReferralBonusViewModel, ReferralBonusModel>()!;
        Assert.Equal("3 Available, 4 Claimed, 0 Locked", string.Join(", ", model.Rewards.Select(static reward => $"{reward.UserId} {reward.State}")));
        ScreenInput.Run(_host, 0.1f);
        Assert.True(ScreenInput.IsShown("<color=#FFD80E>1</color>/3"));

        // All rewards are listed, even if there are more of them than places.
        _lobby.Friends = new(Enumerable.Range(1, 4).ToDictionary(static id => (long)id, _ => new ReferralBonusActivationEntry { CreatedAt = monday }));
        // The model from above is kept, so this also checks that an open screen follows a new
        // profile.
        _lobby.Gain();
        Assert.Equal(4, model.Rewards.Count(static reward => reward.State == ReferralBonusRewardState.Available));

        // Once all rewards have been taken, the time until the next week is shown.
        _lobby.Friends.Remove(4);
        foreach (var friend in _lobby.Friends.Values)
            friend.IsReceived = true;
        _lobby.Gain();
        ScreenInput.Run(_host, 0.1f);
        Assert.False(ScreenInput.IsShown("<color=#FFD80E>3</color>/3"));
    }

    /// <summary>The profile would otherwise cover the screen with the code.</summary>
    [Fact]
    public void ProfileClosesWhenTheReferralScreenOpens()
    {
        _stage.Manager.ShowView<ProfileViewModel>();
        ScreenInput.Run(_host, 0.3f);
        ScreenInput.Click(_host, "Share");
        ScreenInput.Run(_host, 0.3f);
        // Looks for the view itself, because a profile that is merely covered would still be in
        // the canvas.
        Assert.Null(_stage.Canvas.SceneObject.GetComponentInChildren<View<ProfileViewModel>>());
        Assert.NotNull(_stage.Canvas.SceneObject.GetComponentInChildren<View<ReferralBonusViewModel>>());
    }

    public void Dispose()
    {
        // The reverse of the order of creation, as the stage lives in the host.
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>A player with two presents to take.</summary>
    private sealed class Presents : LobbyScene
    {
        /// <summary>
        /// Null until the container is built, which happens when the stage is created. Get can't be
        /// used before that.
        /// </summary>
        private ILifetimeScope _container = null!;

        public FakeServer Server { get; } = new() { Waiting = [] };

        public bool HasPresents { get; set; } = true;

        public SortedDictionary<long, ReferralBonusActivationEntry> Friends { get; set; } = [];

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Builds a profile from the current properties and delivers it like a message from the
        /// server, so that the usual handling of profile changes runs.
        /// </summary>
        public void Gain() => Push(new PlayerMessage.ChangeProfileS2C { Profile = CreateProfile() });

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            var referral = new ReferralBonusStateModel();
            // The 3 agrees with the three places that the referral test expects.
            referral.Initialize("PLAYWME", 3);
            builder.RegisterInstance<IReferralBonusStateModel>(referral);
            builder.RegisterBuildCallback(container => _container = container);
        }

        /// <summary>
        /// Shows nothing, so each test decides which view comes first.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.ComebackReward.IsAvailable = HasPresents;
            // The two flags have opposite meanings: one says that a present is waiting, the other
            // that it has been taken.
            profile.IsTutorialRewardReceived = !HasPresents;
            profile.CurrentGameMode = GameModeCode.TutorialBattle;
            profile.ReferralBonus.OwnCodeActivations = Friends;
            return profile;
        }
    }
}
