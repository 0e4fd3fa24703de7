using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>
/// Where a renderer is in this frame. Drawing jumps between thousands of them in the order of depth, so those that are a single
/// quad leave all it takes here, and their scattered objects aren't touched again.
/// </summary>
internal struct Placement
{
    /// <summary>The parallelogram that it covers in the world, or the upright rectangle around it.</summary>
    public Vector2 Corner;
    public Vector2 Right;
    public Vector2 Up;

    /// <summary>Set for a single quad in the standard material.</summary>
    public Sprite? Sprite;
    public Color32 Color;
    public Color32 Dark;

    /// <summary>Set for such a quad as long as nothing but its place can have changed since the last frame.</summary>
    public Transform? Moving;
    public uint Rank;

    /// <summary>Puts its sprite where the object is.</summary>
    public void Move(Vector2 place, Vector2 right, Vector2 up)
    {
        var area = Sprite!.Area;
        Corner = place + right * area.X + up * area.Y;
        Right = right * area.Width;
        Up = up * area.Height;
    }

    /// <summary>Whether any of it is inside an upright rectangle.</summary>
    /// <param name="center">The middle of the rectangle.</param>
    /// <param name="size">Its width and height.</param>
    public readonly bool IsWithin(Vector2 center, Vector2 size)
    {
        var distance = Vector2.Abs(Corner + Corner + Right + Up - center - center);
        return Vector2.LessThanOrEqualAll(distance, size + Vector2.Abs(Right) + Vector2.Abs(Up));
    }
}
