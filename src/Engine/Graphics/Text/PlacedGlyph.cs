using System.Numerics;

namespace Engine.Graphics;

/// <summary>A character or a picture at its position in a text.</summary>
public readonly record struct PlacedGlyph(Texture Page, Vector4 Uv, Rect Area, Color32 Color, Ink Ink);
