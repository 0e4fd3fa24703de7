using System.Numerics;

namespace Engine.Graphics;

/// <summary>An axis-aligned rectangle. Y points up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float XMax => X + Width;

    public float YMax => Y + Height;

    public Vector2 Min => new(X, Y);

    public Vector2 Max => new(XMax, YMax);

    public Vector2 Size => new(Width, Height);

    public Vector2 Center => new(X + Width * 0.5f, Y + Height * 0.5f);

    public static Rect FromMinMax(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>Returns the bounding rectangle of this one after a transformation.</summary>
    public Rect Transform(in Matrix3x2 matrix)
    {
        var center = Vector2.Transform(Center, matrix);
        var half = new Vector2(
            MathF.Abs(matrix.M11 * Width) + MathF.Abs(matrix.M21 * Height),
            MathF.Abs(matrix.M12 * Width) + MathF.Abs(matrix.M22 * Height)) * 0.5f;
        return FromMinMax(center - half, center + half);
    }

    /// <summary>Returns the bounding rectangle of both; either may be missing or empty.</summary>
    public static Rect? Around(in Rect? a, in Rect? b)
    {
        if (a is not { Width: > 0f, Height: > 0f } first)
            return b;
        return b is { Width: > 0f, Height: > 0f } second
            ? FromMinMax(Vector2.Min(first.Min, second.Min), Vector2.Max(first.Max, second.Max))
            : a;
    }

    public bool Contains(Vector2 point) => point.X >= X && point.X < XMax && point.Y >= Y && point.Y < YMax;

    public bool Overlaps(in Rect other) => other.XMax > X && other.X < XMax && other.YMax > Y && other.Y < YMax;

    /// <summary>Returns the common area, which is empty if the two don't overlap.</summary>
    public Rect Intersect(in Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return FromMinMax(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }
}
