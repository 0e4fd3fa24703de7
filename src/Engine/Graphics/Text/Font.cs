using System.Text;

namespace Engine.Graphics;

/// <summary>
/// A typeface whose characters are rasterized on first use. Missing characters come from the <see cref="Fallbacks"/>, in order, then from
/// the system's fonts. If no font has a character, it becomes an empty box.
/// </summary>
public sealed class Font
{
    private readonly FontFile _file;
    private readonly Dictionary<int, Glyph> _glyphs = [];
    private readonly Dictionary<(int Left, int Right), float> _kerning = [];
    private Glyph? _box;

    private Font(string name, FontFile file)
    {
        Name = name;
        _file = file;
    }

    /// <summary>The regular weight of the typeface that comes with the program.</summary>
    public static Font Default => BuiltInFonts.Default;

    public string Name { get; }

    /// <summary>Fonts for missing characters. Call <see cref="ForgetMissing"/> after a change, because characters are cached.</summary>
    public List<Font> Fallbacks { get; } = [];

    /// <summary>The height above the base line, for a font size of 1.</summary>
    public float Ascender => (float)_file.Ascender / _file.UnitsPerEm;

    /// <summary>The depth below the base line as a negative number, for a font size of 1.</summary>
    public float Descender => (float)_file.Descender / _file.UnitsPerEm;

    /// <summary>The distance between two base lines, for a font size of 1.</summary>
    public float LineHeight => Ascender - Descender + (float)_file.LineGap / _file.UnitsPerEm;

    /// <summary>Returns a font of the program, such as "Inter-Bold". If the name is unknown, logs an error and returns the default.</summary>
    public static Font Find(string name) => BuiltInFonts.Find(name);

    public bool Has(int codepoint) => _file.GlyphIndex(codepoint) != 0;

    /// <summary>Whether this font, its fallbacks and the system's fonts have all letters of a text.</summary>
    public bool CanDraw(string text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            if (Rune.IsLetter(rune) && !Has(rune.Value) && !Fallbacks.Exists(font => font.Has(rune.Value)) && SystemFonts.Find(rune.Value) is null)
                return false;
        }
        return true;
    }

    public Glyph GetGlyph(int codepoint)
    {
        if (!_glyphs.TryGetValue(codepoint, out var glyph))
            _glyphs[codepoint] = glyph = FindGlyph(codepoint);
        return glyph;
    }

    /// <summary>Returns the kerning of two characters for a font size of 1. Negative values bring them closer together.</summary>
    public float GetKerning(int left, int right)
    {
        if (!_kerning.TryGetValue((left, right), out var kerning))
        {
            var (first, second) = (_file.GlyphIndex(left), _file.GlyphIndex(right));
            kerning = first == 0 || second == 0 ? 0f : (float)_file.Kerning(first, second) / _file.UnitsPerEm;
            _kerning[(left, right)] = kerning;
        }
        return kerning;
    }

    /// <summary>Clears the cached characters that come from other fonts or are missing, so that they are looked up again.</summary>
    public void ForgetMissing()
    {
        foreach (var (codepoint, _) in _glyphs)
        {
            if (!Has(codepoint))
                _glyphs.Remove(codepoint);
        }
    }

    internal static Font Create(string name, byte[] data) => new(name, new FontFile(data));

    private Glyph FindGlyph(int codepoint)
    {
        if (Has(codepoint))
            return GlyphRasterizer.Rasterize(_file, codepoint);
        foreach (var font in Fallbacks)
        {
            if (font.Has(codepoint))
                return font.GetGlyph(codepoint);
        }
        if (SystemFonts.Find(codepoint) is { } system)
            return system.GetGlyph(codepoint);
        if (codepoint is < 0x20 or >= 0x7F and < 0xA0 or >= 0x200B and <= 0x200F or >= 0xFE00 and <= 0xFE0F or 0xFEFF)
            return new Glyph(null, default, default, 0f);
        GraphicsLog.ErrorOnce($"No font has the character U+{codepoint:X4}.");
        return _box ??= CreateBox();
    }

    private static Glyph CreateBox()
    {
        const int Width = 48, Height = 68, Border = 6;
        var coverage = new byte[Width * Height];
        for (var i = 0; i < coverage.Length; i++)
        {
            var (x, y) = (i % Width, i / Width);
            if (Math.Min(Math.Min(x, y), Math.Min(Width - 1 - x, Height - 1 - y)) < Border)
                coverage[i] = 255;
        }
        var field = DistanceField.Create(coverage, Width, Height, 2, GlyphPage.Spread, out var width, out var height);
        var (page, uv) = GlyphPage.Add(field, width, height);
        const float Margin = GlyphPage.Spread / 48f;
        return new Glyph(page, uv, new Rect(0.06f - Margin, -Margin, width / 48f, height / 48f), 0.62f);
    }
}
