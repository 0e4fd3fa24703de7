using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>
/// The position of a renderer in the current frame. Drawing goes through thousands of them in the order of depth. For those that are a single
/// quad, everything that drawing needs is stored here, which avoids a cache miss for each of their scattered objects.
/// </summary>
internal struct Placement
{
    /// <summary>The parallelogram that the renderer covers in the world, or its bounding rectangle.</summary>
    public Vector2 Corner;
    public Vector2 Right;
    public Vector2 Up;

    /// <summary>Only set if the renderer is a single quad with the standard material.</summary>
    public Sprite? Sprite;
    public Color32 Color;
    public Color32 Dark;

    /// <summary>The transform of a single quad, as long as nothing else about the quad can have changed since the last frame.</summary>
    public Transform? Moving;
    public uint Rank;

    /// <summary>Updates the parallelogram after the object has moved.</summary>
    public void Move(Vector2 position, Vector2 right, Vector2 up)
    {
        var area = Sprite!.Area;
        Corner = position + right * area.X + up * area.Y;
        Right = right * area.Width;
        Up = up * area.Height;
    }

    /// <summary>Whether the parallelogram's bounds overlap an axis-aligned rectangle.</summary>
    /// <param name="size">The width and height of the rectangle.</param>
    public readonly bool IsWithin(Vector2 center, Vector2 size)
    {
        var distance = Vector2.Abs(Corner + Corner + Right + Up - center - center);
        return Vector2.LessThanOrEqualAll(distance, size + Vector2.Abs(Right) + Vector2.Abs(Up));
    }
}
