using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A vertex of a graphic.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct UiVertex(Vector2 position, Vector2 uv, Color32 color)
{
    /// <summary>The position in the rectangle, relative to its pivot. Z is only needed by effects that rotate the vertex.</summary>
    public Vector3 Position = new(position, 0f);

    public Vector2 Uv = uv;

    /// <summary>Additional values for custom shaders, which read <c>Uv1</c> and <c>Uv2</c> together as <c>extra</c>.</summary>
    public Vector2 Uv1;

    /// <inheritdoc cref="Uv1"/>
    public Vector2 Uv2;

    public Color32 Color = color;

    /// <summary>Parameters of the ink; see <see cref="Ink"/>.</summary>
    public Color32 Dark;
}
