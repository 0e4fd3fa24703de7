namespace Game.Common.Fight.PhysicSystem;

/// <summary>
/// A circle or a polygon, which may be concave and have either winding. All tests are for circles, because everything that moves by itself is one.
/// Positions are relative to the body of the shape.
/// </summary>
internal sealed class BodyShape
{
    // Slower approaches don't count as moving towards a surface. Otherwise rounding errors would stop bodies that slide along it.
    private const float ApproachThreshold = 1e-5f;

    private readonly Vector2[] _vertexes;

    public BodyShape(float radius)
    {
        Radius = radius;
        _vertexes = [];
        Min = new Vector2(-radius, -radius);
        Max = new Vector2(radius, radius);
    }

    public BodyShape(Vector2[] vertexes)
    {
        _vertexes = vertexes;
        var bounds = new Polygon(vertexes).GetBoundingBox();
        Min = bounds.min;
        Max = bounds.max;
    }

    /// <summary>The radius of a circle, 0 for a polygon.</summary>
    public float Radius { get; }

    public Vector2 Min { get; }

    public Vector2 Max { get; }

    private bool IsCircle => _vertexes.Length == 0;

    /// <summary>Returns the distance from the surface to the point, negative inside, and the direction that leads outwards.</summary>
    public float Distance(Vector2 point, out Vector2 normal)
    {
        if (IsCircle)
        {
            var length = point.magnitude;
            normal = length > 0f ? point / length : Vector2.up;
            return length - Radius;
        }

        var nearest = float.MaxValue;
        var fromSurface = Vector2.zero;
        var surface = Vector2.up;
        var inside = false;
        for (int i = 0, j = _vertexes.Length - 1; i < _vertexes.Length; j = i++)
        {
            var a = _vertexes[j];
            var b = _vertexes[i];
            var edge = b - a;
            var length = edge.SqrMagnitude();
            var offset = point - (a + edge * (length > 0f ? Mathf.Clamp01(Vector2.Dot(point - a, edge) / length) : 0f));
            var distance = offset.SqrMagnitude();
            if (distance < nearest)
            {
                nearest = distance;
                fromSurface = offset;
                surface = new Vector2(edge.y, -edge.x);
            }

            if (IsLeftOf(a, b, point))
                inside = !inside;
        }

        var depth = Mathf.Sqrt(nearest);
        if (depth > 0f)
            normal = inside ? -fromSurface / depth : fromSurface / depth;
        else
            normal = FindWayOut(point, surface == Vector2.zero ? Vector2.up : surface.normalized);
        return inside ? -depth : depth;
    }

    /// <summary>
    /// Finds the share of the way after which a circle that starts outside hits this shape. Returns false if there is no hit, or if the circle
    /// moves along the surface or away from it.
    /// </summary>
    public bool Sweep(Vector2 start, Vector2 way, float radius, out float share, out Vector2 normal)
    {
        share = float.MaxValue;
        normal = default;
        if (IsCircle)
        {
            SweepPoint(start, way, Radius + radius, ref share, ref normal);
            return share <= 1f;
        }

        for (int i = 0, j = _vertexes.Length - 1; i < _vertexes.Length; j = i++)
        {
            SweepEdge(start - _vertexes[j], way, _vertexes[i] - _vertexes[j], radius, ref share, ref normal);
            SweepPoint(start - _vertexes[i], way, radius, ref share, ref normal);
        }

        return share <= 1f;
    }

    /// <summary>Whether the edge crosses the horizontal ray to the right of the point. A point with an odd number of crossings is inside.</summary>
    private static bool IsLeftOf(Vector2 a, Vector2 b, Vector2 point) =>
        b.y > point.y != a.y > point.y && point.x < (a.x - b.x) * (point.y - b.y) / (a.y - b.y) + b.x;

    private static void SweepEdge(Vector2 start, Vector2 way, Vector2 edge, float radius, ref float share, ref Vector2 normal)
    {
        var length = edge.magnitude;
        if (length <= 0f)
            return;
        var side = new Vector2(edge.y, -edge.x) / length;
        var distance = Vector2.Dot(start, side);
        if (distance < 0f)
        {
            side = -side;
            distance = -distance;
        }

        var approach = -Vector2.Dot(way, side);
        if (approach <= ApproachThreshold)
            return;
        var at = Mathf.Max(0f, (distance - radius) / approach);
        if (at >= share || at > 1f)
            return;
        var along = Vector2.Dot(start + way * at, edge) / length;
        if (along < 0f || along > length)
            return;
        share = at;
        normal = side;
    }

    private static void SweepPoint(Vector2 start, Vector2 way, float radius, ref float share, ref Vector2 normal)
    {
        var distance = start.magnitude;
        var toward = -Vector2.Dot(start, way);
        if (toward <= ApproachThreshold * distance)
            return;
        var at = 0f;
        if (distance > radius)
        {
            var squared = way.SqrMagnitude();
            var discriminant = toward * toward - squared * (start.SqrMagnitude() - radius * radius);
            if (discriminant < 0f)
                return;
            at = Mathf.Max(0f, (toward - Mathf.Sqrt(discriminant)) / squared);
        }

        if (at >= share || at > 1f)
            return;
        share = at;
        normal = (start + way * at).normalized;
    }

    /// <summary>Returns the outward normal at a point that is exactly on the surface.</summary>
    private Vector2 FindWayOut(Vector2 point, Vector2 side)
    {
        var probe = point + side * 0.001f;
        var inside = false;
        for (int i = 0, j = _vertexes.Length - 1; i < _vertexes.Length; j = i++)
            inside ^= IsLeftOf(_vertexes[j], _vertexes[i], probe);
        return inside ? -side : side;
    }
}
