/*
 * Checks the curve mathematics behind flight paths against values that can be worked out by hand.
 * Bezier2 and QuadraticBezier2 are tested with the same arch, and the numeric length of the first
 * confirms the length of the second. LineWithControl turns a curve from PerkCurveHelper into a
 * list of points, whose spacing and ends are checked. Degenerate input such as straight, very
 * short or empty curves gets its own cases, because formulas for curves tend to divide by zero
 * there.
 */
using System.Numerics;
using KrobleView.BezierCurves;

namespace Client.Tests.MatchView;

public class BezierTests
{
    /// <summary>
    /// The middle point only pulls the curve: at 0.5 the weights are 0.25, 0.5 and 0.25, so the top
    /// is (1, 1) and not (1, 2).
    /// </summary>
    private static readonly Vector2[] Arch = [new(0f, 0f), new(1f, 2f), new(2f, 0f)];

    [Fact]
    public void CurvesReturnPositionsAndDirections()
    {
        var curve = new Bezier2(Arch);
        Assert.Equal(new Vector2(1f, 1f), curve.Position(0.5f));
        // Position limits its parameter to the curve, whereas DeCasteljau below goes on beyond the
        // ends: at -1 the arch would be at (-2, -8).
        Assert.Equal(curve.Position(0f), curve.Position(-1f));
        // The derivative at the start is twice the first leg, 2 * (1, 2). Tangent has length 1,
        // and Normal is the tangent turned clockwise.
        Assert.Equal(new Vector2(2f, 4f), curve.FirstDerivative(0f));
        Assert.Equal(new Vector2(1f, 0f), curve.Tangent(0.5f));
        Assert.Equal(new Vector2(0f, -1f), curve.Normal(0.5f));
        Assert.Equal(curve.Position(0.25f), curve.DeCasteljau(0.25f));
        Assert.NotEqual(curve.Position(0f), curve.DeCasteljau(-1f));
    }

    [Fact]
    public void SplittingACurveReturnsItsTwoHalves()
    {
        new Bezier2(Arch).Split(0.5f, out var first, out var second);
        // The outer points are kept, the middle ones are halfway along the legs, and both halves
        // share the point (1, 1).
        Assert.Equal([new(0f, 0f), new(0.5f, 1f), new(1f, 1f)], first.Control);
        Assert.Equal([new(1f, 1f), new(1.5f, 1f), new(2f, 0f)], second.Control);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(33)]
    public void CurvesRejectTooFewOrTooManyPoints(int count) =>
        Assert.Contains("Degree can not be", Assert.Throws<ArgumentException>(() => new Bezier2(new Vector2[count])).Message, StringComparison.Ordinal);

    [Fact]
    public void FlightPathsHaveEvenlySpacedPointsAndPeakInTheMiddle()
    {
        var line = new LineWithControl();
        line.UpdateFromParametricBezier(
            PerkCurveHelper.CreateParametricBezier2(Vector2.Zero, new Vector2(6f, 0f), 0f, 4f),
            PerkCurveHelper.DefaultBezierSpacing);
        var points = line.Positions;
        Assert.Equal((Vector2.Zero, new Vector2(6f, 0f)), (points[0], points[^1]));
        // A quadratic curve rises half as high as its middle control point, so 4 becomes 2. One
        // decimal is enough, as the points need not hit the top exactly.
        Assert.Equal(2f, points.Max(static point => point.Y), 1);
        var steps = points.Zip(points.Skip(1), Vector2.Distance).ToArray();
        Assert.All(steps, step => Assert.InRange(step, 0.03f, 0.1f));

        // A straight path of 0.05 is reduced to its two ends. The same line is used again, so the
        // update must also drop the earlier points.
        line.UpdateFromParametricBezier(new ParametricBezier2([Vector2.Zero, new Vector2(0.05f, 0f)]), PerkCurveHelper.DefaultBezierSpacing);
        Assert.Equal([Vector2.Zero, new Vector2(0.05f, 0f)], line.Positions);
    }

    /// <summary>Such a path is used by players who throw something at their own feet.</summary>
    [Fact]
    public void FlightPathsWithoutLengthStayAtTheirStart()
    {
        var line = new LineWithControl();
        line.UpdateFromParametricBezier(PerkCurveHelper.CreateParametricBezier2(Vector2.One, Vector2.One, 0f, 0f), PerkCurveHelper.DefaultBezierSpacing);
        Assert.Equal([Vector2.One, Vector2.One], line.Positions);
    }

    [Fact]
    public void QuadraticCurvesReturnTheirLengthAndTheClosestPoint()
    {
        var curve = new QuadraticBezier2(Arch[0], Arch[1], Arch[2]);
        Assert.Equal(new Bezier2(Arch).Length(1000, 1f), curve.Length, 3);
        // With the control point exactly in the middle, the quadratic term 0 - 2 * 1.5 + 3
        // vanishes. The next two cases are a straight line with an uneven speed and one that is
        // off by a millionth.
        Assert.Equal(3f, new QuadraticBezier2(default, new Vector2(1.5f, 0f), new Vector2(3f, 0f)).Length);
        Assert.Equal(1.5f, new QuadraticBezier2(default, new Vector2(1f, 0f), new Vector2(1.5f, 0f)).Length, 4);
        Assert.Equal(3f, new QuadraticBezier2(default, new Vector2(1.5f, 1e-6f), new Vector2(3f, 0f)).Length, 4);
        Assert.Equal(new Vector2(1f, 1f), curve.Closest(new Vector2(1f, 5f)));
        // The start is the closest point here, since the search must not leave the curve.
        Assert.Equal(Arch[0], curve.Closest(new Vector2(-3f, -1f)));
    }

    /// <summary>The arc of krobles between players who stood above each other once had an infinite length, which used up all memory.</summary>
    [Fact]
    public void AlmostStraightCurvesHaveAFiniteLength()
    {
        for (var offset = -40; offset <= 40; offset++)
        {
            for (var side = 1f; side > 1e-7f; side *= 0.7f)
            {
                var control = PerkCurveHelper.CreateParametricBezier2(new Vector2(side, 2f), new Vector2(0f, 2f + offset * 0.1f), 0.5f, 4f).Control;
                // No curve is shorter than the distance between its ends or longer than its two
                // legs. The factors allow 0.1 percent for rounding.
                var legs = Vector2.Distance(control[0], control[1]) + Vector2.Distance(control[1], control[2]);
                Assert.InRange(
                    new QuadraticBezier2(control[0], control[1], control[2]).Length,
                    Vector2.Distance(control[0], control[2]) * 0.999f, legs * 1.001f);
            }
        }
    }

    /// <summary>
    /// The second line ends above the top and would only hit it if extended, so just the segment
    /// counts. The third crosses the arch twice, and the fourth begins on it.
    /// </summary>
    [Theory]
    [InlineData(1f, 0f, 1f, 2f, true)]
    [InlineData(1f, 1.5f, 1f, 2f, false)]
    [InlineData(0f, 0.5f, 2f, 0.5f, true)]
    [InlineData(0f, 0f, 3f, 3f, true)]
    [InlineData(3f, 0f, 4f, 1f, false)]
    public void LinesThatCrossACurveAreDetected(float fromX, float fromY, float toX, float toY, bool isCrossed) =>
        Assert.Equal(isCrossed, new QuadraticBezier2(Arch[0], Arch[1], Arch[2]).Intersects(new Vector2(fromX, fromY), new Vector2(toX, toY)));

    [Fact]
    public void CubicPolynomialsReturnTheirRoots()
    {
        // The coefficients are those of (x - 1)(x - 2)(x - 3). The roots come unsorted as 1, 3, 2,
        // and real tells how many there are.
        var roots = Polynomial3d.Solve(1d, -6d, 11d, -6d);
        Assert.Equal((3, 1d, 3d, 2d), (roots.real, Math.Round(roots[0], 9), Math.Round(roots[1], 9), Math.Round(roots[2], 9)));
        roots = new Polynomial3d(1d, 0d, 0d, -8d).Solve();
        Assert.Equal((1, 2d), (roots.real, Math.Round(roots[0], 9)));
        Assert.Equal((3d, -2d, 0d), (Polynomial3d.Root3(27d), Math.Round(Polynomial3d.CubeRoot(-8d), 9), Polynomial3d.CubeRoot(0d)));
        // Without a cubic term the equation is refused instead of being solved as a quadratic one.
        Assert.Throws<InvalidOperationException>(() => Polynomial3d.Solve(0d, 1d, 1d, 1d));
    }
}
