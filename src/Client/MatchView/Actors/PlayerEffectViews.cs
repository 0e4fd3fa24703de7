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
    private int _safeSince;

    /// <summary>How many ticks the player is safe. Set it before the bubble appears.</summary>
    [Authored(false)]
    public int ShieldEffectDuration { get; set; }

    /// <summary>Runs while the player is safe, and begins anew when he gets another shield meanwhile.</summary>
    [Authored(false)]
    public FightTickTimer? SafetyTimer { get; set; }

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
        _safeSince = SafetyTimer?.Started ?? 0;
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

    protected override void Update()
    {
        if (SafetyTimer is not { } safety || safety.Started == _safeSince)
            return;
        _safeSince = safety.Started;
        if (safety.Remained < DisappearDuration)
            return;
        // One that bursts already comes back.
        ShieldEffectDuration = safety.Remained;
        if (_isCanGoToIdle)
            DisappearTimer.Start(ShieldEffectDuration - DisappearDuration);
        else
            Appear();
    }

    private void Stop()
    {
        _isCanGoToIdle = false;
        DisappearTimer.Stop();
    }
}

/// <summary>Bursts in the colour of a player who falls, and leaves a light where he sat down.</summary>
public sealed partial class PlayerDeathEffectView : EffectView
{
    public override SortingLayer SortingLayer => SortingLayer.Main;

    public override void OnStart()
    {
        EffectName = "playerdeath";
        base.OnStart();
    }

    public override void OnAppearComplete(ISkeltaTrackEntry entry)
    {
        CreateGrave();
        this.DestroySelf();
    }

    private void CreateGrave()
    {
        var grave = this.Create<GraveEffectView>(grave => grave.Color = Color);
        grave.Transform.Position = Graphics!.Position;
        grave.Appear();
    }
}
