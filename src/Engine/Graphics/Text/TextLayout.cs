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
    private const int SoftHyphen = 0xAD;

    // Signs that no line of Japanese begins with, and those that none ends with.
    private const string Closing = "、。，．・：；？！ー～〜’”）］｝〕〉》」』】々ゝゞヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…‥%％,.:;?!)]}×";
    private const string Opening = "‘“（［｛〔〈《「『【([{";

    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<Line> _lines = [];

    // What is sure to stay in this line, and what comes after the last place where it can be broken.
    private Line _line;
    private Line _tail;
    private TextStyle _style;
    private Break _break;
    private float _pen;
    private int _previous;
    private Font? _previousFont;

    /// <summary>Longer lines are broken between words; 0 never breaks any. Set it before anything is appended.</summary>
    public float WrapWidth { get; set; }

    public ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);

    public Vector2 Size { get; private set; }

    public int LineCount => _lines.Count;

    /// <summary>A word was too long for a line, and was cut where nobody would.</summary>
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
        // With the signs behind it, the last letter of a word would stand alone in its line.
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

    /// <summary>A picture as high as capital letters, that moves with the text.</summary>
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

    /// <summary>Scripts without spaces can be broken before every character.</summary>
    private static bool IsWord(int codepoint) => codepoint is >= 0x2E80 and <= 0x9FFF or >= 0xF900 and <= 0xFAFF or >= 0xFF00 and <= 0xFFEF;

    /// <summary>Korean has spaces, but its words may be cut anywhere when one is too long.</summary>
    private static bool IsSyllable(int codepoint) => codepoint is >= 0xAC00 and <= 0xD7AF;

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
        // A space has allowed it already, and doesn't count at the end of a line.
        if (!isLast && (IsWord(rune.Value) || IsWord(before)) && !IsSpace(before) && !IsOneOf(Closing, rune.Value) && !IsOneOf(Opening, before))
            AllowBreak(_pen);
        if (!isSpace)
            MakeRoom(glyph.Advance * style.Size, isCut: !IsSyllable(rune.Value));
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

    /// <summary>Even an empty line is as high as its style.</summary>
    private void Include(in TextStyle style)
    {
        _style = style;
        _tail = Higher(_tail, MeasureLine(style));
    }

    private static Line MeasureLine(in TextStyle style) =>
        new() { Ascender = style.Font.Ascender * style.Size, Height = style.Font.LineHeight * style.Size };

    private static Line Higher(in Line a, in Line b) =>
        new() { Ascender = Math.Max(a.Ascender, b.Ascender), Height = Math.Max(a.Height, b.Height) };

    /// <param name="width">Of the line when it is broken here, without the space at its end.</param>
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
        // Sizes that come from measuring the same text must never break it.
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
                    rest.Pen + glyph.Area.X * style.Size, style.Rise + glyph.Area.Y * style.Size, glyph.Area.Width * style.Size, glyph.Area.Height * style.Size);
                _glyphs.Insert(rest.GlyphEnd, new PlacedGlyph(glyph.Page, glyph.Uv, area, style.Color, Ink.Text));
                rest = rest with { GlyphEnd = rest.GlyphEnd + 1 };
            }
        }
        _lines.Add(_line with { Width = rest.Width, GlyphEnd = rest.GlyphEnd });
        Shift(CollectionsMarshal.AsSpan(_glyphs)[rest.GlyphEnd..], -rest.Pen, 0f);
        var pen = _pen - rest.Pen;
        StartLine();
        _pen = pen;
        // A word that began just behind the start of the line may be too long for the next one as well.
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
