using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Text within a rectangle. See <see cref="TextMarkup"/> for the tags that it can contain.</summary>
public sealed class Label : Graphic, ILayoutSource
{
    // Converts an outline to steps of the distance field: it has 48 texels per font size, and half of its 255 steps cover the spread.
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

    /// <summary>Returns the text for a key in the player's language.</summary>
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

    /// <summary>
    /// The key of a translated text. Setting <see cref="Text"/> clears it, so it must be declared after that: copies of a template get their
    /// properties in this order, and look up the text again.
    /// </summary>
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

    /// <summary>The font; null means the default one.</summary>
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

    /// <summary>The size down to which a text shrinks that doesn't fit; 0 means that it never shrinks.</summary>
    public float MinFontSize
    {
        get => _minFontSize;
        set => Change(ref _minFontSize, value);
    }

    /// <summary>The width of the outline around the letters, as a share of the font size: at most 0.13.</summary>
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

    /// <summary>The position of the text in the rectangle: (0, 0) is the bottom left, (1, 1) the top right.</summary>
    public Vector2 Alignment
    {
        get => _alignment;
        set => Change(ref _alignment, value);
    }

    /// <summary>Whether lines are wrapped that are wider than the rectangle.</summary>
    public bool Wraps
    {
        get => _wraps;
        set => ChangeContent(ref _wraps, value);
    }

    /// <summary>
    /// Whether tags are interpreted. Off for texts of players. If such a text isn't wrapped and doesn't fit even at <see cref="MinFontSize"/>, it is
    /// cut off with "…".
    /// </summary>
    public bool HasTags
    {
        get => _hasTags;
        set => ChangeContent(ref _hasTags, value);
    }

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

    /// <summary>Whether the text exceeds its rectangle or is broken within a word, even at the smallest size.</summary>
    public bool IsTooLong()
    {
        var area = RectTransform.Rect;
        // A single line may be higher than the rectangle: the excess is empty.
        return _text.Length > 0 && !LayOutIn(area, Preprocessor?.PreprocessText(_text) ?? _text)
            && (_layout.HasCutWord || _layout.Size.X > area.Width + 0.5f || _layout.LineCount > 1);
    }

    /// <summary>Whether the text is wrapped although there is only room for one line.</summary>
    public bool HasBrokenLine()
    {
        var area = RectTransform.Rect;
        // A layout may have made the label as high as its text, so the height of the parent counts as well.
        var room = Math.Min(area.Height, RectTransform.Parent?.Rect.Height ?? area.Height);
        // With room for 1.6 lines, two lines have to shrink so little that nobody notices.
        if (!_wraps || _text.Length == 0 || room >= 1.6f * GetPreferredSize("A").Y)
            return false;
        LayOutIn(area, Preprocessor?.PreprocessText(_text) ?? _text);
        return _layout.LineCount > 1;
    }

    /// <summary>Returns the size that a text would have in this label.</summary>
    /// <param name="width">The width at which lines are wrapped; 0 means no wrapping.</param>
    public Vector2 GetPreferredSize(string text, float width = 0f)
    {
        LayOut(_measuring, text, width, _fontSize);
        return _measuring.Size;
    }

    public LayoutSize Measure(int axis)
    {
        var size = GetPreferredSize(_text, axis == 1 && _wraps ? RectTransform.Size.X : 0f)[axis];
        // Lines can be wrapped to any width, but their height can't be reduced.
        return new LayoutSize(axis == 0 ? 0f : size, size);
    }

    public override void OnRectChanged()
    {
        base.OnRectChanged();
        // With another width, the text may be wrapped into more or fewer lines.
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

        // The origin of the layout is its top left corner.
        var corner = new Vector2(
            area.X + (area.Width - _layout.Size.X) * _alignment.X,
            area.YMax - (area.Height - _layout.Size.Y) * (1f - _alignment.Y));
        if (_outline > 0f && Look is null)
        {
            // All outlines are added first, so that none covers the letter before it.
            var wider = new Color32((byte)Math.Clamp(_outline * OutlineSteps, 0f, 127f), 0, 0);
            foreach (ref readonly var glyph in _layout.Glyphs)
            {
                if (glyph.Ink != Ink.Text)
                    continue;
                var first = mesh.Count;
                mesh.AddQuad(
                    glyph.Page,
                    glyph.Area with { X = glyph.Area.X + corner.X, Y = glyph.Area.Y + corner.Y },
                    glyph.Uv,
                    (Color32)_outlineColor,
                    glyph.Ink);
                foreach (ref var vertex in mesh.Vertices[first..])
                    vertex.Dark = wider;
            }
        }
        foreach (ref readonly var glyph in _layout.Glyphs)
        {
            var first = mesh.Count;
            var glyphArea = glyph.Area with { X = glyph.Area.X + corner.X, Y = glyph.Area.Y + corner.Y };
            mesh.AddQuad(glyph.Page, glyphArea, glyph.Uv, glyph.Color, glyph.Ink);
            // Shaders that fill letters with a picture need the position within the whole label.
            foreach (ref var vertex in mesh.Vertices[first..])
                vertex.Uv1 = (new Vector2(vertex.Position.X, vertex.Position.Y) - area.Min) / Vector2.Max(area.Size, Vector2.One);
        }
    }

    /// <returns>Whether the text fits.</returns>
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

    /// <summary>Cuts off a text that is too wide, so that long player names don't cover what is next to them.</summary>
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
