/*
 * Builds the views of a flag match on a headless HUD and reads their texts, colours and active
 * objects. A test changes the match directly, mostly by giving the flag to a player through the
 * game mode logic, and then runs some frames so that the controllers can carry the change into the
 * view. Reading without those frames would show the old state. The shared match has short time
 * marks, so stages and debuffs come quickly; the test of the last seconds builds its own.
 */
using Client.Hud.Flag;
using Client.Hud.Messages;
using Client.Hud.World;
using Core.Rx;
using Engine;
using Engine.Graphics;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.GameModes.FlagCapture;
using KrobleView.Interfaces;
using Screens.Events;

namespace Client.Tests.Hud;

/// <summary>Tests the timer, the player board and the minimap of a flag match.</summary>
public sealed class FlagTests : IDisposable
{
    /// <summary>
    /// The number of frames to pass to Run for one second of the match.
    /// </summary>
    private const int Second = 50;

    private readonly HudMatch _hud = new(
        new TestMatch(
            GameModeCode.FlagCapture, players: 3, config: new FlagCaptureConfig
            {
                KroblesToCollect = 100,
                FinalTimers = [60],
                FlagSpeedTimeMarksInTicks = [30, 60, 600],
                TicksForOneKroble = [60, 30, 20],
                FlagOwnerBuffs = [1],
                BuffsLevelTickTiming = [20, 2000],
            }),
        GameModeCode.FlagCapture);

    /// <summary>
    /// Gives access to the server's logic, since the tests hand out the flag there instead of
    /// playing until someone takes it.
    /// </summary>
    private FlagCaptureGameModeLogic Logic => ((FlagCaptureGameMode)_hud.Match.Match.Mode).GameModeLogic;

    public void Dispose() => _hud.Dispose();

    [Fact]
    public void CardsAreSortedByScoreAndShowWhoHasTheFlag()
    {
        var board = _hud.CreateEntity<FlagCapturePlayerBoardController>();
        var view = Show<FlagCapturePlayerBoardView>("FlagCapturePlayerBoard");
        board.Initialize(view);
        _hud.Run(10);
        // With equal scores the later players come first, so player1, whose HUD this is, has the
        // last card and its owner background.
        Assert.Equal(["player3", "player2", "player1"], ReadNames());
        Assert.Equal([false, false, true], Cards().Select(static card => card.OwnerBackground.IsActiveSelf));
        Assert.Equal([true, false, false], Cards().Select(static card => card.WinnerPlaceText.SceneObject.IsActiveSelf));

        // The second player gets 1 and then 9 before any frame runs, so just the 9 counts. The
        // order becomes 9, 5, 3.
        foreach (var (player, krobles) in new[] { (0, 5), (2, 3), (1, 1), (1, 9) })
            _hud.Match.Players[player].Profile!.Results!.TransferredKrobles = krobles;
        _hud.Run(30);
        Assert.Equal(["player2", "player1", "player3"], ReadNames());
        Assert.Equal([true, false, false], Cards().Select(static card => card.Crown.IsActiveSelf));

        // The first player is second by score, so the changes are expected on the middle card.
        // Holding the flag widens it from 116 to 154 but doesn't move it.
        Logic.RegisterFlagForPlayer(_hud.Match.Players[0]);
        _hud.Run(10);
        Assert.Equal([116f, 154f, 116f], Cards().Select(static card => card.Transform.Rect!.Size.X));
        Assert.Equal([false, true, false], Cards().Select(static card => card.FlagRoot.IsActiveSelf));
        Assert.False(Cards()[1].DebufRoot.IsActiveSelf);
        // The debuff depends on how long the flag is held. Its first timing, 20 ticks, isn't
        // reached after ten frames but has passed after three more seconds.
        _hud.Run(3 * Second);
        Assert.True(Cards()[1].DebufRoot.IsActiveSelf);
        Assert.Equal("-75%", Cards()[1].DebufText.Text);

        // The flag changes hands without being dropped, so the old holder's card must lose its
        // mark as the new one gains it.
        Logic.RegisterFlagForPlayer(_hud.Match.Players[2]);
        _hud.Run(10);
        Assert.Equal([false, false, true], Cards().Select(static card => card.FlagRoot.IsActiveSelf));

        // Reads the children again on every call, because sorting changes their order and a stored
        // list would be out of date.
        FlagCapturePlayerBoardInstanceView[] Cards() =>
            [.. view.RootForInstance.Transform.Children.Select(static card => card.SceneObject.GetComponent<FlagCapturePlayerBoardInstanceView>()!)];

        IEnumerable<string> ReadNames() => Cards().Select(static card => card.NameText.Text);
    }

    [Fact]
    public void MinimapShowsTheFlagInPlaceOfItsOwner()
    {
        // One mark each for the players with ids 1 and 2.
        var marks = new byte[] { 1, 2 }.Select(id =>
        {
            var mark = new SceneObject("Mark").AddComponent<PlayerInformerMinimapWidget>();
            mark.Initialize(Sprite.White, Color.White, _hud.Facade.GetProfile(id)!, _hud.Facade);
            return mark;
        }).ToArray();
        Logic.RegisterFlagForPlayer(_hud.Match.Players[1]);
        _hud.Run(10);
        // The second player has the flag, so the first mark shows its icon and the second one the
        // flag. A mark showing both would add a third name.
        Assert.Equal(
            ["Icon", "Flag"],
            marks.SelectMany(static mark => mark.Transform.Children).Where(static part => part.SceneObject.IsActive)
                .Select(static part => part.SceneObject.Name));
    }

    [Fact]
    public void TimerShowsTheGoalAndTheBonus()
    {
        var (bonuses, stages) = (new List<string?>(), new List<string?>());
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        // Subscribed before the timer is initialized, so that nothing it announces is missed.
        subscriptions.Subscribe<GameEventMainHUDMessage>(message => bonuses.Add(message.Left?.Label), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventFlagSpeedStageChanged>(change => stages.Add(change.Postfix), GameEventQueue.Immediately);
        var timer = _hud.CreateEntity<FlagCaptureTimerController>();
        var view = Show<FlagCaptureTimerView>("FlagCaptureTimer");
        timer.Initialize(_hud.ControlledPlayer, view);
        Assert.Equal(("MAIN_HUD_FLAG_FIND_GOAL", false), (view.MatchGoal.Text, view.RewardBonusHolder.IsActiveSelf));

        // The bonus rises before the flag has appeared.
        while (Logic.FlagSpeedStage == 0)
            _hud.Run(5);
        // Gives the HUD time to react, so the empty list proves that the rise was kept quiet and
        // not just late.
        _hud.Run(10);
        Assert.Empty(bonuses);
        Assert.False(view.RewardBonusHolder.IsActiveSelf);

        Logic.RegisterFlagForPlayer(_hud.Match.Players[0]);
        _hud.Run(10);
        // The bonus shown is the stage plus one: stage 1, reached before the flag was taken,
        // appears as 2.
        Assert.Equal(("MAIN_HUD_FLAG_HOLD_GOAL", true, "2"), (view.MatchGoal.Text, view.RewardBonusHolder.IsActiveSelf, view.BonusValue.Text));
        while (Logic.FlagSpeedStage == 1)
            _hud.Run(5);
        _hud.Run(10);
        // Single shows that only the rise with a flag holder was announced. The change to stage 2
        // raises the displayed bonus to 3, while its event carries the postfix "2".
        Assert.Equal(("3", "2"), (view.BonusValue.Text, Assert.Single(stages)));
        // The number follows either an opening tag or "</size>". Replacing the latter with ">"
        // lets one search find it in both cases.
        Assert.Contains(">3", Assert.Single(bonuses)!.Replace("</size>", ">", StringComparison.Ordinal));
    }

    /// <summary>
    /// The colour is green when the first player has the flag and red when the second has it.
    /// </summary>
    [Theory]
    [InlineData(0, "#86FF27")]
    [InlineData(1, "#FF3E3E")]
    public void ColourOfTheLastSecondsShowsWhoHasTheFlag(int owner, string color)
    {
        // Needs a final timer of 14 seconds, so that the last ten are reached after a short run.
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.FlagCapture, players: 2, config: new FlagCaptureConfig
            {
                KroblesToCollect = 100,
                FinalTimers = [14],
                FlagSpeedTimeMarksInTicks = [600],
                TicksForOneKroble = [60],
                FlagOwnerBuffs = [1],
                BuffsLevelTickTiming = [2000],
            }),
            GameModeCode.FlagCapture);
        var view = Show<FlagCaptureTimerView>("FlagCaptureTimer", hud);
        hud.CreateEntity<FlagCaptureTimerController>().Initialize(hud.ControlledPlayer, view);
        ((FlagCaptureGameMode)hud.Match.Match.Mode).GameModeLogic.RegisterFlagForPlayer(hud.Match.Players[owner]);
        hud.Run(20);
        Assert.Equal(40f, view.Time.FontSize);
        // Runs in small portions, because the loop ends only if it catches the display at exactly
        // 00:09.
        while (view.ShowingTime != "00:09")
            hud.Run(5);
        Assert.True(Color.TryParseHtml(color, out var expected));
        // Compared as Color32, since rounding to bytes hides tiny differences between floats. The
        // font has grown from 40 to 54.
        Assert.Equal(((Color32)expected, 54f), ((Color32)view.Time.Color, view.Time.FontSize));
    }

    /// <summary>
    /// Uses the shared HUD unless another is given, and activates the view before returning its
    /// component.
    /// </summary>
    private T Show<T>(string name, HudMatch? hud = null)
        where T : Component
    {
        var view = (hud ?? _hud).Views.Instantiate(name, (hud ?? _hud).Canvas.Transform);
        view.SetActive(true);
        return view.GetComponent<T>()!;
    }
}
