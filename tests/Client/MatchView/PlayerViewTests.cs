/*
 * Follows players and enemies from a change on the server to what their views show, play and
 * announce. The constructor creates the view of the current player. Most tests then wait some
 * ticks until it has appeared, change the server's player, run more ticks and read the recorded
 * figure, the informer widget or the events. Some write to the client's model or input and step
 * just the host, which proves that the view needs no answer from the server. Durations of status
 * effects are in ticks, so the numbers passed to Run decide which effects are still active.
 */
using System.Numerics;
using Client.Hud.Messages;
using Client.Hud.World;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;
using Game.Client.Fight.Actors;
using Game.Client.Fight.Tutorial.Client;
using Game.Client.Vellum.Fight.Tutorial.MatchScenarios;
using Game.Client.Vellum.GameViewEvents;
using Game.Client.Vellum.GameViewEvents.Match.Player;
using Game.Client.Vellum.GameViewEvents.Snapshots;
using Game.Common.Definitions;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Common.Fight.Input;
using Game.Common.Fight.SignalParameters;
using Game.Common.Fight.StatsTracker;
using Game.Common.Fight.WeaponSystem;
using Game.Common.Protocol.SyncOptimizations;
using KrobleView;
using KrobleView.Animations.Implementations;
using KrobleView.Animations.Interfaces;
using KrobleView.MatchView;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Sounds;
using KrobleView.StatsTracker;
using Screens.Events;
using Screens.Skeletons;

namespace Client.Tests.MatchView;

public sealed class PlayerViewTests : MatchViewTests
{
    private readonly List<IGameEvent> _heard = [];
    private readonly PlayerView _view;

    /// <summary>
    /// The base constructor has already waited for the player's input, so the controlled player
    /// exists here.
    /// </summary>
    public PlayerViewTests() => _view = Container.Create<PlayerView>(view => view.Model = Room.Room.Match!.ControlledPlayer);

    /// <summary>
    /// Belongs to the player whose figures were created last, so creating a second PlayerView makes
    /// this the other player's front.
    /// </summary>
    private Figure Front => (Figure)((PlayerSkeltaSkeletonBuilderResult)Figures.Last!).Front!;

    /// <summary>
    /// The server's side of the current player. Its changes reach _view.Model after the next ticks.
    /// </summary>
    private Game.Server.Fight.Actors.Player Server => Match.Players[0];

    /// <summary>
    /// Fails if there isn't exactly one informer, so tests that show a second player must search by
    /// name. Hidden ones count too.
    /// </summary>
    private static PlayerInformerWidget FindWidget() => SceneManager.FindComponents<PlayerInformerWidget>(includeInactive: true).Single();

    [Fact]
    public void PlayerAppearsDiesAndReappears()
    {
        Assert.False(_view.SceneObject.IsActive);
        // Players become visible after some ticks, so tests that need a visible view begin with
        // such a wait.
        Run(3);
        Assert.True(_view is { IsEnabled: true, SceneObject.IsActive: true });
        Assert.Equal("idle", Front.Playing[0]);

        Server.ImpactHealth(-Server.Health, null);
        Run(2);
        Assert.False(_view.IsEnabled);
        Assert.Equal(PlayerAnimationStateCode.Death, _view.PlayerAnimatorController!.CurrentStateCode);
        Assert.Equal("die", Front.Playing[0]);
        // The figure doesn't play, so the test reports the end of the death animation itself.
        // Until then the dead player stays visible.
        Front.Complete!(null!);
        Assert.False(_view.SceneObject.IsActive);
        while (_view.Model!.IsDead)
            Run(1);
        // The model is alive before its view is. These ticks let the view appear again.
        Run(4);
        Assert.True(_view is { IsEnabled: true, SceneObject.IsActive: true });
    }

    /// <summary>Enemies and pickups never cover the current player, but benches do if the player is behind them.</summary>
    [Theory]
    [InlineData(0f, -0.5f, true)]
    [InlineData(2f, -0.5f, false)]
    [InlineData(0f, 0.5f, false)]
    [InlineData(0f, -3f, false)]
    public void OnlyObstaclesInFrontCoverTheCurrentPlayer(float x, float y, bool isCovered)
    {
        Run(3);
        // Lower positions are nearer to the viewer. The four cases put the bench just in front of
        // the player, to the side, behind, and in front but too far away.
        var obstaclePosition = _view.Transform.Position2d() + new Vector2(x, y);
        var bench = Container.Create<ObstacleView>(static view => view.ObstacleDef = BaseDataFacade.Instance.ObstacleDefs[1]);
        bench.SetModel(Container.Create<Obstacle>(obstacle =>
        {
            obstacle.ObstacleDefId = 1;
            obstacle.Scale = new(0.01f, 0.01f);
            obstacle.Position = new(obstaclePosition.X, obstaclePosition.Y);
        }));
        // Shrinks the picture to a width of 0.01, so that the bench's position decides and not its
        // size: a width of 2 gives a scale of 0.005.
        bench.Transform.LocalScale = new Vector3(1f / bench.Renderer.Bounds.Width * 0.01f);
        Host.Step(0.02f);
        // The sorting group is ordered by its position plus the rise, so this is the height at
        // which the player is really sorted.
        var sortingY = _view.Transform.Position.Y + _view.SceneObject.GetComponent<SortingGroup>()!.SortingRise;
        // A covered player is sorted at the bench's height. Otherwise the line is 2.2 below the
        // player, which puts the player in front of things nearby.
        Assert.Equal(isCovered ? obstaclePosition.Y : _view.Transform.Position.Y - 2.2f, sortingY, 0.05f);
    }

    [Fact]
    public void PlayersWhoDieBeforeTheyAppearStayHidden()
    {
        // One tick is too early for the view to appear, so the player dies while still hidden.
        Run(1);
        Server.ImpactHealth(-Server.Health, null);
        Run(5);
        Assert.True(_view is { IsEnabled: false, SceneObject.IsActive: false });
    }

    [Fact]
    public void DeadPlayersLeaveALightUntilShortlyBeforeTheirRespawn()
    {
        Run(3);
        Server.ImpactHealth(-Server.Health, null);
        Run(2);
        // The grave's light is created when the death effect ends, so the first effect is ended by
        // hand.
        End(Domain.All<PlayerDeathEffectView>().Single());
        Assert.Empty(Domain.All<PlayerDeathEffectView>());
        var light = Domain.All<GraveEffectView>().Single();
        // Ends the light's opening animation, after which it is idle.
        End(light);
        // The light leaves its idle animation on its own while the player is still dead. Ending
        // the closing animation then removes it.
        while (((Figure)light.SkeletonAnimation!).Playing[0] == "idle")
            Run(1);
        Assert.True(_view.Model!.IsDead);
        End(light);
        Assert.Empty(Domain.All<GraveEffectView>());

        static void End(EffectView effect) => ((Figure)effect.SkeletonAnimation!).Complete!(null!);
    }

    /// <summary>Effects end with their time or when the player dies, so that nothing is left in an empty place.</summary>
    [Theory]
    [InlineData(StatusEffectType.Vigour, false)]
    [InlineData(StatusEffectType.Weaknesses, true)]
    [InlineData(StatusEffectType.NetTrap, false)]
    [InlineData(StatusEffectType.Bait, true)]
    [InlineData(StatusEffectType.Freeze, true)]
    public void StatusEffectsAreShownAndHeardUntilTheyEnd(StatusEffectType type, bool dies)
    {
        Run(12);
        var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        // Sources that are looping now: a start adds one and a stop removes it, so an empty set
        // means silence.
        HashSet<object> loops = [];
        owner.Subscribe<GameViewEventPlayerStatusEffectLoop>(
            loop => _ = loop.IsStart ? loops.Add(loop.SourceId!) : loops.Remove(loop.SourceId!),
            GameEventQueue.Immediately);
        // Signs may exist before the effect, so the test compares with this number instead of
        // zero.
        var before = CountSigns();
        Server.StatusEffectHolder.ApplyStatusEffect(2, type, 20);
        Run(3);
        // The affected player hears one sound more than others.
        Assert.Equal(2, loops.Count);
        // Freezing is shown without a separate sign, so the count stays the same for it.
        Assert.Equal(type == StatusEffectType.Freeze ? before : before + 1, CountSigns());

        if (dies)
            Server.ImpactHealth(-10 * Server.MaxHealth, null);
        // The effect lasts 20 ticks. A living player gets 28 in all, so it runs out. A dying one
        // gets 6, so the death itself must have ended it.
        Run(dies ? 3 : 25);
        Assert.Empty(loops);
        if (type != StatusEffectType.Freeze)
            Assert.Equal(before, CountSigns());
        owner.Dispose();

        // Counts active particles whose parent is a player's view, and active baits wherever they
        // are. Inactive effects are skipped because they may be waiting in a pool.
        int CountSigns() =>
            Domain.All<ParticlesPoolableEffectView>().Count(
                static sign => sign.SceneObject.IsActive && sign.Transform.Parent?.SceneObject.GetComponent<PlayerView>() is not null)
            + Domain.All<EffectView>().Count(static sign => sign.EffectName == "bait" && sign.SceneObject.IsActive);
    }

    [Theory]
    [InlineData(StatusEffectType.Vigour, MainHUDMessageEventType.Green)]
    [InlineData(StatusEffectType.Freeze, MainHUDMessageEventType.Red)]
    [InlineData(StatusEffectType.Shield, null)]
    public void StatusEffectsOfTheCurrentPlayerAreAnnounced(StatusEffectType type, MainHUDMessageEventType? expected)
    {
        Run(12);
        var messageTypes = new List<MainHUDMessageEventType>();
        using var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameEventMainHUDMessage>(message => messageTypes.Add(message.MessageType), GameEventQueue.Immediately);
        Server.StatusEffectHolder.ApplyStatusEffect(2, type, 20);
        // The other player gets the same effect, so a second message would show that effects of
        // others are announced too.
        Match.Players[1].StatusEffectHolder.ApplyStatusEffect(1, type, 20);
        Run(3);
        // Without an expected colour, as for the shield, no message may arrive at all.
        Assert.Equal(expected is { } color ? [color] : [], messageTypes);
    }

    /// <param name="second">The ticks between the shields. The bubble is complete or already bursting then.</param>
    [Theory]
    [InlineData(5)]
    [InlineData(30)]
    public void SecondShieldKeepsTheBubble(int second)
    {
        const int Duration = 40;
        Run(12);
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Shield, Duration);
        Run(second);
        var bubble = Domain.All<PlayerShieldEffectView>().Single();
        // The bubble starts to burst in the second half of its time: after 30 of 40 ticks it is
        // disappearing, after 5 it isn't.
        Assert.Equal(second > Duration / 2, GetClip() == "disappear");
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Shield, Duration);
        // 20 ticks into the second shield the bubble must be whole. With a first shield from 5
        // ticks earlier, 25 ticks have passed since that one began, so its timing must no longer
        // count.
        Run(Duration / 2);
        Assert.NotEqual("disappear", GetClip());
        // 30 ticks into the second shield, its own end is announced.
        Run(Duration / 4);
        Assert.Equal("disappear", GetClip());

        string? GetClip() => ((Figure)bubble.SkeletonAnimation!).Playing[0];
    }

    /// <summary>The states of a weapon, frame by frame, and the resulting values of the sound parameter.</summary>
    [Theory]
    [InlineData(WeaponShootSoundType.Default, "Shoot AfterShootDelay Shoot AfterShootDelay Idle", "0 4 3 4 3")]
    [InlineData(WeaponShootSoundType.Loop, "Shoot AfterShootDelay Shoot AfterShootDelay Idle Shoot", "0 4 1 4")]
    [InlineData(WeaponShootSoundType.Burst, "BeforeAutoShootDelay Shoot BurstDelay Shoot AfterShootDelay Idle", "0 2 0 4 0 4 3")]
    public void WeaponSoundsFollowTheStatesOfTheWeapon(WeaponShootSoundType type, string states, string heard)
    {
        Run(3);
        // The weapon is another player's, while the sounds are placed at the current player's
        // view. The controller gets no input.
        var weapon = Domain.All<Player>().Single(player => player != _view.Model).ClientWeaponsAdapter!.MainWeapon!;
        // The test changes the weapon's skin definition, so the old sound type is kept and put
        // back before the assertion.
        var before = weapon.WeaponSkinDef.SoundType;
        weapon.WeaponSkinDef.SoundType = (int)type;
        var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        List<float> parameters = [];
        var ends = 0;
        // Starts carry the sound parameter and are recorded in order. Stops are just counted.
        owner.Subscribe<GameViewEventWeaponAttackLoop>(
            loop =>
            {
                if (loop.IsStart)
                    parameters.Add(loop.Parameters!.Values.Single());
                else
                    ends++;
            },
            GameEventQueue.Immediately);
        using (var sounds = new WeaponSoundController(weapon, _view.Transform, input: null))
        {
            // Each state lasts for one update, so the list of values shows what each transition
            // causes.
            foreach (var state in states.Split(' ').Select(Enum.Parse<WeaponServerStates>))
            {
                weapon.CurrentServerState = state;
                sounds.Update();
            }
            sounds.Update();
        }
        weapon.WeaponSkinDef.SoundType = before;
        // The controller has been disposed by now. The loop must have ended exactly once, be it by
        // the last states or by disposal.
        Assert.Equal((heard, 1), (string.Join(' ', parameters), ends));
        owner.Dispose();
    }

    /// <summary>Shots of other players don't shake the camera.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void ShotsPlayTheAttackAnimationAndShakeOnlyTheShootersCamera(bool isOwn, bool isRage)
    {
        // The comparison is read from left to right: being the current player must equal isOwn, so
        // false selects the other player.
        var player = Domain.All<Player>().Single(player => player == _view.Model == isOwn);
        // The other player needs a view to be animated. Creating it also makes Front the figure of
        // that player, which the assertion relies on.
        if (!isOwn)
            Container.Create<PlayerView>(view => view.Model = player);
        Run(3);
        var weapon = isRage ? player.ClientWeaponsAdapter!.RageWeapon! : player.ClientWeaponsAdapter!.MainWeapon!;
        // The state is set on the client and followed by one frame without a tick, so no server
        // update can replace it.
        weapon.CurrentServerState = WeaponServerStates.Shoot;
        Host.Step(0.01f);
        Assert.Equal((isRage ? "attack_rage_side" : "attack_side", isOwn ? 1 : 0), (Front.Playing[1], Shakes.Count));
    }

    [Fact]
    public void WeaponIsHiddenUntilTheScriptProvidesIt()
    {
        var script = Container.Create<TutorialMatchScenarioManager>();
        Container.Create<TutorialMatchScenarioManagerView>(view => view.Model = script);
        Run(3);
        Assert.False(_view.PlayerAnimatorController!.IsWeaponVisible);
        // The script's signal is called directly. Until then the weapon must stay hidden, even
        // though the player has appeared.
        script.SetWeaponAvailable.Call();
        Run(1);
        Assert.True(_view.PlayerAnimatorController.IsWeaponVisible);
    }

    /// <summary>No update arrives from the server in between.</summary>
    [Fact]
    public void CurrentPlayersAimIsShownInTheNextFrame()
    {
        Run(3);
        var input = Room.Room.Match!.Input!;
        input.SetMainWeaponRawAxis(new Game.Common.Base.Vector2(-1f, 0.1f));
        input.SetMainWeaponAxisState(InputAxisState.GoodAiming);
        // One frame without a tick: the direction can come only from the local input, as the
        // server hasn't heard of it.
        Host.Step(0.01f);
        Assert.False(_view.DirectionIsRight);
        // Players who look left are mirrored by a negative horizontal scale.
        Assert.True(_view.Transform.LocalScale.X < 0f);
        Assert.True(_view.PlayerAnimatorController!.IsWeaponAimed);
    }

    /// <summary>Players who walk away are seen from behind, except with ink, which is drawn only on the front.</summary>
    [Theory]
    [InlineData(0f, 1f, false, "back", "run", "attack_top")]
    [InlineData(-1f, 0.6f, false, "back", "run", "attack_side")]
    [InlineData(1f, 0f, false, "front", "run", "attack_side")]
    [InlineData(1f, -1f, false, "front", "run", "attack_diagonal")]
    [InlineData(0f, -1f, false, "front", "run_down", "attack_down")]
    [InlineData(0f, 1f, true, "front", "run", "attack_top")]
    public void DirectionSelectsTheVisibleSideAndTheAnimations(float x, float y, bool isInked, string side, string run, string attack)
    {
        // Twice as long as the weapon's attack.
        var entry = new Entry(0.6f);
        // Both sides return the same entry, so the speed can be checked whichever side is shown.
        var (front, back) = (new Figure { Entry = entry }, new Figure { Entry = entry });
        IPlayerAnimatorController animator = new PlayerAnimatorController(new PlayerSkeltaSkeletonBuilderResult(front, back, null!));
        animator.Direction = new Vector2(x, y);
        animator.MovementSpeed = 3f;
        animator.IsMovingForward = true;
        animator.IsWeaponAimed = true;
        animator.IsShitEffectActive = isInked;
        // Three ticks are 0.3 seconds. The attack animation takes 0.6, so it has to play at 0.6 /
        // 0.3 = 2 times its speed.
        animator.AttackDelay = 3;
        animator.SetState(PlayerAnimationStateCode.Default);
        foreach (var isRage in new[] { false, true })
        {
            animator.IsRageWeapon = isRage;
            // Damage and attack are requested for the same update and use the same track. The
            // attack must win.
            animator.SetTrigger(PlayerAnimationTrigger.Damage);
            animator.SetTrigger(PlayerAnimationTrigger.Attack);
            animator.Update();
            var shown = back.SceneObject.IsActiveSelf ? back : front;
            Assert.Equal((side == "back", side == "front"), (back.SceneObject.IsActiveSelf, front.SceneObject.IsActiveSelf));
            // The rage weapon has the same directions under other names: attack_top becomes
            // attack_rage_top.
            Assert.Equal((run, isRage ? attack.Replace("attack", "attack_rage", StringComparison.Ordinal) : attack), (shown.Playing[0], shown.Playing[1]));
            Assert.Equal(2f, entry.TimeScale);
        }
    }

    [Fact]
    public void FootstepsPlayWhileWalkingAndTheDeathSnapshotWhileDead()
    {
        Run(12);
        List<bool> steps = [], dullness = [];
        using var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventPlayerFootsteps>(step => steps.Add(step.IsStart), GameEventQueue.Immediately);
        owner.Subscribe<GameViewEventCurrentPlayerDeadSnapshot>(change => dullness.Add(change.IsEnable), GameEventQueue.Immediately);
        // The view walks to the new place instead of jumping, as it is only one unit away. That
        // gives one start and one stop of the footsteps.
        Server.ApplyTeleport(Server.Position + new Game.Common.Base.Vector2(1f, 0f));
        Run(12);
        Assert.Equal([true, false], steps);
        Server.ImpactHealth(-Server.Health, null);
        // The client has to learn of the death first. Otherwise the loop below would end at once,
        // because the model would still be alive.
        Run(2);
        while (_view.Model!.IsDead)
            Run(1);
        Run(2);
        // Sound is dulled once at the death and restored once at the respawn, with no repeats in
        // between.
        Assert.Equal([true, false], dullness);
    }

    [Fact]
    public void SleepIsStillShownWhenTheFreezeEnds()
    {
        Run(3);
        // The freeze lasts 10 ticks, and the sleep begins 3 ticks later with 30. After 14 more the
        // freeze is over and the sleep isn't. Another 20 end the sleep as well.
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 10);
        Run(2);
        Assert.Equal(PlayerAnimationStateCode.Frozen, _view.PlayerAnimatorController!.CurrentStateCode);
        // Frozen players can't turn either.
        var input = Room.Room.Match!.Input!;
        input.SetMainWeaponRawAxis(Game.Common.Base.Vector2.left);
        input.SetMainWeaponAxisState(InputAxisState.GoodAiming);
        Run(1);
        Assert.True(_view.DirectionIsRight);
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Sleep, 30);
        Run(14);
        Assert.Equal(PlayerAnimationStateCode.Sleep, _view.PlayerAnimatorController.CurrentStateCode);
        Run(20);
        Assert.Equal(PlayerAnimationStateCode.Default, _view.PlayerAnimatorController.CurrentStateCode);
    }

    [Fact]
    public void FreezeIsShownAgainWhenTheSleepEnds()
    {
        Run(3);
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 40);
        // Both effects begin together, and the sleep is shown over the freeze. After 20 ticks the
        // sleep of 10 has ended and the freeze of 40 goes on. After 50 both are over.
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Sleep, 10);
        Run(5);
        Assert.Equal(PlayerAnimationStateCode.Sleep, _view.PlayerAnimatorController!.CurrentStateCode);
        Run(15);
        Assert.Equal(PlayerAnimationStateCode.Frozen, _view.PlayerAnimatorController.CurrentStateCode);
        Run(30);
        Assert.Equal(PlayerAnimationStateCode.Default, _view.PlayerAnimatorController.CurrentStateCode);
    }

    /// <summary>The death animation hasn't ended, and the player isn't visible yet.</summary>
    [Fact]
    public void PlayersFrozenDuringTheirRespawnAppearFrozen()
    {
        Run(3);
        Server.ImpactHealth(-Server.Health, null);
        Run(2);
        while (_view.Model!.IsDead)
            Run(1);
        // The model is alive again, but the view is still in its death state. The freeze must not
        // interrupt that, and must not be forgotten when the player appears.
        Server.StatusEffectHolder.ApplyStatusEffect(2, StatusEffectType.Freeze, 20);
        Run(1);
        Assert.Equal(PlayerAnimationStateCode.Death, _view.PlayerAnimatorController!.CurrentStateCode);
        Run(4);
        Assert.Equal(PlayerAnimationStateCode.Frozen, _view.PlayerAnimatorController.CurrentStateCode);
    }

    [Fact]
    public void DamageIsAnimatedAndHealingIsShownWithPauses()
    {
        Run(12);
        using var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventPlayerHealed>(_heard.Add, GameEventQueue.Immediately);
        Server.ImpactHealth(-30, null);
        Run(2);
        Assert.Equal("damage", Front.Playing[1]);
        Assert.Empty(_heard);
        // The second heal comes one tick after the first and isn't announced. The third comes
        // three ticks after the second and is, so the count goes 1, 1, 2.
        foreach (var (pause, times) in new[] { (1, 1), (3, 1), (1, 2) })
        {
            Server.ImpactHealth(5, null);
            Run(pause);
            Assert.Equal(times, _heard.Count);
        }
    }

    [Fact]
    public void PerkIconIsShownWhileAnotherPlayerAims()
    {
        var other = Domain.All<Player>().Single(player => player != _view.Model);
        Container.Create<PlayerView>(view => view.Model = other);
        Run(3);
        // With two informers in the scene, the other player's is found by its name.
        var widget = SceneManager.FindComponents<PlayerInformerWidget>(includeInactive: true).Single(static informer => informer.PlayerName == "player2");
        foreach (var state in new[] { InputAxisState.GoodAiming, InputAxisState.None })
        {
            other.Profile!.Input!.PerkAxisState = state;
            // Updates the client's loop without running a tick, so the state set by hand isn't
            // replaced by the bot's own input.
            Container.GetSingleton<Game.Common.Entities.LoopProvider>().Update();
            Assert.Equal(state != InputAxisState.None, widget.IsPerkIconVisible);
        }
    }

    [Fact]
    public void NamesOfPlayersCloseTogetherAreStacked()
    {
        var other = Domain.All<Player>().Single(player => player != _view.Model);
        var view = Container.Create<PlayerView>(view => view.Model = other);
        Run(3);
        // At a distance of 0.4 the names would overlap, so one is lifted. At 3 they fit side by
        // side.
        foreach (var (offset, isLifted) in new[] { (new Game.Common.Base.Vector2(0.4f, 0.2f), true), (new Game.Common.Base.Vector2(3f, 0.2f), false) })
        {
            // The other player is a bot, which keeps moving.
            for (var tick = 0; tick < 10; tick++)
            {
                Match.Players[1].ApplyTeleport(Server.Position + offset);
                Run(1);
            }
            var widgets = SceneManager.FindComponents<PlayerInformerWidget>(includeInactive: true);
            // One name of a pair stays in place, so the lowest lift is zero in both cases.
            Assert.Equal(0f, widgets.Min(static widget => widget.Lift), 0.01f);
            Assert.Equal(isLifted, widgets.Max(static widget => widget.Lift) > 0.1f);
        }
        view.DestroySelf();
    }

    [Fact]
    public void LowHealthSoundPlaysOnceUntilTheHealthRises()
    {
        Run(3);
        var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        owner.Subscribe<GameViewEventPlayerLowHP>(_heard.Add, GameEventQueue.Immediately);
        // The share of health and the sounds heard so far: 0.15 is low and plays the sound, 0.1
        // doesn't repeat it, 0.5 arms it again and the next 0.1 plays it a second time.
        foreach (var (share, times) in new[] { (0.3f, 0), (0.15f, 1), (0.1f, 1), (0.5f, 1), (0.1f, 2) })
        {
            Server.Health = (int)(Server.MaxHealth * share);
            Run(1);
            Assert.Equal(times, _heard.Count);
        }
        owner.Dispose();
    }

    [Fact]
    public void InformerShowsNameHealthAndKrobles()
    {
        Run(3);
        var widget = FindWidget();
        (Server.Health, Server.Krobles) = (Server.MaxHealth / 5, 7);
        // Health and krobles are set on the server, so the widget shows them after a tick.
        Run(1);
        // Delivered krobles are shown only in matches for the flag.
        Server.Profile!.Results!.TransferredKrobles = 3;
        Run(1);
        Assert.Equal(("player1", 0.2f, 7), (widget.PlayerName, MathF.Round(widget.HealthFillAmount, 1), widget.CurrentKroblesCount));
        Assert.Equal(_view.Transform.Position, widget.Transform.Position);

        var krobles = widget.SceneObject.GetComponentInChildren<PlayerInformerKroblesWidget>()!.SceneObject;
        // The perk icon takes the place of the krobles, which return when the icon is hidden.
        widget.ShowPerkIcon(Sprite.White);
        Assert.False(krobles.IsActive);
        widget.HidePerkIcon();
        Assert.True(krobles.IsActive);

        // Scripted matches remove players who are still alive.
        _view.DestroySelf();
        Run(1);
        Assert.False(widget.SceneObject.IsActive);
    }

    [Fact]
    public void CrownFadesOutWithoutBlinking()
    {
        Run(4);
        var widget = FindWidget().SceneObject.GetComponentInChildren<PlayerInformerKroblesWidget>()!;
        var crown = widget.CrownRoot!;
        // The lead is gained and lost without a frame in between. The crown must still be visible
        // then, so that it can fade out.
        widget.IsCollectorLead = true;
        widget.IsCollectorLead = false;
        Assert.True(crown.SceneObject.IsActive);
        // Begins with the full size, so a crown that first grows beyond it would also fail.
        var sizes = new List<float> { 1f };
        for (var i = 0; i < 500 && crown.SceneObject.IsActive; i++)
        {
            // Opacity times scale is how visible the crown is, whichever of them the fading
            // changes.
            sizes.Add(crown.SceneObject.GetComponent<CanvasGroup>()!.Opacity * crown.Transform.LocalScale.X);
            Run(1);
        }
        // The values equal their own descending order, so the crown never became more visible
        // again.
        Assert.Equal(sizes.OrderDescending(), sizes);
        Assert.False(crown.SceneObject.IsActive);
    }

    [Fact]
    public void InformerMessagesShowRewardsAndMissingAmmunition()
    {
        Run(4);
        var (widget, own) = (FindWidget(), _view.Model!);
        var tracker = Domain.All<Game.Client.Fight.ActivityTracker>().Single();
        // The reward is reported for each player, but a single message may appear at the current
        // player's informer.
        foreach (var player in Domain.All<Player>())
            tracker.ScoreChanged.Call(new ActivityRewardParameters { NetPlayerId = player.PlayerNetId, ActivityType = ActivityType.KillAssist });
        Assert.Equal([PlayerInformerMessageType.KillAssist], ReadAll());
        // Messages disappear within ten ticks, so the next one is read alone.
        Run(10);
        Server.Profile!.Results!.TransferredKrobles += 3;
        Match.Players[1].Profile!.Results!.TransferredKrobles += 3;
        Run(1);
        Assert.Equal([PlayerInformerMessageType.AddedBattlePoints], ReadAll());
        Run(10);
        Assert.Empty(ReadAll());

        Assert.False(widget.HasClips);
        // A clip without cells means that there is nothing to shoot, so holding the trigger brings
        // the message and tilts the clips.
        own.CurrentClientWeaponsAdapter!.WeaponClipController = new WeaponClipController(0, 1000, 0);
        var input = Room.Room.Match!.Input!;
        input.SetMainWeaponRawAxis(Game.Common.Base.Vector2.right);
        input.SetMainWeaponAxisState(InputAxisState.ManualShootHold);
        Run(2);
        Assert.Equal([PlayerInformerMessageType.NoBullets], ReadAll());
        Assert.True(widget.HasClips);
        Assert.NotEqual(0f, widget.SceneObject.GetComponentInChildren<PlayerInformerClipsWidget>()!.Transform.LocalAngle);
        Run(10);
        Assert.Empty(ReadAll());
        var clips = new WeaponClipController(3, 1000, 1000);
        // One of three cells is used, and the update follows at once, so the widget must show
        // exactly two filled.
        clips.UseCell();
        clips.Update();
        own.CurrentClientWeaponsAdapter!.WeaponClipController = clips;
        Run(1);
        var shown = widget.SceneObject.GetComponentInChildren<PlayerInformerClipsWidget>()!;
        Assert.Equal((3, 2f), (shown.ClipsCount, shown.FilledClipsCount));

        // Reads the messages anew at each call, in the order in which they are found below the
        // widget.
        IEnumerable<PlayerInformerMessageType> ReadAll() =>
            widget.SceneObject.GetComponentsInChildren<PlayerInformerMessagesView>().Select(static message => message.Type);
    }

    /// <summary>Changes of other players' health aren't shown, nor the damage that they deal to enemies.</summary>
    [Fact]
    public void NumbersShowHealthChangesOfTheCurrentPlayerAndOfEnemiesTheyHit()
    {
        Match.Spawn(Game.Server.Fight.Actors.Enemies.EnemyBehaviorTypes.CommonEnemy, Game.Common.Base.Vector2.zero);
        Run(1);
        var (own, bot) = (_view.Model!, Domain.All<Player>().Single(player => player != _view.Model));
        var toy = Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>()[0];
        var numbers = new GameEntityStatViewProcessorDefault(Domain, new GameEntityStatViewProcessorDefaultSettings { PlayerHealthNegative = Color.Red });
        // Each change names the owner, the cause and the amount. Shown are -25 and +10 of the
        // current player, the enemy's -40 from the player, and a zero as -0. The enemy's -30 from
        // the bot, the bot's -20 and the -1 without a cause are left out.
        GameEntityStat[] stats =
        [
            Change(own, toy, -25), Change(own, own, 10), Change(toy, own, -40), Change(toy, bot, -30), Change(bot, own, -20), Change(own, toy, 0),
            new() { Type = GameEntityStatType.HealthChange, OwnerEntityId = own.Node.Id, Delta = -1 },
        ];
        Assert.Equal(["-25", "+10", "-40", "-0"], numbers.Process(stats).Select(static shown => shown.Text));
        Assert.Equal((Color.Red, own.Position.ToVellum()), numbers.Process(stats).Select(static shown => (shown.Color, shown.Position)).First());

        static GameEntityStat Change(IEntity owner, IEntity reason, int delta) => new()
        {
            Type = GameEntityStatType.HealthChange,
            OwnerEntityId = owner.Node.Id,
            ReasonEntityId = reason.Node.Id,
            Delta = delta,
        };
    }

    /// <summary>The lane on the floor shows players where to step aside.</summary>
    [Fact]
    public void AimingEnemiesShowTheirAimBeforeTheyAttack()
    {
        var server = (Game.Server.Fight.Actors.Enemies.MalvorEnemy)Match.Spawn(
            Game.Server.Fight.Actors.Enemies.EnemyBehaviorTypes.Malvor, new Game.Common.Base.Vector2(30f, 30f));
        // The client's enemy exists after a tick, and the view below is built from it.
        Run(1);
        var toy = Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>()[0];
        var settings = toy.SettingsData!;
        // Created before the enemy's view, so that attack views have their provider when the enemy
        // aims.
        Container.Create<KrobleView.MatchView.Effects.EnemyAttackViews.AttackViewProviderEntity>();
        var viewDef = settings.GetEnemyViewDef();
        viewDef.HasAimEffectSkelta = true;
        var view = Container.Create<EnemyView>(view => view.Setup(toy, [], toy.EnemyDescriptor, viewDef));
        // The figure directly below the game root belongs to the aim, not to the enemy's body. It
        // turns with the aim and is hidden with it.
        var figureFolder = Container.GetSingleton<ViewManager>().GameRoot.Children.Single(static child => child.SceneObject.Name == "Figure");
        var body = (Figure)view.SkeletonAnimation!;
        Run(10);

        server.Aim = new Game.Common.Base.Vector2(0f, 1f);
        server.AttackPerformed.Call();
        Run(2);
        Assert.Equal("aim", body.Playing[1]);
        // An aim of (0, 1) points up, which is a turn of 90 degrees about Z.
        Assert.Equal(90f, MathF.Round(float.RadiansToDegrees(2f * MathF.Atan2(figureFolder.Rotation.Z, figureFolder.Rotation.W))));
        // Turns the delay from milliseconds into ticks of 100. The additional tick makes up for
        // rounding down: 750 gives 7 + 1 = 8.
        Run(settings.GetAttackDelay() / 100 + 1);
        Assert.Equal("attack", body.Playing[1]);

        // Enemies that die while aiming don't attack.
        server.AttackPerformed.Call();
        Run(2);
        Assert.True(figureFolder.SceneObject.IsActive);
        // The state is set on the client and followed by one frame, so the aim must vanish without
        // waiting for the server.
        toy.State = EnemyState.Dying;
        Host.Step(0.02f);
        Assert.False(figureFolder.SceneObject.IsActive);
        // The full delay passes once more, so an attack that was still planned would have been
        // played by now.
        Run(settings.GetAttackDelay() / 100 + 1);
        Assert.NotEqual("attack", body.Playing[1]);
    }

    [Fact]
    public void EnemiesFaceTheirDirectionAndBurstWhenTheyDie()
    {
        var server = Match.Spawn(Game.Server.Fight.Actors.Enemies.EnemyBehaviorTypes.CommonEnemy, new Game.Common.Base.Vector2(30f, 30f));
        Run(1);
        var toy = Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>()[0];
        Container.Create<KrobleView.MatchView.Effects.EnemyAttackViews.AttackViewProviderEntity>();
        var viewDef = toy.SettingsData!.GetEnemyViewDef();
        var view = Container.Create<EnemyView>(view => view.Setup(toy, [], toy.EnemyDescriptor, viewDef));
        var body = (Figure)view.SkeletonAnimation!;
        Run(1);
        // The enemy is flipped at first. Moving to the right must turn it back, so both directions
        // are covered.
        Assert.True(body.IsFlipped);
        (toy.State, toy.SyncedKinematicsPv) = (EnemyState.Throwing, SyncedKinematicsPv.FromVectors(toy.Position, new Game.Common.Base.Vector2(3f, 0f)));
        Host.Step(0.02f);
        Assert.False(body.IsFlipped);

        Run(10);
        // The damage equals the remaining health, and the cause is the current player.
        server.Impact(new DamageImpactData(ActorType.Player, server.Health, null, Server.PlayerNetId, 0f));
        Run(2);
        Assert.Equal("death", body.Playing[2]);
        Assert.Equal(0, CountPuffs());
        // The explosion belongs to the time of the death delay, not to the moment of death: a
        // delay of 1000 gives 5 ticks, or half a second.
        Run(viewDef.DeathDelay / 200);
        Assert.Equal(1, CountPuffs());

        // Effects without a model end at once and wait in the pool.
        int CountPuffs() =>
            Container.GetSingleton<ViewManager>().GameRoot.SceneObject.GetComponentsInChildren<ParticlesPoolableEffectView>(includeInactive: true)
            .Count(static effect => effect.ViewResourceId.Contains("orangeexplosion", StringComparison.Ordinal));
    }

    [Fact]
    public void FramesWithoutChangesAllocateNothing()
    {
        // Everything that is created once, such as views, pools and caches, has to exist before
        // measuring.
        Run(20);
        Host.Step(0.01f);
        // Counts what this thread has ever allocated, so a garbage collection in between doesn't
        // lower the number.
        var before = GC.GetAllocatedBytesForCurrentThread();
        // These are frames without ticks. A closure, a boxed value or a new enumerator in code
        // that runs in each frame would make the difference larger than zero.
        for (var frame = 0; frame < 100; frame++)
            Host.Step(0.01f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
