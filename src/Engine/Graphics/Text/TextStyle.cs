namespace Engine.Graphics;

/// <summary>How a stretch of text looks.</summary>
/// <param name="Font">The typeface.</param>
/// <param name="Size">The font size, in the units that the text is laid out in.</param>
/// <param name="Color">Of its characters.</param>
/// <param name="Rise">How far it stands above the base line.</param>
public readonly record struct TextStyle(Font Font, float Size, Color32 Color, float Rise = 0f);
