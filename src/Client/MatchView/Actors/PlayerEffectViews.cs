using Engine;
using Game.Common.Entities;
using Game.Common.Fight;
using Screens.Skeletons;

namespace KrobleView.MatchView.Effects;

/// <summary>The bubble around a player with a shield. It starts to burst early enough to be gone when the shield ends.</summary>
public sealed partial class PlayerShieldEffectView : EffectView
{
    // In ticks.
    private const int DisappearDuration = 18;

    private bool _isCanGoToIdle;
    private int _shieldStart;

    /// <summary>The duration of the shield, in ticks. Must be set before <see cref="Appear"/>.</summary>
    [Authored(false)]
    public int ShieldEffectDuration { get; set; }

    /// <summary>The timer of the shield. It restarts when the player gets another one meanwhile.</summary>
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
        _shieldStart = SafetyTimer?.Started ?? 0;
        base.Appear();
    }

    /// <summary>Skips the idle animation if the bubble was told to disappear while it appeared.</summary>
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
        if (SafetyTimer is not { } safety || safety.Started == _shieldStart)
            return;
        _shieldStart = safety.Started;
        if (safety.Remained < DisappearDuration)
            return;
        // A bubble that is already bursting appears again.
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

/// <summary>The burst in the player's colour when they die. It leaves a light at that place.</summary>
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
