using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Draws a line through points.</summary>
public sealed class LineRenderer : Renderer
{
    // Shared by all lines, because they are drawn one after the other.
    private static readonly StrokeBuilder Strokes = new();

    private readonly List<Vector2> _points = [];
    private Vector2[] _placed = [];

    /// <summary>The points of the line. The setter copies them.</summary>
    public IReadOnlyList<Vector2> Positions
    {
        get => _points;
        set => SetPositions([.. value]);
    }

    /// <summary>Whether the points are in world units instead of those of the object.</summary>
    public bool UseWorldSpace { get; set; } = true;

    /// <summary>The width in world units, regardless of the object's scale.</summary>
    public float StartWidth { get; set; } = 1f;

    /// <inheritdoc cref="StartWidth"/>
    public float EndWidth { get; set; } = 1f;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    /// <summary>Whether the last point is connected to the first one.</summary>
    public bool Loop { get; set; }

    /// <summary>The number of vertices that round each end.</summary>
    public int CapVertices { get; set; }

    /// <summary>The number of vertices that round each corner.</summary>
    public int CornerVertices { get; set; }

    public void SetPositions(ReadOnlySpan<Vector2> positions)
    {
        CollectionsMarshal.SetCount(_points, positions.Length);
        positions.CopyTo(CollectionsMarshal.AsSpan(_points));
    }

    protected internal override Rect Measure(in Matrix3x2 world)
    {
        if (_points.Count == 0)
            return new Rect(world.M31, world.M32, 0f, 0f);
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var point in Place(world))
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        var margin = new Vector2(Math.Max(StartWidth, EndWidth));
        return Rect.FromMinMax(min - margin, max + margin);
    }

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        var stroke = new Stroke(StartWidth, EndWidth, Tint(StartColor), Tint(EndColor), Loop, CapVertices, CornerVertices);
        Strokes.Build(Place(world), stroke, batcher.PixelSize);
        batcher.Triangles(Texture2D.White, Strokes.Vertices, Strokes.Indices, Matrix3x2.Identity, Ink.Stroke);
    }

    /// <summary>Returns the points in world units.</summary>
    private ReadOnlySpan<Vector2> Place(in Matrix3x2 world)
    {
        if (UseWorldSpace)
            return CollectionsMarshal.AsSpan(_points);
        if (_placed.Length < _points.Count)
            _placed = new Vector2[_points.Capacity];
        for (var i = 0; i < _points.Count; i++)
            _placed[i] = Vector2.Transform(_points[i], world);
        return _placed.AsSpan(0, _points.Count);
    }
}
