/*
 * Draws a mesh by copying its vertices into a buffer of its own, with the renderer's tint
 * multiplied in, and handing them to the batcher with the world matrix. The mesh itself is left
 * unchanged.
 */
using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Draws a mesh with the texture of its material.</summary>
public sealed class MeshRenderer : Renderer
{
    private Vertex[] _tinted = [];

    public Mesh? Mesh { get; set; }

    protected internal override Rect Measure(in Matrix3x2 world) =>
        Mesh is null ? new Rect(world.M31, world.M32, 0f, 0f) : Mesh.Bounds.Transform(world);

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        if (Mesh is null)
            return;
        var vertices = Mesh.Vertices;
        // The buffer only grows, so it can be longer than the current mesh and is cut to length
        // when drawn.
        if (_tinted.Length < vertices.Length)
            _tinted = new Vertex[vertices.Length];
        var tint = Tint(Color.White);
        for (var i = 0; i < vertices.Length; i++)
        {
            var vertex = vertices[i];
            _tinted[i] = new Vertex(vertex.Position, vertex.Uv, vertex.Color * tint, Dark);
        }
        var texture = Material?.MainTexture ?? Texture2D.White;
        batcher.Triangles(texture, _tinted.AsSpan(0, vertices.Length), Mesh.Indices, world);
    }
}
