/*
 * Exercises movement, tints, pooled effects and the arena's decorations on top of the running
 * match of the base class. The tests create objects through its container or as bare scene
 * objects, then advance time by hand. Host.Step moves the scene by one frame, while Run also ticks
 * the match and the coroutines. What a test expects therefore depends on how much scene time it
 * has let pass.
 */
using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Fight;
using Game.Common.Definitions;
using Game.Common.Definitions.Models.Level;
using Game.Common.Entities;
using KrobleView;
using KrobleView.Effects;
using KrobleView.MatchView;
using KrobleView.MatchView.Bullets;
using KrobleView.MatchView.Effects;
using KrobleView.MatchView.Helpers;

namespace Client.Tests.MatchView;

/// <summary>Tests what many views have in common: movement, tints and effects.</summary>
public sealed class EffectViewTests() : MatchViewTests(location: TestGame.Empty)
{
    /// <summary>Views move smoothly otherwise.</summary>
    [Theory]
    [InlineData(0.5f, false, false, true)]
    [InlineData(8f, false, false, false)]
    [InlineData(0.5f, true, false, false)]
    [InlineData(0.5f, false, true, false)]
    public void ViewsJumpWhenTheirActorDiesRespawnsOrIsFarAway(float distance, bool hasRespawned, bool isDead, bool isGliding)
    {
        var actor = Container.Create<Game.Client.Fight.Actors.Enemies.Enemy>();
        var view = new SceneObject("View").Transform;
        var actorPosition = Vector2.Zero;
        // The callback captures actorPosition, so the test moves the actor just by assigning the
        // variable before the next update.
        var movement = new ViewForwardMoveHelper(
            helper => (helper.ViewPosition, helper.ViewVelocity) = (actorPosition, new Vector2(5f, 0f)),
            view, actor, smoothMovement: true);
        // This update fixes the start at zero. The next one then sees a single change of position,
        // incarnation or death.
        movement.Update();
        actorPosition = new Vector2(distance, 0f);
        if (hasRespawned)
            actor.Incarnation++;
        actor.IsDead = isDead;
        movement.Update();
        // After one update, a gliding view is still short of the target, for example X < 0.5 for a
        // distance of 0.5. A view that jumps is already there.
        Assert.Equal(isGliding, view.Position.X < distance);
    }

    [Fact]
    public void TintWithTheHighestPriorityIsShown()
    {
        var figure = new SceneObject("Figure").AddComponent<Tinted>();
        var painting = figure.SceneObject.AddComponent<PaintingEffect>();
        var (cold, hurt) = (new EffectInfo(0, Color.White, Color.Blue), new EffectInfo(5, Color.White, Color.Red));
        painting.TurnOn(hurt);
        // The weaker tint is turned on last, so showing the latest instead of the one with
        // priority 5 would fail.
        painting.TurnOn(cold);
        Assert.Equal((Color32)Color.Red, figure.Shown);
        painting.TurnOff(hurt);
        Assert.Equal((Color32)Color.Blue, figure.Shown);
        // Cold is still turned on here, so deactivating the figure must clear the tint by itself.
        figure.SceneObject.SetActive(false);
        Assert.Equal(default, figure.Shown);
    }

    [Fact]
    public void PickupEffectsMoveToTheReceiver()
    {
        var owner = new SceneObject("Owner").Transform;
        owner.Position = new Vector3(3f, 0f, 0f);
        var pool = Container.Create<Game.Common.Fight.Helpers.ModelPool<PickupEffectView>>();
        var effect = pool.GetOrCreate(effect => effect.Target = owner);
        // One frame of 0.02 seconds is too short to arrive. The hundred frames below add two
        // seconds.
        Host.Step(0.02f);
        Assert.False(effect.IsDead);
        for (var i = 0; i < 100; i++)
            Host.Step(0.02f);
        Assert.True(effect.IsDead);
        Assert.InRange(Vector2.Distance(effect.Transform.Position2d(), owner.Position2d()), 0f, 0.5f);
    }

    [Fact]
    public void EffectsAreReusedEvenIfTheirParentWasDestroyed()
    {
        EffectModel = Square(1f);
        var (effects, parent) = (Domain.All<ZaridoroEffectViewProvider>()[0], new SceneObject("Somebody"));
        var effect = effects.CreateParticleExplosionEffect(default, 1f, "puff", parent.Transform);
        Assert.Equal(parent.Transform, effect.Parent);
        // 25 ticks are 2.5 seconds of frames, longer than the two seconds of the effect, so it has
        // ended and can be reused before its parent is destroyed.
        Run(25);
        parent.Destroy();
        Run(1);
        Assert.Same(effect, effects.CreateParticleExplosionEffect(default, 1f, "puff", null));
        Assert.True(effect.SceneObject.IsActive);
    }

    /// <summary>Obstacles have views of their own.</summary>
    [Fact]
    public void ArenaViewShowsDecorationsButNoObstacles()
    {
        // This definition is reached through a static instance, so its objects are put back as
        // soon as the view has been created.
        var level = BaseDataFacade.Instance.Location.GetLevelDef(TestGame.Empty);
        var before = level.Objects;
        level.Objects =
        [
            new() { Type = LevelDef.ObjectType.Obstacle, DefId = 1, DefName = "wall" },
            new() { Type = LevelDef.ObjectType.Decor, DefName = "flower" },
        ];
        var view = Container.Create<ArenaView>(view => view.Model = Domain.All<Arena>()[0]);
        level.Objects = before;
        // Two objects were defined and one child is left, which stands for the flower.
        Assert.Single(view.Transform.Children);
    }

    private sealed class Tinted : Renderer
    {
        /// <summary>
        /// Makes the inherited Dark colour readable, which is where the third argument of
        /// EffectInfo arrives.
        /// </summary>
        public Color32 Shown => Dark;

        protected override Rect Measure(in Matrix3x2 world) => default;

        protected override void Draw(Batcher batcher, in Matrix3x2 world)
        {
        }
    }
}
