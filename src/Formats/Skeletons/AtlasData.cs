namespace Formats.Skeletons;

/// <summary>Where the pictures of figures lie in their page.</summary>
/// <param name="Width">Of the page, in pixels.</param>
/// <param name="Height">Of the page, in pixels.</param>
/// <param name="Pictures">By the numbers that pieces give.</param>
public sealed record AtlasData(int Width, int Height, AtlasRect[] Pictures);

/// <summary>In pixels from the bottom left of the page.</summary>
public readonly record struct AtlasRect(int X, int Y, int Width, int Height);
