using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>
/// Where a renderer is in this frame. Drawing jumps between thousands of them in the order of depth, so those that are a single
/// quad leave all it takes here, and their scattered objects aren't touched again.
/// </summary>
internal struct Placement
{
    /// <summary>From the object to the plane of the world; from the unit square, if there is a texture.</summary>
    public Matrix3x2 World;

    /// <summary>The corners of the upright rectangle around it in the world.</summary>
    public Vector2 Min;
    public Vector2 Max;

    public bool IsSeen;

    /// <summary>Set for a single quad in the standard material.</summary>
    public Texture? Texture;
    public Vector4 Uv;
    public Color32 Color;
    public Color32 Dark;

    public readonly bool IsWithin(Vector2 min, Vector2 max) => Max.X >= min.X && Min.X <= max.X && Max.Y >= min.Y && Min.Y <= max.Y;
}
