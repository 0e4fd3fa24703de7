using System.Numerics;

namespace Engine.Graphics;

/// <summary>The picture and the measures of a character, for a font size of 1.</summary>
/// <param name="Page">The texture with the picture; null for blanks.</param>
/// <param name="Uv">The left, bottom, right and top edge of the picture in the texture.</param>
/// <param name="Area">The area of the picture, relative to the pen on the base line.</param>
/// <param name="Advance">The distance from this character to the next one.</param>
public sealed record Glyph(Texture? Page, Vector4 Uv, Rect Area, float Advance);
