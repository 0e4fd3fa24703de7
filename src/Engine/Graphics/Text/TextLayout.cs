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
/// Positions the characters of a text, but doesn't draw them. Append text, then call <see cref="Finish"/>. The origin is the top left corner of
/// the text, with y pointing up. An instance can be reused without allocating.
/// </summary>
public sealed class TextLayout
{
    private const int SoftHyphen = 0xAD;

    // Characters that can't begin a Japanese line, and those that can't end one.
    private const string Closing = "、。，．・：；？！ー～〜’”）］｝〕〉》」』】々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…‥%％,.:;?!)]}×";
    private const string Opening = "‘“（［｛〔〈《「『【([{";

    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<Line> _lines = [];

    // The measures of the current line: up to the last place where it can be broken, and after it.
    private Line _line;
    private Line _tail;
    private TextStyle _style;
    private Break _break;
    private float _pen;
    private int _previous;
    private Font? _previousFont;

    /// <summary>The width at which lines are wrapped, or 0 for none. Set it before appending text.</summary>
    public float WrapWidth { get; set; }

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);

    public Vector2 Size { get; private set; }

    public int LineCount => _lines.Count;

    /// <summary>Whether a word was too long for a line, and was broken at an arbitrary character.</summary>
    public bool HasCutWord { get; private set; }

    public void Clear()
    {
        _glyphs.Clear();
        _lines.Clear();
        StartLine();
        _tail = default;
        Size = default;
        HasCutWord = false;
    }

    public void Append(ReadOnlySpan<char> text, in TextStyle style)
    {
        Include(style);
        // Don't break before the last letter. It would be alone in its line, with only punctuation behind it.
        var last = text.TrimEnd(Closing).Length;
        foreach (var rune in text.EnumerateRunes())
        {
            last -= rune.Utf16SequenceLength;
            if (rune.Value == '\n')
            {
                EndLine();
                Include(style);
            }
            else if (rune.Value != '\r')
            {
                Append(rune, style, isLast: last == 0);
            }
        }
    }

    /// <summary>Appends a picture that flows with the text. Its height is the font's ascender.</summary>
    public void Append(Sprite picture, in TextStyle style)
    {
        Include(style);
        var height = style.Font.Ascender * style.Size;
        var width = height * picture.Rect.Width / picture.Rect.Height;
        MakeRoom(width);
        var area = new Rect(_pen, style.Rise - height * 0.12f, width, height);
        _glyphs.Add(new PlacedGlyph(picture.Texture, picture.Uv, area, new Color32(255, 255, 255, style.Color.A), Ink.Picture));
        _pen += width;
        _previousFont = null;
    }

    /// <summary>Ends the last line and positions all lines.</summary>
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
            Shift(glyphs[first..line.GlyphEnd], x, top - line.Ascender);
            first = line.GlyphEnd;
            top -= line.Height;
        }
        Size = new Vector2(width, -top);
    }

    private static void Shift(Span<PlacedGlyph> glyphs, float x, float y)
    {
        foreach (ref var glyph in glyphs)
            glyph = glyph with { Area = glyph.Area with { X = glyph.Area.X + x, Y = glyph.Area.Y + y } };
    }

    private static bool IsSpace(int codepoint) => codepoint is ' ' or 0x3000;

    /// <summary>Whether a line can be broken before and after the character, because its script has no spaces.</summary>
    private static bool CanBreakAround(int codepoint) => codepoint is >= 0x2E80 and <= 0x9FFF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFFEF;

    /// <summary>Whether the character is Korean. Korean has spaces, but words that are too long can be broken anywhere.</summary>
    private static bool IsKorean(int codepoint) => codepoint is >= 0xAC00 and <= 0xD7AF;

    private static bool IsOneOf(string signs, int codepoint) => codepoint <= char.MaxValue && signs.Contains((char)codepoint);

    private void Append(Rune rune, in TextStyle style, bool isLast)
    {
        if (rune.Value == SoftHyphen)
        {
            var hyphen = style.Font.GetGlyph('-').Advance * style.Size;
            if (_pen > 0f && _pen + hyphen <= WrapWidth)
            {
                AllowBreak(_pen + hyphen);
                _break = _break with { Pen = _pen, Hyphen = style };
            }
            return;
        }
        var glyph = style.Font.GetGlyph(rune.Value);
        if (_previousFont == style.Font)
            _pen += style.Font.GetKerning(_previous, rune.Value) * style.Size;
        var isSpace = IsSpace(rune.Value);
        var before = _previousFont is null ? 0 : _previous;
        // After a space, the break is allowed already, at a width without the space.
        if (!isLast && (CanBreakAround(rune.Value) || CanBreakAround(before)) && !IsSpace(before) && !IsOneOf(Closing, rune.Value) && !IsOneOf(Opening, before))
            AllowBreak(_pen);
        if (!isSpace)
            MakeRoom(glyph.Advance * style.Size, isCut: !IsKorean(rune.Value));
        if (glyph.Page is not null)
        {
            var area = new Rect(
                _pen + glyph.Area.X * style.Size,
                style.Rise + glyph.Area.Y * style.Size,
                glyph.Area.Width * style.Size,
                glyph.Area.Height * style.Size);
            _glyphs.Add(new PlacedGlyph(glyph.Page, glyph.Uv, area, style.Color, Ink.Text));
        }
        var end = _pen;
        _pen += glyph.Advance * style.Size;
        if (isSpace)
            AllowBreak(IsSpace(before) && _break.Pen > 0f ? _break.Width : end);
        else if (rune.Value is '-' or 0x200B)
            AllowBreak(_pen);
        _previous = rune.Value;
        _previousFont = style.Font;
    }

    /// <summary>Sets the style, whose height also applies to a line without characters.</summary>
    private void Include(in TextStyle style)
    {
        _style = style;
        _tail = Higher(_tail, MeasureLine(style));
    }

    private static Line MeasureLine(in TextStyle style) =>
        new() { Ascender = style.Font.Ascender * style.Size, Height = style.Font.LineHeight * style.Size };

    private static Line Higher(in Line a, in Line b) =>
        new() { Ascender = Math.Max(a.Ascender, b.Ascender), Height = Math.Max(a.Height, b.Height) };

    /// <param name="width">The width of the line if it is broken here, without spaces at its end.</param>
    private void AllowBreak(float width)
    {
        if (WrapWidth <= 0f)
            return;
        _line = Higher(_line, _tail);
        _tail = MeasureLine(_style);
        _break = new Break(width, _pen, _glyphs.Count);
    }

    private void MakeRoom(float width, bool isCut = false)
    {
        // The tolerance keeps texts from being broken in a width that was measured from the same text.
        if (WrapWidth <= 0f || _pen + width <= WrapWidth * 1.0001f || _pen <= 0f)
            return;
        if (_break.Pen <= 0f)
        {
            HasCutWord |= isCut;
            AllowBreak(_pen);
        }
        var rest = _break;
        if (rest.Hyphen is { } style)
        {
            var glyph = style.Font.GetGlyph('-');
            if (glyph.Page is not null)
            {
                var area = new Rect(
                    rest.Pen + glyph.Area.X * style.Size,
                    style.Rise + glyph.Area.Y * style.Size,
                    glyph.Area.Width * style.Size,
                    glyph.Area.Height * style.Size);
                _glyphs.Insert(rest.GlyphEnd, new PlacedGlyph(glyph.Page, glyph.Uv, area, style.Color, Ink.Text));
                rest = rest with { GlyphEnd = rest.GlyphEnd + 1 };
            }
        }
        _lines.Add(_line with { Width = rest.Width, GlyphEnd = rest.GlyphEnd });
        Shift(CollectionsMarshal.AsSpan(_glyphs)[rest.GlyphEnd..], -rest.Pen, 0f);
        var pen = _pen - rest.Pen;
        StartLine();
        _pen = pen;
        // A long word that began near the start of the old line may not fit into the new one either.
        MakeRoom(width, isCut);
    }

    private void StartLine()
    {
        _line = default;
        _break = default;
        _pen = 0f;
        _previousFont = null;
    }

    private void EndLine()
    {
        _lines.Add(Higher(_line, _tail) with { Width = _pen, GlyphEnd = _glyphs.Count });
        _tail = default;
        StartLine();
    }

    private readonly record struct Break(float Width, float Pen, int GlyphEnd, TextStyle? Hyphen = null);

    private struct Line
    {
        public float Width;
        public float Ascender;
        public float Height;
        public int GlyphEnd;
    }
}
