/*
 * Checks what is drawn around players in the arena and on the minimap: messages, progress, health,
 * aim, carried krobles and crowns. Two tests show a single widget from its view file and step a
 * bare host; the others dispose that host and build a HudMatch, which brings its own. In those,
 * most create a PlayerInformerWidget from the HUD's views, initialize it with the facade and a
 * player, connect the sticks if aiming matters, and let frames pass. The results are read from the
 * scene objects below the widget, so the names of objects in the view files matter here.
 */
using System.Numerics;
using Client.App;
using Client.Hud.Sticks;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Engine.Views;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.GameModes;
using Game.Common.Definitions.Models.Inventory;
using KrobleView;
using KrobleView.MatchView;

namespace Client.Tests.Hud;

public sealed class InformerTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so every case starts with a
    /// fresh host. Tests with a HudMatch dispose it early, and Dispose then runs again after the
    /// test, so the host has to accept a second call.
    /// </summary>
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    [Fact]
    public void MessagesFadeOneAfterAnother()
    {
        var messages = Show<PlayerInformerMessagesWidget>("PlayerInformerMessages");
        messages.ShowMessage(PlayerInformerMessageType.KillAssist);
        messages.ShowMessage(PlayerInformerMessageType.KillAssist);
        messages.ShowMessage(PlayerInformerMessageType.NoBullets);
        // The views are collected once, so the indexes keep meaning the same messages while they
        // fade. Three are expected although two messages have the same type: equal messages are
        // not merged.
        var shown = messages.SceneObject.GetComponentsInChildren<PlayerInformerMessagesView>().ToArray();
        Assert.Equal(3, shown.Length);
        // Each row holds the opacity of the three messages after another 0.2 of time. At 0.2 just
        // the first has begun to fade; at 0.4 it is down to 0.2, the second is at 0.6 and the
        // third is still full; at 0.8 the first two are gone and the third is at 0.6. Rounding to
        // one decimal hides the error of adding float steps.
        foreach (var expected in new[] { (0.6f, 1f, 1f), (0.2f, 0.6f, 1f), (0f, 0.4f, 0.8f), (0f, 0f, 0.6f) })
        {
            _host.Step(0.1f);
            _host.Step(0.1f);
            Assert.Equal(expected, (Round(shown[0]), Round(shown[1]), Round(shown[2])));
        }
        // The messages must be removed from the scene by now, not merely be transparent.
        _host.Step(0.5f);
        Assert.Empty(messages.SceneObject.GetComponentsInChildren<PlayerInformerMessagesView>());

        static float Round(PlayerInformerMessagesView view) => MathF.Round(view.Alpha, 1);
    }

    [Fact]
    public void HotSpotsShowTheProgressOfBothTeams()
    {
        var spot = Show<HotSpotCollectorInformerWidget>("HotSpotCollectorInformer");
        // A value just below 1 checks that the sign for a finished team waits for full progress,
        // while the other team at exactly 1 shows it.
        spot.SetProgress(0.99f, isMyTeam: true);
        spot.SetProgress(1f, isMyTeam: false);
        Assert.Equal(
            (0.99f, false, 1f, true),
            (spot.MyTeamProgress.FillAmount, spot.MyTeamDoneSign.IsActive, spot.EnemyTeamProgress.FillAmount, spot.EnemyTeamDoneSign.IsActive));
    }

    [Fact]
    public void AimIsShownWhileTheButtonIsHeldAndLowHealthBlinks()
    {
        _host.Dispose();
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.DevMode, players: 1, character: static _ => TestGame.CharacterWith(WeaponDef.ProjectileType.Bullet)),
            GameModeCode.DevMode);
        hud.Open();
        var widget = PlayerInformerWidget.Create(hud.Views);
        // With white as the base color, any tint from low health shows up as a difference. At a
        // health of 0.5 the bar has to keep this color, at 0.1 it must not.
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

        // Lets ten frames pass after setting the health, so the color is sampled at one moment of
        // the blinking. The result at low health depends on the number of frames that have run
        // before.
        Color ReadHealthColor(float health)
        {
            widget.HealthFillAmount = health;
            hud.Run(10);
            return widget.SceneObject.GetComponentInChildren<PlayerInformerHealthWidget>()!.Fill.Color;
        }
    }

    /// <summary>The finger has to be dragged far enough. Releasing it earlier keeps the perk.</summary>
    [Fact]
    public void AimIsRedWhileReleasingWouldCancelIt()
    {
        _host.Dispose();
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 1), GameModeCode.DevMode);
        hud.Open();
        // The perk can't be aimed during its cooldown. Ticks alone are enough to get past it, and
        // PassUntil fails if the match ends first.
        hud.PassUntil(() => !hud.Facade.GetCurrentPerks()!.First().IsCooldownInProgress);
        var widget = PlayerInformerWidget.Create(hud.Views);
        widget.Initialize(hud.Facade, GameModeCode.DevMode, hud.Tweens, hud.Facade.GetCurrentPlayerId());
        widget.ConnectSticks();
        hud.Run(10);
        // Sticks are told apart by the name of the object two levels above them, so moving a stick
        // within its view file breaks this lookup.
        var stick = hud.Canvas.SceneObject.GetComponentsInChildren<VirtualJoystickV2>()
            .First(static stick => stick.Transform.Parent!.Parent!.SceneObject.Name == "Perk");
        // The stick's place is in canvas units and touches are in screen units, hence the
        // conversion. The finger goes down in the middle first and gets a few frames, so that the
        // moves below count as a drag of the same finger, number 0.
        InputDevices.Touch(0, hud.Canvas.Camera!.WorldToScreen(stick.Transform.Position2d()));
        hud.Run(3);
        // The finger moves out and back without being lifted: 85 units is too short and shows red,
        // 200 is enough, and 85 has to turn red again. This proves that the color follows the
        // current distance and isn't fixed once the drag was long enough.
        foreach (var (distance, isCancelled) in new[] { (85, true), (200, false), (85, true) })
        {
            InputDevices.Touch(0, hud.Canvas.Camera.WorldToScreen(stick.Transform.Position2d() - new Vector2(distance, 0f)));
            hud.Run(20);
            Assert.Equal(isCancelled, widget.SceneObject.GetComponentsInChildren<LineRenderer>().Single().StartColor == Color.Red);
        }
        widget.Dispose();
    }

    /// <summary>Weapons that are thrown show the area of the hit under the mouse, others a flat shape in its direction.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AimPointsAtTheMouse(bool isThrown)
    {
        _host.Dispose();
        // The weapon definitions are read below, before the match is created, so the game data has
        // to be loaded here.
        TestGame.Load();
        // The comparison reads from left to right: whether the aiming type is InPointRelease must
        // equal isThrown. For false, the first character with any other aiming type is taken.
        var character = Enumerable.Range(1, TestGame.CharacterCount).First(
            id => BaseDataFacade.Instance.WeaponDefs[TestGame.MainWeapon(id)].AimingType == AimingType.InPointRelease == isThrown);
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 1, character: _ => character), GameModeCode.DevMode);
        hud.Open();
        var widget = PlayerInformerWidget.Create(hud.Views);
        widget.Initialize(hud.Facade, GameModeCode.DevMode, hud.Tweens, hud.Facade.GetCurrentPlayerId());
        widget.ConnectSticks();
        var weapon = hud.Facade.GetCurrentPlayerMainWeapon()!.Entity!;
        // Puts the mouse straight above the player at half the range: with a range of 8 it is at
        // (0, 4). The bullet's flight distance counts if the weapon has a bullet, otherwise its
        // shooting distance. Half the range tells aiming at the mouse apart from aiming at the
        // full distance.
        hud.Offset = new Vector2(0f, (weapon.WeaponDef.Bullet?.FlyDistance ?? weapon.ShootDistance) / 2f);
        InputDevices.Press(Key.MouseLeft);
        hud.Run(30);
        if (isThrown)
        {
            var area = widget.SceneObject.GetComponentsInChildren<SpriteRenderer>()
                .Select(static picture => picture.Transform.Parent!)
                .Single(static part => part.SceneObject.Name == "Area");
            // The object named Area is the parent of the picture and carries both scale and
            // position. Its scale is half of AoeSize, and its height above the player must match
            // the mouse at half the shooting distance.
            Assert.Equal(weapon.AoeSize / 2f, area.LocalScale.X, 0.001f);
            Assert.Equal(weapon.ShootDistance / 2f, area.LocalPosition.Y, 0.05f);
        }
        else
        {
            var cones = widget.SceneObject.GetComponentInChildren<AimCone>()!.Transform.Parent!;
            // 90 degrees is straight up, where the mouse is. The default offset of (2, 0) would
            // give 0.
            Assert.Equal(90f, cones.LocalAngle, 0.5f);
        }
        widget.Dispose();
    }

    [Fact]
    public void LeaderHasACrownInTheArenaAndOnTheMinimap()
    {
        _host.Dispose();
        using var hud = new HudMatch(
            new TestMatch(GameModeCode.BattleForKrobles, players: 2, config: new BattleForKrobleConfig { KroblesToCollect = 5, FinalTimers = [30] }),
            GameModeCode.BattleForKrobles);
        hud.Open();
        // ToArray creates the widgets once. Without it, each later Select would run the lambda
        // again and count crowns on new widgets. The ids are sorted so that the second widget
        // belongs to the player changed below.
        var widgets = hud.Facade.GetAllPlayersIds().Order().Select(id =>
        {
            var widget = PlayerInformerWidget.Create(hud.Views);
            widget.Initialize(hud.Facade, GameModeCode.BattleForKrobles, hud.Tweens, id);
            var mark = new SceneObject("Mark");
            // The minimap mark is placed below the widget, so that counting crowns under the
            // widget covers the arena and the minimap together.
            mark.Transform.SetParent(widget.Transform);
            mark.AddComponent<PlayerInformerMinimapWidget>().Initialize(Sprite.White, Color.White, hud.Facade.GetProfile(id)!, hud.Facade);
            return widget;
        }).ToArray();
        hud.Run(20);
        Assert.Equal([0, 0], widgets.Select(CountCrowns));
        // Reaches KroblesToCollect, which makes the second player the leader. The 20 frames after
        // it contain four ticks, in which the change gets to the widgets.
        hud.Match.Players[1].Krobles = 5;
        hud.Run(20);
        Assert.Equal([0, 2], widgets.Select(CountCrowns));

        static int CountCrowns(PlayerInformerWidget widget) =>
            widget.SceneObject.GetComponentsInChildren<Image>().Count(static picture => picture.SceneObject.Name == "Crown")
            + widget.SceneObject.GetComponentsInChildren<SpriteRenderer>().Count(static picture => picture.Transform.Parent!.SceneObject.Name == "Crown");
    }

    /// <summary>In matches for the flag, the displayed krobles have been delivered and don't count as carried.</summary>
    [Theory]
    [InlineData(GameModeCode.BattleForKrobles, 1, 59, false, false)]
    [InlineData(GameModeCode.BattleForKrobles, 1, 60, true, true)]
    [InlineData(GameModeCode.BattleForKrobles, 2, 60, true, false)]
    [InlineData(GameModeCode.FlagCapture, 1, 59, false, false)]
    [InlineData(GameModeCode.FlagCapture, 1, 60, false, true)]
    public void PlayersAreToldWhenTheyCannotCarryMore(GameModeCode mode, byte player, int krobles, bool isMarked, bool isTold)
    {
        _host.Dispose();
        // The match itself stays in DevMode; the HUD and the widget alone are told the mode under
        // test. The counts are set by hand, so no frames have to run.
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), mode);
        var widget = PlayerInformerWidget.Create(hud.Views);
        widget.Initialize(hud.Facade, mode, hud.Tweens, player);
        widget.MaxKroblesCount = 60;
        // Makes the label show 0, by which the next line finds it, and lets its usual color be
        // remembered before the limit is reached.
        widget.CurrentKroblesCount = 0;
        var count = widget.SceneObject.GetComponentsInChildren<Label>().Single(static label => label.Text == "0");
        var usual = count.Color;
        widget.CarriedKroblesCount = krobles;
        // For the flag the displayed number is 90, above the maximum of 60, yet must not be
        // marked. With 60 carried the player is still told, so the notice follows the carried
        // count. Player 2 gets the mark but no notice, because that is meant for the current
        // player.
        widget.CurrentKroblesCount = mode == GameModeCode.FlagCapture ? 90 : krobles;
        Assert.Equal(
            (isMarked, isTold),
            (count.Color != usual, widget.SceneObject.GetComponentsInChildren<RectTransform>().Any(static part => part.SceneObject.Name == "Full")));
        // Going back under the limit has to undo both the color and the notice.
        widget.CarriedKroblesCount = 5;
        widget.CurrentKroblesCount = 5;
        Assert.Equal(usual, count.Color);
        Assert.DoesNotContain(widget.SceneObject.GetComponentsInChildren<RectTransform>(), static part => part.SceneObject.Name == "Full");
    }

    [Fact]
    public void CurrentPlayersMarkOnTheMinimapIsLarger()
    {
        _host.Dispose();
        using var hud = new HudMatch(new TestMatch(GameModeCode.DevMode, players: 2), GameModeCode.DevMode);
        // Both marks use the same sprite, so the ratio of their scales is the ratio of their
        // sizes. Player 1 is the current one.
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
        // Has to come before the library is loaded and the view shown, since no HudMatch has
        // registered the client's view types in these tests.
        ViewTypes.Add(typeof(GameClient).Assembly);
        return ViewLibrary.Load(Path.Combine(AppContext.BaseDirectory, "views"))
            .ShowInWorld(view, new SceneObject("Thing").Transform, SortingLayer.PvPUI).GetComponentInChildren<T>()!;
    }
}
