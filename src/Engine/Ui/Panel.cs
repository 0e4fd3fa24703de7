using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>
/// A box with round corners, sharp at every size. It can have a border, a shadow, an edge that it stands on and a ring around it; of
/// these only the border lies inside its rectangle.
/// </summary>
public sealed class Panel : Graphic
{
    // What a rounded corner leaves of a rectangle that is drawn in by this part of the radius.
    private const float CornerRoom = 0.3f;

    private const float Large = 60f;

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
    private float _sunk;

    /// <summary>The colour at the bottom, into which the other one runs; the same when it isn't set.</summary>
    public Color? BottomColor
    {
        get => _bottomColor;
        set => Change(ref _bottomColor, value);
    }

    /// <summary>At most half of its height, which makes a pill.</summary>
    public float Radius
    {
        get => _radius;
        set => Change(ref _radius, value);
    }

    /// <summary>How wide the border is, which lies inside.</summary>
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

    /// <summary>How far its shadow blurs; one without a blur only needs its colour and its offset.</summary>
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

    /// <summary>How high the edge is that it stands on, below its rectangle. Buttons sink onto it.</summary>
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

    /// <summary>How wide the ring around it is.</summary>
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

    /// <summary>A line of light below its upper border.</summary>
    public Color ShineColor
    {
        get => _shineColor;
        set => Change(ref _shineColor, value);
    }

    /// <summary>Of a bar: how much of it there is from the left, from 0 to 1. What isn't a number changes nothing.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            if (!float.IsNaN(value))
                Change(ref _fillAmount, Math.Clamp(value, 0f, 1f));
        }
    }

    /// <summary>How far it has been pressed onto its edge.</summary>
    internal float Sunk
    {
        get => _sunk;
        set => Change(ref _sunk, value);
    }

    /// <summary>How far it can be pressed: not all of the edge, or half of the shadow.</summary>
    internal float Depth => _edge > 0f ? _edge * 0.75f : Math.Max(-_shadowOffset.Y, 0f) * 0.5f;

    /// <summary>A ring in place of its own, for the button that keys have chosen.</summary>
    internal (float Width, Color Color) FocusRing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>In place of its own colours, for the state of a field.</summary>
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

    /// <summary>A button that has sunk is still hit where it was.</summary>
    internal override bool Contains(Vector2 point)
    {
        var area = RectTransform.Rect;
        return (area with { Y = area.Y - Math.Max(_edge - _sunk, 0f), Height = area.Height + Math.Max(_edge, _sunk) }).Contains(point);
    }

    protected override void Populate(UiMesh mesh)
    {
        var area = RectTransform.Rect;
        if (area.Width <= 0f || area.Height <= 0f || _fillAmount <= 0f)
            return;
        if (_fillAmount < 1f)
            area = area with { Width = float.Lerp(Math.Min(area.Height, area.Width), area.Width, _fillAmount) };
        // The ink knows boxes by their corners, so there is always something of one.
        var radius = Math.Min(Math.Max(_radius, 0.5f), Math.Min(area.Width, area.Height) * 0.5f);
        var (top, bottom, edgeColor) = Look is { } off
            ? (off.Top, off.Bottom, off.Edge)
            : (Lit(StateColor ?? Color), Lit(StateColor ?? _bottomColor ?? Color), _edgeColor);
        // Below an opaque face nothing is drawn that can't be seen: software renderers pay for every pixel.
        var covered = top.A >= 1f && bottom.A >= 1f ? Grow(area, -1f - radius * CornerRoom) : default;
        var edge = Math.Max(_edge - _sunk, 0f);

        var (ring, ringColor) = FocusRing.Width > 0f ? FocusRing : (_ring, _ringColor);
        AddShadow(mesh, area, radius, edge, covered);
        if (ring > 0f && ringColor.A > 0f)
        {
            var around = Grow(area with { Y = area.Y - edge, Height = area.Height + edge }, ring);
            // What shines through stays free of it.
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
            // Ends under an opaque border, so that no rim of it shines out.
            var inset = _borderColor.A >= 1f ? Math.Min(_border * 0.5f, Math.Min(area.Width, area.Height) * 0.25f) : 0f;
            face = Grow(area, -inset);
            // The inside of a large one goes out as plain colour, after the corners and the border, which need more.
            inside = Grow(area, -2f - Math.Max(_border, inset) - radius * CornerRoom);
            if (inside.Width < Large || inside.Height < Large)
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
        // The ground doesn't move with what is pressed.
        var offset = _shadowOffset with { Y = _shadowOffset.Y + Math.Min(_sunk, Math.Abs(_shadowOffset.Y) * 0.5f) };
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

    /// <summary>A box, but for a part that needn't be drawn.</summary>
    private static void AddBox(
        UiMesh mesh, Rect area, float radius, float margin, Color bottom, Color top, Color32 parameters, in Rect hole = default)
    {
        var (center, inner) = (area.Center, area.Size * 0.5f - new Vector2(radius));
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

        // The ink sees each quarter from its own corner.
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

        UiVertex At(Vector2 place)
        {
            var color = bottom == top ? top : Color.Lerp(bottom, top, Math.Clamp((place.Y - area.Y) / area.Height, 0f, 1f));
            return new UiVertex(place, (Vector2.Abs(place - center) - inner) / radius, (Color32)color) { Dark = parameters };
        }
    }

    /// <summary>A part of the radius, as the ink of the corners wants it.</summary>
    private static byte Share(float share) => (byte)Math.Clamp(share * 255f + 0.5f, 1f, 255f);

    private static Rect Grow(in Rect area, float by) => new(area.X - by, area.Y - by, area.Width + by * 2f, area.Height + by * 2f);
}
