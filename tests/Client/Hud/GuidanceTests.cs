/*
 * Checks the markers, hints, goals, progress, clock, scores and sticks with which the HUD guides
 * the current player. Except for the test of MarkerSign, each test calls Start for a match with
 * two players, in which index 0 is the current player. Open then creates the HUD and returns its
 * view model. Tests change players, game modes or domain objects directly, let time pass with Run
 * or PassUntil, and read the view model or the labels below hud.Canvas. Labels hold localization
 * keys instead of translated texts, so the tests compare keys.
 */
using Client.Hud.Main;
using Client.Hud.Messages;
using Client.Hud.Sticks;
using Client.Hud.World;
using Client.Platform;
using Core.Rx;
using Engine.Ui;
using Game.Client.Fight;
using Game.Client.Fight.Actors.InteractiveObjects;
using Game.Common.Base;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors.InteractiveObjects;
using Game.Common.Fight.InteractiveObjects.Descriptors;
using Game.Server.Fight.GameModes.FlagCapture;
using Game.Server.Fight.InteractiveObjects;
using KrobleView._Zaridoro.Facade.DI;
using Screens.Events;
using Screens.Formatting;
using Tube = Game.Server.Fight.Actors.InteractiveObjects.Collector;

namespace Client.Tests.Hud;

/// <summary>Tests how the HUD guides the player: where to go, what to do, and what can be used.</summary>
public sealed class GuidanceTests
{
    private const int Second = 50;

    [Theory]
    [InlineData(0, "MAIN_HUD_PLAYER_TARGET_SAVE_KROBLES_LABEL", MainHUDMarkersType.Collector)]
    [InlineData(1, "MAIN_HUD_PLAYER_TARGET_KILL_LEADER_LABEL", MainHUDMarkersType.Leader)]
    public void LeaderIsSentToACollectorAndOthersToTheLeader(int leader, string goal, MainHUDMarkersType marker)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30] });
        var model = hud.Open();
        hud.Match.Players[leader].Krobles = 5;
        hud.Run(3 * Second);
        Assert.Equal((goal, marker), (model.PlayerTarget!.PlayerTarget, model.Markers!.MarketType));
        // Ids start at 1, so the player with index 0 has the id 1. Single also fails if nobody or
        // more than one player is marked as the leader.
        Assert.Equal(leader + 1, model.Players.Single(player => player.LeaderId == player.PlayerId).PlayerId);
    }

    /// <summary>Players who hunt the leader also score when they deliver krobles.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(0, false)]
    public void PlayersWithKroblesSeeACollectorWhileAnotherPlayerLeads(int krobles, bool isShown)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30] });
        var model = hud.Open();
        Assert.True(hud.Facade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode));
        // The collectors of the location are replaced by one at a known place, 8 units below the
        // current player, so that HomeDistance can be compared with an exact vector.
        mode.CollectorPositions.Clear();
        mode.CollectorPositions.Add(hud.Match.Players[0].Position + new Vector2(0f, -8f));
        (hud.Match.Players[0].Krobles, hud.Match.Players[1].Krobles) = (krobles, 5);
        hud.Run(Second);
        Assert.Equal(MainHUDMarkersType.Leader, model.Markers!.MarketType);
        // The distance is relative to the current player, and its default value means that there
        // is no collector to show.
        Assert.Equal(isShown ? new Vector2(0f, -8f) : default, model.Hints!.HomeDistance);
        // Nothing has changed since the last update, so another calculation must not allocate a
        // single byte on this thread. Keep other code out from between the two readings, since its
        // allocations would count too. The second reading is taken before Assert.Equal runs.
        var before = GC.GetAllocatedBytesForCurrentThread();
        model.Hints.Recalculate();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        var texts = hud.Canvas.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text).ToList();
        Assert.Equal(isShown, texts.Contains("MAIN_HUD_MARKER_COLLECTOR"));
        // Looks only at the labels from the collector's name on. The collector isn't the next step
        // while another player leads, so its sign must not have the step number 2. Without a sign,
        // nothing is left to search and the check passes.
        Assert.DoesNotContain("2", texts.SkipWhile(static text => text != "MAIN_HUD_MARKER_COLLECTOR"));
    }

    /// <summary>Another player may have started the final.</summary>
    [Fact]
    public void ProgressTextChangesWhenTheFinalHasStarted()
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30] });
        var progress = hud.Open().Progress!;
        Assert.Equal("MAIN_HUD_PROGRESS_OWN", progress.ProgressText);
        // The opponent reaches the goal here, while the current player still has no krobles, so
        // the text can't depend on the player's own progress.
        hud.Match.Players[1].Krobles = 5;
        hud.Run(Second);
        Assert.Equal("MAIN_HUD_PROGRESS_OWN_FINAL", progress.ProgressText);
    }

    /// <summary>Players have to know why there is more or less time.</summary>
    [Theory]
    [InlineData(0, "MAIN_HUD_CLOCK_GOAL_REACHED_LEADER")]
    [InlineData(1, "MAIN_HUD_CLOCK_GOAL_REACHED")]
    public void ClockShowsWhyItWasReset(int leader, string expectedKey)
    {
        // The first timer starts when the goal is reached, and the second one when the leader
        // falls, so the news has to name 30 and then 20 seconds.
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30, 20] });
        var clock = hud.Open().Timer!;
        Assert.Null(clock.News);
        hud.Match.Players[leader].Krobles = 5;
        hud.Run(Second);
        Assert.Equal(expectedKey.ToLocalizedFormatString(30), clock.News);
        // The news is only temporary. It has to be gone before the next reset, so that the last
        // check can't pass with an old text.
        hud.Run(5 * Second);
        Assert.Null(clock.News);
        hud.Match.Players[leader].ImpactHealth(-1000, null);
        hud.Run(Second);
        Assert.Equal("MAIN_HUD_CLOCK_LEADER_FELL".ToLocalizedFormatString(20), clock.News);
    }

    /// <summary>Players who lose should have seen how close the winner was.</summary>
    [Fact]
    public void NewPlayersSeeTheScoreOfTheirBestRival()
    {
        using var hud = Start(GameModeCode.BattleNewbieLocation1, new NewbiePickupKroblesConfig { KroblesToPickup = 50 });
        var target = hud.Open().PlayerTarget!;
        // There is no rival to show until another player has scored.
        Assert.Null(target.RivalSkinId);
        hud.Match.Players[1].Profile!.Results!.TransferredKrobles = 15;
        hud.Run(Second);
        // The 15 krobles count only for the rival, and the current player's own value stays at 0.
        Assert.Equal((15, 0f), (target.RivalScore, target.CurrentTargetValue));
        Assert.NotNull(target.RivalSkinId);
    }

    [Fact]
    public void GoalStaysVisibleAfterADelivery()
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [30] });
        hud.Open();
        // The first pass, with 0, shows that the goal is visible at the start, and the second one
        // that it is still there after a delivery.
        foreach (var krobles in new[] { 0, 1 })
        {
            hud.Match.Players[0].Profile!.Results!.TransferredKrobles = krobles;
            hud.Run(Second);
            var texts = hud.Canvas.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text);
            Assert.Contains(texts, static text => text.StartsWith("MAIN_HUD_PLAYER_TARGET", StringComparison.Ordinal));
        }
    }

    /// <summary>
    /// The marker leads to LamaBase only if the llama is collecting, belongs to team 1 and has a
    /// speed of 2. Each of the other rows breaks exactly one of these conditions, which brings back
    /// the marker to the llama and the additional hints.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 2, MainHUDMarkersType.LamaBase, false)]
    [InlineData(true, 1, 1, MainHUDMarkersType.Lama, true)]
    [InlineData(true, 2, 2, MainHUDMarkersType.Lama, true)]
    [InlineData(false, 1, 2, MainHUDMarkersType.Lama, true)]
    public void SignsLeadToEnemiesAndTheLlamaAndThenToItsGoal(bool isCollecting, int team, int speed, MainHUDMarkersType expected, bool needsOthers)
    {
        using var hud = Start(GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 3 });
        var model = hud.Open();
        hud.Run(Second);
        var llama = hud.Facade.GetPulledCollector()!.Entity!;
        // Far from all enemies.
        hud.Match.Players[0].ApplyTeleport(new Vector2(14f, 5f));
        llama.IsCollecting = isCollecting;
        llama.OwnerTeamId = team;
        llama.MovementSpeed = speed;
        hud.Run(Second + 10);
        // A distance with its default value means that the hint is absent, so both hints are
        // expected either together or not at all.
        Assert.Equal(
            (expected, needsOthers, needsOthers),
            (model.Markers!.MarketType, model.Hints!.ToyDistance != default, model.Hints.HomeDistance != default));
        // Without krobles, enemies come first.
        Assert.Equal(needsOthers, model.Hints.NeedsToys);
        hud.Match.Players[0].Krobles = 5;
        hud.Run(Second);
        // Carrying 5 krobles ends the need for more in all four cases, whatever the llama does.
        Assert.False(model.Hints.NeedsToys);
    }

    [Fact]
    public void ArrowIsAtTheEndOfTheSignCloserToTheTarget()
    {
        // The same sign is used for all targets, because the side of its arrow depends on the
        // previous one. At -5 the arrow goes left and stays there at 0.3, at 5 it goes right and
        // stays there at -0.3. Another order would change the expected sides.
        var sign = new MarkerSign(new LocalizerStub());
        // While the target is almost straight above, the arrow stays where it was.
        foreach (var (x, isLeft) in new[] { (-5f, true), (0.3f, true), (5f, false), (-0.3f, false) })
        {
            sign.PointTo(MatchHintType.Collector, new Vector2(x, 8f), isVisible: true, hasSteps: true);
            sign.Turn(1f);
            Assert.Equal(isLeft, sign.IsTipLeft);
            // The tilt follows the target even while the arrow keeps its side: at 0.3 the arrow is
            // still on the left, but the angle is no longer negative.
            Assert.Equal(x < 0f, sign.MarkerEulerAngles.Z < 0f);
        }
    }

    [Fact]
    public void SignsLeadToTheNearestCollector()
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        var markers = hud.Open().Markers!;
        Assert.True(hud.Facade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode));
        var (first, second) = (new Vector2(-5f, 0f), new Vector2(5f, 0f));
        mode.CollectorPositions.Clear();
        mode.CollectorPositions.Add(first);
        mode.CollectorPositions.Add(second);
        // The collectors are at -5 and 5, so the nearest one changes as soon as the player crosses
        // the middle. From 0.5 it is 5.5 units to the first and 4.5 to the second. Unlike the
        // arrow of a sign, the choice doesn't cling to the previous target.
        foreach (var (x, expected) in new[] { (-2f, first), (0.5f, second), (2f, second), (-0.5f, first) })
        {
            hud.Match.Players[0].ApplyTeleport(new Vector2(x, 0f));
            hud.Run(Second);
            // The marker holds a distance from the player, so adding the player's x gives the
            // place it points to.
            Assert.Equal(expected.x, x + markers.MarkerDistance.x, 0.01f);
        }
    }

    /// <summary>
    /// From (8, 0), obstacles are 2.845 units away both upwards and downwards, so a range of 10 is
    /// cut there. A range of 2 ends before them and stays as it is, and to the right nothing stops
    /// the shot within 10 units.
    /// </summary>
    [Theory]
    [InlineData(0f, 1f, 10f, 2.845f)]
    [InlineData(0f, -1f, 10f, 2.845f)]
    [InlineData(0f, 1f, 2f, 2f)]
    [InlineData(1f, 0f, 10f, 10f)]
    public void ShotsReachTheNextObstacle(float x, float y, float range, float expected)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        Assert.Equal(expected, new ShotRangeFinder(hud.ControlledPlayer!).Measure(new Vector2(8f, 0f), new Vector2(x, y), range), 0.01f);
    }

    /// <summary>The position of a collector relative to the current player. Signs must not cover visible collectors.</summary>
    [Theory]
    [InlineData(5.8f, 0f, false)]
    [InlineData(6f, 0f, true)]
    [InlineData(0f, 3f, false)]
    [InlineData(0f, 3.6f, true)]
    [InlineData(0f, -3f, false)]
    [InlineData(0f, -3.6f, true)]
    public void SignsLeadOnlyToHiddenCollectors(float x, float y, bool isShown)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        hud.Open();
        Assert.True(hud.Facade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode));
        mode.CollectorPositions.Clear();
        mode.CollectorPositions.Add(hud.Match.Players[0].Position + new Vector2(x, y));
        // Only the sign of the next step has a name.
        hud.Match.Players[0].Krobles = 5;
        hud.Run(Second);
        var texts = hud.Canvas.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text).ToList();
        // The limit is between 5.8 and 6 units to the side, and between 3 and 3.6 units both
        // upwards and downwards, as the window is wider than it is high.
        Assert.Equal(isShown, texts.Contains("MAIN_HUD_MARKER_COLLECTOR"));
        // Delivering krobles is the second of two steps.
        Assert.Contains("2", texts);
    }

    /// <summary>The sign would cover the health bar as well.</summary>
    [Fact]
    public void SignsToTargetsAboveDoNotCoverTheCurrentPlayersName()
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        hud.Open();
        Assert.True(hud.Facade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode));
        mode.CollectorPositions.Clear();
        // A collector 10 units straight above is outside of the window, so its sign appears above
        // the player, where it could collide with the name.
        mode.CollectorPositions.Add(hud.Match.Players[0].Position + new Vector2(0f, 10f));
        hud.Match.Players[0].Krobles = 5;
        hud.Run(3 * Second);
        var window = hud.Canvas.SceneObject.GetComponent<RectTransform>()!.WorldArea;
        var word = hud.Canvas.SceneObject.GetComponentsInChildren<Label>()
            .Single(static label => label.Text == "MAIN_HUD_MARKER_COLLECTOR").RectTransform.WorldArea;
        // The part of the window with the name and the health of a player in its middle.
        var (left, right, bottom, top) = (0.45f, 0.58f, 0.72f, 0.83f);
        // Both corners are converted to shares of the window, from 0 to 1, so that they can be
        // compared with the area above whatever the size of the window.
        var (min, max) = ((word.Min - window.Min) / window.Size, (word.Max - window.Min) / window.Size);
        // Two rectangles overlap only if all four comparisons hold, so a single failing one is
        // enough for the sign to be clear of the name.
        Assert.False(min.X < right && max.X > left && min.Y < top && max.Y > bottom, $"{min} {max}");
    }

    /// <summary>
    /// A player who has the flag is led to FlagBox, and one who doesn't is led to the flag's owner.
    /// </summary>
    [Theory]
    [InlineData(0, MainHUDMarkersType.FlagBox)]
    [InlineData(1, MainHUDMarkersType.Flag)]
    public void MarkerLeadsToOtherPlayersWhoHaveTheFlag(int owner, MainHUDMarkersType expected)
    {
        using var hud = Start(
            GameModeCode.FlagCapture,
            new FlagCaptureConfig { KroblesToCollect = 100, TicksForOneKroble = [60], FlagOwnerBuffs = [1], BuffsLevelTickTiming = [2000] });
        var model = hud.Open();
        ((FlagCaptureGameMode)hud.Match.Match.Mode).GameModeLogic.RegisterFlagForPlayer(hud.Match.Players[owner]);
        hud.Run(Second + 10);
        Assert.Equal(expected, model.Markers!.MarketType);
    }

    [Theory]
    [InlineData(GameModeCode.BattleForKrobles)]
    [InlineData(GameModeCode.FlagCapture)]
    public void MarkerFollowsMovingTargetsWhileThePlayerStandsStill(GameModeCode mode)
    {
        using var hud = mode == GameModeCode.FlagCapture
            ? Start(mode, new FlagCaptureConfig { KroblesToCollect = 100, TicksForOneKroble = [60], FlagOwnerBuffs = [1], BuffsLevelTickTiming = [2000] })
            : Start(mode, new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30] });
        var markers = hud.Open().Markers!;
        var (currentPlayer, leader) = (hud.Match.Players[0], hud.Match.Players[1]);
        // In both modes the other player becomes the target, here as the owner of the flag and
        // otherwise as the leader who has reached the goal of 5.
        if (hud.Match.Match.Mode is FlagCaptureGameMode flag)
            flag.GameModeLogic.RegisterFlagForPlayer(leader);
        else
            leader.Krobles = 5;
        hud.Run(Second + 10);
        // The target jumps from one side of the player to the other, so a marker that is updated
        // only when the current player moves would keep the old distance.
        foreach (var x in new[] { 6f, -6f })
        {
            leader.ApplyTeleport(currentPlayer.Position + new Vector2(x, 0f));
            hud.Run(Second);
            Assert.Equal(x, markers.MarkerDistance.x, 0.01f);
        }
    }

    [Fact]
    public void MarkerSkipsFinishedHotSpots()
    {
        using var hud = Start(GameModeCode.CoopHotSpot, new CoopHotSpotConfig { TargetScore = 50 });
        var model = hud.Open();
        hud.Match.Players[0].Krobles = 5;
        hud.Run(Second);
        var nearest = Find();
        // A marker without a target has no distance and would give the player's own position, so
        // this makes sure that there is a hot spot to finish.
        Assert.NotEqual(hud.Match.Players[0].Position, nearest);
        var domain = hud.Facade.ZariDoro!.Domain;
        var spot = domain.All<HotSpotCollector>().MinBy(spot => (spot.Position - hud.ControlledPlayer!.Position).sqrMagnitude)!;
        // Scores are kept for each pair of hot spot and team. Filling the one of team 1 finishes
        // the nearest spot for that team, and the marker has to move on to another.
        foreach (var score in domain.All<HotSpotCollectorTeamScore>().Where(score => score.CollectorId == spot.Node.Id && score.TeamId == 1))
            score.CurrentScore = score.MaxScore;
        // The marker is updated when the player moves.
        hud.Match.Players[0].ApplyTeleport(hud.Match.Players[0].Position + new Vector2(0.5f, 0f));
        hud.Run(Second);
        Assert.NotEqual(nearest, Find());

        // Returns the place the marker points to instead of its distance, so that the player's own
        // move by half a unit doesn't look like a new target.
        Vector2 Find() => hud.Match.Players[0].Position + model.Markers!.MarkerDistance;
    }

    /// <summary>Players would otherwise not know why the collector disappears.</summary>
    [Theory]
    [InlineData(5, true, "MAIN_HUD_MESSAGE_TUBE_NEXT")]
    [InlineData(5, false, "MAIN_HUD_MESSAGE_TUBE_SOON")]
    [InlineData(0, true, null)]
    public void PlayersWithKroblesAreToldThatTheCollectorIsFull(int krobles, bool isAnotherOpen, string? expected)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        hud.Open();
        var messages = new List<string>();
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        subscriptions.Subscribe<GameEventMainHUDMessage>(message => messages.Add(message.Body!.Label), GameEventQueue.Immediately);
        var player = hud.Match.Players[0];
        player.Krobles = krobles;
        hud.Run(Second);
        var collector = hud.Match.Match.Core.Domain.All<Tube>().Single();
        if (isAnotherOpen)
        {
            // The new collector is on the line from the player through the first one, three times
            // as far away, so the first stays the nearest.
            player.GetSingleton<IInteractiveObjectFacade>().Create(
                new CollectorDescriptor(collector.Position + 2f * (collector.Position - player.Position), collector.CollectorInfoId));
        }
        hud.Run(Second);
        // Neither carrying krobles nor the opening of another collector may cause a message. Only
        // the filling that follows may do so.
        Assert.Empty(messages);
        // Loading exactly the remaining capacity fills the collector in one step.
        collector.LoadKrobles(player, collector.RemainingCapacity);
        hud.Run(Second);
        Assert.Equal(expected is null ? [] : [expected], messages);
    }

    /// <summary>Hot spots are flat, and the window ends 3.3 units below the player's feet.</summary>
    [Theory]
    [InlineData(2.6f, false)]
    [InlineData(3.5f, true)]
    public void SignsLeadToHotSpotsBelowTheWindow(float y, bool isShown)
    {
        using var hud = Start(GameModeCode.CoopHotSpot, new CoopHotSpotConfig { TargetScore = 50 });
        var model = hud.Open();
        var markers = model.Markers!;
        hud.Match.Players[0].Krobles = 5;
        hud.Run(Second);
        // The player's position plus the marker's distance is the hot spot itself, so the player
        // is put y units above it. The spot is then y units below, which is why the next check
        // expects -y.
        hud.Match.Players[0].ApplyTeleport(hud.Match.Players[0].Position + markers.MarkerDistance + new Vector2(0f, y));
        hud.Run(Second);
        Assert.Equal(-y, markers.MarkerDistance.y, 0.01f);
        var texts = hud.Canvas.SceneObject.GetComponentsInChildren<Label>().Select(static label => label.Text);
        // Exactly one of the two guides is expected: at 2.6 units the spot is still in the window
        // and is marked as seen, and at 3.5 units it is below the edge and gets a sign.
        Assert.Equal((isShown, !isShown), (texts.Contains("MAIN_HUD_MARKER_HOT_SPOT"), model.Hints!.SeenGoal is not null));
    }

    /// <summary>The match lasts three minutes, in which the train has to reach the checkpoint in the middle of its path.</summary>
    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(100, 20, false)]
    [InlineData(100, 35, true)]
    [InlineData(175, 54, false)]
    public void ProgressShowsWhatTheTrainNeedsAndWhetherItIsLate(int seconds, int krobles, bool isInTime)
    {
        using var hud = Start(GameModeCode.CoopTrain, new CoopTrainConfig());
        var model = hud.Open().Progress!;
        hud.Run(Second);
        var domain = hud.Facade.ZariDoro!.Domain;
        // Waits for the given match time before the krobles are set, because the value that counts
        // as timely depends on it. The rows put it above 20 and at most at 35 after 100 seconds,
        // and above 54 after 175 seconds.
        hud.PassUntil(() => hud.Facade.GetMatch().Entity!.MatchTimer.Elapsed.TotalSeconds >= seconds);
        domain.All<PushedCollector>().Single().CollectedCount = krobles;
        // The whole path needs 24 / 0.2 = 120 krobles. The checkpoint is 12 units along it and is
        // reached half a unit earlier, so it needs 11.5 / 0.2 = 57.5, rounded up to 58.
        hud.Run(Second + 10);
        // The path is 24 units long, and each kroble moves the train by 0.2 units.
        Assert.Equal((krobles, 120f, isInTime), (model.CurrentValue, model.RequiredValue, model.CurrentValue >= model.TimelyValue));
        // The checkpoint has a radius of half a unit.
        Assert.Equal(58 - krobles, model.MissingToNextStop);
    }

    /// <summary>Visible targets have an arrow, and those outside of the window have a sign.</summary>
    [Theory]
    [InlineData(3f, 0f, 5, true, false)]
    [InlineData(3f, 0f, 0, true, false)]
    [InlineData(9f, 0f, 5, false, true)]
    [InlineData(0f, -1f, 5, false, false)]
    public void ArrowMarksVisibleTargetsWithoutCoveringThePlayer(float x, float y, int krobles, bool hasArrow, bool hasSign)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        var model = hud.Open();
        Assert.True(hud.Facade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode));
        // Far from all enemies.
        hud.Match.Players[0].ApplyTeleport(new Vector2(14f, 5f));
        hud.Match.Players[0].Krobles = krobles;
        hud.Run(Second);
        mode.CollectorPositions.Clear();
        mode.CollectorPositions.Add(hud.Match.Players[0].Position + new Vector2(x, y));
        hud.Run(Second);
        // The arrow and the sign exclude each other. A target 3 units to the side gets an arrow
        // with or without krobles, and one 9 units away gets a sign. A target 1 unit below the
        // player gets neither, since an arrow would cover the player.
        Assert.Equal((hasArrow, hasSign), (model.Hints!.SeenGoal is not null, MainHUDMarkersSubViewModel.IsOutside(model.Markers!.MarkerDistance)));
    }

    /// <summary>The window shows ten by ten units around the middle of the arena, with the clock and the goal at the top.</summary>
    [Theory]
    [InlineData(0f, 1)]
    [InlineData(1.9f, -1)]
    public void ArrowIsBelowItsTargetIfThereIsNoRoomAbove(float y, int side)
    {
        using var hud = Start(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] });
        hud.Open();
        Assert.True(hud.Facade.TryGetGameMode<IRxBattleForKroblesGameMode>(out var mode));
        hud.Match.Players[0].ApplyTeleport(Vector2.zero);
        hud.Match.Players[0].Krobles = 5;
        mode.CollectorPositions.Clear();
        mode.CollectorPositions.Add(new Vector2(3f, y));
        hud.Run(Second);
        var widget = Assert.Single(hud.Canvas.SceneObject.GetComponentsInChildren<SeenThingWidget>(), static widget => widget.Arrow.SceneObject.IsActive);
        // The target is y / 10 of the height above the middle, for example 0.19 for 1.9. The sign
        // of the difference tells whether the arrow is above it (1) or below it (-1).
        Assert.Equal(side, Math.Sign(widget.Arrow.AnchoredPosition.Y - y / 10f * widget.RectTransform.Size.Y));
        // The lower limit is the edge of the window, and the upper one keeps the arrow slightly
        // away from the top.
        Assert.InRange(widget.Arrow.AnchoredPosition.Y / widget.RectTransform.Size.Y, -0.5f, 0.45f);
    }

    [Fact]
    public void SignLeadsToWhereTheNextLlamaAppears()
    {
        using var hud = Start(GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 3 });
        var model = hud.Open();
        // The first llama has to be there before it can be moved to its goal.
        hud.Run(Second);
        // The llama has reached a goal.
        hud.Match.Match.Core.Domain.All<Game.Server.Fight.Actors.InteractiveObjects.PulledCollector>().Single().Position = new Vector2(14f, 5f);
        hud.Run(Second);
        Assert.Null(hud.Facade.GetPulledCollector());
        // The progress of the last llama isn't shown for the next one.
        Assert.Equal(0f, model.Progress!.RequiredValue);
        // The hint already leads to (0, 5) while no llama exists. Adding the player's position
        // turns the relative distance into that place.
        Assert.Equal((MatchHintType.Lama, new Vector2(0f, 5f)), (model.Hints!.GoalType, hud.Match.Players[0].Position + model.Hints.GoalDistance));
        // The marker itself waits for the llama.
        hud.Match.Players[0].ApplyTeleport(new Vector2(1f, 0f));
        hud.Run(Second);
        Assert.Equal(default, model.Markers!.MarkerDistance);
    }

    [Fact]
    public void LlamaNeedsMoreKroblesTheFartherItsGoalIs()
    {
        using var hud = Start(GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 3 });
        var model = hud.Open().Progress!;
        hud.Run(Second);
        var llama = hud.Facade.GetPulledCollector()!.Entity!;
        var home = hud.Facade.GetPlayerTeamCollectorGoalZone(hud.Facade.GetCurrentPlayerTeamId())!;
        var needs = new List<float>();
        foreach (var distance in new[] { 12f, 7f, 1f })
        {
            // The count is kept at 4 for each distance, so that the needs differ only because of
            // the llama's position.
            llama.CollectedCount = 4;
            llama.Position = home.Position + new Vector2(distance, 0f);
            hud.Run(Second + 10);
            Assert.Equal(4f, model.CurrentValue);
            // RequiredValue includes the krobles collected so far, so these are subtracted to get
            // what is still missing.
            needs.Add(model.RequiredValue - 4f);
        }
        // The ratio fits a goal that is reached about 2 units before its middle: 12 - 2 is twice 7
        // - 2. The tolerance leaves room for rounding to whole krobles. At a distance of 1 the
        // llama is already there and needs nothing.
        Assert.Equal(needs[0], needs[1] * 2f, 1.5f);
        Assert.Equal(0f, needs[2]);
    }

    [Fact]
    public void ScoresAreShownAfterAReconnectButOnlyNewPointsAreAnnounced()
    {
        using var hud = Start(GameModeCode.CoopLama, new CoopLamaConfig { CollectorsToFinish = 3 });
        var messages = new List<string?>();
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        subscriptions.Subscribe<GameEventMainHUDMessage>(message => messages.Add(message.Body?.Label), GameEventQueue.Immediately);
        var (ownTeam, enemyTeam) = (GetTeam(0), GetTeam(1));
        (ownTeam.Score, enemyTeam.Score) = (30, 12);
        // Opened only after both teams have scored, as after a reconnect. The scores of 30 and 12
        // must be shown at once, but not announced as new points.
        var model = hud.Open();
        Assert.Equal((30, 12), (model.LamaTeamScore!.MyTeamScore, model.LamaTeamScore.EnemyTeamScore));
        Assert.True(Assert.Single(model.LamaTeamScore.PlayersTeam).IsCurrentPlayer);
        Assert.Empty(messages);
        ownTeam.Score++;
        enemyTeam.Score++;
        // No time passes between the points and this check, so both messages have to be published
        // directly by the change of the score, in the order of the changes.
        Assert.Equal(["COOP_MAIN_HUD_MESSAGE_COOPLAMA_MYTEAM_SCORE_LABEL", "LAMA_MAIN_HUD_MESSAGE_COOPLAMA_ENEMYTEAM_SCORE_LABEL"], messages);

        // Goes from the index to the player's network id, then to the team id and the team. The
        // cast to PlayerTeam gives access to a score that the test can set.
        PlayerTeam GetTeam(int player) =>
            (PlayerTeam)hud.Facade.GetPlayerTeam(hud.Facade.GetPlayerTeamId(hud.Match.Players[player].PlayerNetId))!.Entity!;
    }

    /// <summary>
    /// Ink takes away both attacks, Freeze disables all sticks, and NetTrap only stops the
    /// movement. Only Ink is also shown as ink on the HUD.
    /// </summary>
    [Theory]
    [InlineData(StatusEffectType.Ink, true, "Move Perk")]
    [InlineData(StatusEffectType.Freeze, false, "")]
    [InlineData(StatusEffectType.NetTrap, false, "MainAttack Perk RageAttack")]
    public void StatusEffectsDisableTheirSticks(StatusEffectType effect, bool isInk, string usable)
    {
        using var hud = Start(GameModeCode.DevMode, null);
        var model = hud.Open();
        // At the start the perk is still in its cooldown and there is no energy for the rage
        // attack. Both are made ready below, so that a stick missing at the end is due to the
        // effect.
        Assert.Equal("Move MainAttack", ReadUsable());
        hud.PassUntil(() => !hud.Facade.GetCurrentPerks()!.First().IsCooldownInProgress);
        var rage = hud.Match.Players[0].Profile!.RageModel!;
        rage.CurrentEnergyCount = rage.MaxEnergyCount;
        hud.Run(20);
        Assert.Equal("Move MainAttack Perk RageAttack", ReadUsable());
        hud.Match.Players[0].StatusEffectHolder.ApplyStatusEffect(2, effect, 100);
        hud.Run(20);
        Assert.Equal((isInk, usable), (model.IsInkVisible, ReadUsable()));

        // The name of a stick is that of the object two levels above it. OrderBy is stable, so
        // after Move and MainAttack the other names keep their alphabetical order, and the result
        // doesn't depend on the hierarchy. It is empty if no stick can be used.
        string ReadUsable() => string.Join(' ', hud.Canvas.SceneObject.GetComponentsInChildren<VirtualJoystickV2>()
            .Where(static stick => stick.IsInteractable).Select(static stick => stick.Transform.Parent!.Parent!.SceneObject.Name).Order(StringComparer.Ordinal)
            .OrderBy(static name => name switch { "Move" => 0, "MainAttack" => 1, _ => 2 }));
    }

    /// <summary>
    /// DevMode gets the empty location and accepts a null config, while the other modes share a
    /// location whose obstacles and distances the tests rely on. The caller owns the match and has
    /// to dispose of it.
    /// </summary>
    private static HudMatch Start(GameModeCode mode, GameModeConfigBase? config) =>
        new(new TestMatch(mode, players: 2, config: config, location: mode == GameModeCode.DevMode ? TestGame.Empty : TestGame.Location), mode);
}
