using Engine;
using Engine.Input;
using Engine.Ui;
using Fight.Tests.Matches;
using Game.Common.Definitions.Models.GameModes;
using Game.Server.Fight.Actors.Enemies;

namespace Client.Tests.Hud;

/// <summary>Which screens stand over a match, from its beginning to its results.</summary>
public sealed class GameViewTests
{
    private const int Second = 50;

    [Fact]
    public void TheScreensFollowTheMatchAndThePlayer()
    {
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 100, FinalTimers = [] }),
            GameModeCode.BattleForKrobles,
            isBegun: false);
        hud.Loading.Enable();
        var view = hud.ShowMatch();
        hud.Run(1);
        Assert.Empty(ReadAll());

        // The match begins before its players have their weapons.
        hud.Run(3 * Second);
        Assert.Equal("MainHUD StartingMatch MainHUDVignette MainHUDMessageContainer", ReadAll());
        InputDevices.Press(Key.D);
        hud.Run(10);
        Assert.Equal(1f, hud.Facade.GetCurrentInput().WalkAxis.x);
        InputDevices.ReleaseAll();

        // Nobody reads the goal behind the loading screen.
        hud.Loading.Disable();
        hud.Run(2 * Second + 10);
        Assert.Equal("MainHUD MainHUDVignette MainHUDMessageContainer", ReadAll());

        hud.Match.Players[0].ImpactHealth(-1000, hud.Match.Spawn(EnemyBehaviorTypes.CommonEnemy, default));
        hud.Run(15);
        Assert.Equal("MainHUDVignette MainHUDHatred MainHUDMessageContainer", ReadAll());
        Assert.True(Find("MainHUDVignette")!.GetComponent<CanvasGroup>()!.Opacity > 0.5f);
        while (hud.Facade.GetCurrentPlayer()!.IsDead)
            hud.Run(5);
        hud.Run(5);
        Assert.Equal("MainHUD MainHUDVignette MainHUDMessageContainer", ReadAll());

        view.CloseScreens();
        hud.Run(Second);
        Assert.Empty(ReadAll());

        static string ReadAll() => string.Join(
            ' ',
            new[] { "MainHUD", "StartingMatch", "MainHUDVignette", "MainHUDHatred", "MainHUDMessageContainer" }.Where(static name => Find(name) is not null));

        static SceneObject? Find(string name) => SceneManager.ActiveScene.Roots.SelectMany(static root => root.SceneObject.GetComponentsInChildren<RectTransform>())
            .FirstOrDefault(part => part.SceneObject.Name == name)?.SceneObject;
    }
}
