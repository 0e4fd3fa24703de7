using System.Numerics;
using Client.App;
using Client.Hud.Sticks;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Views;
using Fight.Tests.Matches;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using KrobleView;

namespace Client.Tests.Hud;

public sealed class InformerTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    [Fact]
    public void MessagesFadeOneAfterTheOther()
    {
        var messages = Show<PlayerInformerMessagesWidget>("PlayerInformerMessages");
        messages.ShowMessage(PlayerInformerMessageType.KillAssist);
        messages.ShowMessage(PlayerInformerMessageType.KillAssist);
        messages.ShowMessage(PlayerInformerMessageType.NoBullets);
        var shown = messages.SceneObject.GetComponentsInChildren<PlayerInformerMessagesView>().ToArray();
        Assert.Equal(3, shown.Length);
        foreach (var expected in new[] { (0.6f, 1f, 1f), (0.2f, 0.6f, 1f), (0f, 0.4f, 0.8f), (0f, 0f, 0.6f) })
        {
            _host.Step(0.1f);
            _host.Step(0.1f);
            Assert.Equal(expected, (Round(shown[0]), Round(shown[1]), Round(shown[2])));
        }
        _host.Step(0.5f);
        Assert.Empty(messages.SceneObject.GetComponentsInChildren<PlayerInformerMessagesView>());

        static float Round(PlayerInformerMessagesView view) => MathF.Round(view.Alpha, 1);
    }

    [Fact]
    public void EachTeamHasItsBar()
    {
        var spot = Show<HotSpotCollectorInformerWidget>("HotSpotCollectorInformer");
        spot.SetProgress(0.99f, isMyTeam: true);
        spot.SetProgress(1f, isMyTeam: false);
        Assert.Equal((0.99f, false, 1f, true), (spot.MyTeamProgress.FillAmount, spot.MyTeamDoneSign.IsActive, spot.EnemyTeamProgress.FillAmount, spot.EnemyTeamDoneSign.IsActive));
    }

    [Fact]
    public void AimsAreSeenWhileAButtonIsHeldAndLowHealthBlinks()
    {
        _host.Dispose();
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 1, character: static _ => TestGame.CharacterWith(WeaponDef.ProjectileType.Bullet)), GameModeCode.DevMode);
        hud.Open();
        var widget = PlayerInformerWidget.Create(hud.Views);
        widget.Color = Color.White;
        widget.Initialize(hud.Facade, GameModeCode.DevMode, hud.Tweens, hud.Facade.GetCurrentPlayerId());
        widget.ConnectSticks();
        hud.Run(10);
        Assert.Equal((false, Color.White), (IsAimSeen(), ReadHealthColor(0.5f)));

        InputDevices.Press(Key.MouseLeft);
        hud.Run(10);
        Assert.True(IsAimSeen());
        InputDevices.Release(Key.MouseLeft);
        hud.Run(20);
        Assert.False(IsAimSeen());
        Assert.NotEqual(Color.White, ReadHealthColor(0.1f));
        widget.Dispose();

        bool IsAimSeen() => widget.SceneObject.GetComponentsInChildren<PlayerInformerWeaponSectorAimWidget>().Any();

        Color ReadHealthColor(float health)
        {
            widget.HealthFillAmount = health;
            hud.Run(10);
            return widget.SceneObject.GetComponentInChildren<PlayerInformerHealthWidget>()!.Fill.Color;
        }
    }

    /// <summary>A finger has to be drawn far enough; letting go before that keeps the perk.</summary>
    [Fact]
    public void AnAimThatWouldBeDroppedIsRed()
    {
        _host.Dispose();
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 1), GameModeCode.DevMode);
        hud.Open();
        hud.PassUntil(() => !hud.Facade.GetCurrentPerks()!.First().IsCooldownInProgress);
        var widget = PlayerInformerWidget.Create(hud.Views);
        widget.Initialize(hud.Facade, GameModeCode.DevMode, hud.Tweens, hud.Facade.GetCurrentPlayerId());
        widget.ConnectSticks();
        hud.Run(10);
        var stick = hud.Canvas.SceneObject.GetComponentsInChildren<VirtualJoystickV2>().First(static stick => stick.Transform.Parent!.Parent!.SceneObject.Name == "Perk");
        foreach (var (distance, isDropped) in new[] { (40, true), (200, false), (40, true) })
        {
            InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(stick.Transform.Position2d() - new Vector2(distance, 0f)));
            hud.Run(20);
            Assert.Equal(isDropped, widget.SceneObject.GetComponentsInChildren<LineRenderer>().Single().StartColor == Color.Red);
        }
        widget.Dispose();
    }

    [Fact]
    public void TheOwnMarkOnTheMapIsLarger()
    {
        _host.Dispose();
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), GameModeCode.DevMode);
        Assert.InRange(Measure(1) / Measure(2), 1.2f, 2f);

        float Measure(byte player)
        {
            var mark = new SceneObject("Mark").AddComponent<PlayerInformerMinimapWidget>();
            mark.Initialize(Sprite.White, Color.White, hud.Facade.GetProfile(player)!, hud.Facade);
            return mark.Transform.LocalScale.X;
        }
    }

    public void Dispose() => _host.Dispose();

    private static T Show<T>(string view)
        where T : Component
    {
        ViewTypes.Add(typeof(GameClient).Assembly);
        return ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"))
            .ShowInWorld(view, new SceneObject("Thing").Transform, SortingLayer.PvPUI).GetComponentInChildren<T>()!;
    }
}
