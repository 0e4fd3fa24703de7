using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>
/// Where a renderer is in this frame. Drawing jumps between thousands of them in the order of depth, so those that are a single
/// quad leave all it takes here, and their scattered objects aren't touched again.
/// </summary>
internal struct Placement
{
    /// <summary>From the unit square to what it covers in the world, or to the upright rectangle around that.</summary>
    public Matrix3x2 Area;

    /// <summary>Set for a single quad in the standard material.</summary>
    public Sprite? Sprite;
    public Color32 Color;
    public Color32 Dark;

    public readonly bool IsWithin(Vector2 min, Vector2 max)
    {
        var (corner, right, up) = (Area.Translation, new Vector2(Area.M11, Area.M12), new Vector2(Area.M21, Area.M22));
        var least = corner + Vector2.Min(right, Vector2.Zero) + Vector2.Min(up, Vector2.Zero);
        var most = corner + Vector2.Max(right, Vector2.Zero) + Vector2.Max(up, Vector2.Zero);
        return most.X >= min.X && least.X <= max.X && most.Y >= min.Y && least.Y <= max.Y;
    }
}
