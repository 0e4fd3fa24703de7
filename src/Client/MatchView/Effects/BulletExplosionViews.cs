using Engine;
using Game.Common.Entities;
using Game.Common.Fight.Helpers;
using KrobleView.Animations;
using Timer = Game.Common.Fight.Timer;

namespace KrobleView.MatchView.Effects;

/// <summary>What is left of something that has gone off, for a moment.</summary>
public sealed partial class BulletExplosionView : SkeltaView, IPoolable<BulletExplosionView>
{
    private const int Track = 1;

    [Tracked, Authored(false)] public partial Timer DestroyTimer { get; private set; }

    /// <summary>Set it before the view starts: the figure doesn't change afterwards.</summary>
    [Authored(false)]
    public string BulletGraphicsName { get; set; } = "";

    [Authored(false)]
    public string BulletGraphicsDeathAnimationName { get; set; } = "";

    [Tracked, Authored(false)] public partial ModelPool<BulletExplosionView>? Pool { get; set; }

    public override string SkeltaResourceId => "skeltas_bullets_" + BulletGraphicsName;

    /// <summary>It stands there like anybody else, and doesn't hide who has left it.</summary>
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
        // One that has no animation goes at once.
        var duration = AnimationController.PlayOnce(BulletGraphicsDeathAnimationName, Track, returnToSetupPose: false)?.Duration ?? 0f;
        DestroyTimer.Start(TimeSpan.FromSeconds(duration));
    }

    public void OnReturningToPool() => SceneObject.SetActive(false);
}

/// <summary>Something of a bullet that doesn't fly with it, such as the mark where it will come down.</summary>
public sealed partial class BulletExplosionContainer : SkeltaView
{
    /// <summary>Set it before the view starts.</summary>
    [Authored(false)]
    public string BulletGraphicsName { get; set; } = "";

    public override string SkeltaResourceId => "skeltas_bullets_" + BulletGraphicsName;

    /// <summary>Below whoever stands there.</summary>
    public override SortingLayer SortingLayer => SortingLayer.Traps;

    public SkeletonAnimationController AnimationContainerController => AnimationController;
}
