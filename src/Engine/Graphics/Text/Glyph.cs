using System.Numerics;

namespace Engine.Graphics;

/// <summary>A character's picture and measures, all for a font size of 1.</summary>
/// <param name="Page">Where its picture lies; none for blanks.</param>
/// <param name="Uv">The left, bottom, right and top edge in the page.</param>
/// <param name="Area">Where the picture goes, from the pen on the base line.</param>
/// <param name="Advance">How far the pen moves.</param>
public sealed record Glyph(Texture? Page, Vector4 Uv, Rect Area, float Advance);
