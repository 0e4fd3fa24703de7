/*
 * Turns an animated progress into a label's whole number by interpolating between two reward
 * values on each Update, writing only when an input has changed.
 */
using Client.Rewards;
using Core.Client.Vellum;
using Engine.Ui;
using Screens.Formatting;

namespace Client.Widgets;

/// <summary>Counts from one property of a reward to another, while an animation moves the progress from 0 to 100.</summary>
public sealed class NumberProgressAnimatableWidget : UITankoBase
{
    private const int MinProgress = 0;
    private const int MaxProgress = 100;

    private (int Progress, int Start, int End) _handled;

    public Label? Text { get; set; }

    public StuffPropertyInt? StartValue { get; set; }

    public StuffPropertyInt? EndValue { get; set; }

    public int Progress
    {
        get;
        set => field = Math.Clamp(value, MinProgress, MaxProgress);
    }

    protected override void Update()
    {
        var (start, end) = (StartValue?.Value ?? 0, EndValue?.Value ?? 0);
        if (_handled == (Progress, start, end))
            return;
        _handled = (Progress, start, end);
        // Floor rounds towards the lower number in both directions: from 10 to 5 at progress 50
        // the offset is -2.5, floored to -3, so 7 is shown.
        Text?.Text = (start + (int)Math.Floor((double)Progress * ((double)end - start) / MaxProgress)).ToStringInvariant();
    }
}
