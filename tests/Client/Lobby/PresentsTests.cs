/*
 * Drives the lobby's popups and its referral list against a fake server. The first test clicks
 * through whatever popups appear, for several kinds of answer, and must end at PLAY with the
 * expected number of presents taken. The second pushes new profiles and reads the referral model.
 * Both share the nested scene, which registers the fake server, supplies a profile with two
 * presents waiting and hands out services from the container.
 */
using Autofac;
using Client.Features;
using Client.Server;
using Client.Tests.Server;
using Core.Coroutines;
using Engine.Hosting;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Profile;
using Game.Common.Entities.ReferralBonuses;
using Game.Common.Protocol;
using Lobby.App;
using Lobby.Referral;
using Visual;
using Visual.Lobby;

namespace Client.Tests.Lobby;

/// <summary>What is given in the lobby, and what the server may say to it.</summary>
public sealed class PresentsTests : IDisposable
{
    /// <summary>
    /// Array.Find tries these in order, so "Take it" wins when several are on screen, and only that
    /// one is counted as a present.
    /// </summary>
    private static readonly string[] WaysOn = ["Take it", "Open", "Next", "Got it"];

    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Presents _lobby = new();
    private readonly VisualStage _stage;

    public PresentsTests() => _stage = new VisualStage(_lobby.Register);

    /// <summary>
    /// The number is how many times "Take it" must be clicked. An Ok status still counts both
    /// presents when the rewards are null or malformed; a refusal or no configured answer counts
    /// none.
    /// </summary>
    public static TheoryData<string, int> Answers => new()
    {
        { "none", 0 },
        { "refusal", 0 },
        { "nothing", 2 },
        { "nonsense", 2 },
    };

    [Theory]
    [MemberData(nameof(Answers))]
    public void TheLobbyOpensWhateverTheServerGives(string answer, int presents)
    {
        // The nonsense list holds a null entry, a reward without an amount and one with a negative
        // amount. The other answers carry no list at all.
        List<StuffRewardDescription?>? rewards = answer == "nonsense" ? [null, new() { StuffId = 7 }, new() { StuffId = 100001, Amount = -1 }] : null;
        var status = answer == "refusal" ? StatusCode.Error : StatusCode.Ok;
        if (answer != "none")
        {
            // InitialReward takes the second entry, as the first is null; without a list it is
            // null too.
            _lobby.Server.Answer = request => request is PlayerMessage.ClaimComebackRewardC2S
                ? new PlayerMessage.ClaimComebackRewardS2C { Status = status, Rewards = rewards, InitialReward = rewards?[1] }
                : new PlayerMessage.ClaimTutorialRewardS2C { Status = status, Rewards = rewards! };
        }
        var popups = _lobby.Get<IViewTriggerSystem>();
        popups.Initialize();
        _lobby.Get<ICoroutineManager>().RunCoroutine(ShowAll());

        var taken = 0;
        // At most 60 rounds of 0.2 seconds, 12 seconds in all, so a popup that never closes fails
        // the assertion below instead of hanging the test.
        for (var i = 0; i < 60 && !ScreenInput.IsShown("PLAY"); i++)
        {
            ScreenInput.Run(_host, 0.2f);
            // The server replies only when told to, so each round lets the client run first and
            // then answers what it has asked.
            _lobby.Server.Reply();
            if (Array.Find(WaysOn, ScreenInput.IsShown) is not { } way)
                continue;
            taken += way == "Take it" ? 1 : 0;
            ScreenInput.Click(_host, way);
        }
        Assert.True(ScreenInput.IsShown("PLAY"));
        Assert.Equal(presents, taken);
        TestLog.Shared.Take();

        // The update starts only after the preparation has finished, since each Join is waited for
        // in turn.
        IEnumerator<YieldData> ShowAll()
        {
            yield return YieldData.Join(popups.PrepareAsync());
            yield return YieldData.Join(popups.UpdateAsync());
        }
    }

    [Fact]
    public void FriendsAreListedUntilTheirPresentsAreTaken()
    {
        // Weeks start on Monday at midnight: Sunday the 20th at 23:00 still belongs to the 14th,
        // and one hour later the 21st begins.
        var sunday = new DateTime(2026, 12, 20, 23, 0, 0);
        Assert.Equal(new DateTime(2026, 12, 14), ReferralBonusModel.GetStartOfWeek(sunday));
        Assert.Equal(new DateTime(2026, 12, 21), ReferralBonusModel.GetStartOfWeek(sunday.AddHours(1)));

        var monday = ReferralBonusModel.GetStartOfWeek(DateTime.UtcNow);
        // Friend 3 is from last week but untaken, so he stays available. Friend 4 was taken this
        // week and shows as claimed. Friend 5 was taken and dates from one second before Monday,
        // so he is dropped, and a locked place with user id 0 fills the third slot.
        _lobby.Friends = new()
        {
            [3] = new() { CreatedAt = monday.AddDays(-5) },
            [4] = new() { CreatedAt = monday, IsReceived = true },
            [5] = new() { CreatedAt = monday.AddSeconds(-1), IsReceived = true },
        };
        _lobby.Gain();
        var model = _stage.Manager.ShowView<ReferralBonusViewModel, ReferralBonusModel>()!;
        Assert.Equal("3 Available, 4 Claimed, 0 Locked", string.Join(", ", model.Rewards.Select(static reward => $"{reward.UserId} {reward.State}")));
        Assert.Equal(1, model.ClaimedRewards);

        // Nobody loses his present because there were too many.
        _lobby.Friends = new(Enumerable.Range(1, 4).ToDictionary(static id => (long)id, _ => new ReferralBonusActivationEntry { CreatedAt = monday }));
        // The referral state was initialized with 3, yet all four untaken presents must be listed.
        _lobby.Gain();
        Assert.Equal(4, model.Rewards.Count(static reward => reward.State == ReferralBonusRewardState.Available));
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>Somebody for whom two presents wait.</summary>
    private sealed class Presents : LobbyScene
    {
        /// <summary>
        /// Set by the build callback in Register, so Get works only once the stage has built the
        /// container.
        /// </summary>
        private ILifetimeScope _container = null!;

        public FakeServer Server { get; } = new() { Waiting = [] };

        public SortedDictionary<long, ReferralBonusActivationEntry> Friends { get; set; } = [];

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        public void Gain() => Push(new PlayerMessage.ChangeProfileS2C { Profile = CreateProfile() });

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            var referral = new ReferralBonusStateModel();
            referral.Initialize("PLAYWME", 3);
            builder.RegisterInstance<IReferralBonusStateModel>(referral);
            builder.RegisterBuildCallback(container => _container = container);
        }

        /// <summary>
        /// Left empty because the tests start the popups or show the view themselves.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.ComebackReward.IsAvailable = true;
            profile.CurrentGameMode = GameModeCode.TutorialBattle;
            profile.ReferralBonus.OwnCodeActivations = Friends;
            return profile;
        }
    }
}
