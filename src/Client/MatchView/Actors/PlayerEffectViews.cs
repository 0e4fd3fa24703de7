using Engine;
using Game.Common.Entities;
using Game.Common.Fight;
using Screens.Skeletons;

namespace KrobleView.MatchView.Effects;

/// <summary>The bubble around a player whom nothing can hurt. It bursts in time before that ends.</summary>
public sealed partial class PlayerShieldEffectView : EffectView
{
    // Ticks.
    private const int DisappearDuration = 18;

    private bool _isCanGoToIdle;

    /// <summary>How many ticks the player is safe. Set it before the bubble appears.</summary>
    [Authored(false)]
    public int ShieldEffectDuration { get; set; }

    [Tracked, Authored(false)] public partial FightTickTimer DisappearTimer { get; private set; }

    public override string SkeltaResourceId => "skeltas_effects_shield";

    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override void Rules(ListenerContext context)
    {
        base.Rules(context);
        context.For(this).On(view => view.DisappearTimer.IsFinished).BindToValue(isFinished =>
        {
            if (isFinished)
                Disappear();
        });
    }

    public override void Appear()
    {
        if (ShieldEffectDuration < DisappearDuration)
        {
            throw new InvalidDataException(
                $"Duration of effect {ShieldEffectDuration} can't be lesser than disappear duration {DisappearDuration}");
        }
        DisappearTimer.Start(ShieldEffectDuration - DisappearDuration);
        _isCanGoToIdle = true;
        base.Appear();
    }

    /// <summary>One that has to go while it appears doesn't stay.</summary>
    public override void OnAppearComplete(ISkeltaTrackEntry entry)
    {
        if (_isCanGoToIdle)
            base.OnAppearComplete(entry);
    }

    public override void Disappear()
    {
        Stop();
        base.Disappear();
    }

    public override void ForceDisable()
    {
        Stop();
        base.ForceDisable();
    }

    private void Stop()
    {
        _isCanGoToIdle = false;
        DisappearTimer.Stop();
    }
}
