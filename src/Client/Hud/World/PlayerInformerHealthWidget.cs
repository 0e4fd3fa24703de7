using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Ui;
using Screens.Widgets.Tweens;

namespace Client.Hud.World;

/// <summary>A health bar that blinks at critical health.</summary>
public sealed class PlayerInformerHealthWidget : UITankoBase, IDisposable
{
    private ITween? _criticalHealthTweenAnimation;
    private float _fillAmount;

    public Panel Fill { get; set; } = null!;

    /// <summary>The second colour for blinking.</summary>
    public Color CriticalColor { get; set; } = Color.White;

    /// <summary>The share of health at which blinking starts.</summary>
    public float CriticalAmount { get; set; } = 0.2f;

    /// <summary>The duration of one blink, in seconds.</summary>
    public float CriticalBlinkDuration { get; set; } = 0.5f;

    /// <summary>The share of health, from 0 to 1.</summary>
    [Authored(false)]
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            var wasCritical = IsCritical;
            _fillAmount = Math.Clamp(value, 0f, 1f);
            Fill.FillAmount = _fillAmount;
            if (IsCritical == wasCritical)
                return;
            if (IsCritical)
                _criticalHealthTweenAnimation?.Play(isLoop: true);
            else
                _criticalHealthTweenAnimation?.Stop();
        }
    }

    private bool IsCritical => _fillAmount <= CriticalAmount;

    /// <summary>Must be called once, before anything else.</summary>
    public void Initialize(ITweenManager tweenManager, Color color)
    {
        ArgumentNullException.ThrowIfNull(tweenManager);
        (Fill.Color, _fillAmount) = (color, 1f);
        _criticalHealthTweenAnimation = tweenManager.BuildTween()
            .Color(color, CriticalColor, CriticalBlinkDuration, shown => Fill.Color = shown, Ease.EaseInOutSine, isPingPong: true);
    }

    public void Dispose()
    {
        _criticalHealthTweenAnimation?.Dispose();
        _criticalHealthTweenAnimation = null;
    }

    protected override void OnDestroy() => Dispose();
}
