/*
 * Turns debug shapes into stroke triangles each time a camera reports that it has rendered. While
 * the component is enabled, Draw is subscribed to Camera.Rendered; it stores the batcher and
 * passes this object to each drawable, which calls back into DrawPoly or the variants with text.
 * Polygons go to the batcher at once, while texts go to a TextVisualizer on a child object,
 * created for the first label. The drawing methods need the batcher that Draw stores, so they must
 * not be called before it.
 */
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Client.Fight.DebugDrawing;
using Game.Common.Base;
using Color = Game.Client.Fight.DebugDrawing.Color;

namespace Game.Client.DevTools;

/// <summary>Draws the debug shapes as lines over the world, with labels near the player.</summary>
public sealed class Visualizer : Component, IDebugDrawer
{
    private const int GridHalfSize = 20;
    private const float LinePixels = 1.5f;
    private const int SortingOrder = 999;

    private readonly StrokeBuilder _strokes = new();
    private TextVisualizer? _textVisualizer;
    private Batcher _batcher = null!;

    /// <summary>The opacity of all lines.</summary>
    public float Alpha { get; set; } = 1f;

    public bool DrawGrid { get; set; }

    public Vector2 CurrentPlayerPosition { get; set; }

    [Authored(false)]
    public IEnumerable<IDebugDrawable>? DebugDrawables { get; set; }

    public void DrawPoly(Color color, Polygon polygon)
    {
        ArgumentNullException.ThrowIfNull(polygon);
        var points = polygon.Points;
        if (points.Length < 2)
            return;
        // Up to 64 corners (512 bytes) stay on the stack; a larger polygon gets an array, so its
        // size can't exhaust the stack.
        Span<System.Numerics.Vector2> corners = points.Length <= 64
            ? stackalloc System.Numerics.Vector2[points.Length]
            : new System.Numerics.Vector2[points.Length];
        for (var i = 0; i < points.Length; i++)
            corners[i] = new System.Numerics.Vector2(points[i].x, points[i].y);
        var ink = new Engine.Graphics.Color(color.r, color.g, color.b, Alpha);
        var width = _batcher.PixelSize * LinePixels;
        // Two points give an open line; from three on, the last corner is joined to the first.
        _strokes.Build(corners, new Stroke(width, width, ink, ink, IsLoop: points.Length > 2), _batcher.PixelSize);
        _batcher.Triangles(Texture2D.White, _strokes.Vertices, _strokes.Indices, PlaneOf(Transform), Ink.Stroke);
    }

    public void DrawPolyWithText(Color color, Polygon polygon, long id, string text, Vector2 position)
    {
        DrawPoly(color, polygon);
        if (_textVisualizer is null)
        {
            var labels = new SceneObject("_textVisualizer");
            labels.Transform.SetParent(Transform, keepWorld: false);
            _textVisualizer = labels.AddComponent<TextVisualizer>();
            // Draw copies the position only to an existing TextVisualizer, so one created in the
            // middle of a pass needs it here, before its first distance check.
            _textVisualizer.PlayerPosition = CurrentPlayerPosition;
        }
        _textVisualizer.ProcessDebugText(id, position, text, color.ToVellum());
    }

    public void DrawPhysicsPolyWithText(Color color, Polygon polygon, long id, string text, Vector2 position) =>
        DrawPolyWithText(color, polygon, id, text, position);

    protected override void OnEnable()
    {
        var group = SceneObject.GetComponent<SortingGroup>() ?? SceneObject.AddComponent<SortingGroup>();
        (group.SortingLayerName, group.SortingOrder) = ("Main", SortingOrder);
        Camera.Rendered += Draw;
    }

    protected override void OnDisable() => Camera.Rendered -= Draw;

    private static System.Numerics.Matrix3x2 PlaneOf(Transform transform)
    {
        var world = transform.LocalToWorld;
        // Keeps the x and y parts of the two plane axes and of the translation (M41, M42); depth
        // is dropped.
        return new System.Numerics.Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
    }

    private void Draw(Camera camera, Batcher batcher)
    {
        // Tests the bit of this object's layer: for layer 3, a mask of 0b1000 gives 1 and draws,
        // 0b0111 gives 0 and skips the camera.
        if ((camera.CullingMask >> SceneObject.Layer & 1) == 0)
            return;
        _batcher = batcher;
        if (_textVisualizer is not null)
        {
            // Judges by the ids of the previous pass: a label last requested in pass 1 survives
            // the Clean of pass 2 and goes in pass 3.
            _textVisualizer.Clean();
            _textVisualizer.PlayerPosition = CurrentPlayerPosition;
        }
        try
        {
            // The first exception ends the whole pass, so the remaining drawables and the grid are
            // left out of it.
            foreach (var drawable in DebugDrawables ?? [])
                drawable.Draw(this);
            if (DrawGrid)
                DrawGridLines();
        }
        catch (Exception)
        {
            // Entities may be incomplete. The next frame tries again.
        }
    }

    private void DrawGridLines()
    {
        // i runs from -20 to 19, which gives 40 horizontal and 40 vertical lines, one unit apart.
        for (var i = -GridHalfSize; i < GridHalfSize; i++)
        {
            this.DrawLine(Color.red, new Vector2(-GridHalfSize, i), new Vector2(GridHalfSize, i));
            this.DrawLine(Color.red, new Vector2(i, -GridHalfSize), new Vector2(i, GridHalfSize));
        }
    }
}
