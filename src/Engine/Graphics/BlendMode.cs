namespace Engine.Graphics;

/// <summary>How a picture is blended with the background.</summary>
public enum BlendMode : byte
{
    Alpha,
    Additive,
    Multiply,
    Screen,
}
