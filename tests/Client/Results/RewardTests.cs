/*
 * Runs the screens after a match without a window and checks what the player sees, hears and can
 * do next. Each test creates a scene, a subclass of ResultsScene that supplies the results, the
 * reward and the treasury, and registers it in a VisualStage. Then it opens the screen, lets time
 * pass with Run, and sends keys with Press. The outcome is read from the shown texts, the view
 * models, the published events, or the rooms that the scene has joined. The scenes at the end
 * change single values of the base results.
 */
using Autofac;
using Client.Battle;
using Client.Features;
using Client.RateUs;
using Client.Results;
using Core.Client.Vellum.UI;
using Core.Rx;
using Engine.Hosting;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.MatchResult;
using Game.Common.Definitions.Enums;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities.MatchResult;
using Game.Common.Entities.Room;
using Game.Common.Entities.Treasury;
using Screens.Events;
using Visual.Results;

namespace Client.Tests.Results;

/// <summary>Tests the screens after a match, which show its result and count the reward.</summary>
public sealed class RewardTests : IDisposable
{
    /// <summary>
    /// The host exists before any stage is built, and it is disposed after the test, when the stage
    /// is already gone.
    /// </summary>
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    public void Dispose() => _host.Dispose();

    /// <summary>Ranks start at 1, as in the lobby.</summary>
    [Fact]
    public void TheRankMatchesTheReputation()
    {
        var scene = new MatchResultPlayerInfoScene();
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(0.2f);
        // The first rank needs no points, and each of the four limits adds one. So 52 points mean
        // rank 5, and 58 points still do, because the next limit is 70.
        var rank = stage.Canvas.SceneObject.GetComponentInChildren<View<MatchResultPlayerInfoViewModelRevised>>()!.ViewModel!.RankSubViewModel!;
        // The player had 52 of now 58 points before the match. Further ranks are reached at 10, 20, 35 and 50.
        Assert.Equal("5", rank.RankLabel);
    }

    [Theory]
    [InlineData(120, 600, false, null)]
    // The treasury becomes empty, and a video would refill it.
    [InlineData(120, 100, false, Key.Escape)]
    // The first time, the player still gets everything: the animation stops for an explanation, and continues afterwards.
    [InlineData(120, 100, true, Key.Enter)]
    [InlineData(120, 126, true, Key.Escape)]
    public void TheWholeRewardIsCountedEvenIfTheAnimationIsSkipped(int collected, int treasury, bool isFirstEmptied, Key? answer)
    {
        // The same reward is shown twice, once at normal speed and once skipped by a click. Both
        // runs must end with the same totals.
        foreach (var isSkipped in new[] { false, true })
        {
            var scene = new Reward(collected, treasury, isFirstEmptied);
            using var stage = new VisualStage(scene.Register);
            scene.Open(stage);
            Run(1f);
            if (isSkipped)
                Press(Key.MouseLeft);
            Run(16f);
            // Without an answer, no message is expected. Otherwise the message must have opened by
            // now, and the key has to close it before the counting can be checked.
            if (answer is { } key)
            {
                Assert.True(IsShown("Got it") || IsShown("Top it up"));
                Press(key);
                // A second message follows the first one.
                if (isFirstEmptied)
                    Press(key);
                // This leaves enough time for an animation that continues after the messages.
                Run(16f);
                Assert.False(IsShown("Great!") || IsShown("Got it") || IsShown("Top it up"));
            }
            // The expected totals come from the reward of the scene, so they follow the amounts
            // given in the test data.
            var reward = scene.Room!.RequestContext<IMatchContext>()!.MatchReward!.DetailedActual!;
            Assert.True(IsShown($"+{reward.Krobles!.Total}"), $"{reward.Krobles.Total} krobles are counted, skipped: {isSkipped}");
            Assert.True(IsShown($"+{reward.Bp!.Total}"), $"{reward.Bp.Total} battle points are counted, skipped: {isSkipped}");
        }
    }

    /// <summary>
    /// The player had 52, 66 and 52 points before. With 74 points the limit of 70 is passed, and
    /// the goal becomes 90. A loss from 52 to 48 would fall below the rank's limit, so 50 is shown.
    /// </summary>
    [Theory]
    [InlineData(6, 58, "58/70")]
    // The next rank is reached.
    [InlineData(8, 74, "74/90")]
    // A rank is never lost.
    [InlineData(-4, 48, "50/70")]
    public void ReputationIsCountedTowardsTheNextRank(int change, int reputation, string shown)
    {
        // The scene takes the new value first and the change second, in the opposite order of the
        // test data.
        var scene = new Reward(120, 600, isFirstEmptied: false) { Reputation = (reputation, change) };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(6f);
        Assert.True(IsShown($"<voffset=-.2em><size=200%><sprite=\"CommonFontIcons\" name=\"Icons-Reputation\"></size></voffset> {shown}"));
    }

    /// <summary>
    /// The best player reaches 104. A goal of 104 is therefore reached, and the text speaks of
    /// speed, while with 105 the time has run out. For a team, the text names no other player.
    /// </summary>
    [Theory]
    [InlineData(1, false, 104, "Victory!", "You were faster than all the others.")]
    [InlineData(3, false, 104, "That was it!", "Grabbo was faster this time.")]
    // Nobody has reached the goal.
    [InlineData(1, false, 105, "Victory!", "Time is up, and you are ahead!")]
    [InlineData(3, false, 105, "That was it!", "Time is up, and Grabbo is ahead.")]
    [InlineData(1, true, 105, "Victory!", "What a team!")]
    [InlineData(3, true, 105, "That was it!", "Next time it is your turn.")]
    public void TheResultsOfTheFirstMatchesTellWhoHasWon(int place, bool isTeam, int goal, params string[] words)
    {
        var scene = new FirstMatch(place, isTeam, goal);
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(1f);
        Assert.All(words, static text => Assert.True(IsShown(text), text));
    }

    /// <summary>Two players share the first place, and the server lists one of them before the other.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void APlayerWhoSharesTheFirstPlaceIsShownAsTheWinner(int line)
    {
        var scene = new Tied(line);
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(1f);
        var board = stage.Canvas.SceneObject.GetComponentInChildren<MatchResultsView>()!.ViewModel!;
        // Only one winner is shown despite the tie. For both players who share the place it is
        // themselves, and for the third one it is somebody else, whose name appears in the text.
        var winner = Assert.Single(board.PlayerResultWinner);
        Assert.Equal(line != 3, winner.IsCurrent);
        Assert.Equal(line == 3 ? "That was it!" : "Victory!", board.MatchEndLabel);
        Assert.Equal(line == 3, board.MatchEndSubLabel.Contains(winner.Name!, StringComparison.Ordinal));
    }

    /// <summary>The second place counts as a good result, too. Only llama matches can end in a draw, which is neither a defeat nor a victory.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleForKrobles, 2, false, "Good, Win")]
    [InlineData(GameModeCode.BattleForKrobles, 3, false, "Bad, Lose")]
    [InlineData(GameModeCode.CoopHotSpot, 2, false, "Good, Win")]
    [InlineData(GameModeCode.CoopHotSpot, 3, false, "Bad, Lose")]
    // If the teams have equal scores, the first one has won.
    [InlineData(GameModeCode.CoopHotSpot, 2, true, "Good, Win")]
    [InlineData(GameModeCode.CoopLama, 2, false, "Good, Win")]
    [InlineData(GameModeCode.CoopLama, 3, true, "Good, Lose")]
    public void TheSoundsMatchTheResult(GameModeCode mode, int line, bool isDraw, string expected)
    {
        var scene = new Ended(mode, line, isDraw);
        using var stage = new VisualStage(scene.Register);
        List<string?> heard = [];
        using var owner = RxExtensions.CreateCompositeDisposable();
        // The events are received immediately and not in the next frame, so the list keeps the
        // order of publishing. The subscriptions come before Open, so that no early sound is
        // missed.
        owner.Subscribe<GameViewEventMatchResultGood>(() => heard.Add("Good"), GameEventQueue.Immediately);
        owner.Subscribe<GameViewEventMatchResultBad>(() => heard.Add("Bad"), GameEventQueue.Immediately);
        owner.Subscribe<GameViewEventMatchResultMusic>(music => heard.Add(music.Postfix), GameEventQueue.Immediately);
        scene.Open(stage);
        Run(4f);
        // The sound comes first and the music second. A draw in a llama match has the good sound
        // together with the music for losing.
        Assert.Equal(expected, string.Join(", ", heard));
    }

    [Fact]
    public void EachLineShowsThePlaceAndTheKroblesOfItsPlayer()
    {
        var scene = new Ended(GameModeCode.BattleForKrobles, place: 2, isDraw: false);
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(4f);
        var board = stage.Canvas.SceneObject.GetComponentInChildren<MatchResultsView>()!.ViewModel!;
        // The winner is kept apart from the other lines. Joined together, they must give the
        // places 1 to 4, each with its own name, amount and animation.
        Assert.Equal(
            ["1 Grabbo 104 1st", "2 Sleepyhead 72 2nd", "3 Flurry 40 3rd", "4 Pocko 8 4th"],
            board.PlayerResultWinner.Concat(board.PlayerResultOthers)
                .Select(static line => $"{line.PlaceValue} {line.Name} {line.KroblesCount} {line.PlayerAnimationName}"));
    }

    [Theory]
    [InlineData(2, "5", "2")]
    [InlineData(3, "2", "5")]
    public void EachTeamIsShownWithItsOwnScore(int line, string own, string others)
    {
        var scene = new Ended(GameModeCode.CoopLama, line, isDraw: false);
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(4f);
        var board = stage.Canvas.SceneObject.GetComponentInChildren<LamaMatchResultsView>()!.ViewModel!;
        Assert.Equal((own, others), (board.MyTeamScoreValue, board.EnemyTeamScoreValue));
    }

    /// <summary>
    /// By default the insurance brings 46 krobles. Without a gain the whole text must be missing,
    /// because "+0" would look like a reward.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("safe", false)]
    public void TheGainFromAnInsuranceIsOnlyShownIfThereIsOne(string detail, bool hasHelped)
    {
        var scene = new Reward(120, 600, isFirstEmptied: false) { Detail = detail };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(0.2f);
        Assert.Equal(hasHelped, IsShown("+46"));
        Assert.False(IsShown("+0"));
    }

    /// <summary>There is no badge for this amount.</summary>
    [Fact]
    public void AnInsurancePaymentIsCountedEvenIfTheTreasuryIsEmpty()
    {
        var scene = new Insured();
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(16f);
        // The received reward has no base value, only the 60 krobles in FromMmBooster, and these
        // must still be counted.
        Assert.True(IsShown("+60"));
    }

    [Theory]
    [InlineData(false, "Icons-icon_power_red kroble krobles_small")]
    [InlineData(true, "Icons-icon_power_red video kroble krobles_small")]
    public void EachActiveBonusHasABadge(bool hasSeenVideo, string expected)
    {
        var scene = new Reward(120, 600, isFirstEmptied: false) { HasSeenVideo = hasSeenVideo };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(0.2f);
        var panel = stage.Canvas.SceneObject.GetComponentInChildren<View<MatchResultPlayerInfoViewModelRevised>>()!.ViewModel!.TreasuryPanel;
        // The icons are joined in the order of the badges, so a changed order fails as well as a
        // missing badge. The badge for the video stands second.
        Assert.Equal(expected, string.Join(' ', panel.Bonuses.Select(static badge => badge.Icon)));
        Assert.All(panel.Bonuses, static badge => Assert.NotEqual("", badge.Label));
    }

    /// <summary>The video only has a badge in the next matches.</summary>
    [Fact]
    public void TheGainFromAVideoIsAddedToTheRewardAtOnce()
    {
        var scene = new MatchResultPlayerInfoScene { Detail = "watched" };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(16f);
        var reward = scene.Room!.RequestContext<IMatchContext>()!.MatchReward!.DetailedActual!;
        // The video adds 20 krobles and 5 battle points to the totals of the match. The same two
        // amounts also appear in a line of their own.
        Assert.True(IsShown($"+{reward.Krobles!.Total + 20}"));
        Assert.True(IsShown($"+{reward.Bp!.Total + 5}"));
        Assert.True(IsShown("<size=75%><sprite=\"CommonFontIcons\" name=\"kroble\">+20<br><sprite=\"CommonFontIcons\" name=\"battle_points\">+5</size>"));
    }

    /// <summary>
    /// Both counts change together: with 4 and 2 videos there is still one left, with 5 and 3 there
    /// is none.
    /// </summary>
    [Theory]
    [InlineData(4, 2, true)]
    [InlineData(5, 3, false)]
    public void VideosAreOfferedUntilTheDailyLimitIsReached(int forBonus, int forTreasury, bool areOffered)
    {
        var scene = new Reward(120, 100, isFirstEmptied: false) { Watched = (forBonus, forTreasury) };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(0.2f);
        // At the limit this button remains visible but cannot be pressed, while the message about
        // the empty treasury leaves its button out.
        Assert.Equal(areOffered, FindButton("NoVip-State")!.IsInteractable);
        stage.Manager.ShowView<TreasuryEmptyViewModel>();
        Run(0.2f);
        Assert.Equal(areOffered, FindButton("Watch") is not null);

        // Names must be unique on the stage, since SingleOrDefault throws if two buttons match. A
        // missing button gives null.
        Button? FindButton(string name) =>
            stage.Canvas.SceneObject.GetComponentsInChildren<Button>().SingleOrDefault(button => button.SceneObject.Name == name);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnEmptyTreasuryOffersTheVipPassToPlayersWithoutOne(bool isVip)
    {
        var scene = new Reward(120, 100, isFirstEmptied: false) { IsVip = isVip };
        using var stage = new VisualStage(scene.Register);
        // The message is opened directly, without the reward behind it, so the only Vip button
        // that can be found is its own.
        stage.Manager.ShowView<TreasuryEmptyViewModel>();
        Run(0.2f);
        var button = stage.Canvas.SceneObject.GetComponentsInChildren<Button>().SingleOrDefault(static button => button.SceneObject.Name == "Vip");
        Assert.Equal(isVip, button is null);
        // With a VIP pass there is no button to click, and no room may be joined. Otherwise the
        // click leads to the lobby.
        button?.OnPointerClick(new PointerEvent { IsClick = true });
        Assert.Equal(isVip ? [] : [RoomTypeCode.Meta], scene.Joined);
    }

    /// <summary>The team chooses its next match together.</summary>
    [Fact]
    public void PlayersOfATeamReturnToItAfterTheMatch()
    {
        var scene = new Reward(120, 600, isFirstEmptied: false) { IsByInvitation = true };
        ITeamManager teams = null!;
        using var stage = new VisualStage(builder =>
        {
            scene.Register(builder);
            // The team manager is created by the container of the stage. The callback runs when
            // that container is built, and hands out the same instance that the screens use.
            builder.RegisterBuildCallback(container => teams = container.Resolve<ITeamManager>());
        });
        scene.Open(stage);
        Run(1f);
        Assert.False(IsShown("Play again"));
        Assert.True(teams.ForceTeamInviteRequired);
    }

    /// <summary>A page has three quests. One is completed, and another one is completed but requires a VIP pass.</summary>
    [Theory]
    [InlineData(false, 2, 1)]
    [InlineData(true, 0, 0)]
    public void QuestProgressPlaysSoundsUnlessItIsSkipped(bool isSkipped, int running, int completed)
    {
        var scene = new MatchResultPlayerInfoScene();
        using var stage = new VisualStage(scene.Register);
        var progress = 0;
        var done = 0;
        var marks = 0;
        using var owner = RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventQuestProgress>(() => progress++, GameEventQueue.Immediately);
        owner.Subscribe<GameViewEventCompletedQuestProgress>(() => done++, GameEventQueue.Immediately);
        owner.Subscribe<GameviewEventCheckmark>(() => marks++, GameEventQueue.Immediately);
        scene.Open(stage);
        // The skip comes directly after opening, before any quest has started to move, so all
        // three counts must stay at 0.
        if (isSkipped)
            Press(Key.MouseLeft);
        Run(6f);
        Assert.Equal((running, completed, completed), (progress, done, marks));
        var quests = stage.Canvas.SceneObject.GetComponentInChildren<View<MatchResultPlayerInfoViewModelRevised>>()!.ViewModel!.QuestsSubViewModel!.Quests;
        // The quest that needs a VIP pass never gets a check mark, with or without the skip. This
        // is why one completed quest is counted above and not two.
        Assert.Single(quests, static quest => quest is { IsLockedByVip: true, IsCheckMarkShown: false });
    }

    /// <summary>
    /// The names come from the dictionary of the scene, so a fault added there is tested with all
    /// three modes without a change here.
    /// </summary>
    public static TheoryData<string> Faults => [.. Broken.Faults.Keys];

    /// <summary>Goes through all screens between a match and the next one, for each kind of results.</summary>
    [Theory]
    [MemberData(nameof(Faults))]
    public void ThePlayerCanContinueWhateverResultsTheServerSends(string fault)
    {
        // Each mode gets a fresh scene and stage, because a mode decides which board ShowResults
        // opens.
        foreach (var mode in new[] { GameModeCode.BattleForKrobles, GameModeCode.CoopHotSpot, GameModeCode.CoopLama })
        {
            var scene = new Broken(fault, mode);
            using var stage = new VisualStage(scene.Register);
            scene.Open(stage);
            Run(4f);
            Assert.True(IsShown("Continue"), $"{mode}: the board");
            Press(Key.Enter);
            // The reward is still being counted.
            Run(2f);
            Assert.True(IsShown("Play again"), $"{mode}: the reward");
            // If no message is in the way, this press already joins the next match, and the loop
            // below does nothing. Otherwise up to two more presses are allowed.
            Press(Key.Enter);
            // A message may have opened, which the same key closes.
            for (var i = 0; i < 2 && scene.Joined.Count == 0; i++)
            {
                Run(2f);
                Press(Key.Enter);
            }
            // The list must have exactly one entry, so the presses may not join a second time.
            Assert.Equal([RoomTypeCode.MatchMaking], scene.Joined);
        }
    }

    /// <summary>The reward has its main button in the same place as "Continue", with the same key: "Play again", or "Home" after a match of a team.</summary>
    [Theory]
    [InlineData(false, RoomTypeCode.MatchMaking)]
    [InlineData(true, RoomTypeCode.Meta)]
    public void ADoublePressOnContinueDoesNotSkipTheReward(bool isByInvitation, RoomTypeCode next)
    {
        var scene = new Ended(GameModeCode.BattleForKrobles, 2, isDraw: false) { IsByInvitation = isByInvitation };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(4f);
        Press(Key.Enter);
        // This second press arrives while the reward has just opened, and must be ignored. After
        // another 0.4 seconds the key works again.
        Press(Key.Enter);
        Assert.Empty(scene.Joined);
        Run(0.4f);
        Press(Key.Enter);
        Assert.Equal([next], scene.Joined);
    }

    /// <summary>
    /// The player is asked after collecting many krobles, or knocking over many players with perks and toys. The next key press leads to the lobby.
    /// </summary>
    [Theory]
    [InlineData(250, 0, true)]
    [InlineData(50, 4, true)]
    [InlineData(50, 3, false)]
    public void ThePlayerIsAskedForARatingOnceAfterAGoodMatch(int krobles, int assists, bool isAsked)
    {
        // The treasury of 900 is larger than each reward. If it became empty, its own message
        // would open and take the key.
        var scene = new Reward(krobles, 900, isFirstEmptied: false) { KillAssists = assists };
        using var stage = new VisualStage(scene.Register);
        scene.Open(stage);
        Run(1f);
        Press(Key.Escape);
        // The first press does exactly one of two things: it opens the question, or it leads to
        // the lobby.
        Assert.Equal((isAsked, !isAsked), (IsShown("Do you like the playground?"), scene.Joined.Count > 0));
        if (!isAsked)
            return;
        // This closes the question. The following press must lead to the lobby and not open the
        // question again.
        Press(Key.Escape);
        Run(1f);
        Press(Key.Escape);
        Assert.Equal(RoomTypeCode.Meta, Assert.Single(scene.Joined));
    }

    [Fact]
    public void PlayersAreNotAskedAgainAfterTwoBadRatings()
    {
        var scene = new Reward(250, 900, isFirstEmptied: false);
        using var stage = new VisualStage(scene.Register);
        // Both ratings and the reward use the same stage, so the reward screen knows of the
        // earlier answers. The first bad rating asks for a report, and the second one only thanks
        // the player.
        foreach (var expected in new[] { RateUsWindowState.SendingImpressionReport, RateUsWindowState.ThankUser })
        {
            var popup = stage.Manager.ShowView<RateUsViewModel, RateUsModel>()!;
            // The waiting time until the next question has already passed.
            popup.HandleNegativeFeedback(TimeSpan.FromDays(-1));
            Assert.Equal(expected, popup.CurrentState);
            popup.Dispose();
        }
        scene.Open(stage);
        Run(1f);
        // A reward of 250 krobles would normally lead to the question, but after two bad ratings
        // the key goes directly to the lobby.
        Press(Key.Escape);
        Assert.Equal(RoomTypeCode.Meta, Assert.Single(scene.Joined));
    }

    private static bool IsShown(string text) => ScreenInput.IsShown(text);

    private void Run(float seconds) => ScreenInput.Run(_host, seconds);

    private void Press(Key key) => ScreenInput.Press(_host, key);

    /// <summary>
    /// The results of a match against zombies, seen by the player at the given place. The goal is
    /// compared with the best result to tell whether somebody has reached it.
    /// </summary>
    private sealed class FirstMatch(int place, bool isTeam, int zombiesToKill) : ResultsScene
    {
        protected override GameModeConfigBase Config => new NewbieKillZombiesConfig { ZombiesToKill = zombiesToKill };

        public override void Open(VisualStage stage) => stage.Manager.ShowView<QuickMatchResultViewModel>();

        /// <summary>
        /// In a team match, the places 1, 2, 3 and 4 become the teams 1, 1, 2 and 2 and the shared
        /// places 1, 1, 3 and 3, by integer division. Without teams, each player is a team of one.
        /// All values are computed from the unchanged result, so IsCurrent still refers to the
        /// single place.
        /// </summary>
        protected override IEnumerable<PlayerMatchResult> CreateResults() => base.CreateResults().Select(result => result with
        {
            IsCurrent = result.Place == place,
            TeamId = (byte)(isTeam ? (result.Place + 1) / 2 : result.Place),
            // Members of a team share its place.
            Place = isTeam ? (result.Place - 1) / 2 * 2 + 1 : result.Place,
        });
    }

    private sealed class Tied(int place) : ResultsScene
    {
        public override void Open(VisualStage stage) => stage.Manager.ShowView<MatchResultsViewModel>();

        /// <summary>
        /// The second player moves up to place 1, but IsCurrent compares the place from before. The
        /// given place therefore works as a line number, and 1 and 2 still mean different players.
        /// </summary>
        protected override IEnumerable<PlayerMatchResult> CreateResults() => base.CreateResults().Select(result => result with
        {
            IsCurrent = result.Place == place,
            Place = result.Place == 2 ? 1 : result.Place,
        });
    }

    /// <param name="mode">In modes with teams, the first two players play against the others.</param>
    /// <param name="place">The place of the current player.</param>
    /// <param name="isDraw">Whether the teams have the same score.</param>
    private sealed class Ended(GameModeCode mode, int place, bool isDraw) : ResultsScene
    {
        protected override GameModeCode Mode => mode;

        public override void Open(VisualStage stage) => stage.Manager.ShowResults(this, mode);

        /// <summary>
        /// The first two players are team 1 with a score of 5, the others team 2 with 2. In modes
        /// with teams they have the places 1 and 3. A draw gives everybody 2 but leaves the places,
        /// so the first team still counts as the winner where the place decides.
        /// </summary>
        protected override IEnumerable<PlayerMatchResult> CreateResults() => base.CreateResults().Select(result => result with
        {
            IsCurrent = result.Place == place,
            TeamId = (byte)((result.Place + 1) / 2),
            Place = mode == GameModeCode.BattleForKrobles ? result.Place : result.Place > 2 ? 3 : 1,
            Score = isDraw || result.Place > 2 ? 2 : 5,
        });
    }

    /// <summary>
    /// The reward screen with the given krobles and treasury. The player collects more than the
    /// treasury holds if the first number is larger, as with 120 and 100, and then the message
    /// about the empty treasury is due.
    /// </summary>
    private sealed class Reward(int collected, int treasury, bool isFirstEmptied) : ResultsScene
    {
        protected override (int Krobles, int Treasury) Kroble => (collected, treasury);

        protected override bool IsFirstEmptied => isFirstEmptied;

        /// <summary>
        /// Null keeps the reputation of the base results.
        /// </summary>
        public (int Now, int Change)? Reputation { get; init; }

        public (int, int) Watched { get; init; }

        protected override (int Bonus, int Treasury) VideosWatched => Watched;

        public int KillAssists { get; init; }

        public override void Open(VisualStage stage) => stage.Manager.ShowView<MatchResultPlayerInfoViewModelRevised>();

        /// <summary>
        /// The values are set for all players and not only for the current one.
        /// </summary>
        protected override IEnumerable<PlayerMatchResult> CreateResults() => base.CreateResults().Select(result => result with
        {
            KillAssists = KillAssists,
            Reputation = Reputation?.Now ?? result.Reputation,
            ReputationDiff = Reputation?.Change ?? result.ReputationDiff,
        });
    }

    private sealed class Insured : ResultsScene
    {
        public override void Open(VisualStage stage) => stage.Manager.ShowView<MatchResultPlayerInfoViewModelRevised>();

        /// <summary>
        /// The match was worth 60 krobles and another 60 from the booster, but only the second part
        /// was received. The base value is left out on purpose, so that a screen that counts only
        /// base values would show nothing.
        /// </summary>
        protected override PlayerMatchRewardDto CreateReward() => new()
        {
            DetailedCollected = new() { Krobles = new() { BaseValue = 60, FromMmBooster = 60 }, Bp = new() },
            DetailedReceived = new() { Krobles = new() { FromMmBooster = 60 }, Bp = new() },
            HasInsurance = true,
            KroblesWithoutInsurance = 20,
        };

        protected override TreasuryEntry CreateTreasury(PlayerMatchRewardDto reward) => new() { WasEmptied = true };
    }

    /// <summary>
    /// Results that a correct server would not send. The fault changes the list of players, and
    /// also selects the reward and the treasury below.
    /// </summary>
    private sealed class Broken(string fault, GameModeCode mode) : ResultsScene
    {
        /// <summary>
        /// Each function receives the normal results and returns a new list with changed copies.
        /// The keys are the names of the test cases. The name "unknown ids" is also compared below,
        /// so it must be changed in all of these places together.
        /// </summary>
        public static readonly Dictionary<string, Func<List<PlayerMatchResult>, List<PlayerMatchResult>>> Faults = new()
        {
            ["nothing"] = static _ => [],
            ["no own line"] = static lines => lines.ConvertAll(static line => line with { IsCurrent = false }),
            ["several own lines"] = static lines => lines.ConvertAll(static line => line with { IsCurrent = true }),
            ["nobody first"] = static lines => lines.ConvertAll(static line => line with { Place = 0, Name = null, UserBadges = null }),
            ["unknown ids"] = static lines => lines.ConvertAll(static line => line with { PedestalId = 4999, Rank = 99, Place = 17, Reputation = -5 }),
        };

        protected override GameModeCode Mode => mode;

        public override void Open(VisualStage stage) => stage.Manager.ShowResults(this, mode);

        protected override IEnumerable<PlayerMatchResult> CreateResults() => Faults[fault]([.. base.CreateResults()]);

        /// <summary>
        /// With unknown ids, the numbers lie outside of their usual range, and the enum holds a
        /// value without a name, which a cast in C# permits. The battle points and the collected
        /// amounts are missing as well. The other faults come with an empty reward.
        /// </summary>
        protected override PlayerMatchRewardDto CreateReward() => fault == "unknown ids"
            ? new()
            {
                League = -3,
                IsFirstEmptied = true,
                KroblePercentBooster = (BattleBoosterType)77,
                DetailedReceived = new() { Krobles = new() { BaseValue = 5 } },
            }
            : new();

        /// <summary>
        /// The level is far too high in one case and negative in the others, so a lookup by level
        /// is tried beyond both ends.
        /// </summary>
        protected override TreasuryEntry CreateTreasury(PlayerMatchRewardDto reward) => new() { Level = fault == "unknown ids" ? 99 : -1, BoosterLevel = 99 };
    }
}
