using System.Numerics;
using Engine.Graphics;

namespace Engine.Rendering;

/// <summary>Draws text in the world.</summary>
public sealed class WorldText : Renderer
{
    private const float UnitsPerPoint = 0.1f;

    private readonly TextLayout _layout = new();
    private string _text = "";
    private float _fontSize = 36f;
    private bool _isChanged = true;

    public string Text
    {
        get => _text;
        set => Change(ref _text, value ?? "");
    }

    /// <summary>The font size in points: 10 points are one unit.</summary>
    public float FontSize
    {
        get => _fontSize;
        set => Change(ref _fontSize, value);
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>The point of the text that is at the object's position: (0, 0) is its bottom left, (1, 1) its top right.</summary>
    public Vector2 Anchor { get; set; } = new(0.5f);

    protected internal override Rect Measure(in Matrix3x2 world)
    {
        var size = Layout().Size;
        return new Rect(-Anchor.X * size.X, -Anchor.Y * size.Y, size.X, size.Y).Transform(world);
    }

    protected override void Draw(Batcher batcher, in Matrix3x2 world)
    {
        var layout = Layout();
        // The origin of the layout is its top left corner.
        var corner = new Vector2(-Anchor.X, 1f - Anchor.Y) * layout.Size;
        batcher.Text(layout, Matrix3x2.CreateTranslation(corner) * world, Tint(Color));
    }

    private TextLayout Layout()
    {
        if (!_isChanged)
            return _layout;
        _isChanged = false;
        _layout.Clear();
        _layout.Append(_text, new TextStyle(Font.Default, _fontSize * UnitsPerPoint, Color32.White));
        _layout.Finish(TextAlignment.Center);
        return _layout;
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _isChanged = true;
    }
}
