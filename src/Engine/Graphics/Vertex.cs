using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Graphics;

/// <summary>What the corners of a drawn triangle are made of.</summary>
/// <remarks>Normal colours multiply the picture; <see cref="Dark"/> is added where the picture is dark, opacity aside.</remarks>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector2 position, Vector2 uv, Color32 color, Color32 dark = default)
{
    public Vector2 Position = position;

    /// <summary>The place in the texture, (0, 0) at its bottom left.</summary>
    public Vector2 Uv = uv;

    public Color32 Color = color;

    /// <summary>The last byte belongs to the batcher.</summary>
    public Color32 Dark = dark;
}
