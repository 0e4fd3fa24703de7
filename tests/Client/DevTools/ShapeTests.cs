/*
 * Compares the colour arithmetic and the circle points of debug drawing with values worked out by
 * hand.
 */
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;

namespace Client.Tests.DevTools;

public class ShapeTests
{
    [Fact]
    public void ColoursAreInterpolatedWithinTheirEndsAndMayContainNaN()
    {
        Assert.Equal(Color.black, Color.Lerp(Color.red, Color.black, 2f));
        Assert.Equal(Color.red, Color.Lerp(Color.red, Color.black, -1f));
        Assert.Equal(new Color(1f, 0.25f, 0f, 1f), Color.Lerp(Color.orange, Color.red, 0.5f));
        // Two colours with NaN in the same channel count as equal, although NaN == NaN is false.
        Assert.Equal(new Color(float.NaN, 0f, 0f, 1f), new Color(float.NaN, 0f, 0f, 1f));
        Assert.Equal("0.5;0;0;0.5", (Color.red / 2f).ToString());
    }

    [Fact]
    public void CirclesRunClockwiseFromTheTop()
    {
        var points = DebugDrawerExtensions.GenerateCircle(new Vector2(2f, 3f), 1f);
        Assert.Equal(16, points.Length);
        Assert.Equal(new Vector2(2f, 4f), points[0]);
        // Index 4 of 16 is a quarter turn, so going clockwise from the top it lies right of the
        // centre. Rounding makes the tolerance necessary.
        Assert.True((points[4] - new Vector2(3f, 3f)).magnitude < 0.0001f);
    }
}
