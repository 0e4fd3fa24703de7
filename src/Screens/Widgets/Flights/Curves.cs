using System.Numerics;
using System.Text;
using Engine.Rendering;

namespace Screens.Widgets.Flights;

/// <summary>A curve that has to begin or end somewhere, and tells what is wrong with it.</summary>
public abstract class CustomCurve
{
    /// <param name="message">Gets a line for everything that is wrong.</param>
    public abstract bool Verify(StringBuilder message);

    protected static bool VerifyKeysCount(AnimationCurve curve, int requiredKeys, StringBuilder message) =>
        curve.Keys.Length >= requiredKeys || Tell(message, $" - Curve should contain at least {requiredKeys} keys.");

    protected static bool VerifyKeyTime(AnimationCurve curve, int keyIndex, float time, StringBuilder message) =>
        HasKey(curve, keyIndex, message)
        && (curve.Keys[keyIndex].Time == time || Tell(message, $"Key #{keyIndex} should be at {time:F2} on the timeline"));

    protected static bool VerifyKeyValue(AnimationCurve curve, int keyIndex, float value, StringBuilder message) =>
        HasKey(curve, keyIndex, message)
        && (curve.Keys[keyIndex].Value == value || Tell(message, $"Key #{keyIndex} should have value {value:F2}"));

    private static bool HasKey(AnimationCurve curve, int keyIndex, StringBuilder message) =>
        (keyIndex >= 0 && keyIndex < curve.Keys.Length)
        || Tell(message, $"Invalid key index: {keyIndex} Expected from 0 to {curve.Keys.Length - 1}");

    private static bool Tell(StringBuilder message, FormattableString line)
    {
        message.AppendLine(FormattableString.Invariant(line));
        return false;
    }
}

/// <summary>How far something is beside its way, from its start to its end: at both it is on it.</summary>
public sealed class RelativeCurve(AnimationCurve value) : CustomCurve
{
    public AnimationCurve Value => value;

    public override bool Verify(StringBuilder message)
    {
        var last = Value.Keys.Length - 1;
        // All of them, so that everything is told at once.
        return VerifyKeysCount(Value, 2, message)
            & VerifyKeyTime(Value, 0, 0f, message) & VerifyKeyTime(Value, last, 1f, message)
            & VerifyKeyValue(Value, 0, 0f, message) & VerifyKeyValue(Value, last, 0f, message);
    }
}

/// <summary>How far something has left its start.</summary>
public sealed class OffsetCurve(AnimationCurve value) : CustomCurve
{
    public AnimationCurve Value => value;

    public override bool Verify(StringBuilder message) => VerifyKeysCount(Value, 2, message) & VerifyKeyValue(Value, 0, 0f, message);
}

/// <summary>A curve for each direction.</summary>
public abstract class PlaneCurve<TCurve>(TCurve x, TCurve y) : CustomCurve
    where TCurve : CustomCurve
{
    public TCurve X => x;

    public TCurve Y => y;

    public override bool Verify(StringBuilder message)
    {
        ArgumentNullException.ThrowIfNull(message);
        message.AppendLine("Verifying X Curve");
        var isValid = X.Verify(message);
        message.AppendLine("Verifying Y Curve");
        return Y.Verify(message) & isValid;
    }
}

/// <summary>How far something is beside its way in both directions.</summary>
public sealed class Relative2dCurve(RelativeCurve x, RelativeCurve y) : PlaneCurve<RelativeCurve>(x, y)
{
    public Vector2 Evaluate(float percent) => new(X.Value.Evaluate(percent), Y.Value.Evaluate(percent));
}

/// <summary>How far something has left its start in both directions.</summary>
public sealed class OffsetMovementCurve(OffsetCurve x, OffsetCurve y) : PlaneCurve<OffsetCurve>(x, y);
