using System.Numerics;

namespace Engine.Graphics;

public static class TextDrawing
{
    /// <param name="batcher">Where it is drawn.</param>
    /// <param name="layout">What is drawn.</param>
    /// <param name="transform">From the layout to the units of the batch.</param>
    /// <param name="tint">Multiplies the colours of the text.</param>
    public static void Text(this Batcher batcher, TextLayout layout, in Matrix3x2 transform, Color32 tint)
    {
        foreach (ref readonly var glyph in layout.Glyphs)
            batcher.Quad(glyph.Page, glyph.Area, transform, glyph.Uv, glyph.Color * tint, glyph.Ink);
    }
}
