using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Text in its rectangle. What its tags can do: <see cref="TextMarkup"/>.</summary>
public sealed class Label : Graphic, ILayoutSource
{
    // Fields of glyphs have 48 texels for the font size, and half a byte is what they reach to each side.
    private const float OutlineSteps = 48f / GlyphPage.Spread * 127.5f;

    private readonly TextLayout _layout = new();
    private readonly TextLayout _measuring = new();
    private string _text = "";
    private Font? _font;
    private float _fontSize = 36f;
    private float _minFontSize;
    private Vector2 _alignment = new(0.5f);
    private bool _wraps = true;
    private bool _hasTags = true;
    private float _widthBefore;
    private float _outline;
    private Color _outlineColor = Color.Black;

    public Label() => IsRaycastTarget = false;

    /// <summary>Finds what a text is called in the language of the player.</summary>
    public static Func<string, string> Translate { get; set; } = static key => key;

    public string Text
    {
        get => _text;
        set
        {
            TextKey = null;
            ChangeContent(ref _text, value ?? "");
        }
    }

    /// <summary>The name of a text that is the same for everybody; each copy looks it up anew. Stands behind the text, which ends it.</summary>
    public string? TextKey
    {
        get;
        set
        {
            field = value;
            if (value is not null)
                ChangeContent(ref _text, Translate(value));
        }
    }

    /// <summary>The default font when none is set.</summary>
    public Font? Font
    {
        get => _font;
        set => ChangeContent(ref _font, value);
    }

    public float FontSize
    {
        get => _fontSize;
        set => ChangeContent(ref _fontSize, value);
    }

    /// <summary>A text that doesn't fit becomes smaller down to this size; 0 never changes it.</summary>
    public float MinFontSize
    {
        get => _minFontSize;
        set => Change(ref _minFontSize, value);
    }

    /// <summary>How far an outline reaches around the letters, as a part of the font size: up to 0.13.</summary>
    public float Outline
    {
        get => _outline;
        set => Change(ref _outline, value);
    }

    public Color OutlineColor
    {
        get => _outlineColor;
        set => Change(ref _outlineColor, value);
    }

    /// <summary>Where it stands in its rectangle: (0, 0) is the bottom left, (1, 1) the top right.</summary>
    public Vector2 Alignment
    {
        get => _alignment;
        set => Change(ref _alignment, value);
    }

    /// <summary>Breaks lines that are wider than its rectangle.</summary>
    public bool Wraps
    {
        get => _wraps;
        set => ChangeContent(ref _wraps, value);
    }

    /// <summary>Off for what players have written. Where a line of that has no room, its end is left out.</summary>
    public bool HasTags
    {
        get => _hasTags;
        set => ChangeContent(ref _hasTags, value);
    }

    /// <summary>May change the text before it is laid out.</summary>
    [Authored(false)]
    public ITextPreprocessor? Preprocessor
    {
        get;
        set
        {
            field = value;
            SetVerticesDirty();
        }
    }

    /// <summary>Its text reaches out of its rectangle or has a word cut in two, though it is as small as it may get.</summary>
    public bool IsTooLong()
    {
        var area = RectTransform.Rect;
        // A single line may be higher than its place: nothing is drawn there.
        return _text.Length > 0 && !LayOutIn(area, Preprocessor?.PreprocessText(_text) ?? _text)
            && (_layout.HasCutWord || _layout.Size.X > area.Width + 0.5f || _layout.LineCount > 1);
    }

    /// <summary>Where there is room for one line, its text stands in several.</summary>
    public bool HasBrokenLine()
    {
        var area = RectTransform.Rect;
        // A row gives it the height that it asks for.
        var room = Math.Min(area.Height, RectTransform.Parent?.Rect.Height ?? area.Height);
        // Two lines that are a little smaller than they could be are nothing to notice.
        if (!_wraps || _text.Length == 0 || room >= 1.6f * GetPreferredSize("A").Y)
            return false;
        LayOutIn(area, Preprocessor?.PreprocessText(_text) ?? _text);
        return _layout.LineCount > 1;
    }

    /// <summary>The size that a text would take in this label.</summary>
    /// <param name="text">Any text.</param>
    /// <param name="width">Where its lines are broken; 0 doesn't break them.</param>
    public Vector2 GetPreferredSize(string text, float width = 0f)
    {
        LayOut(_measuring, text, width, _fontSize);
        return _measuring.Size;
    }

    public LayoutSize Measure(int axis)
    {
        var size = GetPreferredSize(_text, axis == 1 && _wraps ? RectTransform.Size.X : 0f)[axis];
        // Lines can be broken, but nothing is seen of half a line.
        return new LayoutSize(axis == 0 ? 0f : size, size);
    }

    public override void OnRectChanged()
    {
        base.OnRectChanged();
        // Lines break elsewhere, so there may be more of them.
        if (_wraps && RectTransform.Size.X != _widthBefore)
            RectTransform.Parent?.Group?.Invalidate(axes: 2);
        _widthBefore = RectTransform.Size.X;
    }

    protected override void Populate(UiMesh mesh)
    {
        var area = RectTransform.Rect;
        var text = Preprocessor?.PreprocessText(_text) ?? _text;
        if (text.Length == 0)
            return;
        LayOutIn(area, text);

        // The layout hangs from its top left corner.
        var corner = new Vector2(
            area.X + (area.Width - _layout.Size.X) * _alignment.X,
            area.YMax - (area.Height - _layout.Size.Y) * (1f - _alignment.Y));
        if (_outline > 0f && Look is null)
        {
            // All outlines first, so that none covers the letter before it.
            var wider = new Color32((byte)Math.Clamp(_outline * OutlineSteps, 0f, 127f), 0, 0);
            foreach (ref readonly var glyph in _layout.Glyphs)
            {
                if (glyph.Ink != Ink.Text)
                    continue;
                var first = mesh.Count;
                mesh.AddQuad(glyph.Page, glyph.Area with { X = glyph.Area.X + corner.X, Y = glyph.Area.Y + corner.Y }, glyph.Uv, (Color32)_outlineColor, glyph.Ink);
                foreach (ref var vertex in mesh.Vertices[first..])
                    vertex.Dark = wider;
            }
        }
        foreach (ref readonly var glyph in _layout.Glyphs)
        {
            var first = mesh.Count;
            var place = glyph.Area with { X = glyph.Area.X + corner.X, Y = glyph.Area.Y + corner.Y };
            mesh.AddQuad(glyph.Page, place, glyph.Uv, glyph.Color, glyph.Ink);
            // Shaders that fill letters with a picture want their place in the whole text.
            foreach (ref var vertex in mesh.Vertices[first..])
                vertex.Uv1 = (new Vector2(vertex.Position.X, vertex.Position.Y) - area.Min) / Vector2.Max(area.Size, Vector2.One);
        }
    }

    /// <returns>Whether there is room for it.</returns>
    private bool LayOutIn(in Rect area, string text)
    {
        var width = _wraps ? area.Width : 0f;
        for (var size = _fontSize; ; size = Math.Max(size * 0.94f, _minFontSize))
        {
            LayOut(_layout, text, width, size);
            var fits = !_layout.HasCutWord && _layout.Size.X <= area.Width + 0.5f && _layout.Size.Y <= area.Height + 0.5f;
            if (fits || _minFontSize <= 0f || size <= _minFontSize)
            {
                if (!fits && !_hasTags && !_wraps && _minFontSize > 0f)
                    Shorten(text, area.Width + 0.5f);
                return fits;
            }
        }
    }

    /// <summary>Names may be as wide as they like, and would lie on what stands beside them.</summary>
    private void Shorten(string text, float room)
    {
        for (var length = text.Length - 1; length > 0 && _layout.Size.X > room; length--)
        {
            if (!char.IsLowSurrogate(text[length]))
                LayOut(_layout, $"{text.AsSpan(0, length).TrimEnd()}…", 0f, _minFontSize);
        }
    }

    private void LayOut(TextLayout layout, string text, float width, float size)
    {
        layout.Clear();
        layout.WrapWidth = width;
        var style = new TextStyle(_font ?? Font.Default, size, (Color32)(Look?.Text ?? Color));
        if (_hasTags)
            TextMarkup.Append(layout, text, style);
        else
            layout.Append(text, style);
        layout.Finish(_alignment.X switch { < 0.25f => TextAlignment.Left, > 0.75f => TextAlignment.Right, _ => TextAlignment.Center });
    }
}
