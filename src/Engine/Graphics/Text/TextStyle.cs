namespace Engine.Graphics;

/// <summary>The style of a part of a text.</summary>
/// <param name="Size">The font size, in the units of the layout.</param>
/// <param name="Rise">The height above the base line.</param>
public readonly record struct TextStyle(Font Font, float Size, Color32 Color, float Rise = 0f);
