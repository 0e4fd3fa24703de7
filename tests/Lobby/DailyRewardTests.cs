/*
 * Checks the daily reward screen: which days it lists, whether a reward can be taken, and the
 * countdown to the next one. A test sets the login days of the scene, pushes them to the client as
 * a profile with Gain, and compares the model of the view. Requests wait in the fake server until
 * Reply is called, so a test decides what happens before an answer arrives. The standard answer to
 * a timer check also pushes a profile with the current days.
 */
using Autofac;
using Client.Features;
using Client.Server;
using Engine.Hosting;
using Game.Common.Definitions;
using Game.Common.Entities.LoginReward;
using Game.Common.Entities.Profile;
using Game.Common.Protocol;
using Lobby.DailyReward;
using Visual.Lobby;

namespace Lobby.Tests;

/// <summary>The content has 4 weeks with a big reward at the end of each, and 5 rewards for consecutive days.</summary>
public sealed class DailyRewardTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Presents _lobby = new();
    /// <summary>
    /// Created in the constructor, as it needs the registrations of the scene.
    /// </summary>
    private readonly VisualStage _stage;

    public DailyRewardTests() => _stage = new VisualStage(_lobby.Register, texts: new WrittenTexts());

    /// <summary>T means taken, ! means today. The number is the position of the reward in the list.</summary>
    [Theory]
    [InlineData(1, 0, 1, 0, "1! 2 3 4 5 6 7", "1! 2 3 4 5", 6)]
    [InlineData(3, 1, 3, 1, "1T 2 3! 4 5 6 7", "1T 2 3! 4 5", 4)]
    [InlineData(7, 7, 7, 7, "1T 2T 3T 4T 5T 6T 7T!", "1T 2T! 3 4 5", 7)]
    [InlineData(8, 7, 1, 0, "8! 9 10 11 12 13 14", "1! 2 3 4 5", 6)]
    [InlineData(28, 27, 5, 4, "22T 23T 24T 25T 26T 27T 28!", "1T 2T 3T 4T 5!", 7)]
    [InlineData(29, 28, 6, 5, "1! 2 3 4 5 6 7", "1! 2 3 4 5", 6)]
    public void DailyRewardsShowTheCurrentWeek(int total, int taken, int inARow, int takenInARow, string week, string row, int daysToBig)
    {
        // The week holds seven days and the list 28, so day 8 starts at position 8 and day 29 at
        // position 1 again. The row wraps after 5: a streak of 7 is today's position 2. The days
        // to the next big reward are 7 minus the remainder of the total by 7, so day 3 gives 4,
        // and day 28 gives 7 rather than 0.
        _lobby.Days = new() { TotalLoginDays = total, LastRewardTotal = taken, ConsecutiveLoginDays = inARow, LastRewardConsecutive = takenInARow };
        _lobby.Gain();
        var model = _stage.Manager.ShowView<DailyRewardViewModel, DailyRewardModel>()!;
        var presents = BaseDataFacade.Instance.DailyLoginRewardDef;
        Assert.Equal(week, Describe(model.Days, presents.Main.Count));
        Assert.Equal(row, Describe(model.DaysInRow, presents.Consecutive.Count));
        // A reward is due as long as the total of login days is ahead of the total at the last
        // reward.
        Assert.Equal(taken < total, model.CanTake);
        // The day is wrapped to find its reward, so day 29 would use index 0.
        Assert.All(model.Days, day => Assert.Equal(presents.Main[(day.Day - 1) % presents.Main.Count].Reward.Amount, day.Reward!.Amount));
        // The data for the reminder.
        Assert.Equal(
            (true, daysToBig),
            _lobby.Get<IDailyLoginRewardInfoIO>().ReadDailyLoginRewardInfo() is var info
                ? (info.IsActive, info.DaysToNextBigReward)
                : default);

        // Writes each day as its wrapped position, followed by the marks. Day 7 of a row of 5
        // becomes 2.
        static string Describe(IEnumerable<DailyRewardDayModel> days, int count) =>
            string.Join(' ', days.Select(day => $"{(day.Day - 1) % count + 1}{(day.IsTaken ? "T" : "")}{(day.IsToday ? "!" : "")}"));
    }

    [Fact]
    public void DailyRewardIsTakenOnce()
    {
        _stage.Manager.ShowView<DailyRewardViewModel>();
        ScreenInput.Run(_host, 1f);
        // Both presses come before the server replies, so the second one must not send another
        // claim.
        ScreenInput.Press(_host, Engine.Input.Key.Space);
        ScreenInput.Press(_host, Engine.Input.Key.Space);
        Assert.Single(_lobby.Server.Sent.OfType<PlayerMessage.ClaimDailyLoginRewardC2S>());
        // The answer to a claim contains no profile, so the test pushes the one with the taken
        // reward itself, before the reply.
        _lobby.Days = new() { TotalLoginDays = 1, LastRewardTotal = 1, ConsecutiveLoginDays = 1, LastRewardConsecutive = 1 };
        _lobby.Gain();
        _lobby.Server.Reply();
        ScreenInput.Run(_host, 1f);
        Assert.False(ScreenInput.IsShown("Take"));
        Assert.True(ScreenInput.IsShown("Krobles") && ScreenInput.IsShown("100"));
    }

    /// <summary>Players may be in the lobby at midnight.</summary>
    [Fact]
    public void NextDailyRewardIsAvailableAfterMidnight()
    {
        _lobby.Days = new() { TotalLoginDays = 1, LastRewardTotal = 1, ConsecutiveLoginDays = 1, LastRewardConsecutive = 1 };
        _lobby.Gain();
        // Gain isn't called here, so the client still knows only the first day, whose reward is
        // taken. The new day arrives with the reply to the timer check.
        _lobby.Days = new() { TotalLoginDays = 2, LastRewardTotal = 1, ConsecutiveLoginDays = 2, LastRewardConsecutive = 1 };
        var model = _stage.Manager.ShowView<DailyRewardViewModel, DailyRewardModel>()!;
        Assert.False(model.CanTake);
        _lobby.Server.Reply();
        Assert.True(model.CanTake);
        // The answer says one hour. The tolerance of a second allows for the time that passes
        // during the test.
        Assert.Equal(3599, model.SecondsToNext, 1d);
    }

    [Fact]
    public void CountdownToTheNextDailyRewardStartsAgainIfTheRequestFails()
    {
        // The day has just ended.
        _lobby.Server.Answer = static _ => new PlayerMessage.CheckRewardTimerS2C { TimeUntilUpdate = TimeSpan.FromSeconds(-1) };
        var model = _stage.Manager.ShowView<DailyRewardViewModel, DailyRewardModel>()!;
        _lobby.Server.Reply();
        // The answer was one second in the past, and the countdown must stop at zero instead of
        // becoming negative.
        Assert.Equal(0, model.SecondsToNext);
        ScreenInput.Run(_host, 1f);
        // From now on requests get no answer. The countdown must then start again with at most a
        // minute, or it would stay at zero.
        _lobby.Server.Answer = static _ => null;
        _lobby.Server.Reply();
        Assert.InRange(model.SecondsToNext, 1, 60);
        TestLog.Shared.Take();
    }

    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    private sealed class Presents : LobbyScene
    {
        /// <summary>
        /// Set when the container is built, which happens while the stage is created. Get can't be
        /// used earlier.
        /// </summary>
        private ILifetimeScope _container = null!;

        /// <summary>
        /// The server is created in the constructor because its answers call Gain, and an
        /// initializer can't use instance members.
        /// </summary>
        public Presents() => Server = new()
        {
            Waiting = [],
            Answer = request =>
            {
                if (request is PlayerMessage.ClaimDailyLoginRewardC2S)
                {
                    return new PlayerMessage.ClaimDailyLoginRewardS2C
                    {
                        Status = StatusCode.Ok,
                        Rewards = [BaseDataFacade.Instance.DailyLoginRewardDef.Main[0].Reward],
                    };
                }
                // Only the timer of the daily reward is answered. Other requests and other timers
                // get null.
                if (request is not PlayerMessage.CheckRewardTimerC2S { RewardTimerType: RewardTimerType.DailyLoginReward })
                    return null;
                // The profile is pushed before the answer is returned, so the client has the new
                // days when it handles the timer.
                Gain();
                return new PlayerMessage.CheckRewardTimerS2C { WasUpdated = true, TimeUntilUpdate = TimeSpan.FromHours(1) };
            },
        };

        public FakeServer Server { get; }

        /// <summary>
        /// By default it's the first day and its reward hasn't been taken, so a view can be shown
        /// without calling Gain.
        /// </summary>
        public DailyLoginRewardEntry Days { get; set; } = new() { TotalLoginDays = 1, ConsecutiveLoginDays = 1 };

        public T Get<T>()
            where T : notnull => _container.Resolve<T>();

        /// <summary>
        /// Changing Days alone has no effect on the client until a profile is pushed.
        /// </summary>
        public void Gain() => Push(new PlayerMessage.ChangeProfileS2C { Profile = CreateProfile() });

        public override void Register(ContainerBuilder builder)
        {
            base.Register(builder);
            builder.RegisterInstance<IGameServerApi>(Server);
            builder.RegisterBuildCallback(container => _container = container);
        }

        /// <summary>
        /// Nothing is opened, since the tests show the view themselves.
        /// </summary>
        public override void Open(VisualStage stage)
        {
        }

        protected override UserProfileEntry CreateProfile()
        {
            var profile = base.CreateProfile();
            profile.DailyLoginReward = Days;
            return profile;
        }
    }
}
