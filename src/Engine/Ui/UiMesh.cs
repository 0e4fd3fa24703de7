using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>The geometry of a graphic: quads of four vertices each, clockwise from the bottom left.</summary>
public sealed class UiMesh
{
    private readonly List<UiVertex> _vertices = [];
    private readonly List<Run> _runs = [];
    private (Texture Texture, Ink Ink) _last = (Texture2D.White, Ink.Picture);

    public int Count => _vertices.Count;

    public Span<UiVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    /// <summary>The axis-aligned bounding box.</summary>
    internal Rect Bounds { get; private set; }

    internal ReadOnlySpan<Run> Runs => CollectionsMarshal.AsSpan(_runs);

    public void Clear()
    {
        _vertices.Clear();
        _runs.Clear();
    }

    /// <summary>Allocates memory for a number of quads in advance, so that a growing mesh doesn't allocate during a match.</summary>
    public void Reserve(int quads) => _vertices.EnsureCapacity(quads * 4);

    /// <summary>Adds a quad with the texture of the previous one, even if the mesh was cleared since.</summary>
    public void AddQuad(in UiVertex bottomLeft, in UiVertex topLeft, in UiVertex topRight, in UiVertex bottomRight) =>
        AddQuad(_last.Texture, _last.Ink, bottomLeft, topLeft, topRight, bottomRight);

    /// <param name="material">A material that replaces the one of the graphic.</param>
    public void AddQuad(
        Texture texture,
        Ink ink,
        in UiVertex bottomLeft,
        in UiVertex topLeft,
        in UiVertex topRight,
        in UiVertex bottomRight,
        Material? material = null)
    {
        _last = (texture, ink);
        _vertices.Add(bottomLeft);
        _vertices.Add(topLeft);
        _vertices.Add(topRight);
        _vertices.Add(bottomRight);
        if (_runs.Count > 0 && _runs[^1].Texture == texture && _runs[^1].Ink == ink && _runs[^1].Material == material)
            _runs[^1] = _runs[^1] with { End = _vertices.Count };
        else
            _runs.Add(new Run(texture, ink, _vertices.Count, material));
    }

    /// <param name="uv">The left, bottom, right and top edge in the texture.</param>
    public void AddQuad(Texture texture, in Rect area, Vector4 uv, Color32 color, Ink ink = Ink.Picture) => AddQuad(
        texture,
        ink,
        new UiVertex(area.Min, new Vector2(uv.X, uv.Y), color),
        new UiVertex(new Vector2(area.X, area.YMax), new Vector2(uv.X, uv.W), color),
        new UiVertex(area.Max, new Vector2(uv.Z, uv.W), color),
        new UiVertex(new Vector2(area.XMax, area.Y), new Vector2(uv.Z, uv.Y), color));

    /// <summary>Appends another mesh, transformed and tinted.</summary>
    internal void Add(UiMesh other, in Matrix3x2 transform, Color32 tint)
    {
        var start = _vertices.Count;
        foreach (ref readonly var run in other.Runs)
            _runs.Add(run with { End = start + run.End });
        foreach (var vertex in other.Vertices)
        {
            var position = Vector2.Transform(new Vector2(vertex.Position.X, vertex.Position.Y), transform);
            _vertices.Add(vertex with { Position = new Vector3(position, 0f), Color = vertex.Color * tint });
        }
    }

    internal void Finish()
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref readonly var vertex in Vertices)
        {
            var position = new Vector2(vertex.Position.X, vertex.Position.Y);
            (min, max) = (Vector2.Min(min, position), Vector2.Max(max, position));
        }
        Bounds = Count == 0 ? default : Rect.FromMinMax(min, max);
    }

    /// <summary>The vertices up to <c>End</c> that share a texture, an ink and a material. Null stands for the graphic's material.</summary>
    internal readonly record struct Run(Texture Texture, Ink Ink, int End, Material? Material = null);
}
