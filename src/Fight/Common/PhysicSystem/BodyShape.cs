namespace Game.Common.Fight.PhysicSystem;

/// <summary>
/// A circle, or a polygon of either winding that may be concave. Everything that moves on its own is a circle, so each
/// question here is one that a circle asks. Positions are relative to the shape's body.
/// </summary>
internal sealed class BodyShape
{
    // Less than this along the way does not count as moving towards a surface; sliding would stall on rounding errors.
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

    /// <summary>Zero for a polygon.</summary>
    public float Radius { get; }

    public Vector2 Min { get; }

    public Vector2 Max { get; }

    private bool IsCircle => _vertexes.Length == 0;

    /// <summary>How far the point lies outside the surface (negative inside), and the way out.</summary>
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
    /// The share of the way after which a circle that starts outside comes to this surface. A circle that moves along the
    /// surface or away from it does not.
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

    /// <summary>Whether the edge crosses the line from the point to the right: an odd number of such edges is around it.</summary>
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

    /// <summary>For a point on the surface, whose two sides look alike.</summary>
    private Vector2 FindWayOut(Vector2 point, Vector2 side)
    {
        var probe = point + side * 0.001f;
        var inside = false;
        for (int i = 0, j = _vertexes.Length - 1; i < _vertexes.Length; j = i++)
            inside ^= IsLeftOf(_vertexes[j], _vertexes[i], probe);
        return inside ? -side : side;
    }
}
