using System.Numerics;

namespace Engine.Graphics;

public static class TextDrawing
{
    /// <param name="transform">The transformation from the layout to the units of the batch.</param>
    /// <param name="tint">The colour to multiply the text's colours by.</param>
    public static void Text(this Batcher batcher, TextLayout layout, in Matrix3x2 transform, Color32 tint)
    {
        foreach (ref readonly var glyph in layout.Glyphs)
            batcher.Quad(glyph.Page, glyph.Area, transform, glyph.Uv, glyph.Color * tint, glyph.Ink);
    }
}
