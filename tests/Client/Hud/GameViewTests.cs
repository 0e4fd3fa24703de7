/*
 * Runs matches in a HudMatch, opens a game view for them and checks which screens, messages, music
 * and crown events follow from changes to the match. A test writes directly to the players or the
 * game mode, and then lets time pass with Run, because the view reacts only while the match
 * advances. ReadAll reads the open screens from the names of scene objects, while Listen records
 * message events. Listen collects nothing from before its call, so tests first let the view open
 * and settle with a short Run.
 */
using Client.Hud.Messages;
using Core.Rx;
using Engine;
using Engine.Input;
using Engine.Sound;
using Engine.Ui;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.GameModes.FlagCapture;
using KrobleView.MatchView;
using Screens.Events;

namespace Client.Tests.Hud;

/// <summary>Tests which screens and messages are shown during a match, from its beginning to its results.</summary>
public sealed class GameViewTests
{
    /// <summary>
    /// One second in the unit that Run takes, so 3 * Second passes 150 to it.
    /// </summary>
    private const int Second = 50;

    /// <summary>The index of the leader, with 0 for the current player, and the expected messages: their texts, after the title if any.</summary>
    public static TheoryData<int, string> Leaders => new()
    {
        { 0, "YOU_LABEL:GOT, VICTORY_CLOSE" },
        { 1, "player2:GOT, LAST_CHANCE" },
    };

    [Theory]
    [MemberData(nameof(Leaders))]
    public void MessagesAnnounceTheLeaderAndTheEndOfTheMatch(int leader, string expected)
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [60] }),
            GameModeCode.BattleForKrobles);
        hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        var messages = Listen();
        hud.Match.Players[leader].Krobles = 5;
        hud.Run(Second);
        // Setting 5 krobles reaches the goal in one step, so both messages belong to the same
        // change. Both sides are sorted because the test doesn't depend on which of them comes
        // first.
        Assert.Equal(expected.Split(", ").Order(), messages.Order());
    }

    [Theory]
    [InlineData(0, "YOU_LABEL:GRABBED")]
    [InlineData(1, "player2:GRABBED")]
    public void MessagesAnnounceWhoHasTheFlag(int owner, string expected)
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.FlagCapture, players: 2, config: new FlagCaptureConfig
            {
                KroblesToCollect = 100,
                TicksForOneKroble = [60],
                FlagOwnerBuffs = [1],
                BuffsLevelTickTiming = [2000],
                FinalTimers = [60],
            }),
            GameModeCode.FlagCapture);
        hud.ShowMatch<FlagCaptureGameView>();
        hud.Run(10);
        var messages = Listen();
        ((FlagCaptureGameMode)hud.Match.Match.Mode).GameModeLogic.RegisterFlagForPlayer(hud.Match.Players[owner]);
        hud.Run(20);
        Assert.Equal([expected], messages);
    }

    /// <summary>Only the player who has assisted gets the reward.</summary>
    [Fact]
    public void OnlyAssistsOfTheCurrentPlayerAreAnnounced()
    {
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), GameModeCode.DevMode);
        hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        var messages = Listen();
        var tracker = hud.Facade.GetActivityTracker().Entity!;
        // The same reward is signalled for each player id, so a view that ignored NetPlayerId
        // would announce the assist more than once.
        foreach (var player in hud.Facade.GetAllPlayersIds())
            tracker.ScoreChanged.Call(new ActivityRewardParameters { NetPlayerId = player, ActivityType = ActivityType.KillAssist, RewardValue = 3 });
        Assert.Equal(["TRAPPED"], messages);
    }

    /// <summary>
    /// Walks through one match in order: before the player can be controlled, behind the loading
    /// screen, after it, during death, after the revival, and after closing. Each step relies on
    /// the state the previous one left behind.
    /// </summary>
    [Fact]
    public void ScreensFollowTheStatesOfTheMatchAndOfThePlayer()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }),
            GameModeCode.BattleForKrobles,
            isBegun: false);
        // Has to be enabled before the view is shown, since StartingMatch is expected to stay open
        // for as long as the loading screen is there.
        hud.Loading.Enable();
        var view = hud.ShowMatch<OldMonolithGameView>();
        hud.Run(1);
        Assert.Empty(ReadAll());

        // The screens only open once the current player can be controlled.
        hud.Run(3 * Second);
        Assert.Equal("MainHUD StartingMatch MainHUDVignette MainHUDMessageContainer", ReadAll());
        // The player can already walk while StartingMatch is open, so the screen must not block
        // the input.
        InputDevices.Press(Key.D);
        hud.Run(10);
        Assert.Equal(1f, hud.Facade.GetCurrentInput().WalkAxis.x);
        InputDevices.ReleaseAll();

        // The goal must not be shown behind the loading screen.
        hud.Loading.Disable();
        hud.Run(2 * Second + 10);
        Assert.Equal("MainHUD MainHUDVignette MainHUDMessageContainer", ReadAll());

        hud.Match.Players[0].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(15);
        // Death replaces MainHUD with MainHUDHatred, while the vignette and the message container
        // stay open.
        Assert.Equal("MainHUDVignette MainHUDHatred MainHUDMessageContainer", ReadAll());
        Assert.True(Find("MainHUDVignette")!.GetComponent<CanvasGroup>()!.Opacity > 0.5f);
        // Waits for the revival in small steps, so that the next check comes shortly after it. The
        // loop only ends if the match revives the player.
        while (hud.Facade.GetCurrentPlayer()!.IsDead)
            hud.Run(5);
        // Gives the view a moment to notice the revival and to open MainHUD again.
        hud.Run(5);
        Assert.Equal("MainHUD MainHUDVignette MainHUDMessageContainer", ReadAll());

        view.CloseScreens();
        hud.Run(Second);
        Assert.Empty(ReadAll());
    }

    /// <summary>
    /// Death must remove a status effect message that is already shown, but messages about the
    /// match, such as LastChance, still have to reach a dead player.
    /// </summary>
    [Fact]
    public void DeadPlayersSeeNoStatusEffectMessages()
    {
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 1), GameModeCode.DevMode);
        hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        GameEventMainHUDMessage.FromStatusEffectDebuff(StatusEffectType.Ink).Publish();
        hud.Run(20);
        Assert.True(IsAnythingRead());
        hud.Match.Players[0].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(15);
        Assert.False(IsAnythingRead());
        GameEventMainHUDMessage.LastChance().Publish();
        hud.Run(20);
        Assert.True(IsAnythingRead());

        // The container stays open during death, so finding it proves nothing. A message counts as
        // shown if there is at least one label inside.
        static bool IsAnythingRead() => Find("MainHUDMessageContainer")!.GetComponentsInChildren<Label>().Any();
    }

    [Fact]
    public void DeathsOfOthersAndChangesAfterTheEndOpenNoScreens()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }),
            GameModeCode.BattleForKrobles);
        var music = new List<string?>();
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        // Subscribed before the view is shown, because the music of the location is announced
        // while the view opens and would be missed later.
        subscriptions.Subscribe<GameViewEventBattleMusic>(played => music.Add(played.Postfix), GameEventQueue.Immediately);
        var view = hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        // The music of the location.
        Assert.Equal(["801"], music);
        hud.Match.Players[1].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(20);
        // Unlike the death of the current player, that of player 1 leaves MainHUD open and adds no
        // MainHUDHatred.
        Assert.Equal("MainHUD StartingMatch MainHUDVignette MainHUDMessageContainer", ReadAll());
        hud.Match.Match.Mode.State = MatchState.Finishing;
        hud.Run(20);
        Assert.Equal("StartingMatch", ReadAll());

        view.DestroySelf();
        // Returning to a running match would give a living view a reason to open its screens
        // again, so this shows that a destroyed view no longer reacts.
        hud.Match.Match.Mode.State = MatchState.InProgress;
        hud.Run(20);
        Assert.Empty(ReadAll());
    }

    /// <summary>A llama or an attacking enemy would otherwise be heard until the player is back in the lobby.</summary>
    [Fact]
    public void ArenaIsSilentBehindTheResults()
    {
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), GameModeCode.DevMode);
        var view = hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        // The view brings the listener through which the arena is heard, and takes it away when it
        // is destroyed.
        Assert.Equal(1, SoundListener.Count);
        view.DestroySelf();
        hud.Run(10);
        Assert.Equal(0, SoundListener.Count);
    }

    /// <summary>The last countdown begins when the leader dies, and the lead passes to another player.</summary>
    [Theory]
    [InlineData(0, "LAST_CHANCE")]
    [InlineData(1, "VICTORY_CLOSE")]
    public void LastCountdownMessageDependsOnTheNewLeader(int fallen, string expected)
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [60, 30] }),
            GameModeCode.BattleForKrobles);
        hud.ShowMatch<OldMonolithGameView>();
        (hud.Match.Players[fallen].Krobles, hud.Match.Players[1 - fallen].Krobles) = (9, 3);
        // Lets the announcement of the first leader, who has 9 krobles with a goal of 5, pass
        // before Listen starts. Otherwise it would be in the list as well.
        hud.Run(20);
        var messages = Listen();
        hud.Match.Players[fallen].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(Second);
        // If player 0 falls, the opponent leads and the current player is told LAST_CHANCE. If
        // player 1 falls, the current player leads and is told VICTORY_CLOSE, although 3 krobles
        // are below the goal.
        Assert.Equal([expected], messages);
    }

    [Fact]
    public void CrownSoundsPlayWhenThePlayerGainsOrLosesTheLead()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [60] }),
            GameModeCode.BattleForKrobles);
        var crownSounds = new List<bool>();
        using var subscriptions = RxExtensions.CreateCompositeDisposable();
        subscriptions.Subscribe<GameViewEventGetCrown>(_ => crownSounds.Add(true), GameEventQueue.Immediately);
        subscriptions.Subscribe<GameViewEventLoseCrown>(_ => crownSounds.Add(false), GameEventQueue.Immediately);
        hud.ShowMatch<OldMonolithGameView>();
        hud.Run(10);
        // With 6 krobles player 0 takes the crown (true), with 8 player 1 takes it away (false), 9
        // only extends that lead and stays silent, and 10 wins it back (true).
        foreach (var (player, krobles) in new[] { (0, 6), (1, 8), (1, 9), (0, 10) })
        {
            hud.Match.Players[player].Krobles = krobles;
            hud.Run(20);
        }
        Assert.Equal([true, false, true], crownSounds);
    }

    /// <summary>Players are close to victory from 80 % of the goal on.</summary>
    [Fact]
    public void PlayersCloseToVictoryAreAnnouncedOnce()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.FlagCapture, players: 2, config: new FlagCaptureConfig { KroblesToCollect = 10, FinalTimers = [60] }),
            GameModeCode.FlagCapture);
        hud.ShowMatch<FlagCaptureGameView>();
        hud.Run(10);
        var messages = Listen();
        // The goal is 10, so 7 is too little and 8 is exactly 80 %. A rise to 9 must not repeat
        // the message, while player 1 gets a separate one, which makes two in all.
        foreach (var (player, krobles, count) in new[] { (0, 7, 0), (0, 8, 1), (0, 9, 1), (1, 9, 2) })
        {
            hud.Match.Players[player].Profile!.Results!.TransferredKrobles = krobles;
            hud.Run(20);
            Assert.Equal(count, messages.Count);
        }
        Assert.Equal(["YOU_LABEL:CLOSE_TO_VICTORY", "player2:CLOSE_TO_VICTORY"], messages);
    }

    /// <summary>
    /// Lists the open screens in the fixed order of this array, not in the order of their opening,
    /// so expected texts have to keep to it. Screens with other names are ignored, and the result
    /// is empty if none is open.
    /// </summary>
    private static string ReadAll() => string.Join(
        ' ',
        new[] { "MainHUD", "StartingMatch", "MainHUDVignette", "MainHUDHatred", "MainHUDMessageContainer" }.Where(static name => Find(name) is not null));

    /// <summary>
    /// Searches the whole scene by name and returns the first match, or null if there is none,
    /// which ReadAll takes as a closed screen.
    /// </summary>
    private static SceneObject? Find(string name) =>
        SceneManager.FindComponents<RectTransform>().Find(part => part.SceneObject.Name == name)?.SceneObject;

    /// <summary>Records all messages from now on, with shortened texts.</summary>
    private static List<string> Listen()
    {
        var messages = new List<string>();
        RxExtensions.CreateCompositeDisposable().Subscribe<GameEventMainHUDMessage>(
            message =>
            {
                // Only the body is shortened: MAIN_HUD_MESSAGE_SOMEBODY_GRABBED_THE_FLAG_LABEL
                // would become GRABBED. The title keeps its full label, which is why the tests
                // expect YOU_LABEL before the colon.
                var text = message.Body!.Label.Replace("MAIN_HUD_MESSAGE_", "", StringComparison.Ordinal).Replace("SOMEBODY_", "", StringComparison.Ordinal)
                    .Replace("_THE_FLAG", "", StringComparison.Ordinal).Replace("_LABEL", "", StringComparison.Ordinal);
                messages.Add(message.Title is { } title ? $"{title.Label}:{text}" : text);
            },
            GameEventQueue.Immediately);
        return messages;
    }
}
