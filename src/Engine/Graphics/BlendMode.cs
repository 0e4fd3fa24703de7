namespace Engine.Graphics;

/// <summary>How a picture meets what is behind it.</summary>
public enum BlendMode : byte
{
    Alpha,
    Additive,
    Multiply,
    Screen,
}
