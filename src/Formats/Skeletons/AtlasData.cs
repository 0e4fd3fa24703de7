namespace Formats.Skeletons;

/// <summary>The positions of the pictures of figures on their texture page.</summary>
/// <param name="Width">The width of the page in pixels.</param>
/// <param name="Height">The height of the page in pixels.</param>
/// <param name="Pictures">The pictures, by the index in <see cref="PieceData.Picture"/>.</param>
public sealed record AtlasData(int Width, int Height, AtlasRect[] Pictures);

/// <summary>A rectangle in pixels, from the bottom left corner of the page.</summary>
public readonly record struct AtlasRect(int X, int Y, int Width, int Height);
