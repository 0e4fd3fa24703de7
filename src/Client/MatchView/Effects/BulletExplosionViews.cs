using Engine;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView.Animations;
using Timer = Game.Common.Fight.Timer;

namespace KrobleView.MatchView.Effects;

/// <summary>Plays the end animation of a bullet once.</summary>
public sealed partial class BulletExplosionView : SkeltaView, IPoolable<BulletExplosionView>
{
    private const int Track = 1;

    [Tracked, Authored(false)] public partial Timer DestroyTimer { get; private set; }

    /// <summary>The name of the bullet's graphics. Must be set before the view starts.</summary>
    [Authored(false)]
    public string BulletGraphicsName { get; set; } = "";

    [Authored(false)]
    public string BulletGraphicsDeathAnimationName { get; set; } = "";

    [Tracked, Authored(false)] public partial ModelPool<BulletExplosionView>? Pool { get; set; }

    public override string SkeltaResourceId => "skeltas_bullets_" + BulletGraphicsName;

    /// <summary>Sorted among the figures, so that it doesn't hide those in front of it.</summary>
    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.DestroyTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                this.ReturnToPoolOrDestroy();
        });
    }

    public void OnReturningToGame()
    {
        SceneObject.SetActive(true);
        // Without an animation, the view returns to the pool at once.
        var duration = AnimationController.PlayOnce(BulletGraphicsDeathAnimationName, Track, returnToSetupPose: false)?.Duration ?? 0f;
        DestroyTimer.Start(TimeSpan.FromSeconds(duration));
    }

    public void OnReturningToPool() => SceneObject.SetActive(false);
}

/// <summary>A part of a flying bullet that is drawn on the ground: its shadow, or the mark at its landing point.</summary>
public sealed partial class BulletExplosionContainer : SkeltaView
{
    /// <summary>The name of the graphics. Must be set before the view starts.</summary>
    [Authored(false)]
    public string BulletGraphicsName { get; set; } = "";

    public override string SkeltaResourceId => "skeltas_bullets_" + BulletGraphicsName;

    /// <summary>Drawn below all figures.</summary>
    public override SortingLayer SortingLayer => SortingLayer.Traps;

    public SkeletonAnimationController AnimationContainerController => AnimationController;
}
