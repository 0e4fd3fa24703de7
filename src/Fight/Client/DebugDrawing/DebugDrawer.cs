namespace Game.Client.Fight.DebugDrawing;

/// <summary>An object that can draw its outline and ranges for developers.</summary>
public interface IDebugDrawable
{
    void Draw(IDebugDrawer drawer);
}

/// <summary>Draws outlines over the arena, once per rendered frame.</summary>
public interface IDebugDrawer
{
    bool DrawGrid { get; set; }

    /// <summary>The player's position. Labels are only shown near it.</summary>
    Vector2 CurrentPlayerPosition { get; set; }

    /// <summary>The objects to draw in each frame, in this order.</summary>
    IEnumerable<IDebugDrawable>? DebugDrawables { get; set; }

    void DrawPoly(Color color, Polygon polygon);

    /// <summary>Draws a polygon with a label. The id identifies the label from frame to frame.</summary>
    void DrawPolyWithText(Color color, Polygon polygon, long id, string text, Vector2 position);

    void DrawPhysicsPolyWithText(Color color, Polygon polygon, long id, string text, Vector2 position);
}

public static class DebugDrawerExtensions
{
    private const int CirclePoints = 16;

    public static void DrawRect(this IDebugDrawer drawer, Color color, Rect rect) => drawer.DrawRectMinMax(color, rect.min, rect.max);

    public static void DrawRectMinMax(this IDebugDrawer drawer, Color color, Vector2 min, Vector2 max) =>
        drawer.DrawPoly(color, new Polygon([min, new(min.x, max.y), max, new(max.x, min.y)]));

    public static void DrawRectCenterSize(this IDebugDrawer drawer, Color color, Vector2 center, Vector2 size) =>
        drawer.DrawRectMinMax(color, center - size * 0.5f, center + size * 0.5f);

    public static void DrawCircle(this IDebugDrawer drawer, Color color, Vector2 center, float radius) =>
        drawer.DrawPoly(color, new Polygon(GenerateCircle(center, radius)));

    public static void DrawLine(this IDebugDrawer drawer, Color color, Vector2 start, Vector2 end) =>
        drawer.DrawPoly(color, new Polygon([start, end]));

    public static Vector2[] GenerateCircle(Vector2 center, float radius)
    {
        var points = new Vector2[CirclePoints];
        for (var i = 0; i < CirclePoints; i++)
        {
            var angle = i * MathF.PI * 2f / CirclePoints;
            points[i] = center + new Vector2(MathF.Sin(angle), MathF.Cos(angle)) * radius;
        }
        return points;
    }
}
