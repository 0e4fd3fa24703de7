/*
 * Checks rectangles, circles, sectors and polygons at the places where an edge or a corner decides
 * the result. Most expected values can be worked out by hand from the small whole-number shapes.
 */
using Game.Common.Base;

namespace Core.Tests.Math;

public class ShapeTests
{
    [Fact]
    public void RectContainsOnlyItsLeftAndLowerEdges()
    {
        // The ranges are half-open: x = 0 and y = 0 are inside, x = 2 and y = 1 are outside, so
        // adjoining rects don't share points.
        var rect = new Rect(0f, 0f, 2f, 1f);
        Assert.True(rect.Contains(Vector2.zero));
        Assert.False(rect.Contains(new Vector2(2f, 0f)));
        Assert.False(rect.Contains(new Vector2(0f, 1f)));
    }

    [Fact]
    public void SettingAnEdgeResizesTheRectAndSettingACoordinateMovesIt()
    {
        var square = new Rect(0f, 0f, 4f, 4f);
        // X moves the left edge while the right one stays at 4, so the width becomes 3; lowercase
        // x keeps the width at 4.
        Assert.Equal(new Rect(1f, 0f, 3f, 4f), square with { X = 1f });
        Assert.Equal(new Rect(1f, 0f, 4f, 4f), square with { x = 1f });
        Assert.Equal(new Rect(0f, 0f, 2f, 4f), square with { xMax = 2f });
        // One unit goes from each side, so 4 becomes 2.
        Assert.Equal(new Rect(1f, 1f, 2f, 2f), square.Shrink(1f));
    }

    [Fact]
    public void TouchingRectsIntersectInALine()
    {
        var square = new Rect(0f, 0f, 2f, 2f);
        // A shared edge gives a rect of zero width rather than null, which is kept for shapes that
        // are apart.
        Assert.Equal(new Rect(2f, 0f, 0f, 1f), square.Intersect(new Rect(2f, 0f, 1f, 1f)));
        Assert.Null(square.Intersect(new Rect(3f, 0f, 1f, 1f)));
    }

    /// <summary>
    /// The angle is the full opening, centred on the direction: 90 reaches 45 degrees to each side
    /// and misses a circle straight up, while 180 reaches it. The circle at -0.2 covers the apex,
    /// so even 1 degree is enough. At distance 4, radius 0.5 falls short of 3.
    /// </summary>
    [Theory]
    [InlineData(2f, 0f, 90f, true)]
    [InlineData(0f, 2f, 90f, false)]
    [InlineData(0f, 2f, 180f, true)]
    [InlineData(-0.2f, 0f, 1f, true)]
    [InlineData(4f, 0f, 90f, false)]
    public void SectorIntersectsOnlyCirclesWithinItsAngle(float x, float y, float angle, bool meets) =>
        Assert.Equal(
            meets, new Circle(new Vector2(x, y), 0.5f).IntersectsSector(new Circle(Vector2.zero, 3f), Vector2.right, angle));

    [Fact]
    public void AnInflatedBoxGrowsOnAllSides()
    {
        var box = Polygon.NewBox(2f);
        Assert.DoesNotContain(Enumerable.Range(0, 4), box.PointIsConcave);
        // Both sides move out by 0.5, so the box size 2 becomes 3.
        Assert.Equal(Polygon.NewBox(3f).Points, box.Inflate(0.5f).Points);
    }
}
