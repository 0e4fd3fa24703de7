namespace KrobleView.BezierCurves;

/// <summary>The real roots of a cubic polynomial: one or three.</summary>
public record struct PolynomialRoots3d(int real, double x0, double x1, double x2)
{
    public readonly double this[int i] => i switch
    {
        0 => x0,
        1 => x1,
        2 => x2,
        _ => throw new IndexOutOfRangeException($"Index out of range: {i}"),
    };
}

/// <summary>The cubic polynomial a x³ + b x² + c x + d.</summary>
public readonly struct Polynomial3d
{
    // The first approximation of the cube root of a number x between 1 and 8 is 1 + x / 6.75.
    private const double FirstGuess = 6.75;
    private const int NewtonSteps = 5;

    public Polynomial3d(double a, double b, double c, double d) => (this.a, this.b, this.c, this.d) = (Check(a), b, c, d);

    public double a { get; }

    public double b { get; }

    public double c { get; }

    public double d { get; }

    /// <summary>Returns the real roots: three by the trigonometric method, or one by Cardano's formula.</summary>
    public static PolynomialRoots3d Solve(double a, double b, double c, double d)
    {
        Check(a);
        (b, c, d) = (b / a, c / a, d / a);
        var r = (b * (2d * b * b - 9d * c) + 27d * d) / 54d;
        var q = (b * b - 3d * c) / 9d;
        var shift = b / 3d;
        var rest = r * r - q * q * q;
        if (rest < 0d)
        {
            var angle = Math.Acos(Math.Clamp(r / Math.Sqrt(q * q * q), -1d, 1d));
            var size = -2d * Math.Sqrt(q);
            return new PolynomialRoots3d(3, Root(angle), Root(angle + Math.Tau), Root(angle - Math.Tau));

            double Root(double turned) => size * Math.Cos(turned / 3d) - shift;
        }
        var u = CubeRoot(Math.Abs(r) + Math.Sqrt(rest));
        if (r >= 0d)
            u = -u;
        return new PolynomialRoots3d(1, u + (u == 0d ? 0d : q / u) - shift, 0d, 0d);
    }

    public static double CubeRoot(double x) => x > 0d ? Root3(x) : x < 0d ? -Root3(-x) : 0d;

    /// <summary>Returns the cube root of a positive number, by Newton's method.</summary>
    public static double Root3(double x)
    {
        var scale = 1d;
        for (; x < 1d; x *= 8d)
            scale *= 0.5d;
        for (; x > 8d; x *= 0.125d)
            scale *= 2d;
        var root = 1d + x / FirstGuess;
        for (var i = 0; i < NewtonSteps; i++)
            root -= (root - x / (root * root)) / 3d;
        return scale * root;
    }

    /// <summary>Returns the value of the polynomial at x.</summary>
    public double Solve(double x) => ((a * x + b) * x + c) * x + d;

    public PolynomialRoots3d Solve() => Solve(a, b, c, d);

    private static double Check(double a) => a != 0d ? a : throw new InvalidOperationException("First term in polynomial can not be 0.");
}
