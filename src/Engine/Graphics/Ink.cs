namespace Engine.Graphics;

/// <summary>What the texture of a triangle means. Different inks share one draw.</summary>
[Flags]
public enum Ink : byte
{
    Picture = 0,

    /// <summary>The texture holds distances to an outline, to which red of the dark colour is added: that makes letters wider.</summary>
    Text = 1 << 4,

    /// <summary>A line with soft edges: u is half its width, v how far a point lies left of its middle. There is no texture.</summary>
    Stroke = 2 << 4,

    /// <summary>
    /// A corner of a rounded box, in units of its radius around the middle of the corner's circle. There is no texture. Of the dark
    /// colour, red makes it a ring of that width and green blurs it.
    /// </summary>
    Corner = 3 << 4,

    /// <summary>Adds light instead of covering; goes with any other ink.</summary>
    Additive = 4 << 4,
}
