/*
 * Stores an outline as an array of points and derives boxes, moved copies and inflated copies from
 * it. Corner calculations use Previous and Next, which wrap around, so the last point neighbours
 * the first. The concavity test, and through it Inflate, depends on the clockwise order.
 */
namespace Game.Common.Base;

/// <summary>A polygon whose points are in clockwise order.</summary>
public sealed class Polygon
{
    public Vector2[] Points;

    public Polygon()
        : this([])
    {
    }

    /// <summary>Uses the array itself, not a copy.</summary>
    public Polygon(Vector2[] points) => Points = points;

    public static Polygon NewBox(float size)
    {
        var half = size / 2f;
        return new Polygon([new Vector2(-half, -half), new Vector2(-half, half), new Vector2(half, half), new Vector2(half, -half)]);
    }

    public Polygon Transform(Vector2 position) => new(Array.ConvertAll(Points, point => point + position));

    public Rect GetBoundingBox()
    {
        // Starts inverted, so the first point replaces both bounds. Without points the inverted
        // bounds remain.
        var min = new Vector2(float.MaxValue, float.MaxValue);
        var max = -min;
        foreach (var point in Points)
        {
            min = new Vector2(point.x < min.x ? point.x : min.x, point.y < min.y ? point.y : min.y);
            max = new Vector2(point.x > max.x ? point.x : max.x, point.y > max.y ? point.y : max.y);
        }

        return new Rect(min, max - min);
    }

    /// <summary>Whether the outline turns inwards at the point.</summary>
    public bool PointIsConcave(int pointIndex)
    {
        var point = Points[pointIndex];
        var a = point - Previous(pointIndex);
        var b = Next(pointIndex) - point;
        // The cross product is positive for a left turn; straight corners give 0 and count as
        // convex.
        return a.x * b.y - a.y * b.x > 0f;
    }

    /// <summary>Moves every point outwards, farther at sharper corners.</summary>
    public Polygon Inflate(float dist)
    {
        var inflated = new Vector2[Points.Length];
        for (var i = 0; i < inflated.Length; i++)
        {
            // The sum of both unit vectors points into the corner's angle. For NewBox(2) and dist
            // 1, the corner (1, 1) gets (-1, -1) and moves to (2, 2); a point on a straight edge
            // gets zero and stays.
            var toNeighbours = (Previous(i) - Points[i]).normalized + (Next(i) - Points[i]).normalized;
            inflated[i] = Points[i] + toNeighbours * (PointIsConcave(i) ? dist : -dist);
        }

        return new Polygon(inflated);
    }

    private Vector2 Previous(int index) => Points[index == 0 ? Points.Length - 1 : index - 1];

    private Vector2 Next(int index) => Points[(index + 1) % Points.Length];
}
