using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>
/// A box with rounded corners, sharp at every size. It can have a border, a shadow, a ring around it, and an edge below it that makes it look
/// raised. Only the border is inside the rectangle.
/// </summary>
public sealed class Panel : Graphic
{
    // A rectangle that is smaller on each side by this share of the radius fits between the rounded corners.
    private const float CornerRoom = 0.3f;

    private const float MinPlainSize = 60f;

    private Color? _bottomColor;
    private Color _borderColor;
    private Color _shadowColor;
    private Color _edgeColor = Color.Black;
    private Color _ringColor;
    private Color _shineColor;
    private Vector2 _shadowOffset;
    private float _radius;
    private float _border;
    private float _shadow;
    private float _edge;
    private float _ring;
    private float _fillAmount = 1f;
    private float _pressedDepth;

    /// <summary>The colour at the bottom, which blends into <c>Color</c> at the top. Null means no gradient.</summary>
    public Color? BottomColor
    {
        get => _bottomColor;
        set => Change(ref _bottomColor, value);
    }

    /// <summary>The radius of the corners, at most half of the height or width.</summary>
    public float Radius
    {
        get => _radius;
        set => Change(ref _radius, value);
    }

    /// <summary>The width of the border.</summary>
    public float Border
    {
        get => _border;
        set => Change(ref _border, value);
    }

    public Color BorderColor
    {
        get => _borderColor;
        set => Change(ref _borderColor, value);
    }

    /// <summary>The width of the shadow's blur. Without blur, the shadow only needs a colour and an offset.</summary>
    public float Shadow
    {
        get => _shadow;
        set => Change(ref _shadow, value);
    }

    public Color ShadowColor
    {
        get => _shadowColor;
        set => Change(ref _shadowColor, value);
    }

    public Vector2 ShadowOffset
    {
        get => _shadowOffset;
        set => Change(ref _shadowOffset, value);
    }

    /// <summary>The height of the edge below the rectangle. A button sinks onto it when it is pressed.</summary>
    public float Edge
    {
        get => _edge;
        set => Change(ref _edge, value);
    }

    public Color EdgeColor
    {
        get => _edgeColor;
        set => Change(ref _edgeColor, value);
    }

    /// <summary>The width of the ring around the panel.</summary>
    public float Ring
    {
        get => _ring;
        set => Change(ref _ring, value);
    }

    public Color RingColor
    {
        get => _ringColor;
        set => Change(ref _ringColor, value);
    }

    /// <summary>The colour of the line of light below the upper border.</summary>
    public Color ShineColor
    {
        get => _shineColor;
        set => Change(ref _shineColor, value);
    }

    /// <summary>For progress bars: the visible share from the left, from 0 to 1. NaN is ignored.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            if (!float.IsNaN(value))
                Change(ref _fillAmount, Math.Clamp(value, 0f, 1f));
        }
    }

    /// <summary>How far the panel is currently pressed down.</summary>
    internal float PressedDepth
    {
        get => _pressedDepth;
        set => Change(ref _pressedDepth, value);
    }

    /// <summary>How far the panel can be pressed down: most of its edge or, without one, half of the downward offset of its shadow.</summary>
    internal float Depth => _edge > 0f ? _edge * 0.75f : Math.Max(-_shadowOffset.Y, 0f) * 0.5f;

    /// <summary>A ring that replaces its own while its button has the keyboard focus.</summary>
    internal (float Width, Color Color) FocusRing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>A colour that replaces its own to show the state of an input field.</summary>
    internal Color? StateColor
    {
        get;
        set => Change(ref field, value);
    }

    /// <inheritdoc cref="StateColor"/>
    internal Color? StateBorderColor
    {
        get;
        set => Change(ref field, value);
    }

    protected override bool IsLitWhole => false;

    /// <summary>Includes the edge, and the original position of a panel that is pressed down.</summary>
    internal override bool Contains(Vector2 point)
    {
        var area = RectTransform.Rect;
        return (area with { Y = area.Y - Math.Max(_edge - _pressedDepth, 0f), Height = area.Height + Math.Max(_edge, _pressedDepth) }).Contains(point);
    }

    protected override void Populate(UiMesh mesh)
    {
        var area = RectTransform.Rect;
        if (area.Width <= 0f || area.Height <= 0f || _fillAmount <= 0f)
            return;
        if (_fillAmount < 1f)
            area = area with { Width = float.Lerp(Math.Min(area.Height, area.Width), area.Width, _fillAmount) };
        // The ink for corners needs a radius.
        var radius = Math.Min(Math.Max(_radius, 0.5f), Math.Min(area.Width, area.Height) * 0.5f);
        var (top, bottom, edgeColor) = Look is { } off
            ? (off.Top, off.Bottom, off.Edge)
            : (Lit(StateColor ?? Color), Lit(StateColor ?? _bottomColor ?? Color), _edgeColor);
        // Nothing is drawn below an opaque face, because software renderers pay for every pixel.
        var covered = top.A >= 1f && bottom.A >= 1f ? Grow(area, -1f - radius * CornerRoom) : default;
        var edge = Math.Max(_edge - _pressedDepth, 0f);

        var (ring, ringColor) = FocusRing.Width > 0f ? FocusRing : (_ring, _ringColor);
        AddShadow(mesh, area, radius, edge, covered);
        if (ring > 0f && ringColor.A > 0f)
        {
            var around = Grow(area with { Y = area.Y - edge, Height = area.Height + edge }, ring);
            // Below a transparent panel, the ring is hollow.
            var line = top.A >= 1f && bottom.A >= 1f ? default : new Color32(Share(ring / (radius + ring)), 0, 0);
            AddBox(mesh, around, radius + ring, 1f, ringColor, ringColor, line, covered);
        }
        if (edge > 0f)
        {
            var foot = area with { Y = area.Y - edge, Height = Math.Min(radius * 2f, area.Height) + edge };
            AddBox(mesh, foot, radius, 1f, edgeColor, edgeColor, default, covered);
            AddBorder(mesh, foot, radius, covered);
        }
        var (face, inside) = (area, default(Rect));
        if (top.A > 0f || bottom.A > 0f)
        {
            // The face ends below the middle of an opaque border, so that its colour doesn't show outside.
            var inset = _borderColor.A >= 1f ? Math.Min(_border * 0.5f, Math.Min(area.Width, area.Height) * 0.25f) : 0f;
            face = Grow(area, -inset);
            // The inside of a large panel is added after the border, as a plain colour: that is cheaper than the ink for corners.
            inside = Grow(area, -2f - Math.Max(_border, inset) - radius * CornerRoom);
            if (inside.Width < MinPlainSize || inside.Height < MinPlainSize)
                inside = default;
            AddBox(mesh, face, Math.Max(radius - inset, 0.5f), 1f, bottom, top, default, inside);
        }
        AddBorder(mesh, area, radius, default);
        if (inside.Width > 0f)
            AddPlain(mesh, inside, At(inside.Y), At(inside.YMax));
        if (_shineColor.A > 0f && Look is null)
        {
            const float Height = 7.5f;
            var shine = new Rect(area.X + radius * 0.8f, area.YMax - _border - Height * 2f, area.Width - radius * 1.6f, Height);
            if (shine.Width > Height)
                AddBox(mesh, shine, Height * 0.5f, 1f, _shineColor, _shineColor, default);
        }

        Color At(float y) => Color.Lerp(bottom, top, (y - face.Y) / face.Height);
    }

    private static void AddPlain(UiMesh mesh, in Rect area, Color bottom, Color top)
    {
        var (low, high) = ((Color32)bottom, (Color32)top);
        mesh.AddQuad(
            Texture2D.Plain,
            Ink.Picture,
            new UiVertex(area.Min, default, low),
            new UiVertex(new Vector2(area.X, area.YMax), default, high),
            new UiVertex(area.Max, default, high),
            new UiVertex(new Vector2(area.XMax, area.Y), default, low));
    }

    private void AddShadow(UiMesh mesh, in Rect area, float radius, float edge, in Rect covered)
    {
        if (_shadowColor.A <= 0f || (_shadow <= 0f && _shadowOffset == Vector2.Zero))
            return;
        // Pressing moves the panel down. The shadow is shifted up by the same distance, but at most by half of its offset. With an edge, only the
        // face sinks.
        var lift = _edge > 0f ? 0f : Math.Min(_pressedDepth, Math.Abs(_shadowOffset.Y) * 0.5f);
        var offset = _shadowOffset with { Y = _shadowOffset.Y + lift };
        var ground = area with { X = area.X + offset.X, Y = area.Y - edge + offset.Y, Height = area.Height + edge };
        if (_shadow <= 0f)
        {
            AddBox(mesh, ground, radius, 1f, _shadowColor, _shadowColor, default, covered);
            return;
        }
        var around = Grow(ground, _shadow * 0.5f);
        var wide = Math.Min(radius + _shadow, Math.Min(around.Width, around.Height) * 0.5f);
        AddBox(mesh, around, wide, _shadow * 0.5f, _shadowColor, _shadowColor, new Color32(0, Share(_shadow * 0.5f / wide), 0), covered);
    }

    private void AddBorder(UiMesh mesh, in Rect area, float radius, in Rect covered)
    {
        var color = StateBorderColor ?? _borderColor;
        if (_border <= 0f || color.A <= 0f)
            return;
        var inside = Grow(area, -1f - _border - Math.Max(radius - _border, 0f) * CornerRoom);
        AddBox(mesh, area, radius, 1f, color, color, new Color32(Share(_border / radius), 0, 0), covered.Height > inside.Height ? covered : inside);
    }

    /// <summary>Adds a rounded box, except for a part that needn't be drawn.</summary>
    private static void AddBox(
        UiMesh mesh, Rect area, float radius, float margin, Color bottom, Color top, Color32 parameters, in Rect hole = default)
    {
        var center = area.Center;
        var inner = area.Size * 0.5f - new Vector2(radius);
        var (min, max) = (area.Min - new Vector2(margin), area.Max + new Vector2(margin));
        if (hole.Width <= 0f || hole.Height <= 0f)
        {
            Part(min, max);
            return;
        }
        var (holeMin, holeMax) = (Vector2.Clamp(hole.Min, min, max), Vector2.Clamp(hole.Max, min, max));
        Part(min, max with { Y = holeMin.Y });
        Part(min with { Y = holeMin.Y }, new Vector2(holeMin.X, holeMax.Y));
        Part(new Vector2(holeMax.X, holeMin.Y), max with { Y = holeMax.Y });
        Part(min with { Y = holeMax.Y }, max);

        // The ink for corners needs a separate quad for each quarter of the box.
        void Part(Vector2 start, Vector2 end)
        {
            if (start.X >= end.X || start.Y >= end.Y)
                return;
            if (start.X < center.X && end.X > center.X)
            {
                Part(start, end with { X = center.X });
                Part(start with { X = center.X }, end);
            }
            else if (start.Y < center.Y && end.Y > center.Y)
            {
                Part(start, end with { Y = center.Y });
                Part(start with { Y = center.Y }, end);
            }
            else
            {
                mesh.AddQuad(Texture2D.White, Ink.Corner, At(start), At(new Vector2(start.X, end.Y)), At(end), At(new Vector2(end.X, start.Y)));
            }
        }

        UiVertex At(Vector2 position)
        {
            var color = bottom == top ? top : Color.Lerp(bottom, top, Math.Clamp((position.Y - area.Y) / area.Height, 0f, 1f));
            return new UiVertex(position, (Vector2.Abs(position - center) - inner) / radius, (Color32)color) { Dark = parameters };
        }
    }

    /// <summary>Converts a share of the radius into the format of the ink for corners.</summary>
    private static byte Share(float share) => (byte)Math.Clamp(share * 255f + 0.5f, 1f, 255f);

    private static Rect Grow(in Rect area, float by) => new(area.X - by, area.Y - by, area.Width + by * 2f, area.Height + by * 2f);
}
