namespace Engine.Graphics;

/// <summary>Pixels of the target from its bottom left.</summary>
internal readonly record struct ClipArea(int X, int Y, int Width, int Height);
