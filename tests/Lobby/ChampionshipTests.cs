/*
 * Runs the championship screens of the lobby against a simulated server and checks what the player
 * sees. Each test gets its own windowless host, a Week that plays the server, and a VisualStage
 * that connects the screens to it. A test sets up the Week through Detail or Change, or pushes
 * messages with Move, Win and End, then opens views and calls Run so that requests, animations and
 * layout can advance. Afterwards it reads labels and view models from the scene, and often checks
 * that nothing was logged.
 */
using Autofac;
using Client.Features;
using Core.Client.Vellum.UI;
using Engine;
using Engine.Hosting;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents.Championships;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.Stuff;
using Game.Common.Entities.Enums;
using Game.Common.Protocol;
using Lobby.Championships;
using Lobby.TitleScreen;
using Screens.Events;
using Screens.Skeletons;
using Visual.Lobby;

namespace Lobby.Tests;

public sealed class ChampionshipTests : IDisposable
{
    private const string Climbing = "You are climbing!";

    /// <summary>
    /// Field initializers run before the constructor's body, so the host exists before the stage is
    /// built.
    /// </summary>
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });
    private readonly Week _week = new();
    private readonly VisualStage _stage;
    /// <summary>
    /// Null until the container of the stage is built.
    /// </summary>
    private ITopControlsController _topControls = null!;

    public ChampionshipTests()
    {
        // The log is shared between tests. Taking its messages here keeps those of earlier tests
        // out of the checks below.
        TestLog.Shared.Take();
        _stage = new VisualStage(builder =>
        {
            _week.Register(builder);
            builder.RegisterBuildCallback(container => _topControls = container.Resolve<ITopControlsController>());
        });
    }

    /// <summary>
    /// Searches the scene again on each enumeration, so the result reflects the moment at which it
    /// is read. Call Run first if the screen has to catch up.
    /// </summary>
    private static IEnumerable<Label> Labels => SceneManager.FindComponents<Label>();

    /// <summary>
    /// The stage goes first, as it was built while the host was already there.
    /// </summary>
    public void Dispose()
    {
        _stage.Dispose();
        _host.Dispose();
    }

    /// <summary>
    /// The name is counted once in both positions, so the row at the edge and the one in the list
    /// must not exist side by side. The score 12/100 tells them apart, as it is visible only after
    /// scrolling.
    /// </summary>
    [Fact]
    public void OwnRowStaysVisibleWhileScrolling()
    {
        _week.Detail = "18";
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        // Rows further down are only created once they are visible. Until then, the own row is at the edge.
        Assert.Equal((1, false), (CountRows("Sleepyhead"), ScreenInput.IsShown("12/100")));
        var list = SceneManager.FindComponents<ScrollView>().Single();
        list.VerticalNormalizedPosition = 0f;
        Run(0.5f);
        Assert.Equal((1, true), (CountRows("Sleepyhead"), ScreenInput.IsShown("12/100")));
    }

    /// <summary>
    /// Climbing from index 6 to index 2 passes four places, which is the most steps there can be.
    /// Frames of 0.4 seconds have to merge at least two of them, hence at most 3.
    /// </summary>
    [Theory]
    [InlineData(0.02f, 4)]
    // At a low frame rate, several places are passed at once.
    [InlineData(0.4f, 3)]
    public void ClimbingInTheRankingIsAnimatedOnce(float frame, int mostSteps)
    {
        _stage.Manager.ShowView<TitleScreenViewModel>();
        Run(0.2f);
        // Places in messages are counted from 0, so this is a climb from place 7 to place 3 on the
        // screen.
        _week.Move(6, 2);
        Run(0.3f);
        // The new place is only shown when the player returns to the lobby, so that it doesn't interrupt them.
        Assert.False(ScreenInput.IsShown(Climbing));
        ComeBack();
        Assert.True(ScreenInput.IsShown(Climbing));
        // The popup lies over the lobby and must leave the top controls in the lobby's state.
        Assert.Equal(TopControlsState.TitleState, _topControls.State);
        // The popup starts with the old ranking. The row has to be at the old position and also
        // show the old number, before the animation moves it.
        Assert.Equal((7, "7"), GetOwn());
        var steps = 0;
        using (var subscriptions = Core.Rx.RxExtensions.CreateCompositeDisposable())
        {
            // Handled immediately rather than queued, so that each step is counted when it is
            // raised. The subscription ends with the block, before the later visits to the lobby.
            subscriptions.Subscribe<GameViewEventPlaceChange>(() => steps++, GameEventQueue.Immediately);
            Run(6f, frame);
        }
        Assert.Equal((3, "3"), GetOwn());
        Assert.InRange(steps, 1, mostSteps);
        // The numbers belong to the positions and not to the players, so they must be in order
        // again after rows have swapped.
        Assert.Equal(
            ["1", "2", "3", "4", "5", "6", "7", "8"],
            Labels.Where(static label => label.SceneObject.Name == "Place").Take(8).Select(static label => label.Text));
        ScreenInput.Click(_host, "Great!");
        Run(0.5f);
        Assert.False(ScreenInput.IsShown(Climbing));

        // Worse places aren't shown.
        _week.Move(2, 6);
        ComeBack();
        Assert.False(ScreenInput.IsShown(Climbing));
        Assert.Empty(TestLog.Shared.Take());

        // Opens the ranking and closes it again, since a change of place is only shown on the
        // return to the lobby.
        void ComeBack()
        {
            _stage.Manager.ShowView<ChampionshipViewModel>();
            Run(0.3f);
            _stage.Manager.CloseLastView();
            Run(0.3f);
        }

        // The position of the own row, and the place that it shows.
        static (int, string?) GetOwn()
        {
            // Names and places are matched by their index, which needs both kinds of labels to be
            // found in the same row order. The check for the parent "Who" leaves out name labels
            // elsewhere on the screen. If the player is missing, the index is -1 and ElementAt
            // throws.
            Label[] names = [.. Labels.Where(static label => label.SceneObject.Name == "Name" && label.Transform.Parent!.SceneObject.Name == "Who")];
            var ownIndex = Array.FindIndex(names, static label => label.Text == "Sleepyhead");
            return (ownIndex + 1, Labels.Where(static label => label.SceneObject.Name == "Place").ElementAt(ownIndex).Text);
        }
    }

    /// <summary>The popup would otherwise hide the krobles that fly to their counter.</summary>
    [Fact]
    public void KroblesAreCountedBeforeTheNewPlaceIsShown()
    {
        // Both messages arrive before the lobby opens, so the popup and the flying krobles are due
        // at the same time. The popup must still be absent after 0.2 seconds and has to follow
        // within the next 5.
        _week.Move(6, 2);
        _week.Win(krobles: 150);
        _stage.Manager.ShowView<TitleScreenViewModel>();
        Run(0.2f);
        Assert.False(ScreenInput.IsShown(Climbing));
        Run(5f);
        Assert.True(ScreenInput.IsShown(Climbing));
    }

    [Fact]
    public void LeagueButtonAfterClimbingSelectsTheOwnLeague()
    {
        _week.Move(6, 2);
        // Opens the popup directly with the data that the context kept from the message, without
        // the detour through the ranking and the lobby.
        _stage.Manager.ShowView<ChampionshipPlaceChangedViewModel, ChampionshipPlaceChangedModel>()!
            .InitializeFromData(_week.Room!.RequestContext<IChampionshipsContext>()!.ChampionshipPlaceChangedData!);
        Run(0.3f);
        ScreenInput.Click(
            _host,
            _stage.Canvas.SceneObject.GetComponentsInChildren<Button>().Single(static button => button.SceneObject.Name == "Leagues").RectTransform);
        Run(0.5f);
        // Move sends league 2, so this is the league that must be selected.
        Assert.Equal(
            2,
            _stage.Canvas.SceneObject.GetComponentInChildren<ChampionshipLeaguesView>()!.ViewModel!.Model.LeagueEntries
                .Single(static league => league.IsSelected).LeagueId);
    }

    [Fact]
    public void ResultIsShownOnceWhenTheRankingIsOpened()
    {
        _stage.Manager.ShowView<TitleScreenViewModel>();
        // The result arrives while the lobby is open. It has to wait there until the player opens
        // the ranking.
        _week.End(place: 2);
        Run(0.3f);
        Assert.False(ScreenInput.IsShown("You go up a league!"));
        ScreenInput.Click(_host, "Marble league");
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("You go up a league!"));
        ScreenInput.Click(_host, "Take the rewards");
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("Krobles"));
        ScreenInput.Click(_host, "Got it");
        Run(0.5f);
        _stage.Manager.CloseLastView();
        Run(0.5f);
        // The second visit shows that the result counts as seen once its rewards were taken.
        ScreenInput.Click(_host, "Marble league");
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("Leagues"));
        Assert.False(ScreenInput.IsShown("You go up a league!"));
        Assert.Empty(TestLog.Shared.Take());
    }

    [Theory]
    // No players, no season, and a league that doesn't exist.
    [InlineData(false, true, 2)]
    [InlineData(false, false, 2)]
    [InlineData(true, true, 99)]
    public void RankingStaysUsableAfterInvalidReplies(bool hasUsers, bool hasSeason, short league)
    {
        // Change alters the answers to requests only. The messages pushed further down don't pass
        // through it.
        _week.Change = info =>
        {
            info.Users = hasUsers ? info.Users : null;
            info.Def = hasSeason ? info.Def : null;
            info.League = league;
        };
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        Assert.Equal(0, CountRows("Sleepyhead"));
        ScreenInput.Click(_host, "Leagues");
        Run(0.5f);
        // Replies with missing data are tolerated silently. Taking the messages here also makes
        // the count below start from zero.
        Assert.Empty(TestLog.Shared.Take());

        // Invalid messages are logged, and open nothing.
        _week.Move(3, 200);
        // Place 0 becomes index -1 in End, which leaves the player out of the ranking. Together
        // with the move to 200, this gives the two expected log messages.
        _week.End(place: 0);
        Run(0.5f);
        Assert.Equal(2, TestLog.Shared.Take().Count());
        Assert.False(ScreenInput.IsShown("You go up a league!"));
    }

    [Fact]
    public void RankingIsShownWithoutThePlayer()
    {
        // The player has the user ID 1, and is the one whose row is called Sleepyhead.
        _week.Change = static info => info.Users = [.. info.Users!.Where(static user => user!.UserId != 1)];
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("Sticky Pickle"));
        Assert.Equal(0, CountRows("Sleepyhead"));
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void ClicksOnARewardSelectItsLeague()
    {
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        ScreenInput.Click(_host, "Leagues");
        Run(0.5f);
        // A league's name is on the screen once while it is only listed, and a second time when it
        // is selected. The count therefore goes from 1 to 2 with the click on its reward.
        Assert.Equal(1, CountRows("Sand league"));
        ScreenInput.Click(_host, Labels.Single(static label => label.Text == "300").RectTransform);
        Run(0.5f);
        Assert.Equal(2, CountRows("Sand league"));
        Assert.Empty(TestLog.Shared.Take());
    }

    [Fact]
    public void RankingIsClearedWhenTheSeasonEnds()
    {
        _week.Detail = "2";
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("181 more to place 1"));
        // Kept across the visit to the shop, because the same view model has to drop its old
        // ranking when the new answer arrives.
        var screen = SceneManager.FindComponents<ChampionshipView>()[0].ViewModel!;
        Assert.False(screen.IsSearchChampionActive);
        _week.Change = static info =>
        {
            info.IsRunning = false;
            info.Users = null;
            info.Def = null;
        };
        // Leaving for the shop and coming back makes the ranking send a new request, which gets
        // the answer without a season.
        ScreenInput.Click(_host, "Shop");
        Run(0.5f);
        _stage.Manager.CloseLastView();
        Run(0.5f);
        Assert.True(screen.IsSearchChampionActive);
        Assert.False(screen.Goal!.IsAvailable);
    }

    [Fact]
    public void ResultIsShownWhenTheChampionshipEndsOnTheRankingScreen()
    {
        // The countdown uses the real clock, and leaves the server one more second.
        _week.Change = static info => info.TimeLeft = TimeSpan.FromSeconds(-0.7);
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        // There is no league above the last one.
        _week.Change = info =>
        {
            (info.IsRunning, info.Users) = (false, []);
            // Pushed while the request is being answered, so the result is sent before the reply
            // that says the championship is over.
            _week.End(place: 1, league: 8);
        };
        // With -0.7 seconds left and one second of grace, the countdown ends after 0.3 seconds of
        // real time. Run only advances the game's time, so the test has to sleep past that point.
        Thread.Sleep(400);
        Run(1f);
        Assert.True(ScreenInput.IsShown("You stay in your league"));
        Assert.False(ScreenInput.IsShown("You go up a league!"));
        ScreenInput.Click(_host, "Take the rewards");
        Run(0.5f);
        ScreenInput.Click(_host, "Got it");
        Run(0.5f);
        Assert.True(ScreenInput.IsShown("Next week it may be you!"));
        // The player's figure is gone too, since there is no row for it.
        Assert.Empty(_stage.Canvas.SceneObject.GetComponentsInChildren<PlayerSkeltaWidget>());
        Assert.Empty(TestLog.Shared.Take());
    }

    /// <summary>The end is marked as well, since the player may have won something.</summary>
    [Fact]
    public void LobbyMarksNewAndEndedChampionshipsUntilTheyAreSeen()
    {
        _stage.Manager.ShowView<TitleScreenViewModel>();
        var league = _stage.Canvas.SceneObject.GetComponentInChildren<TitleScreenView>()!.ViewModel!.ChampionshipSubViewModel!;
        // A running championship is new at first. Once it has ended, only the end is marked, and
        // after that visit nothing is.
        Assert.Equal((true, false), Visit());
        _week.Change = static info => info.IsRunning = false;
        Assert.Equal((false, true), Visit());
        Assert.Equal((false, false), Visit());

        // Returns the markers as they were before the ranking was opened.
        (bool IsNew, bool IsOver) Visit()
        {
            // Requests the state as the lobby would, without users and definitions, so that the
            // markers follow the current Change.
            _week.Room!.RequestContext<IChampionshipsContext>()!.GetChampionshipInfo(withUsers: false, withDefs: false);
            Run(0.3f);
            var notifications = (league.ChampionshipButtonNotificationShown, league.IsResultNew);
            league.ClickHandler();
            Run(0.3f);
            _stage.Manager.CloseLastView();
            Run(0.3f);
            return notifications;
        }
    }

    /// <summary>The player has already seen the result.</summary>
    [Fact]
    public void ChampionshipsThatEndWhileTheRankingIsOpenAreNotMarked()
    {
        _stage.Manager.ShowView<TitleScreenViewModel>();
        var league = _stage.Canvas.SceneObject.GetComponentInChildren<TitleScreenView>()!.ViewModel!.ChampionshipSubViewModel!;
        Run(0.3f);
        league.ClickHandler();
        Run(0.3f);
        _week.Change = static info => (info.IsRunning, info.TimeLeft) = (false, TimeSpan.FromHours(12));
        // Makes the open ranking ask again, so that it learns of the end while the player is
        // looking at it. The markers are then read without closing it.
        _stage.Canvas.SceneObject.GetComponentInChildren<ChampionshipView>()!.ViewModel!.Model.UpdateChampionshipInfo();
        Run(0.3f);
        Assert.Equal((false, false), (league.ChampionshipButtonNotificationShown, league.IsResultNew));
    }

    [Fact]
    public void WaitingScreenReportsTheStartOfTheNextChampionship()
    {
        const string Waiting = "The next championship starts in";
        var schedule = _stage.Manager.ShowView<ChampionshipScheduleViewModel, ChampionshipScheduleModel>()!;
        schedule.SetTime(TimeSpan.FromHours(1));
        Run(0.5f);
        Assert.True(ScreenInput.IsShown(Waiting));
        // A negative time means that the start has passed, which replaces the countdown by the
        // announcement.
        schedule.SetTime(TimeSpan.FromSeconds(-1));
        Run(0.5f);
        Assert.False(ScreenInput.IsShown(Waiting));
        Assert.True(ScreenInput.IsShown("The next championship has begun."));
    }

    /// <summary>
    /// The goal isn't always the next place: from place 9 it is place 7. For a player who isn't
    /// ranked it is the missing rest of the 100 points, so 77/100 leaves 23.
    /// </summary>
    [Theory]
    [InlineData("1", "180 ahead of place 2", "720")]
    [InlineData("2", "181 more to place 1", "Only 181 more")]
    [InlineData("9", "86 more to place 7", "30 behind you")]
    // Players who aren't ranked have no neighbours.
    [InlineData("12", "23 more to be ranked", "77/100")]
    public void RankingShowsTheDistanceToTheNextGoal(string place, string goal, string neighbour)
    {
        _week.Detail = place;
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        Assert.True(ScreenInput.IsShown(goal));
        Assert.True(ScreenInput.IsShown(neighbour));
    }

    [Fact]
    public void DistancesToNeighboursDoNotCoverTheirScores()
    {
        _week.Detail = "8";
        // Large scores and a long name make the rows as crowded as they need to be for an overlap
        // to show.
        _week.Change = static info =>
        {
            foreach (var user in info.Users!)
                (user!.Score, user.UserName) = (user.Score * 300, "Wobbly Mammoth");
        };
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        // The "or" belongs to the pattern, so the label must be active for both names. Place 8 has
        // a neighbour on either side, which gives the two labels.
        var leads = Labels.Where(static label => label.SceneObject.IsActive && label.Transform.Parent!.SceneObject.Name is "Near" or "Behind").ToArray();
        Assert.Equal(2, leads.Length);
        Assert.All(leads, static lead =>
        {
            Assert.False(lead.IsTooLong(), lead.Text);
            var pill = lead.Transform.Parent!;
            var score = pill.Parent!.SceneObject.GetComponentsInChildren<Label>().Single(static label => label.SceneObject.Name == "Amount");
            Assert.True(score.Text.Length >= 5, score.Text);
            // The label may be wider than its text. As the score ends at the right edge, its left
            // end is that edge minus the preferred width, and the pill has to stop before it.
            var right = score.RectTransform.WorldArea.Max.X;
            Assert.True(pill.Rect!.WorldArea.Max.X <= right - score.GetPreferredSize(score.Text).X, $"{lead.Text} lies on {score.Text}");
            var badges = pill.Parent.SceneObject.GetComponentsInChildren<Image>().Where(static image => image.Transform.Parent!.SceneObject.Name == "Badges");
            Assert.All(badges, badge => Assert.True(badge.RectTransform.WorldArea.Max.X <= pill.Rect.WorldArea.Min.X, $"{lead.Text} lies on a badge"));
        });
    }

    [Fact]
    public void RankingIsReloadedAfterTheShop()
    {
        var requests = 0;
        // Counts the answers and leaves them unchanged.
        _week.Change = _ => requests++;
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        ScreenInput.Click(_host, "Shop");
        Run(0.5f);
        Assert.Equal(1, requests);
        Assert.False(ScreenInput.IsShown("Rules"));
        _stage.Manager.CloseLastView();
        Run(0.5f);
        _stage.Manager.ShowView<ChampionshipRulesViewModel>();
        Run(0.3f);
        _stage.Manager.CloseLastView();
        Run(0.5f);
        // One request for opening the ranking and one for the return from the shop. Closing the
        // rules must not add a third.
        Assert.Equal(2, requests);
    }

    /// <summary>
    /// The last numbers are slots in the rewards of the league, in the order in which they must be
    /// displayed. The first becomes the big reward and the rest are counted as others: place 1 has
    /// slots 0 and 1, so one other remains. Place 18 has none, and so no big reward either.
    /// </summary>
    [Theory]
    // The rewards for promotion and of the group, the reward of the group only, and a reward that was missed.
    [InlineData(1, "Recieved-State", 1, "icon_championship_gold", 0, 1)]
    [InlineData(5, "Recieved-State", 1, "icon_championship_silver", 0, 2)]
    [InlineData(10, "", 0, null, 3)]
    [InlineData(18, "NotReceived-State", 0, null)]
    public void ResultShowsTheMostValuableRewardFirst(int place, string state, int others, string? medal, params int[] presents)
    {
        _week.End(place);
        var end = _week.Room!.RequestContext<IChampionshipsContext>()!.ChampionshipFinishedData!;
        // Slots without a reward have no positive ID and are skipped, as they must not be
        // displayed.
        Assert.Equal(
            presents.Select(slot => end.ChampLeagueInfo.Rewards![slot]).Where(static id => id > 0),
            end.RewardsToDisplay.Select(static reward => reward.StuffId));
        _stage.Manager.ShowView<ChampionshipViewModel>();
        Run(0.5f);
        var results = SceneManager.FindComponents<View<ChampionshipResultsViewModel>>()[0].ViewModel!;
        Assert.Equal((state, others, medal), (results.RewardReceivedOrNotStates, results.Rewards.Count, results.PlaceSprite));
        Assert.Equal(place != 18, results.BigReward is not null);
    }

    /// <summary>
    /// Counts labels with exactly this text wherever they are, not just those in the ranking.
    /// </summary>
    private static int CountRows(string name) => Labels.Count(label => label.Text == name);

    /// <summary>
    /// Advances the game's time in fixed steps, without waiting for real time. The last step may go
    /// past the end: 0.5 seconds in frames of 0.4 take two steps, or 0.8 seconds.
    /// </summary>
    private void Run(float seconds, float frame = 0.02f)
    {
        for (var time = 0f; time < seconds; time += frame)
            _host.Step(frame);
    }

    /// <summary>
    /// Plays the server: it pushes messages that nobody asked for, and lets a test alter the
    /// answers about the championship.
    /// </summary>
    private sealed class Week : ChampionshipScene
    {
        /// <summary>
        /// Called for each answer with championship data until it is replaced. Null leaves the
        /// answers as the base class creates them.
        /// </summary>
        public Action<PlayerMessage.GetChampInfoS2C>? Change { get; set; }

        /// <summary>
        /// Both places are counted from 0, unlike the one for End. The users are already in the new
        /// order, so the old one has to be derived from the two places.
        /// </summary>
        public void Move(int from, int to) => Push(new PlayerMessage.ChampPlaceChangedS2C
        {
            PlaceOld = from,
            PlaceNew = to,
            League = 2,
            Users = CreateUsers(to),
            ClientDef = Season,
        });

        /// <summary>
        /// The amount is only in the difference, as CreateProfile isn't told about it.
        /// </summary>
        public void Win(int krobles) => Push(new PlayerMessage.ChangeProfileS2C
        {
            Profile = CreateProfile(),
            ChangeType = UserProfileChangeType.Battle,
            Diff = new() { ResourcesDiff = new() { [ResourceType.Krobles] = krobles } },
        });

        /// <param name="place">Counted from 1, or 0 to leave the player out.</param>
        /// <param name="league">Counted from 0.</param>
        public void End(int place, short league = 2) => Push(new PlayerMessage.ChampFinishedS2C
        {
            League = league,
            Users = CreateUsers(place - 1),
            Def = Season,
            Rewards = [new StuffRewardDescription { StuffId = Season.Leagues![0]!.Rewards![0], Amount = 30 }],
        });

        /// <summary>
        /// The base class creates the answer and Change then edits it in place, before it is
        /// returned. Other answers pass through untouched.
        /// </summary>
        protected override RpcPlayerMessage? Answer(RpcPlayerMessage request)
        {
            var answer = base.Answer(request);
            if (answer is PlayerMessage.GetChampInfoS2C info)
                Change?.Invoke(info);
            return answer;
        }
    }
}
