using System.Numerics;
using System.Text;
using Engine.Rendering;

namespace Screens.Widgets.Flights;

/// <summary>The base of curves with required keys.</summary>
public abstract class CustomCurve
{
    /// <param name="message">Receives a line for each error.</param>
    public abstract bool Verify(StringBuilder message);

    protected static bool VerifyKeysCount(AnimationCurve curve, int requiredKeys, StringBuilder message) =>
        curve.Keys.Length >= requiredKeys || Report(message, $" - Curve should contain at least {requiredKeys} keys.");

    protected static bool VerifyKeyTime(AnimationCurve curve, int keyIndex, float time, StringBuilder message) =>
        HasKey(curve, keyIndex, message)
        && (curve.Keys[keyIndex].Time == time || Report(message, $"Key #{keyIndex} should be at {time:F2} on the timeline"));

    protected static bool VerifyKeyValue(AnimationCurve curve, int keyIndex, float value, StringBuilder message) =>
        HasKey(curve, keyIndex, message)
        && (curve.Keys[keyIndex].Value == value || Report(message, $"Key #{keyIndex} should have value {value:F2}"));

    private static bool HasKey(AnimationCurve curve, int keyIndex, StringBuilder message) =>
        (keyIndex >= 0 && keyIndex < curve.Keys.Length)
        || Report(message, $"Invalid key index: {keyIndex} Expected from 0 to {curve.Keys.Length - 1}");

    private static bool Report(StringBuilder message, FormattableString line)
    {
        message.AppendLine(FormattableString.Invariant(line));
        return false;
    }
}

/// <summary>The offset from a straight path, at each part of the path from 0 to 1. It has to be 0 at both ends.</summary>
public sealed class RelativeCurve(AnimationCurve value) : CustomCurve
{
    public AnimationCurve Value => value;

    public override bool Verify(StringBuilder message)
    {
        var last = Value.Keys.Length - 1;
        // All checks run, so that all errors are reported at once.
        return VerifyKeysCount(Value, 2, message)
            & VerifyKeyTime(Value, 0, 0f, message) & VerifyKeyTime(Value, last, 1f, message)
            & VerifyKeyValue(Value, 0, 0f, message) & VerifyKeyValue(Value, last, 0f, message);
    }
}

/// <summary>The distance from the starting point, which has to be 0 at the beginning.</summary>
public sealed class OffsetCurve(AnimationCurve value) : CustomCurve
{
    public AnimationCurve Value => value;

    public override bool Verify(StringBuilder message) => VerifyKeysCount(Value, 2, message) & VerifyKeyValue(Value, 0, 0f, message);
}

/// <summary>A pair of curves for x and y.</summary>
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

/// <summary>The offset from a straight path, in x and y.</summary>
public sealed class Relative2dCurve(RelativeCurve x, RelativeCurve y) : PlaneCurve<RelativeCurve>(x, y)
{
    public Vector2 Evaluate(float percent) => new(X.Value.Evaluate(percent), Y.Value.Evaluate(percent));
}

/// <summary>The distance from the starting point, in x and y.</summary>
public sealed class OffsetMovementCurve(OffsetCurve x, OffsetCurve y) : PlaneCurve<OffsetCurve>(x, y);
