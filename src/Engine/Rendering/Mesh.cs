using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>A triangle mesh. It has no normals, because the world has no lighting.</summary>
public sealed class Mesh
{
    private Vertex[] _vertices = [];
    private ushort[] _indices = [];

    public string Name { get; set; } = "";

    public ReadOnlySpan<Vertex> Vertices => _vertices;

    /// <summary>Indexes of the vertices, three for each triangle.</summary>
    public ReadOnlySpan<ushort> Indices => _indices;

    /// <summary>The bounding rectangle of all vertices.</summary>
    public Rect Bounds { get; private set; }

    /// <summary>Replaces all vertices and triangles.</summary>
    /// <param name="points">The positions of the vertices.</param>
    /// <param name="uvs">The texture coordinates of the vertices, or empty.</param>
    /// <param name="triangles">Indexes of the vertices, three for each triangle.</param>
    public void Set(ReadOnlySpan<Vector2> points, ReadOnlySpan<Vector2> uvs, ReadOnlySpan<int> triangles)
    {
        if (!uvs.IsEmpty && uvs.Length != points.Length)
            throw new ArgumentException($"{uvs.Length} texture places for {points.Length} corners.", nameof(uvs));
        if (triangles.Length % 3 != 0)
            throw new ArgumentException($"{triangles.Length} corners don't make whole triangles.", nameof(triangles));

        if (_vertices.Length != points.Length)
            _vertices = new Vertex[points.Length];
        if (_indices.Length != triangles.Length)
            _indices = new ushort[triangles.Length];
        var (min, max) = points.IsEmpty ? default : (points[0], points[0]);
        for (var i = 0; i < points.Length; i++)
        {
            _vertices[i] = new Vertex(points[i], uvs.IsEmpty ? default : uvs[i], Color32.White);
            (min, max) = (Vector2.Min(min, points[i]), Vector2.Max(max, points[i]));
        }
        for (var i = 0; i < triangles.Length; i++)
            _indices[i] = checked((ushort)triangles[i]);
        Bounds = Rect.FromMinMax(min, max);
    }
}
