using Raylib_cs;

namespace Engine.Graphics;

/// <summary>Rasterizes glyphs into the shared pages.</summary>
internal static unsafe class GlyphRasterizer
{
    private const int TexelsPerEm = 48;

    // Pictures with 3 times the resolution of the field keep corners and thin strokes in place.
    private const int Scale = 3;

    public static Glyph Rasterize(FontFile file, int codepoint)
    {
        var advance = (float)file.Advance(file.GlyphIndex(codepoint)) / file.UnitsPerEm;
        var lineUnits = file.Ascender - file.Descender;
        var lineHeight = (int)MathF.Round((float)TexelsPerEm * Scale * lineUnits / file.UnitsPerEm);
        var pixelsPerUnit = (float)lineHeight / lineUnits;

        GlyphInfo* glyph;
        fixed (byte* data = file.Data)
            glyph = Raylib.LoadFontData(data, file.Data.Length, lineHeight, &codepoint, 1, FontType.Default);
        if (glyph is null)
            return new Glyph(null, default, default, advance);

        try
        {
            var image = glyph->Image;
            var coverage = new ReadOnlySpan<byte>(image.Data, image.Data is null ? 0 : image.Width * image.Height);
            if (coverage.IndexOfAnyExcept((byte)0) < 0)
                return new Glyph(null, default, default, advance);

            const int Spread = GlyphPage.Spread;
            var field = DistanceField.Create(coverage, image.Width, image.Height, Scale, Spread, out var width, out var height);
            var (page, uv) = GlyphPage.Add(field, width, height);

            // OffsetY is measured from the top of the line, which is a whole number of pixels above the base line.
            var top = (int)(file.Ascender * pixelsPerUnit) - glyph->OffsetY;
            var pixelsPerEm = pixelsPerUnit * file.UnitsPerEm;
            var area = new Rect(
                (glyph->OffsetX - Spread * Scale) / pixelsPerEm,
                (top - image.Height - Spread * Scale) / pixelsPerEm,
                width * Scale / pixelsPerEm,
                height * Scale / pixelsPerEm);
            return new Glyph(page, uv, area, advance);
        }
        finally
        {
            Raylib.UnloadFontData(glyph, 1);
        }
    }
}
