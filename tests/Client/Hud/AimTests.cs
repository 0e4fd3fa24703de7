/*
 * Checks the geometry and the smoothing behind the aim display. Triangles are judged by their
 * total area, which shows gaps and overlaps without fixing how a shape is divided. The
 * interpolators read the time of the host, so the tests advance it with Step and compare the
 * values after known intervals.
 */
using System.Numerics;
using Engine;
using Engine.Hosting;
using KrobleView.MatchView;
using KrobleView.Utils;

namespace Client.Tests.Hud;

public sealed class AimTests : IDisposable
{
    private readonly GameHost _host = new(new HostOptions { Window = WindowKind.None });

    [Fact]
    public void PolygonsAreTriangulated()
    {
        // Clockwise, with a notch at the left.
        Vector2[] arrow = [new(0, 0), new(-2, 2), new(4, 0), new(-2, -2)];
        // Four corners give two triangles, so six indices. Each has an area of 4, 8 together;
        // filling the notch would give more.
        var triangles = Triangulator.Triangulate(arrow);
        Assert.Equal(6, triangles.Length);
        Assert.Equal(8f, AreaOf(arrow, triangles), 3);
        // Points on one line enclose no area, and two points are no polygon, so both give no
        // triangles.
        Assert.Empty(Triangulator.Triangulate([new(0, 0), new(1, 0), new(2, 0)]));
        Assert.Empty(Triangulator.Triangulate([new(0, 0), new(1, 0)]));
    }

    [Fact]
    public void FullCirclesHaveNoGap()
    {
        var cone = new SceneObject("Cone").AddComponent<AimCone>();
        cone.FillEnable = true;
        cone.Setup(2f, 2f, 360f, isCone: true, 20);
        var mesh = cone.SceneObject.GetComponent<Engine.Rendering.MeshRenderer>()!.Mesh!;
        var corners = mesh.Vertices.ToArray().Select(static vertex => vertex.Position).ToArray();
        // This is the area of a regular polygon with 20 corners and radius 2: 20 / 2 * 2² *
        // sin(360° / 20), about 12.36. A missing segment would make it smaller.
        Assert.Equal(10f * 4f * MathF.Sin(MathF.Tau / 20f), AreaOf(corners, [.. mesh.Indices.ToArray().Select(static index => (int)index)]), 3);
        // There is no line from the middle to the edge either.
        Assert.All(corners, static corner => Assert.Equal(2f, corner.Length(), 3));
    }

    [Fact]
    public void InterpolatorsMoveTowardsTheirTargets()
    {
        var fill = new SmoothLinearInterpolator { TargetValue = 10f };
        var position = new TargetLinearInterpolator();
        position.SetChangingSpeedInMs(200);
        var angle = new SmoothDampInterpolator();
        angle.Reset(170f);
        angle.Set(0.03f);
        _host.Step(0.1f);
        fill.SetTargetMsDelta(1000);
        // The first call has nothing to move from yet and returns zero. With 200 ms for the
        // change, each step of 0.1 s then adds 0.5 until 1 is reached.
        Assert.Equal(Vector3.Zero, position.Interpolate(Vector3.UnitX));
        for (var i = 0; i < 5; i++)
        {
            _host.Step(0.1f);
            // The angle takes the shorter way, across 180 degrees.
            Assert.InRange(angle.Interpolate(-170f, isAngle: true), 170f, 190.001f);
            var interpolated = position.Interpolate(Vector3.UnitX);
            Assert.Equal(Math.Min(1f, 0.5f * (i + 1)), interpolated.X, 3);
        }
        // Asked just once after five steps, the value is halfway to 10: it follows the 0.5 s of
        // 1000 ms that have passed, not the number of calls.
        Assert.Equal(5f, fill.ProcessInterpolate(), 2);
        Assert.True(position.IsInterpolated);
    }

    public void Dispose() => _host.Dispose();

    /// <summary>
    /// The absolute value makes the winding of a triangle irrelevant, and overlapping triangles
    /// count twice.
    /// </summary>
    private static float AreaOf(Vector2[] corners, int[] triangles) =>
        triangles.Chunk(3).Sum(triangle => Math.Abs(Triangulator.Area([.. triangle.Select(index => corners[index])])));
}
