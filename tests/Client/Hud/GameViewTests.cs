using Client.Hud.Messages;
using Core.Rx;
using Core.Rx.IoC;
using Engine;
using Engine.Input;
using Engine.Ui;
using Fight.Tests.Matches;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Entities;
using Game.Common.Fight.Actors;
using Game.Common.Fight.SignalParameters;
using Game.Server.Fight.Actors.Enemies;
using Game.Server.Fight.GameModes.FlagCapture;
using Game.Server.Fight.MatchLogic;
using KrobleView.MatchView;
using Screens.Events;

namespace Client.Tests.Hud;

/// <summary>Which screens lie over a match, and what it tells by itself.</summary>
public sealed class GameViewTests : IDisposable
{
    private const int Second = 50;

    private readonly ICompositeDisposable _ears = RxExtensions.CreateCompositeDisposable();
    private readonly List<string> _news = [];
    private readonly List<string?> _music = [];
    private HudMatch _hud = null!;

    public void Dispose()
    {
        _ears.Dispose();
        _hud?.Dispose();
    }

    [Fact]
    public void TheScreensFollowTheMatchAndThePlayer()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }),
            GameModeCode.BattleForKrobles,
            isBegun: false);
        hud.Loading.Enable();
        var view = hud.ShowMatch<OldMonolithGameView>();
        hud.Run(1);
        Assert.Empty(ReadScreens());

        // The match begins before its players have their weapons.
        hud.Run(3 * Second);
        Assert.Equal("MainHUD StartingMatch MainHUDVignette MainHUDMessageContainer", ReadScreens());
        InputDevices.Press(Key.D);
        hud.Run(10);
        Assert.Equal(1f, hud.Facade.GetCurrentInput().WalkAxis.x);
        InputDevices.ReleaseAll();

        // Nobody reads the goal behind the loading screen.
        hud.Loading.Disable();
        hud.Run(2 * Second + 10);
        Assert.Equal("MainHUD MainHUDVignette MainHUDMessageContainer", ReadScreens());

        hud.Match.Players[0].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(15);
        Assert.Equal("MainHUDVignette MainHUDHatred MainHUDMessageContainer", ReadScreens());
        Assert.True(Find("MainHUDVignette")!.GetComponent<CanvasGroup>()!.Opacity > 0.5f);
        while (hud.Facade.GetCurrentPlayer()!.IsDead)
            hud.Run(5);
        hud.Run(5);
        Assert.Equal("MainHUD MainHUDVignette MainHUDMessageContainer", ReadScreens());

        view.CloseScreens();
        hud.Run(Second);
        Assert.Empty(ReadScreens());

        static SceneObject? Find(string name) => SceneManager.ActiveScene.Roots.SelectMany(static root => root.SceneObject.GetComponentsInChildren<RectTransform>())
            .FirstOrDefault(part => part.SceneObject.Name == name)?.SceneObject;
    }

    [Fact]
    public void NeitherTheFallOfOthersNorWhatComesAfterTheEndOpensAScreen()
    {
        var view = Open<OldMonolithGameView>(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 20, FinalTimers = [] });
        Assert.Equal(["801"], _music);
        _hud.Match.Players[1].ImpactHealth(-1000, _hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        _hud.Run(20);
        Assert.DoesNotContain("MainHUDHatred", ReadScreens(), StringComparison.Ordinal);
        _hud.Match.Match.Mode.State = MatchState.Finishing;
        _hud.Run(20);
        Assert.Equal("StartingMatch", ReadScreens());

        view.DestroySelf();
        _hud.Match.Match.Mode.State = MatchState.InProgress;
        _hud.Run(20);
        Assert.Equal("", ReadScreens());
    }

    [Fact]
    public void TheLeadIsToldOnceAndHeardWheneverItChanges()
    {
        Open<OldMonolithGameView>(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30, 10] });
        foreach (var (player, krobles, news) in new[]
        {
            (0, 4, ""), (0, 6, "crown YOU_LABEL MAIN_HUD_MESSAGE_SOMEBODY_GOT_LABEL"), (1, 8, "lost"), (0, 9, "crown"),
        })
        {
            _hud.Match.Players[player].Krobles = krobles;
            Assert.Equal(news, Listen(20));
        }
        // His fall begins the last countdown, in which somebody else leads.
        _hud.Match.Players[0].ImpactHealth(-1000, _hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        Assert.Equal("lost MAIN_HUD_MESSAGE_LAST_CHANCE_LABEL", Listen(50));
    }

    /// <summary>What others earn is theirs.</summary>
    [Theory]
    [InlineData(1, ActivityType.KillAssist, "MAIN_HUD_MESSAGE_TRAPPED_LABEL")]
    [InlineData(2, ActivityType.KillAssist, "")]
    public void OnlyTheOwnHelpIsThanked(byte player, ActivityType activity, string news)
    {
        Open<OldMonolithGameView>(GameModeCode.BattleForKrobles, new BattleForKrobleConfig { KroblesToCollect = 20, FinalTimers = [] });
        _hud.Match.Match.Core.Domain.Get<ActivityTracker>()!.ScoreChanged.Call(
            new ActivityRewardParameters { NetPlayerId = player, ActivityType = activity, RewardValue = 3 });
        Assert.Equal(news, Listen(20));
    }

    [Fact]
    public void WhoTakesTheFlagOrHasNearlyWonIsToldToAll()
    {
        Open<FlagCaptureGameView>(GameModeCode.FlagCapture, new FlagCaptureConfig
        {
            KroblesToCollect = 10,
            FinalTimers = [60],
            FlagSpeedTimeMarksInTicks = [3000, 6000, 9000],
            TicksForOneKroble = [6000, 6000, 6000],
            FlagOwnerBuffs = [1],
            BuffsLevelTickTiming = [6000, 6000],
        });
        var logic = ((FlagCaptureGameMode)_hud.Match.Match.Mode).GameModeLogic;
        logic.RegisterFlagForPlayer(_hud.Match.Players[0]);
        Assert.Equal("YOU_LABEL MAIN_HUD_MESSAGE_SOMEBODY_GRABBED_THE_FLAG", Listen(20));
        logic.RegisterFlagForPlayer(_hud.Match.Players[1]);
        Assert.Equal("player2 MAIN_HUD_MESSAGE_SOMEBODY_GRABBED_THE_FLAG", Listen(20));
        foreach (var (player, krobles, news) in new[]
        {
            (0, 7, ""), (0, 8, "YOU_LABEL MAIN_HUD_MESSAGE_CLOSE_TO_VICTORY"), (0, 9, ""), (1, 9, "player2 MAIN_HUD_MESSAGE_CLOSE_TO_VICTORY"),
        })
        {
            _hud.Match.Players[player].Profile!.Results!.TransferredKrobles = krobles;
            Assert.Equal(news, Listen(20));
        }
    }

    private static string ReadScreens() => string.Join(' ', SceneManager.ActiveScene.Roots.Single(static root => root.SceneObject.Name == "Game").Children
        .SelectMany(static layer => layer.Children).Where(static screen => screen.SceneObject.IsActive).Select(static screen => screen.SceneObject.Name));

    private string Listen(int frames)
    {
        _hud.Run(frames);
        var news = string.Join(' ', _news);
        _news.Clear();
        return news;
    }

    private T Open<T>(GameModeCode mode, GameModeConfigBase config)
        where T : GameViewBase
    {
        _hud = new HudMatch(new TestMatch(mode, players: 2, config: config), mode);
        _ears.Subscribe<GameEventMainHUDMessage>(message => _news.Add($"{message.Title?.Label} {message.Body?.Label}".Trim()), GameEventQueue.Immediately);
        _ears.Subscribe<GameViewEventBattleMusic>(music => _music.Add(music.Postfix), GameEventQueue.Immediately);
        _ears.Subscribe<GameViewEventGetCrown>(_ => _news.Add("crown"), GameEventQueue.Immediately);
        _ears.Subscribe<GameViewEventLoseCrown>(_ => _news.Add("lost"), GameEventQueue.Immediately);
        var view = _hud.ShowMatch<T>();
        _hud.Run(10);
        _news.Clear();
        return view;
    }
}
