namespace Engine.Graphics;

/// <summary>What the texture of a triangle means. Different inks share one draw.</summary>
[Flags]
public enum Ink : byte
{
    Picture = 0,

    /// <summary>The texture holds distances to an outline.</summary>
    Text = 1 << 4,

    /// <summary>A line or shape whose v runs from -1 to 1 between its soft edges.</summary>
    Stroke = 2 << 4,

    /// <summary>Adds light instead of covering; goes with any other ink.</summary>
    Additive = 4 << 4,
}
