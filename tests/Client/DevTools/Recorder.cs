/*
 * Collects drawing calls as Shape records instead of showing them. Take hands over the list and
 * empties it, so a test sees only what was drawn since the previous Take, while the properties
 * simply keep what the overlay assigned.
 */
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;

namespace Client.Tests.DevTools;

internal sealed record Shape(Color Color, Polygon Polygon, string Text, Vector2 Position);

/// <summary>Records the shapes that would be drawn.</summary>
internal sealed class Recorder : IDebugDrawer
{
    private readonly List<Shape> _shapes = [];

    public bool DrawGrid { get; set; }

    public Vector2 CurrentPlayerPosition { get; set; }

    public IEnumerable<IDebugDrawable>? DebugDrawables { get; set; }

    /// <summary>
    /// Plain polygons get an empty text, so tests can filter by text without checking for null.
    /// </summary>
    public void DrawPoly(Color color, Polygon polygon) => _shapes.Add(new Shape(color, polygon, "", default));

    public void DrawPolyWithText(Color color, Polygon polygon, long id, string text, Vector2 position) =>
        _shapes.Add(new Shape(color, polygon, text, position));

    public void DrawPhysicsPolyWithText(Color color, Polygon polygon, long id, string text, Vector2 position) =>
        DrawPolyWithText(color, polygon, id, text, position);

    public Shape[] Take()
    {
        // A copy, which clearing the list doesn't affect.
        Shape[] shapes = [.. _shapes];
        _shapes.Clear();
        return shapes;
    }
}
