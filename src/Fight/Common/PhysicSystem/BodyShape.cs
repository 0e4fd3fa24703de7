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
            normal = GetOutwardNormal(point, surface == Vector2.zero ? Vector2.up : surface.normalized);
        return inside ? -depth : depth;
    }

    /// <summary>
    /// Finds the share of the displacement after which a circle that starts outside hits this shape. Returns false if there is no hit, or if the
    /// circle moves along the surface or away from it.
    /// </summary>
    public bool Sweep(Vector2 start, Vector2 displacement, float radius, out float share, out Vector2 normal)
    {
        share = float.MaxValue;
        normal = default;
        if (IsCircle)
        {
            SweepPoint(start, displacement, Radius + radius, ref share, ref normal);
            return share <= 1f;
        }

        for (int i = 0, j = _vertexes.Length - 1; i < _vertexes.Length; j = i++)
        {
            SweepEdge(start - _vertexes[j], displacement, _vertexes[i] - _vertexes[j], radius, ref share, ref normal);
            SweepPoint(start - _vertexes[i], displacement, radius, ref share, ref normal);
        }

        return share <= 1f;
    }

    /// <summary>Whether the edge crosses the horizontal ray to the right of the point. A point with an odd number of crossings is inside.</summary>
    private static bool IsLeftOf(Vector2 a, Vector2 b, Vector2 point) =>
        b.y > point.y != a.y > point.y && point.x < (a.x - b.x) * (point.y - b.y) / (a.y - b.y) + b.x;

    private static void SweepEdge(Vector2 start, Vector2 displacement, Vector2 edge, float radius, ref float share, ref Vector2 normal)
    {
        var length = edge.magnitude;
        if (length <= 0f)
            return;
        var edgeNormal = new Vector2(edge.y, -edge.x) / length;
        var distance = Vector2.Dot(start, edgeNormal);
        if (distance < 0f)
        {
            edgeNormal = -edgeNormal;
            distance = -distance;
        }

        var approach = -Vector2.Dot(displacement, edgeNormal);
        if (approach <= ApproachThreshold)
            return;
        var hitShare = Mathf.Max(0f, (distance - radius) / approach);
        if (hitShare >= share || hitShare > 1f)
            return;
        var positionOnEdge = Vector2.Dot(start + displacement * hitShare, edge) / length;
        if (positionOnEdge < 0f || positionOnEdge > length)
            return;
        share = hitShare;
        normal = edgeNormal;
    }

    private static void SweepPoint(Vector2 start, Vector2 displacement, float radius, ref float share, ref Vector2 normal)
    {
        var distance = start.magnitude;
        var approach = -Vector2.Dot(start, displacement);
        if (approach <= ApproachThreshold * distance)
            return;
        var hitShare = 0f;
        if (distance > radius)
        {
            var sqrLength = displacement.SqrMagnitude();
            var discriminant = approach * approach - sqrLength * (start.SqrMagnitude() - radius * radius);
            if (discriminant < 0f)
                return;
            hitShare = Mathf.Max(0f, (approach - Mathf.Sqrt(discriminant)) / sqrLength);
        }

        if (hitShare >= share || hitShare > 1f)
            return;
        share = hitShare;
        normal = (start + displacement * hitShare).normalized;
    }

    /// <summary>Returns the outward normal at a point that is exactly on the surface.</summary>
    private Vector2 GetOutwardNormal(Vector2 point, Vector2 edgeNormal)
    {
        var probe = point + edgeNormal * 0.001f;
        var inside = false;
        for (int i = 0, j = _vertexes.Length - 1; i < _vertexes.Length; j = i++)
            inside ^= IsLeftOf(_vertexes[j], _vertexes[i], probe);
        return inside ? -edgeNormal : edgeNormal;
    }
}
