/*
 * Turns the outline of a polygon into triangle indexes by ear clipping. Triangulate keeps a list
 * of the remaining point indexes in counterclockwise order, which it establishes with the sign of
 * Area. It walks around that list, asks Snip whether a corner can go, and removes it until two
 * points are left.
 */
using System.Numerics;

namespace KrobleView.Utils;

/// <summary>Splits polygons into triangles by cutting off one corner after another.</summary>
public static class Triangulator
{
    /// <returns>Three indexes per triangle. Some triangles may be missing if the polygon intersects itself.</returns>
    public static int[] Triangulate(IReadOnlyList<Vector2> points)
    {
        ArgumentNullException.ThrowIfNull(points);
        if (points.Count < 3)
            return [];
        List<int> left = [.. Enumerable.Range(0, points.Count)];
        if (Area(points) <= 0f)
            left.Reverse();
        var indices = new List<int>((points.Count - 2) * 3);
        // Allows two rounds without a cut before giving up, so the loop ends even if no corner can
        // be removed. Each cut renews the allowance.
        var attempts = 2 * left.Count;
        var corner = left.Count - 1;
        while (left.Count > 2)
        {
            if (attempts-- <= 0)
                return [.. indices];
            // The last cut may have removed the end of the list, so the index can be one too high
            // and wraps to 0.
            var previous = corner >= left.Count ? 0 : corner;
            corner = previous + 1 >= left.Count ? 0 : previous + 1;
            var next = corner + 1 >= left.Count ? 0 : corner + 1;
            if (!Snip(points, previous, corner, next, left))
                continue;
            indices.AddRange([left[previous], left[corner], left[next]]);
            left.RemoveAt(corner);
            attempts = 2 * left.Count;
        }
        // Reversing the whole list also reverses each triangle, from counterclockwise to
        // clockwise. A counterclockwise square gives 3, 0, 1, 1, 2, 3 and returns 3, 2, 1, 1, 0,
        // 3.
        indices.Reverse();
        return [.. indices];
    }

    /// <summary>Returns the area of a polygon, which is negative if the points are clockwise.</summary>
    public static float Area(IReadOnlyList<Vector2> points)
    {
        ArgumentNullException.ThrowIfNull(points);
        var area = 0f;
        // Starts with the edge from the last point to the first, which closes the outline.
        for (var (i, previous) = (0, points.Count - 1); i < points.Count; previous = i++)
            area += Cross(points[previous], points[i]);
        return area / 2f;
    }

    /// <summary>Whether a corner can be cut off.</summary>
    private static bool Snip(IReadOnlyList<Vector2> points, int previous, int corner, int next, List<int> left)
    {
        var (a, b, c) = (points[left[previous]], points[left[corner]], points[left[next]]);
        // Rejects corners that bend inwards or lie on a straight line.
        if (Cross(b - a, c - a) < float.Epsilon)
            return false;
        for (var i = 0; i < left.Count; i++)
        {
            if (i != previous && i != corner && i != next && InsideTriangle(a, b, c, points[left[i]]))
                return false;
        }
        return true;
    }

    /// <summary>
    /// Points on an edge count as inside, so a remaining point that touches the triangle also
    /// blocks the cut.
    /// </summary>
    private static bool InsideTriangle(Vector2 a, Vector2 b, Vector2 c, Vector2 point) =>
        Cross(c - b, point - b) >= 0f && Cross(a - c, point - c) >= 0f && Cross(b - a, point - a) >= 0f;

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
