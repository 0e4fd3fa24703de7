using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>A corner of a triangle.</summary>
/// <remarks>White parts of the texture get the normal colour, black parts the <see cref="Dark"/> one.</remarks>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector2 position, Vector2 uv, Color32 color, Color32 dark = default)
{
    public Vector2 Position = position;

    /// <summary>The position in the texture; (0, 0) is its bottom left.</summary>
    public Vector2 Uv = uv;

    public Color32 Color = color;

    /// <summary>The colour of black parts of the texture. The batcher replaces its alpha.</summary>
    public Color32 Dark = dark;
}
