using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine.Graphics;

public enum TextAlignment
{
    Left,
    Center,
    Right,
}

/// <summary>
/// Places characters; drawing is up to others. Append stretches of text, then call <see cref="Finish"/>. The origin is the top
/// left corner of the whole, y up. An instance can be used again without allocating.
/// </summary>
public sealed class TextLayout
{
    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<Line> _lines = [];
    private Line _line;
    private float _pen;
    private int _previous;
    private Font? _previousFont;

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);

    public Vector2 Size { get; private set; }

    public int LineCount => _lines.Count;

    public void Clear()
    {
        _glyphs.Clear();
        _lines.Clear();
        _line = default;
        _pen = 0f;
        _previousFont = null;
        Size = default;
    }

    public void Append(ReadOnlySpan<char> text, in TextStyle style)
    {
        Include(style);
        foreach (var rune in text.EnumerateRunes())
        {
            if (rune.Value == '\n')
            {
                EndLine();
                Include(style);
            }
            else if (rune.Value != '\r')
            {
                Append(rune, style);
            }
        }
    }

    /// <summary>Ends the last line and gives every line its place.</summary>
    public void Finish(TextAlignment alignment = TextAlignment.Left)
    {
        EndLine();
        var width = 0f;
        foreach (ref readonly var line in CollectionsMarshal.AsSpan(_lines))
            width = Math.Max(width, line.Width);

        var glyphs = CollectionsMarshal.AsSpan(_glyphs);
        var top = 0f;
        var first = 0;
        foreach (ref readonly var line in CollectionsMarshal.AsSpan(_lines))
        {
            var x = alignment switch
            {
                TextAlignment.Center => (width - line.Width) * 0.5f,
                TextAlignment.Right => width - line.Width,
                _ => 0f,
            };
            var baseLine = top - line.Ascender;
            foreach (ref var glyph in glyphs[first..line.GlyphEnd])
                glyph = glyph with { Area = glyph.Area with { X = glyph.Area.X + x, Y = glyph.Area.Y + baseLine } };
            first = line.GlyphEnd;
            top -= line.Height;
        }
        Size = new Vector2(width, -top);
    }

    private void Append(Rune rune, in TextStyle style)
    {
        var glyph = style.Font.GetGlyph(rune.Value);
        if (_previousFont == style.Font)
            _pen += style.Font.GetKerning(_previous, rune.Value) * style.Size;
        if (glyph.Page is not null)
        {
            var area = new Rect(
                _pen + glyph.Area.X * style.Size,
                style.Rise + glyph.Area.Y * style.Size,
                glyph.Area.Width * style.Size,
                glyph.Area.Height * style.Size);
            _glyphs.Add(new PlacedGlyph(glyph.Page, glyph.Uv, area, style.Color));
        }
        _pen += glyph.Advance * style.Size;
        _previous = rune.Value;
        _previousFont = style.Font;
    }

    /// <summary>Even an empty line is as high as its style.</summary>
    private void Include(in TextStyle style)
    {
        _line.Ascender = Math.Max(_line.Ascender, style.Font.Ascender * style.Size);
        _line.Height = Math.Max(_line.Height, style.Font.LineHeight * style.Size);
    }

    private void EndLine()
    {
        _line.Width = _pen;
        _line.GlyphEnd = _glyphs.Count;
        _lines.Add(_line);
        _line = default;
        _pen = 0f;
        _previousFont = null;
    }

    private struct Line
    {
        public float Width;
        public float Ascender;
        public float Height;
        public int GlyphEnd;
    }
}
