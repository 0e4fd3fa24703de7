namespace Game.Common.Fight.PhysicSystem;

/// <summary>Calculates the outlines of solid objects, on both sides: players have to be stopped exactly where their clients predict it.</summary>
public static class ArenaOutlines
{
    private const int WallPartCount = 10;
    private const float WallHalfWidth = 0.3f;
    private const float WallOverlap = 0.15f;
    private const float RingShare = 1.1f;

    /// <summary>The height of a circle on the ground relative to its width, as the camera sees it from its angle.</summary>
    public const float IsometricCoefficient = 0.6f;

    /// <summary>Returns an obstacle's outline, relative to its position.</summary>
    public static Polygon Obstacle(int obstacleDefId, Vector2 scale, float rotation)
    {
        var points = Array.ConvertAll(
            BaseDataFacade.Instance.ObstacleDefs[obstacleDefId].Polygon.Points, point => (point * scale).Rotate(rotation));
        // Mirroring has reversed the order of the corners.
        if (scale.x * scale.y < 0f)
            Array.Reverse(points);
        return new Polygon(points);
    }

    /// <summary>Returns the polygons that form a closed ring.</summary>
    public static Vector2[][] WallRing(Vector2 center, float radius)
    {
        var polygons = new Vector2[WallPartCount][];
        for (var i = 0; i < WallPartCount; i++)
            polygons[i] = WallPart(RingPoint(center, radius, i + 1), RingPoint(center, radius, i));
        return polygons;
    }

    private static Vector2[] WallPart(Vector2 from, Vector2 to)
    {
        var forward = (to - from).normalized;
        var aside = forward.Rotate(90f) * WallHalfWidth;
        var near = from - forward * WallOverlap;
        var far = to + forward * WallOverlap;
        // The corners are slightly shifted. If edges of two parts were exactly in line, a body that slides along them would get stuck.
        return [Lift(near - aside, 1), Lift(near + aside, 2), Lift(far + aside, 3), Lift(far - aside, 4)];
    }

    private static Vector2 Lift(Vector2 corner, int steps) => corner + new Vector2(0f, 0.01f * steps);

    private static Vector2 RingPoint(Vector2 center, float radius, int index)
    {
        var angle = index * 2f * MathF.PI / WallPartCount;
        return center + new Vector2(MathF.Cos(angle), MathF.Sin(angle) * IsometricCoefficient) * (radius * RingShare);
    }
}
