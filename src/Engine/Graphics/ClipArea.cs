namespace Engine.Graphics;

/// <summary>A rectangle in pixels of the target, from its bottom left.</summary>
internal readonly record struct ClipArea(int X, int Y, int Width, int Height)
{
    /// <summary>Returns the common area, which is empty if the two don't overlap.</summary>
    public ClipArea Intersect(in ClipArea other)
    {
        var (x, y) = (Math.Max(X, other.X), Math.Max(Y, other.Y));
        var (right, top) = (Math.Min(X + Width, other.X + other.Width), Math.Min(Y + Height, other.Y + other.Height));
        return new ClipArea(x, y, Math.Max(right - x, 0), Math.Max(top - y, 0));
    }
}
