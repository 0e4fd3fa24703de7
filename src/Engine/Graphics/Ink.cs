namespace Engine.Graphics;

/// <summary>How the shader interprets the texture of a triangle. Triangles with different inks can share a draw.</summary>
[Flags]
public enum Ink : byte
{
    Picture = 0,

    /// <summary>A distance field. The red of the dark colour is added to the distances, which makes letters bolder.</summary>
    Text = 1 << 4,

    /// <summary>A line with soft edges, without a texture: u is half its width, v the distance from its middle, positive on the left.</summary>
    Stroke = 2 << 4,

    /// <summary>
    /// A corner of a rounded box, without a texture. The coordinates are relative to the centre of the corner's circle, in units of its
    /// radius. The red of the dark colour turns it into a ring of that width, the green blurs it.
    /// </summary>
    Corner = 3 << 4,

    /// <summary>Adds the colours to the background. Can be combined with any other ink.</summary>
    Additive = 4 << 4,
}
