/*
 * Runs a grave light through its life without further calls once Appear has been called. The end
 * of the appearing animation starts DestroyTimer, its finish makes the listener in Rules call
 * Disappear, and the end of that animation destroys the view.
 */
using Engine;
using Game.Common.Definitions;
using Game.Common.Entities;
using Screens.Skeletons;
using Timer = Game.Common.Fight.Timer;

namespace KrobleView.MatchView.Effects;

/// <summary>The light where a player died. It disappears at about the time when they respawn.</summary>
public sealed partial class GraveEffectView : EffectView
{
    private const int EndBeforeRespawn = 1000;

    /// <summary>How long the light stays after it has appeared, in milliseconds.</summary>
    [Authored(false)]
    public int LifeTime { get; private set; }

    [Tracked, Authored(false)] public partial Timer DestroyTimer { get; private set; }

    public override SortingLayer SortingLayer => SortingLayer.Main;

    /// <summary>
    /// The name must be set before the base class starts, since SkeltaResourceId is built from it.
    /// A spawn delay of 5000 ms gives a LifeTime of 4000.
    /// </summary>
    public override void OnStart()
    {
        (EffectName, LifeTime) = ("grave", BaseDataFacade.Instance.PlayerDef.PlayerSpawnDelayMs - EndBeforeRespawn);
        base.OnStart();
    }

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.DestroyTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                Disappear();
        });
    }

    public override void OnAppearComplete(ISkeltaTrackEntry entry)
    {
        base.OnAppearComplete(entry);
        DestroyTimer.Start(TimeSpan.FromMilliseconds(LifeTime));
    }

    public override void OnDisappearComplete(ISkeltaTrackEntry entry)
    {
        base.OnDisappearComplete(entry);
        this.DestroySelf();
    }
}
