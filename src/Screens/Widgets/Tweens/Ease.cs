/*
 * Turns linear progress into eased progress. Evaluate splits the number of an Ease into a curve
 * and a side, Sides mirrors or halves the time to suit that side, and In calculates the curve
 * itself. Linear and Spring have no sides and skip this path.
 */
namespace Screens.Widgets.Tweens;

/// <summary>The easing of an animation. <see cref="Easing"/> calculates with the numbers, so the order must not change.</summary>
public enum Ease
{
    /// <summary>
    /// Each curve has three values in the order in, out, in-out. EaseOutSine is 13: 13 % 3 = 1
    /// picks the out side and 13 / 3 = 4 the cosine curve.
    /// </summary>
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseInQuart,
    EaseOutQuart,
    EaseInOutQuart,
    EaseInQuint,
    EaseOutQuint,
    EaseInOutQuint,
    EaseInSine,
    EaseOutSine,
    EaseInOutSine,
    EaseInExpo,
    EaseOutExpo,
    EaseInOutExpo,
    EaseInCirc,
    EaseOutCirc,
    EaseInOutCirc,
    Linear,
    Spring,
    /// <summary>
    /// The count starts again here, because Linear and Spring break the groups of three.
    /// EaseOutBack is 4 further on, which gives side 1 and curve 7 + 1 = 8.
    /// </summary>
    EaseInBounce,
    EaseOutBounce,
    EaseInOutBounce,
    EaseInBack,
    EaseOutBack,
    EaseInOutBack,
    EaseInElastic,
    EaseOutElastic,
    EaseInOutElastic,
}

public static class Easing
{
    private const float Overshoot = 1.70158f;

    /// <summary>Returns the progress at a time, both from 0 to 1. Some easings leave this range in between.</summary>
    public static float Evaluate(Ease ease, float time) => ease switch
    {
        Ease.Linear => time,
        Ease.Spring => Spring(time),
        < Ease.Linear => Sides((int)ease % 3, time, (int)ease / 3),
        _ => Sides(((int)ease - (int)Ease.EaseInBounce) % 3, time, 7 + ((int)ease - (int)Ease.EaseInBounce) / 3),
    };

    /// <summary>Returns the in, out or in-out variant of a curve, which all follow from the in variant.</summary>
    private static float Sides(int side, float time, int curve) => side switch
    {
        0 => In(curve, time),
        1 => 1f - In(curve, 1f - time),
        _ => time < 0.5f ? In(curve, time * 2f) / 2f : 1f - In(curve, 2f - time * 2f) / 2f,
    };

    private static float In(int curve, float t) => curve switch
    {
        0 => t * t,
        1 => t * t * t,
        2 => t * t * t * t,
        3 => t * t * t * t * t,
        4 => 1f - MathF.Cos(t * MathF.PI / 2f),
        5 => t <= 0f ? 0f : MathF.Pow(2f, 10f * (t - 1f)),
        6 => 1f - MathF.Sqrt(Math.Max(1f - t * t, 0f)),
        7 => 1f - Bounce(1f - t),
        8 => t * t * ((Overshoot + 1f) * t - Overshoot),
        _ => Elastic(t),
    };

    private static float Elastic(float t) => t switch
    {
        <= 0f => 0f,
        >= 1f => 1f,
        _ => -MathF.Pow(2f, 10f * (t - 1f)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
    };

    /// <summary>
    /// This is an out curve, so In mirrors it. Its four parabolas meet at 1, and the last one ends
    /// there: 7.5625 * (0.125 / 2.75)^2 + 0.984375 = 1.
    /// </summary>
    private static float Bounce(float t)
    {
        const float Height = 7.5625f;
        const float Width = 2.75f;
        switch (t * Width)
        {
            case < 1f:
                return Height * t * t;
            case < 2f:
                t -= 1.5f / Width;
                return Height * t * t + 0.75f;
            case < 2.5f:
                t -= 2.25f / Width;
                return Height * t * t + 0.9375f;
            default:
                t -= 2.625f / Width;
                return Height * t * t + 0.984375f;
        }
    }

    private static float Spring(float t)
    {
        // Above 1, the power below would have a negative base and return NaN. Within the range the
        // result can pass 1: a time of 0.5 gives about 1.05.
        t = Math.Clamp(t, 0f, 1f);
        return (MathF.Sin(t * MathF.PI * (0.2f + 2.5f * t * t * t)) * MathF.Pow(1f - t, 2.2f) + t) * (1f + 1.2f * (1f - t));
    }
}
