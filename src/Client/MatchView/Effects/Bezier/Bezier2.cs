using System.Numerics;

namespace KrobleView.BezierCurves;

public enum BEZIER_DEGREE
{
    LINEAR = 1,
    QUADRATIC = 2,
    CUBIC = 3,
    QUARTIC = 4,
    QUINTIC = 5,
}

/// <summary>The maths that all Bézier curves share.</summary>
public abstract class Bezier
{
    public const int MIN_DEGREE = 1;
    public const int MAX_DEGREE = 31;

    private static readonly double[] FactorialTable = BuildFactorials();

    /// <summary>Returns the binomial coefficient "n choose i".</summary>
    public static double Ni(int n, int i) => FactorialTable[n] / (FactorialTable[i] * FactorialTable[n - i]);

    public static float Bernstein(int n, int i, float t) => (float)Bernstein(n, i, (double)t);

    public static double Bernstein(int n, int i, double t) => Ni(n, i) * Math.Pow(t, i) * Math.Pow(1d - t, n - i);

    private static double[] BuildFactorials()
    {
        var table = new double[MAX_DEGREE + 2];
        table[0] = 1d;
        for (var i = 1; i < table.Length; i++)
            table[i] = table[i - 1] * i;
        return table;
    }
}

/// <summary>A Bézier curve of any degree from 1 to 31.</summary>
public class Bezier2 : Bezier
{
    public Bezier2(BEZIER_DEGREE degree)
        : this((int)degree)
    {
    }

    public Bezier2(int degree) => Control = new Vector2[CheckDegree(degree) + 1];

    public Bezier2(IReadOnlyList<Vector2> control)
    {
        ArgumentNullException.ThrowIfNull(control);
        CheckDegree(control.Count - 1);
        Control = [.. control];
    }

    public Vector2[] Control { get; }

    public int Degree => Control.Length - 1;

    public Vector2 Position(float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        var position = Vector2.Zero;
        for (var i = 0; i <= Degree; i++)
            position += Bernstein(Degree, i, t) * Control[i];
        return position;
    }

    public Vector2 FirstDerivative(float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        var derivative = Vector2.Zero;
        for (var i = 0; i < Degree; i++)
            derivative += Bernstein(Degree - 1, i, t) * (Control[i + 1] - Control[i]);
        return derivative * Degree;
    }

    public Vector2 Tangent(float t) => FirstDerivative(t) is var derivative && derivative == default ? derivative : Vector2.Normalize(derivative);

    public Vector2 Normal(float t) => Tangent(t) is var tangent ? new Vector2(tangent.Y, -tangent.X) : default;

    /// <summary>Returns the approximate length up to a parameter, measured between the given number of points.</summary>
    public float Length(int steps, float tmax)
    {
        if (tmax <= 0f)
            return 0f;
        tmax = Math.Min(tmax, 1f);
        if (Control.Length == 2)
            return tmax * Vector2.Distance(Control[0], Control[1]);
        steps = Math.Max(steps, 2);
        var length = 0f;
        var last = Position(0f);
        for (var i = 1; i < steps; i++)
        {
            var next = Position(tmax * i / (steps - 1));
            length += Vector2.Distance(last, next);
            last = next;
        }
        return length;
    }

    /// <summary>Returns the same point as <see cref="Position"/>, but also extrapolates beyond both ends.</summary>
    public Vector2 DeCasteljau(float t)
    {
        Span<Vector2> points = stackalloc Vector2[Control.Length];
        Control.CopyTo(points);
        for (var level = 1; level <= Degree; level++)
            Reduce(points, level, t);
        return points[0];
    }

    /// <summary>Splits the curve in two at a parameter.</summary>
    public void Split(float t, out Bezier2 b0, out Bezier2 b1)
    {
        (b0, b1) = (new Bezier2(Degree), new Bezier2(Degree));
        Span<Vector2> points = stackalloc Vector2[Control.Length];
        Control.CopyTo(points);
        (b0.Control[0], b1.Control[Degree]) = (Control[0], Control[Degree]);
        for (var level = 1; level <= Degree; level++)
        {
            Reduce(points, level, t);
            (b0.Control[level], b1.Control[Degree - level]) = (points[0], points[Degree - level]);
        }
    }

    private static int CheckDegree(int degree) => degree is >= MIN_DEGREE and <= MAX_DEGREE
        ? degree
        : throw new ArgumentException($"Degree can not be greater than {MAX_DEGREE} or less than {MIN_DEGREE}.");

    private void Reduce(Span<Vector2> points, int level, float t)
    {
        for (var i = 0; i <= Degree - level; i++)
            points[i] = Vector2.Lerp(points[i], points[i + 1], t);
    }
}

/// <summary>A Bézier curve that finds points by their distance along the curve, for movement at constant speed.</summary>
public sealed class ParametricBezier2 : Bezier2
{
    private const float SmallestError = 1e-9f;

    public ParametricBezier2(BEZIER_DEGREE degree)
        : base(degree)
    {
    }

    public ParametricBezier2(int degree)
        : base(degree)
    {
    }

    public ParametricBezier2(IReadOnlyList<Vector2> control)
        : base(control)
    {
    }

    public int MaxIterations { get; set; } = 10;

    /// <summary>The accepted error of <see cref="Parametrize"/>, in units of length.</summary>
    public float MaxError { get; set; } = 0.01f;

    /// <summary>The number of points for measuring the whole curve.</summary>
    public int Steps { get; set; } = 16;

    /// <summary>Returns the parameter of the point at a distance along the curve.</summary>
    public float Parametrize(float s, float length)
    {
        var t = s / length;
        if (!(t > 0f))
            return 0f;
        if (t >= 1f)
            return 1f;
        var (lower, upper) = (0f, 1f);
        for (var i = 0; i < MaxIterations; i++)
        {
            var miss = Length((int)(t * Steps), t) - s;
            if (MathF.Abs(miss) < Math.Max(MaxError, SmallestError))
                return t;
            var next = t - miss / FirstDerivative(t).Length();
            if (miss > 0f)
            {
                upper = t;
                if (!(next > lower))
                    next = (lower + t) / 2f;
            }
            else
            {
                lower = t;
                if (!(next < upper))
                    next = (upper + t) / 2f;
            }
            t = next;
        }
        return t;
    }
}

/// <summary>Points at equal distances along a curve. Reused for each flight.</summary>
public sealed class LineWithControl
{
    private const int MeasureSteps = 64;

    public List<Vector2> Positions { get; } = [];

    public List<Vector2> Control { get; } = [];

    public void UpdateFromParametricBezier(ParametricBezier2 bezier, float spacing)
    {
        ArgumentNullException.ThrowIfNull(bezier);
        var length = bezier.Length(MeasureSteps, 1f);
        var count = (int)Math.Max(2f, length / spacing);
        Clear();
        Control.AddRange(bezier.Control);
        for (var i = 0; i < count; i++)
            Positions.Add(bezier.Position(bezier.Parametrize(length * i / (count - 1), length)));
    }

    public void Clear()
    {
        Positions.Clear();
        Control.Clear();
    }
}

/// <summary>Creates arcs, for example for the flight of a bullet or a perk.</summary>
public static class PerkCurveHelper
{
    public const float DefaultBezierSpacing = 0.06f;

    /// <param name="fromPosition">The start, for example the position of the thrower.</param>
    /// <param name="toPosition">The end, for example the landing position.</param>
    /// <param name="highCorrection">The height above <paramref name="fromPosition"/> at which the arc begins.</param>
    /// <param name="middlepositionHeight">The height of the middle control point above the straight line.</param>
    public static ParametricBezier2 CreateParametricBezier2(
        Vector2 fromPosition, Vector2 toPosition, float highCorrection, float middlepositionHeight)
    {
        var from = fromPosition + new Vector2(0f, highCorrection);
        return new ParametricBezier2([from, (from + toPosition) / 2f + new Vector2(0f, middlepositionHeight), toPosition]);
    }
}
