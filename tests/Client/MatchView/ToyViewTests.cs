/*
 * Checks what an enemy shows while it is hit, attacks, freezes, speaks and dies. Show has to be
 * called first in a test: it spawns the enemy on the server, creates the client view with a
 * temporarily changed view definition and fills the two fields. After that, tests act on the
 * server enemy or on the client model, run ticks or frames, and read the animation tracks, widgets
 * and effects.
 */
using Client.Hud.World;
using Engine.Effects;
using Game.Client.Vellum.GameViewEvents;
using Game.Common.Definitions.Models;
using Game.Common.Definitions.Models.Enemies;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using Game.Common.Fight;
using Game.Common.Fight.Actors;
using Game.Server.Fight.Actors.Enemies;
using KrobleView;
using KrobleView.MatchView;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Effects.EnemyAttackViews;
using Screens.Events;

namespace Client.Tests.MatchView;

/// <summary>Tests what players see of an enemy that they fight.</summary>
public sealed class ToyViewTests : MatchViewTests
{
    /// <summary>
    /// Show sets both fields. Until then they are null, in spite of their types.
    /// </summary>
    private Game.Server.Fight.Actors.Enemies.Enemy _server = null!;
    private EnemyView _view = null!;

    private Figure Body => (Figure)_view.SkeletonAnimation!;

    [Fact]
    public void EnemiesPlayADamageAnimationAndShowTheirHealth()
    {
        Show(EnemyBehaviorTypes.CommonEnemy, static viewDef => viewDef.HealthBar = new EnemyViewDef.HealthBarDef { Scale = Game.Common.Base.Vector2.one });
        var bar = _view.SceneObject.GetComponentInChildren<PlayerInformerHealthWidget>(includeInactive: true)!;
        // An enemy that has not been hurt shows no health bar.
        Assert.False(bar.SceneObject.IsActive);
        // The first hit plays the aggression animation.
        Hit(4);
        Assert.Equal("agro", Body.Playing[1]);
        // The hits of 8 take 0.2 each, which fits a full health of 40: after the first hit of 4,
        // 36 remain, then 28, 20 and 12. The second hit follows without a pause and must not start
        // the damage animation again, though the bar still falls.
        foreach (var (pause, clip, health) in new[] { (8, "damage", 0.7f), (0, null, 0.5f), (8, "damage", 0.3f) })
        {
            Run(pause);
            // Without this, a clip left from the previous hit could be mistaken for a new one.
            Body.ClearTracks();
            Hit(8);
            Assert.Equal((clip, true, health), (Body.Playing[1], bar.SceneObject.IsActive, MathF.Round(bar.FillAmount, 1)));
        }
    }

    [Fact]
    public void AttackGraphicsMatchTheRange()
    {
        Show(EnemyBehaviorTypes.Fat, static viewDef => (viewDef.HasAttackEffectSkelta, viewDef.AoeEffectRadius) = (true, 2f));
        // The figure of the blow hangs at the root of the game and not below the enemy, so it is
        // found there by its name.
        var blow = Container.GetSingleton<ViewManager>().GameRoot.Children.Single(static child => child.SceneObject.Name == "Figure");
        var settings = _view.Model!.SettingsData!;
        // With a range of 1.5 and a radius of 0.7, the scale must be 2.5 / 2 = 1.25. The divisor
        // equals the AoeEffectRadius given above.
        Assert.Equal((settings.GetRange() + settings.GetRadius() + 0.3f) / 2f, blow.LocalScale.X, 0.001f);
        Assert.Equal(_view.Transform.Position, blow.Position);
        _server.CounterAttackPerformed.Call();
        Run(2);
        Assert.Equal("damage", Figures.LastThing!.Playing[1]);
    }

    /// <summary>The effect must not start when the enemy appears.</summary>
    [Fact]
    public void AttackEffectStartsWhenTheAttackHits()
    {
        EffectModel = Square(1f);
        Show(EnemyBehaviorTypes.Fat, static viewDef => (viewDef.EnemyVfxAttack, viewDef.EnemyVfxAttackDelayMs) = ("slam", 300));
        var ring = Container.GetSingleton<ViewManager>().GameRoot.SceneObject.GetComponentsInChildren<Effect>()
            .Single(static effect => effect.SceneObject.Name == "slam");
        // The effect already exists but waits for the attack.
        Assert.False(ring.IsPlaying);
        _server.AttackPerformed.Call();
        Run(2);
        // The delay of 300 milliseconds is not over after two ticks, but it is after five.
        Assert.False(ring.IsPlaying);
        Run(3);
        Assert.True(ring.IsPlaying);
    }

    [Fact]
    public void FreezePausesTheAnimations()
    {
        Show(EnemyBehaviorTypes.CommonEnemy);
        // Gives the figure a known speed, which must come back when the freeze ends.
        Body.TimeScale = 1f;
        _server.StatusEffectHolder.ApplyStatusEffect(1, StatusEffectType.Freeze, 10);
        Run(2);
        Assert.Equal(0f, Body.TimeScale);
        Run(12);
        Assert.Equal(1f, Body.TimeScale);
    }

    [Fact]
    public void VoicePlaysFromTheFirstStepUntilDeath()
    {
        var voiceEvents = new List<bool>();
        Show(EnemyBehaviorTypes.CommonEnemy);
        using var owner = Core.Rx.RxExtensions.CreateCompositeDisposable();
        // Subscribed after Show, so events from the creation of the view are not counted.
        owner.Subscribe<GameViewEventEnemyVoice>(voice => voiceEvents.Add(voice.IsStart), GameEventQueue.Immediately);
        foreach (var state in new[] { EnemyState.Appearing, EnemyState.Walk, EnemyState.Throwing, EnemyState.Walk, EnemyState.Dying })
        {
            _view.Model!.State = state;
            Host.Step(0.02f);
        }
        (_view.Model!.IsDead, _view.Model.State) = (true, EnemyState.Walk);
        Host.Step(0.02f);
        // The six steps give just a stop, a start and a stop. Walking on after a throw does not
        // start a second voice.
        Assert.Equal([false, true, false], voiceEvents);
    }

    /// <summary>Players have to keep away from these enemies.</summary>
    [Theory]
    [InlineData(EnemyBehaviorTypes.Beetle, "fxs_prefabs_battle_fxdronexp")]
    [InlineData(EnemyBehaviorTypes.Icecream, "fxs_prefabs_battle_fxblueexplosion")]
    [InlineData(EnemyBehaviorTypes.Black, "fxs_prefabs_battle_fxblueexplosion")]
    [InlineData(EnemyBehaviorTypes.CommonEnemy, null)]
    public void SomeEnemiesExplodeWhenTheyDie(EnemyBehaviorTypes kind, string? bang)
    {
        Show(kind);
        // Damage equal to the remaining health is enough to kill.
        Hit(_server.Health);
        Run(10);
        Assert.False(_view.SceneObject.IsActive);
        // Inactive effects are included because they may have ended and been hidden by now.
        var effects = Container.GetSingleton<ViewManager>().GameRoot.SceneObject.GetComponentsInChildren<ParticlesPoolableEffectView>(includeInactive: true)
            .Select(static effect => effect.ViewResourceId);
        // Effects with "orange" or "toy" in their id are passed over, and the last of the others
        // counts. If none is left the result is null, as the common enemy requires.
        Assert.Equal(
            bang,
            effects.LastOrDefault(static id => !id.Contains("orange", StringComparison.Ordinal) && !id.Contains("toy", StringComparison.Ordinal)));
    }

    /// <summary>
    /// Hurts the enemy on the server in the name of the first player. The two ticks bring the
    /// result to the client, so callers can check the view at once.
    /// </summary>
    private void Hit(int damage)
    {
        _server.Impact(new DamageImpactData(ActorType.Player, damage, null, Match.Players[0].PlayerNetId, 0f));
        Run(2);
    }

    /// <summary>Shows an enemy that is far from all players.</summary>
    private void Show(EnemyBehaviorTypes kind, Action<EnemyViewDef>? change = null)
    {
        _server = Match.Spawn(kind, new Game.Common.Base.Vector2(30f, 30f));
        Run(1);
        var toy = Domain.All<Game.Client.Fight.Actors.Enemies.Enemy>()[0];
        Container.Create<AttackViewProviderEntity>();
        var viewDef = toy.SettingsData!.GetEnemyViewDef();
        // The view definition is not private to this view, so the values that tests change are
        // remembered and put back below. A test that changes a further property needs it added in
        // both places.
        var bar = viewDef.HealthBar;
        var hasBlow = viewDef.HasAttackEffectSkelta;
        var radius = viewDef.AoeEffectRadius;
        var effect = viewDef.EnemyVfxAttack;
        change?.Invoke(viewDef);
        _view = Container.Create<EnemyView>(view => view.Setup(toy, [], toy.EnemyDescriptor, viewDef));
        // The changes stay in force while the view is set up and during its first ticks.
        Run(10);
        viewDef.HealthBar = bar;
        viewDef.HasAttackEffectSkelta = hasBlow;
        viewDef.AoeEffectRadius = radius;
        viewDef.EnemyVfxAttack = effect;
    }
}
