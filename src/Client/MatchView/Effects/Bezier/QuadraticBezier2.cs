using System.Numerics;

namespace KrobleView.BezierCurves;

/// <summary>A quadratic Bézier curve with its length, its closest point to a given point, and intersections with line segments.</summary>
public sealed class QuadraticBezier2
{
    public QuadraticBezier2()
    {
    }

    public QuadraticBezier2(Vector2 c0, Vector2 c1, Vector2 c2) => (C0, C1, C2) = (c0, c1, c2);

    public Vector2 C0 { get; set; }

    public Vector2 C1 { get; set; }

    public Vector2 C2 { get; set; }

    public float Length
    {
        get
        {
            var half = C1 - C0;
            var bend = Bend;
            // A straight line with C1 in its middle. The formula would divide by zero.
            if (bend == default)
                return Vector2.Distance(C0, C2);
            double a = 4f * bend.LengthSquared();
            double b = 8f * Vector2.Dot(half, bend);
            double c = 4f * half.LengthSquared();
            var end = 2d * Math.Sqrt(Math.Max(0d, a + b + c));
            var start = 2d * Math.Sqrt(c);
            var root = Math.Sqrt(a);
            var cube = 2d * a * root;
            var pace = b / root;
            var width = 4d * c * a - b * b;
            // The logarithmic term is zero for straight lines. Rounding can make its parts invalid for almost straight ones.
            var (from, to) = (pace + start, 2d * root + pace + end);
            var turn = width > 0d && from > 0d && to > 0d ? width * Math.Log(to / from) : 0d;
            var length = (float)((cube * end + root * b * (end - start) + turn) / (4d * cube));
            // With a tiny bend, the formula divides two tiny numbers, so the result is limited to what is geometrically possible.
            return Math.Min(Math.Max(length, Vector2.Distance(C0, C2)), half.Length() + Vector2.Distance(C1, C2));
        }
    }

    // Zero if the curve is a straight line with C1 in its middle.
    private Vector2 Bend => C0 - 2f * C1 + C2;

    public Vector2 Position(float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        return Vector2.Lerp(Vector2.Lerp(C0, C1, t), Vector2.Lerp(C1, C2, t), t);
    }

    public Vector2 FirstDerivative(float t)
    {
        t = Math.Clamp(t, 0f, 1f);
        return 2f * (1f - t) * (C1 - C0) + 2f * t * (C2 - C1);
    }

    public Vector2 Tangent(float t) => FirstDerivative(t) is var derivative && derivative == default ? derivative : Vector2.Normalize(derivative);

    public Vector2 Normal(float t) => Tangent(t) is var tangent ? new Vector2(tangent.Y, -tangent.X) : default;

    /// <summary>Returns the point of the curve that is closest to another point. Throws for a straight line with C1 in its middle.</summary>
    public Vector2 Closest(Vector2 p)
    {
        var half = C1 - C0;
        var bend = Bend;
        var offset = C0 - p;
        var roots = Polynomial3d.Solve(
            bend.LengthSquared(), 3f * Vector2.Dot(half, bend), 2f * half.LengthSquared() + Vector2.Dot(offset, bend), Vector2.Dot(offset, half));
        var closest = Position((float)roots[0]);
        for (var i = 1; i < roots.real; i++)
        {
            var candidate = Position((float)roots[i]);
            if (Vector2.DistanceSquared(candidate, p) < Vector2.DistanceSquared(closest, p))
                closest = candidate;
        }
        return closest;
    }

    /// <summary>Whether the line segment between two points crosses the curve.</summary>
    public bool Intersects(Vector2 a, Vector2 b)
    {
        var normal = new Vector2(a.Y - b.Y, b.X - a.X);
        var square = Vector2.Dot(normal, Bend);
        var linear = 2f * Vector2.Dot(normal, C1 - C0);
        var constant = Vector2.Dot(normal, C0) + a.X * b.Y - a.Y * b.X;
        if (square == 0f)
            return linear != 0f && IsHit(-constant / linear);
        var root = MathF.Sqrt(linear * linear - 4f * square * constant);
        return IsHit((-linear + root) / (2f * square)) || IsHit((-linear - root) / (2f * square));

        // The parameter is NaN if the line never meets the curve.
        bool IsHit(float t)
        {
            if (t is not (>= 0f and <= 1f))
                return false;
            var point = Position(t);
            return (a.X == b.X || IsBetween(point.X, a.X, b.X)) && (a.Y == b.Y || IsBetween(point.Y, a.Y, b.Y));
        }
    }

    private static bool IsBetween(float value, float a, float b) => value >= Math.Min(a, b) && value <= Math.Max(a, b);
}
