using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A corner of what a graphic draws.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct UiVertex(Vector2 position, Vector2 uv, Color32 color)
{
    /// <summary>In the units of the rectangle, around its pivot. Depth is only for those who turn it.</summary>
    public Vector3 Position = new(position, 0f);

    /// <summary>The place in the texture.</summary>
    public Vector2 Uv = uv;

    /// <summary>For shaders of their own, which find these two in "extra".</summary>
    public Vector2 Uv1;

    /// <inheritdoc cref="Uv1"/>
    public Vector2 Uv2;

    public Color32 Color = color;

    /// <summary>Belongs to the ink.</summary>
    public Color32 Dark;
}
