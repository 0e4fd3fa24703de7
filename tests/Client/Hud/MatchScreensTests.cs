/*
 * Runs simulated matches and checks what the view models and widgets of the match screens show. A
 * typical test opens a view through HudMatch, changes the players of the match directly, runs some
 * frames so that the change reaches the screen, and then compares the model or the scene. Find,
 * IsShown and ReadAll look parts up by the name of their scene object, so the names in the tests
 * must agree with those that the views give to their parts. The shared match has four players in a
 * mode for krobles; tests that need another mode, length or goal create a second HudMatch of their
 * own.
 */
using System.Numerics;
using Client.Hud.Main;
using Client.Hud.Messages;
using Client.Hud.Overlays;
using Core.Client.Vellum.UI;
using Core.Rx;
using Engine;
using Engine.Graphics;
using Engine.Input;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Widgets;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors.Enemies;
using KrobleView.MatchView;
using Screens.Events;
using Screens.Formatting;
using Screens.Widgets.MaterialEffects;

namespace Client.Tests.Hud;

/// <summary>Tests what the screens show during a match.</summary>
public sealed class MatchScreensTests : IDisposable
{
    /// <summary>
    /// The number of frames that Run needs for one second of the match. The respawn timer, for
    /// example, falls by exactly 1 after Run(Second).
    /// </summary>
    private const int Second = 50;

    /// <summary>
    /// One player and three bots give four entries in Players. The goal of 100 is far above the
    /// scores that the tests set, and without final timers no countdown is configured. xUnit
    /// creates the test class for each case, so scores and deaths don't carry over.
    /// </summary>
    private readonly HudMatch _hud = new(
        new TestMatch(
            GameModeCode.BattleForKrobles, players: 1, bots: 3, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }),
        GameModeCode.BattleForKrobles);

    public void Dispose() => _hud.Dispose();

    [Fact]
    public void PlayersAreRankedFromTheFirstScoreOn()
    {
        var model = _hud.Open();
        // Place 0 means that there is no ranking yet. Real places start at 1.
        Assert.All(model.Players, static player => Assert.Equal(0, player.Place));

        // Players is indexed from 0 but names count from 1, so this is "player3".
        _hud.Match.Players[2].Krobles = 7;
        _hud.Run(30);
        var ordered = model.Players.OrderBy(static player => player.Place).ToArray();
        // The places must run from 1 to 4 without gaps or repetitions, even among players with
        // equal scores.
        Assert.Equal([1, 2, 3, 4], ordered.Select(static player => player.Place));
        // Only the order is compared, so equal neighbours are allowed. The row of the current
        // player contributes two texts, "You" and "player1", which is why four players give five
        // names below.
        Assert.Equal(ordered.Select(static player => player.Score).OrderDescending(), ordered.Select(static player => player.Score));
        // Among equals, the player with the higher id comes first.
        Assert.Equal(
            ["player3", "player4", "player2", "You", "player1"],
            ReadAll("Players").Where(static text => text == "You" || text.StartsWith("player", StringComparison.Ordinal)));
    }

    /// <summary>The ranking must not wait for the next score.</summary>
    [Fact]
    public void RankingIsShownAtOnceAfterAReconnect()
    {
        // The scores become 9, 8, 7 and 6, all different, so there is just one correct ranking.
        for (var i = 0; i < _hud.Match.Players.Count; i++)
            _hud.Match.Players[i].Krobles = 9 - i;
        // The view isn't open yet. The scores therefore exist before the model does, as they do
        // for somebody who returns to a running match.
        _hud.Run(2 * Second);
        // No frame runs between opening the view and reading the places, so the ranking has to be
        // complete when Open returns.
        Assert.Equal([1, 2, 3, 4], _hud.Open().Players.OrderByDescending(static player => player.Score).Select(static player => player.Place));
    }

    [Fact]
    public void InsuranceCoversCarriedKroblesAfterAReconnect()
    {
        _hud.Match.Players[0].Krobles = 6;
        _hud.Run(Second);
        // A second HudMatch on the same running match stands for the reconnect. It has never seen
        // the score change and must take the 6 krobles from the state that it finds.
        using var back = new HudMatch(_hud.Match, GameModeCode.BattleForKrobles);
        Assert.Equal(6, back.Facade.GetPlayerInsuranceScore(back.Facade.GetCurrentPlayerId())!.MaxKrobles);
    }

    /// <summary>The list is created anew for each death.</summary>
    [Theory]
    [InlineData(1, 2, 3)]
    [InlineData(3, 2, 1)]
    [InlineData(2, 3, 1)]
    public void DeathScreenListsPlayersByRank(params int[] best)
    {
        // The numbers in best are indexes into Players, and the scores are 9, 8 and 7 in this
        // order. For 3, 2, 1 the screen must list player4, player3 and player2, followed by the
        // current player, who has no krobles.
        for (var i = 0; i < best.Length; i++)
            _hud.Match.Players[best[i]].Krobles = 9 - i;
        // The ranking has to be settled before the view is shown, because the list is filled from
        // it.
        _hud.Run(3 * Second);
        _hud.Manager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>();
        _hud.Run(5);
        Assert.Equal(
            [.. best.Select(static player => $"player{player + 1}"), "You", "player1"],
            ReadAll("MainHUDHatred").Where(static text => text == "You" || text.StartsWith("player", StringComparison.Ordinal)));
    }

    /// <summary>
    /// Each row holds the mode, its configuration, the key of the goal that is expected in
    /// "Target", and the name of the part with the scores. The name is null for modes that show no
    /// scores.
    /// </summary>
    public static TheoryData<GameModeCode, GameModeConfigBase, string, string?> Modes => new()
    {
        { GameModeCode.BattleNewbieLocation0, new NewbieKillZombiesConfig { ZombiesToKill = 9 }, "MAIN_HUD_MATCH_PLAYER_TARGET_TUTORIAL_1", null },
        { GameModeCode.BattleNewbieLocation1, new NewbiePickupKroblesConfig { KroblesToPickup = 9 }, "MAIN_HUD_MATCH_PLAYER_TARGET_TUTORIAL_2", null },
        {
            GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 9, FinalTimers = [] },
            "MAIN_HUD_PLAYER_TARGET_GET_KROBLES_LABEL", "Players"
        },
        { GameModeCode.CoopHotSpot, new CoopHotSpotConfig { TargetScore = 50 }, "COOP_MAIN_HUD_PLAYER_TARGET_COOP_HOTSPOT_LABEL", "CoopTeams" },
        { GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 1 }, "COOP_MAIN_HUD_PLAYER_TARGET_COOP_LAMA_LABEL", "LamaTeams" },
    };

    [Theory]
    [MemberData(nameof(Modes))]
    public void EveryModeShowsItsGoalAndTheScores(GameModeCode mode, GameModeConfigBase config, string goal, string? standing)
    {
        using var hud = new HudMatch(new TestMatch(mode, players: 2, config: config), mode);
        hud.Open();
        hud.Run(Second);
        // Goals are compared by their key, so a new wording of the text doesn't matter here.
        Assert.Contains(goal, ReadAll("Target"));
        // Without a name for the part, the whole canvas is searched, so scores in an unexpected
        // place are noticed too. Otherwise one text for the player or the team is enough, because
        // team modes list teams instead of players.
        if (standing is null)
            Assert.DoesNotContain(hud.Canvas.SceneObject.GetComponentsInChildren<Label>(), static label => label.Text == "You");
        else
            Assert.Contains(ReadAll(standing), static text => text is "You" or "Your team");
    }

    /// <summary>These matches show no clock.</summary>
    [Theory]
    [InlineData(60, 20)]
    [InlineData(15, 14)]
    public void NewPlayersAreWarnedBeforeTheirMatchEnds(int secondsLeftAtJoin, int warningSeconds)
    {
        // The match lasts 60 seconds. The first case joins at its start and is warned at 20
        // seconds; the second joins with 15 seconds left, when 20 have already passed, and is
        // warned at 14.
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleNewbieLocation0, players: 2, config: new NewbieKillZombiesConfig { ZombiesToKill = 9 }, seconds: 60),
            GameModeCode.BattleNewbieLocation0);
        var messages = new List<string?>();
        // The subscriptions end with the test, so events of later tests don't reach this list.
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        subscriptions.Subscribe<GameEventMainHUDMessage>(message => messages.Add(message.Body?.Label), GameEventQueue.Immediately);
        // A remaining time of 0 is excluded, because it would satisfy the upper limit without the
        // clock running.
        hud.PassUntil(() => hud.Facade.GetMatch().RemainedSeconds is > 0 and var seconds && seconds <= secondsLeftAtJoin);
        hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        // Stops about a second before the warning, at 21 seconds in the first case. In the second
        // case the limit of 15 is already met on joining, so time hardly passes here.
        hud.PassUntil(() => hud.Facade.GetMatch().RemainedSeconds <= warningSeconds + 1);
        Assert.Empty(messages);
        // One second and a few spare frames carry the clock over the limit, for example from 21 to
        // just below 20.
        hud.Run(Second + 10);
        Assert.Single(ReadAll("Messages"));
        // Assert.Single after three more seconds also proves that the warning isn't repeated with
        // every second that passes.
        hud.Run(3 * Second);
        Assert.Equal("MAIN_HUD_MESSAGE_TIME_RUNS_OUT".ToLocalizedFormatString(warningSeconds), Assert.Single(messages));
    }

    [Fact]
    public void ButtonsFadeWhileTheyCoverSomebody()
    {
        _hud.Open();
        // With a limit of 0.9, only the area of MainAttack counts as crowded and fades to 0.35.
        // With 2 neither area does, so the second round checks that the button returns to full
        // opacity.
        foreach (var (edge, expected) in new[] { (0.9f, (0.35f, 1f)), (2f, (1f, 1f)) })
        {
            _hud.IsCrowded = area => area.X > edge;
            // A whole second lets the fade finish, so the final value is read and not one on the
            // way.
            _hud.Run(Second);
            Assert.Equal(expected, (ReadOpacity("MainAttack"), ReadOpacity("RageAttack")));
        }

        // The opacity belongs to the drawn part inside the button, not to the button itself.
        // Rounding hides the remainder of the animation's floating-point steps.
        static float ReadOpacity(string button) => MathF.Round(Find(button).Transform.Find("Drawn/Stick")!.SceneObject.GetComponent<CanvasGroup>()!.Opacity, 2);
    }

    [Fact]
    public void OnlyTheBackgroundOfListsFadesWhileTheyCoverSomebody()
    {
        _hud.Open();
        _hud.Run(5);
        // Somebody is behind the two upper rows.
        _hud.IsCrowded = static area => area is { X: < 0.1f, Y: > 0.86f };
        _hud.Run(Second);
        var rows = Find("Players").Transform.Children;
        // The rows are in the order of the list, so the first two are the upper ones. Their
        // opacity is read from "Ground", the background within the row.
        Assert.Equal([0.3f, 0.3f, 1f, 1f], rows.Select(static row => MathF.Round(row.Find("Ground")!.SceneObject.GetComponent<CanvasGroup>()!.Opacity, 2)));
        // A group on the row itself would fade the name and the score together with the
        // background.
        Assert.All(rows, static row => Assert.Null(row.SceneObject.GetComponent<CanvasGroup>()));
    }

    [Theory]
    [InlineData(GameModeCode.BattleForKrobles, true)]
    [InlineData(GameModeCode.Tutorial, false)]
    public void TutorialsDoNotShowABadConnection(GameModeCode mode, bool isTold)
    {
        // The match is the same in both cases. Only the mode that is given to the HUD differs, so
        // the HUD must decide by that mode.
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 1), mode);
        var model = hud.Open();
        hud.Ping.IsBadConnection = true;
        hud.Run(5);
        // Model and picture are compared together, so a correct model with a wrong binding fails
        // as well.
        Assert.Equal((isTold, isTold), (model.IsBadConnection, IsShown(hud.Canvas.SceneObject, "BadConnection")));
    }

    [Theory]
    [InlineData(GameModeCode.DevMode, true)]
    [InlineData(GameModeCode.BattleNewbieLocation2, false)]
    public void TeamModesShowTeamColoursInsteadOfScores(GameModeCode match, bool isCounted)
    {
        var config = isCounted ? null : new CoopHotSpotConfig { TargetScore = 50 };
        // The HUD gets the same mode both times, and it is the match that differs. With DevMode
        // the rows show an icon for the score; with the team configuration they show sides
        // instead.
        using var hud = new HudMatch(new TestMatch(match, players: 2, config: config), GameModeCode.BattleNewbieLocation2);
        hud.Open();
        hud.Run(5);
        Assert.Equal(isCounted, IsShown(Find("Players"), "Icon"));
        // Colours show who is on the current player's team.
        Assert.Equal((!isCounted, !isCounted), (IsShown(Find("Players"), "OwnSide"), IsShown(Find("Players"), "OtherSide")));
    }

    [Fact]
    public void OnlyTheCurrentPlayersInsuranceIsShown()
    {
        _hud.Open();
        // The other player comes first, while the current player isn't insured. In the reverse
        // order the umbrella would already be visible and the first check would mean nothing.
        foreach (var (player, isShown) in new[] { (1, false), (0, true) })
        {
            _hud.Match.Players[player].Profile!.Info!.HasInsurance = true;
            _hud.Run(20);
            Assert.Equal(isShown, IsShown(Find("Insured"), "Umbrella"));
        }
    }

    /// <summary>Half of the player's highest score is guaranteed, or the delivered krobles if these are more.</summary>
    [Fact]
    public void InsuranceShowsTheGuaranteedKrobles()
    {
        var screen = _hud.Open();
        var player = _hud.Match.Players[0];
        player.Profile!.Info!.HasInsurance = true;
        // The steps build on each other. Carrying 30 guarantees half of them, 15. Losing them
        // changes nothing, because the highest score is still 30. Delivering 20 exceeds 15, so 20
        // are safe.
        foreach (var (carried, atHome, safe) in new[] { (30, 0, 15), (0, 0, 15), (0, 20, 20) })
        {
            (player.Krobles, player.Profile.Results!.TransferredKrobles) = (carried, atHome);
            // The frames between the steps are needed for the model to see each score, including
            // the highest one, before it is replaced.
            _hud.Run(20);
            Assert.Equal(safe, screen.Players.Single(static row => row.IsCurrentPlayer).InsuredKrobles);
            // The label shows its key whatever the amount is, so the amount itself is checked in
            // the model above.
            Assert.Equal(["MAIN_HUD_INSURED_KROBLES"], ReadAll("Insured"));
        }
    }

    /// <summary>The treasury pays no more than it contains, except for the first time that it runs empty. Insured krobles are always paid.</summary>
    [Theory]
    [InlineData(false, 20)]
    [InlineData(true, 15)]
    public void InsuranceConsidersWhatTheTreasuryCanPay(bool wasEmptied, int safe)
    {
        // The treasury must be filled before the view is opened. With only 3 krobles it can't
        // cover the 20 that are delivered below.
        _hud.Profile.Initialize(new() { Treasury = new() { Krobles = 3, WasEmptied = wasEmptied } });
        var screen = _hud.Open();
        var player = _hud.Match.Players[0];
        player.Krobles = 30;
        // The 30 krobles have to be noticed before they are set to 0, because half of this highest
        // score is the insured amount of 15.
        _hud.Run(20);
        (player.Krobles, player.Profile!.Results!.TransferredKrobles) = (0, 20);
        _hud.Run(20);
        // If the treasury was never emptied, the 20 delivered krobles count in full. If it was,
        // they count only as far as its 3 krobles reach, and the insured 15 are more.
        Assert.Equal(safe, screen.Players.Single(static row => row.IsCurrentPlayer).InsuredKrobles);
    }

    [Fact]
    public void CurrentPlayersRowHasAFrame()
    {
        _hud.Open();
        _hud.Run(20);
        // Single fails both when no row has the frame and when more than one has it.
        var framed = Find("Players").Transform.Children.Single(
            static row => row.SceneObject.GetComponentsInChildren<RectTransform>().Any(static part => part.SceneObject.Name == "CurrentPlayer"));
        Assert.Contains(framed.SceneObject.GetComponentsInChildren<Label>(), static label => label.Text == "player1");
    }

    [Fact]
    public void InkIsShownWhileItsStatusEffectIsActive()
    {
        _hud.Open();
        _hud.Run(10);
        // The animations are read from the view model of the open view, which belongs to the view
        // component on the canvas.
        var screen = _hud.Canvas.SceneObject.GetComponentInChildren<View<MainHUDViewModel>>()!.ViewModel!;
        _hud.Match.Players[0].StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Ink, 20);
        _hud.Run(20);
        // The list holds the animations to play one after the other: the ink appears once and then
        // idles.
        Assert.Equal(["appear", "idle"], screen.PerkOverlaySkeltaAnimations);
        // By now the effect has run out, and the list must have been replaced, not extended.
        _hud.Run(3 * Second);
        Assert.Equal(["disappear"], screen.PerkOverlaySkeltaAnimations);
    }

    [Fact]
    public void DeadPlayersAreMarkedInTheList()
    {
        var model = _hud.Open();
        // The damage exceeds the health by far, so this kills the player. There is no killer.
        _hud.Match.Players[1].ImpactHealth(-1000, null);
        _hud.Run(20);
        Assert.Equal("player2", Assert.Single(model.Players, static player => player.IsDie).Name);
        // Exactly one mark is expected, so the rows of the living players must not have an active
        // one.
        Assert.Single(Find("Players").GetComponentsInChildren<RectTransform>(), static part => part.SceneObject.Name == "Die");
        // Death must not be mistaken for a lost connection, which has a mark of its own.
        Assert.False(IsShown(Find("Players"), "Disconnected"));
    }

    [Fact]
    public void KeyHintsDisappearWhenTheKeysAreUsed()
    {
        _hud.Open();
        _hud.Run(Second);
        Assert.Contains("W", ReadAll("Move"));
        // A different key of the same stick is pressed on purpose: moving to the right must remove
        // the hint for "W" too.
        InputDevices.Press(Key.D);
        _hud.Run(5);
        Assert.DoesNotContain("W", ReadAll("Move"));
        // Moving says nothing about shooting, so this hint stays until its own button is used.
        Assert.Contains("Shoot", ReadAll("MainAttack"));
        InputDevices.Press(Key.MouseLeft);
        _hud.Run(20);
        Assert.DoesNotContain("Shoot", ReadAll("MainAttack"));
    }

    /// <summary>The expected position is relative to the middle of a screen of 1000 × 600, with buttons in a corner and a clock at the top.</summary>
    [Theory]
    [InlineData(1f, 0f, 500f, 0f)]
    [InlineData(1f, -0.3f, 500f, -150f)]
    [InlineData(1f, -0.5f, 500f, -180f)]
    [InlineData(1f, -1f, 280f, -300f)]
    [InlineData(-1f, -0.5f, -500f, -250f)]
    [InlineData(0f, -1f, 0f, -300f)]
    [InlineData(0.7f, 1f, 220f, 300f)]
    [InlineData(0.01f, 1f, 2f, 230f)]
    [InlineData(1f, 1f, 300f, 300f)]
    public void SignsAtTheEdgeAvoidOtherWidgets(float x, float y, float expectedX, float expectedY)
    {
        var edge = new SceneObject("Edge").AddComponent<RectTransform>();
        edge.SizeDelta = new Vector2(1000f, 600f);
        // The sign is 40 wide, so its middle must stay 20 away from an obstacle. This margin is
        // part of the expected positions.
        var arrow = Add(default, 40f);
        // Covers x from 300 to 500 and y from -400 to -200, or 280 and -180 with the margin. The
        // direction (1, -0.5) meets the edge at (500, -250) and is moved up to -180; (1, -1) meets
        // it at (300, -300) and is moved left to 280.
        var buttons = Add(new(400f, -300f), 200f);
        // With the margin this covers x from -220 to 220 and y from 230 upwards. The direction
        // (0.7, 1) meets the edge at x = 210 and is moved aside to 220. (0.01, 1) is nearly in the
        // middle, where the way down to 230 is shorter.
        var clock = Add(new(0f, 450f), 400f);
        // Lies where the direction (-1, -0.5) meets the edge, at (-500, -250). The expected
        // position is unchanged there, because inactive obstacles don't count.
        var hidden = Add(new(-400f, -300f), 200f);
        hidden.SceneObject.SetActive(false);
        var border = edge.SceneObject.AddComponent<BorderedPositionWidget>();
        border.Target = arrow;
        border.Obstacles = [buttons, clock, hidden];
        // Set last, since the position of the sign is read straight afterwards, without a frame in
        // between. Target and obstacles have to be known by then.
        border.NormalizedPosition = new Vector2(x, y);
        Assert.Equal(expectedX, arrow.AnchoredPosition.X, 0.5f);
        Assert.Equal(expectedY, arrow.AnchoredPosition.Y, 0.5f);

        RectTransform Add(Vector2 position, float size)
        {
            var rect = new SceneObject("Part").AddComponent<RectTransform>();
            // The parent is set before the position, so that the position is relative to the
            // middle of the edge.
            rect.Transform.SetParent(edge.Transform, keepWorld: false);
            (rect.SizeDelta, rect.AnchoredPosition) = (new Vector2(size), position);
            return rect;
        }
    }

    [Theory]
    [InlineData(0, "#86FF27")]
    [InlineData(1, "#FF3E3E")]
    public void ColourOfTheLastSecondsShowsWhetherThePlayerLeads(int leader, string color)
    {
        // Reaching the goal of 5 krobles starts the final countdown of 12 seconds.
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [12] }),
            GameModeCode.BattleForKrobles);
        var model = hud.Open();
        var (clock, ticks) = (Find("Digits").GetComponentsInChildren<Label>().Single(), new List<string?>());
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        subscriptions.Subscribe<GameViewEventFinalTimerTick>(tick => ticks.Add(tick.Postfix), GameEventQueue.Immediately);
        Assert.Equal(40f, clock.FontSize);

        // Player 0 is the current player, so the first case is the one in which they lead
        // themselves.
        hud.Match.Players[leader].Krobles = 5;
        hud.Run(Second);
        // About 11 seconds are left: the clock has already grown from 40 to 54, but it has no
        // colour and doesn't tick yet.
        Assert.Equal((Color.White, 54f), (clock.Color, clock.FontSize));
        Assert.Empty(ticks);

        hud.Run(3 * Second);
        Assert.True(Color.TryParseHtml(color, out var expected));
        // Both colours are converted to Color32, so they are compared in the steps of the HTML
        // notation and not as floating-point numbers.
        Assert.Equal((Color32)expected, (Color32)clock.Color);
        // Ticking starts at 10. Only the first three ticks are compared, because another one may
        // or may not fall into the last frames.
        Assert.Equal(["10", "9", "8"], ticks.Take(3));
        // The match can end during the animation of the clock.
        model.Dispose();
    }

    [Fact]
    public void DeathsAreListedForThreeSeconds()
    {
        var model = _hud.Open();
        // A zombie is spawned as the killer, because the entry needs a name and an icon for it.
        _hud.Match.Players[1].ImpactHealth(-1000, _hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        _hud.Run(20);
        var death = Assert.Single(model.DeathReasons);
        Assert.Equal(("TXT_ZOMBIE_NAME", "zombie", "player2"), (death.KillerName, death.KillerIconName, death.VictimName));
        Assert.True(string.IsNullOrEmpty(death.KillerPerkIconName));
        // The victim is shown with the same skin as in the list of players.
        Assert.Equal(model.Players.Single(static player => player.Name == "player2").SkinId, death.VictimIconName);
        Assert.Contains("player2", ReadAll("Deaths"));
        // Together with the 20 frames above, more than three seconds have passed since the death.
        _hud.Run(3 * Second);
        Assert.Empty(model.DeathReasons);
        // The entry must also be disposed when it leaves the list, not just removed from it.
        Assert.False(death.IsInitialized);
    }

    /// <summary>Players can choose names that are the key of a text.</summary>
    [Fact]
    public void NamesOfPlayersAreNotTranslated()
    {
        // Real texts are needed here. If labels showed keys, a name that is translated by mistake
        // would look the same as one that isn't.
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), GameModeCode.DevMode, texts: new Visual.WrittenTexts());
        var model = hud.Open();
        hud.Match.Players[1].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(20);
        // Names of enemies are keys and must still be translated, in contrast to those of players.
        Assert.Contains("A wild toy", ReadAll("Deaths"));
        // The name is put directly into the entry that is already on screen, and must appear there
        // unchanged.
        Assert.Single(model.DeathReasons).KillerName = "CANCEL";
        hud.Run(1);
        Assert.Contains("CANCEL", ReadAll("Deaths"));

        hud.Manager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>();
        GameEventMainHUDMessage.CurrentPlayerGetKrobles(null, null).Publish();
        hud.Run(Second);
        Assert.Contains("You", ReadAll("MainHUDMessageContainer"));
        // Here the key arrives as the name of another player, so it must stay as it is, whereas
        // "You" above is a text of the game.
        GameEventMainHUDMessage.OtherPlayerGetKrobles("YOU_LABEL", null, null).Publish();
        hud.Run(Second);
        Assert.Contains("YOU_LABEL", ReadAll("MainHUDMessageContainer"));
    }

    [Fact]
    public void VignetteShowsHitsLowHealthAndDeath()
    {
        _hud.Manager.ShowView<MainHUDVignetteViewModel, MainHUDVignetteModel>();
        var (player, edges) = (_hud.Match.Players[0], Find("MainHUDVignette").GetComponent<CanvasGroup>()!);
        Assert.Equal(0f, edges.Opacity);

        player.ImpactHealth(-10, null);
        // A small hit gives a short, weak flash. The peak is measured, because the opacity rises
        // and falls within these frames.
        Assert.InRange(Brightest(20), 0.2f, 0.3f);
        _hud.Run(Second);
        Assert.Equal(0f, edges.Opacity);

        // Sets the health to exactly 20, whatever it was before: at 90, for example, the impact is
        // -70.
        player.ImpactHealth(20 - player.Health, null);
        // The flash of the hit itself is over after this, so what is measured next comes from the
        // low health alone.
        _hud.Run(2 * Second);
        Assert.InRange(Brightest(2 * Second), 0.25f, 0.3f);

        player.ImpactHealth(-1000, null);
        Assert.InRange(Brightest(20), 0.9f, 1f);
        // After the death the edges must become clear again, although the health is still low.
        _hud.Run(4 * Second);
        Assert.Equal(0f, edges.Opacity);

        // Returns the highest opacity of the given number of frames. It looks at every fifth frame
        // only, so 20 frames give four samples.
        float Brightest(int frames)
        {
            var brightest = 0f;
            for (var i = 0; i < frames; i++)
            {
                _hud.Run(5);
                brightest = Math.Max(brightest, edges.Opacity);
                // Together with the loop's own step this counts the five frames that Run has just
                // shown.
                i += 4;
            }
            return brightest;
        }
    }

    [Fact]
    public void NewMessagesReplaceThePreviousOne()
    {
        var model = _hud.Manager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>()!;
        GameEventMainHUDMessage.LastChance().Publish();
        _hud.Run(Second);
        // The whole list of texts is compared, so nothing else may be visible in the container.
        Assert.Equal(["MAIN_HUD_MESSAGE_LAST_CHANCE_LABEL"], ReadAll("MainHUDMessageContainer"));

        GameEventMainHUDMessage.OtherPlayerGetKrobles("Grabbo", null, null).Publish();
        _hud.Run(3 * Second);
        // The first message has to be gone completely; both texts belong to the new one. Its
        // background is checked as well, since each kind of message can have its own.
        Assert.Equal(["Grabbo", "MAIN_HUD_MESSAGE_SOMEBODY_GOT_LABEL"], ReadAll("MainHUDMessageContainer"));
        Assert.Equal(
            ["EnemyLeaderBackground"],
            Find("MainHUDMessageContainer").GetComponentsInChildren<RectTransform>().Select(static part => part.SceneObject.Name)
                .Where(static name => name.EndsWith("Background", StringComparison.Ordinal)));
        // Four seconds after it was published, the message has ended by itself.
        _hud.Run(Second);
        Assert.Empty(model.Messages);

        // One message is waiting when the model is disposed, and another arrives afterwards.
        // Neither may remain: the first has to be cleared, and the second must find no subscriber.
        GameEventMainHUDMessage.LastChance().Publish();
        model.Dispose();
        GameEventMainHUDMessage.LastChance().Publish();
        _hud.Run(Second);
        Assert.Empty(model.Messages);
    }

    /// <summary>Ink messages would otherwise cover the killer and the time until the respawn.</summary>
    [Fact]
    public void StatusEffectMessagesEndWhenThePlayerDies()
    {
        var model = _hud.Manager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>()!;
        GameEventMainHUDMessage.FromStatusEffectDebuff(StatusEffectType.Ink).Publish();
        _hud.Run(Second);
        Assert.Single(ReadAll("MainHUDMessageContainer"));
        // A single frame is enough afterwards, so the message ends at once instead of running its
        // time.
        model.EndStates();
        _hud.Run(1);
        Assert.Empty(ReadAll("MainHUDMessageContainer"));

        // This message doesn't come from a status effect, so EndStates must leave it alone.
        GameEventMainHUDMessage.LastChance().Publish();
        model.EndStates();
        _hud.Run(Second);
        Assert.Single(ReadAll("MainHUDMessageContainer"));
    }

    [Theory]
    [InlineData(false, "Icons-icon_kroble_pvp")]
    [InlineData(true, "Flag-pvp_flag_points")]
    public void RewardMessagesShowTheAmountAndItsIcon(bool isFlagReward, string picture)
    {
        _hud.Manager.ShowView<MainHUDMessageContainerViewModel, MainHUDMessageContainerModel>();
        GameEventMainHUDMessage.FromActivityRewardParameter(8, isFlagReward).Publish();
        _hud.Run(Second);
        Assert.Equal(["MAIN_HUD_MESSAGE_TRAPPED_LABEL", "+8"], ReadAll("MainHUDMessageContainer"));
        // The trap on the left is the same for both rewards, and only the picture on the right
        // depends on the kind. Single also requires that each side has exactly one image.
        Assert.Equal(
            ["Icons-icon_trap_message", picture],
            new[] { "Left", "Right" }.Select(static side => Find(side).GetComponentsInChildren<Image>().Single().Sprite?.Name));
    }

    [Fact]
    public void GoalIsShownOnceAndDisappears()
    {
        // The two events are recorded in one list, which shows their order and any repetition.
        var sounds = new List<string>();
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        subscriptions.Subscribe<GameViewEventBattleInfo>(_ => sounds.Add("info"), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventBattleStart>(_ => sounds.Add("start"), GameEventQueue.Immediately);
        var model = _hud.Manager.ShowView<StartingMatchViewModel, StartingMatchModel>()!;
        model.Start();
        _hud.Run(Second / 2);
        Assert.Equal(["MAIN_HUD_MATCH_GOAL_GET_KROBLES_LABEL"], ReadAll("StartingMatch"));
        Assert.Equal(["info"], sounds);
        // The goal is still visible at this point. A second call must neither show it for longer
        // nor publish the events again.
        model.Start();
        _hud.Run(Second);
        Assert.Empty(ReadAll("StartingMatch"));
        Assert.Equal(["info", "start"], sounds);
        _hud.Run(Second);
        // The model ends itself once the goal has disappeared; the test never disposes it.
        Assert.False(model.IsInitialized);
    }

    [Theory]
    [InlineData(GameModeCode.BattleForKrobles, "Kroble-Img")]
    [InlineData(GameModeCode.FlagCapture, "FlagReward-Img")]
    public void DeathScreenShowsTheTypeOfTheKillersReward(GameModeCode mode, string expected)
    {
        // The match runs in DevMode in both cases, so the picture can depend only on the mode of
        // the HUD.
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), mode);
        hud.Match.Players[0].Krobles = 9;
        hud.Run(Second);
        // The arguments are the id of the killer, no perk and a reward of 8. Ids count from 1, so
        // 2 is the player at index 1.
        hud.Manager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>()!.InitFromProfile(2, null, 8);
        hud.Run(5);
        Assert.True(IsShown(Find("MainHUDHatred"), expected));
        Assert.Equal(mode == GameModeCode.FlagCapture, IsShown(Find("MainHUDHatred"), "Waiting"));
    }

    [Fact]
    public void DeathScreenShowsTheKillerAndTheTimeUntilTheRespawn()
    {
        // The player has to be dead before the screen opens, since the time until the respawn
        // comes from the match.
        _hud.Match.Players[0].ImpactHealth(-1000, null);
        _hud.Run(20);
        var model = _hud.Manager.ShowView<MainHUDHatredViewModel, MainHUDHatredModel>()!;
        model.InitFromProfile(2, null, 8);
        _hud.Run(5);
        Assert.Equal((HatredMode.KilledByPlayer, "player2"), (model.Mode, model.PlayerName));
        Assert.Contains("HATRED_SCREEN_PROGRESS_BAR_LABEL_ENEMY", ReadAll("MainHUDHatred"));
        Assert.Contains("+8", ReadAll("MainHUDHatred"));
        // No perk has killed the player.
        Assert.True(IsShown(Find("MainHUDHatred"), "ZombieState"));
        // Remembered as the starting point, so the test doesn't depend on the configured length of
        // the wait.
        var seconds = model.RespawnTimer;
        Assert.True(seconds > 1f);
        _hud.Run(Second);
        Assert.Equal(seconds - 1f, model.RespawnTimer);
        var ring = Find("Clock").GetComponentsInChildren<Image>().Single();
        // The ring shows the share of the wait that is left. If 5 seconds were left at first, it
        // would be at 4 / 5 = 0.8 after one.
        Assert.Equal((seconds - 1f) / seconds, ring.FillAmount, 0.001f);
    }

    [Fact]
    public void RageButtonShowsItsChargeAndWhenItIsReady()
    {
        _hud.Open();
        _hud.Run(Second);
        Assert.False(IsReady());
        var rage = _hud.Match.Players[0].Profile!.RageModel!;
        rage.CurrentEnergyCount = rage.MaxEnergyCount / 5;
        _hud.Run(Second / 2);
        var charge = Find("RageAttack").GetComponentsInChildren<Image>().Single(static image => image.SceneObject.Name == "Charge");
        // The expected share is calculated from the stored energy, because dividing by 5 can round
        // and need not give exactly 0.2.
        Assert.Equal((float)rage.CurrentEnergyCount / rage.MaxEnergyCount, charge.FillAmount);
        Assert.False(IsReady());
        rage.CurrentEnergyCount = rage.MaxEnergyCount;
        _hud.Run(Second / 2);
        Assert.True(IsReady());

        static bool IsReady() => Find("RageAttack").GetComponentsInChildren<Panel>().Any(static panel => panel.SceneObject.Name == "Ready");
    }

    [Fact]
    public void PerkButtonIsUncoveredDuringTheCooldown()
    {
        _hud.Open();
        _hud.Run(10);
        var (cover, perk) = (Find("Perk").GetComponentsInChildren<MainHUDPerkEffect>().Single(), _hud.Facade.GetCurrentPerks()!.First());
        // Perks start a match with a cooldown, so the cover is still almost complete.
        Assert.InRange(cover.FillAmount, 0.9f, 1f);
        Assert.EndsWith("_enabled", cover.SceneObject.GetComponent<Image>()!.Sprite!.Name, StringComparison.Ordinal);
        // The cover shows what remains of the cooldown. At a progress of 0.7 it is at 0.3, and the
        // range below leaves room for the frames that follow.
        _hud.PassUntil(() => perk.CooldownProgress > 0.7f);
        _hud.Run(5);
        Assert.InRange(cover.FillAmount, 0.1f, 0.3f);
        _hud.PassUntil(() => !perk.IsCooldownInProgress);
        _hud.Run(5);
        Assert.Equal(0f, cover.FillAmount);
    }

    [Fact]
    public void CurrentPlayersTeamIsOnTheLeft()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.CoopHotSpot, players: 2, config: new CoopHotSpotConfig { TargetScore = 50 }), GameModeCode.CoopHotSpot);
        hud.Open();
        // The current player's team gets the lower score, so an order by score would put it on the
        // wrong side.
        GetTeam(1).Score = 10;
        GetTeam(2).Score = 40;
        hud.Wait(2);
        var bars = Find("CoopTeams");
        Assert.Equal(
            [0.2f, 0.8f],
            bars.GetComponentsInChildren<Panel>().Where(static panel => panel.SceneObject.Name == "Fill").Select(static panel => panel.FillAmount));
        // The mark for a team close to the goal is shown at 40 of 50 points but not at 10. At 38,
        // further below, it is shown too.
        Assert.Equal(["OthersClose"], ReadClose());
        Assert.Equal(["Your team", "10/50", "Them", "40/50"], bars.GetComponentsInChildren<Label>().Select(static label => label.Text));
        GetTeam(1).Score = 38;
        hud.Wait(2);
        Assert.Equal(["OwnClose", "OthersClose"], ReadClose());

        IEnumerable<string> ReadClose() =>
            bars.GetComponentsInChildren<Panel>().Select(static panel => panel.SceneObject.Name)
                .Where(static name => name.EndsWith("Close", StringComparison.Ordinal));

        // Returns the team as the client knows it. The score is set there and not in the match of
        // the server.
        Game.Client.Fight.PlayerTeam GetTeam(byte player) =>
            (Game.Client.Fight.PlayerTeam)hud.Facade.GetPlayerTeam(hud.Facade.GetPlayerTeamId(player))!.Entity!;
    }

    /// <summary>These frames are drawn sixty times per second.</summary>
    [Fact]
    public void FramesWithoutNewTextsAllocateAlmostNothing()
    {
        _hud.Open();
        _hud.Manager.ShowView<MainHUDVignetteViewModel, MainHUDVignetteModel>();
        // With the keys in use, their hints are gone and the sticks are active, as in the middle
        // of a match.
        InputDevices.Press(Key.D);
        InputDevices.Press(Key.MouseLeft);
        // Texts, caches and animations from opening the views are created in these two seconds and
        // must not be counted.
        _hud.Run(2 * Second);
        var before = GC.GetAllocatedBytesForCurrentThread();
        _hud.Wait(100);
        // The limit is for all the frames together, so even a small object in each of them would
        // exceed it. Only this thread is counted.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }

    /// <summary>
    /// Searches the whole scene and returns the first part with this name. It throws if there is
    /// none, so a missing part fails the test at once.
    /// </summary>
    private static SceneObject Find(string name) => SceneManager.FindComponents<RectTransform>().First(part => part.SceneObject.Name == name).SceneObject;

    /// <summary>
    /// Compares the names of scene objects, not of sprites. Inactive parts aren't found, so a
    /// hidden picture counts as not shown.
    /// </summary>
    private static bool IsShown(SceneObject part, string picture) =>
        part.GetComponentsInChildren<Graphic>().Any(graphic => graphic.SceneObject.Name == picture);

    /// <summary>Returns the visible texts in a part of the screen.</summary>
    private static IEnumerable<string> ReadAll(string name) =>
        Find(name).GetComponentsInChildren<Label>().Select(static label => label.Text).Where(static text => text.Length > 0);
}
