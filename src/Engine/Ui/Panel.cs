using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A box with round corners, a border and a shadow, sharp at every size.</summary>
public sealed class Panel : Graphic
{
    private Color? _bottomColor;
    private Color _borderColor;
    private Color _shadowColor;
    private Vector2 _shadowOffset;
    private float _radius;
    private float _border;
    private float _shadow;

    /// <summary>The colour at the bottom, into which the other one runs; the same when it isn't set.</summary>
    public Color? BottomColor
    {
        get => _bottomColor;
        set => Change(ref _bottomColor, value);
    }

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

    /// <summary>How far its shadow reaches.</summary>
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

    protected override void Populate(UiMesh mesh)
    {
        var area = RectTransform.Rect;
        if (area.Width <= 0f || area.Height <= 0f)
            return;
        var radius = Math.Clamp(_radius, 0.5f, Math.Min(area.Width, area.Height) * 0.5f);
        if (_shadow > 0f && _shadowColor.A > 0f)
        {
            var around = Grow(area, _shadow * 0.5f);
            var wide = Math.Min(radius + _shadow, Math.Min(around.Width, around.Height) * 0.5f);
            var color = (Color32)_shadowColor;
            var blurred = around with { X = around.X + _shadowOffset.X, Y = around.Y + _shadowOffset.Y };
            AddBox(mesh, blurred, wide, _shadow * 0.5f, color, color, new Color32(0, Part(_shadow * 0.5f / wide), 0));
        }
        if (Color.A > 0f || _bottomColor is { A: > 0f })
            AddBox(mesh, area, radius, 1f, (Color32)(_bottomColor ?? Color), (Color32)Color, default);
        if (_border > 0f && _borderColor.A > 0f)
            AddBox(mesh, area, radius, 1f, (Color32)_borderColor, (Color32)_borderColor, new Color32(Part(_border / radius), 0, 0));
    }

    private static byte Part(float share) => (byte)Math.Clamp(share * 255f + 0.5f, 1f, 255f);

    private static Rect Grow(in Rect area, float by) => new(area.X - by, area.Y - by, area.Width + by * 2f, area.Height + by * 2f);

    /// <summary>Four quarters, each seen from the circle in its corner.</summary>
    /// <param name="mesh">Takes them.</param>
    /// <param name="area">The box.</param>
    /// <param name="radius">Of its corners.</param>
    /// <param name="margin">What is drawn around it, for soft edges.</param>
    /// <param name="bottom">The colour at the bottom.</param>
    /// <param name="top">The colour at the top.</param>
    /// <param name="parameters">For the ink.</param>
    private static void AddBox(
        UiMesh mesh, in Rect area, float radius, float margin, Color32 bottom, Color32 top, Color32 parameters)
    {
        var center = area.Center;
        var half = area.Size * 0.5f;
        var middle = Mix(bottom, top);
        for (var quarter = 0; quarter < 4; quarter++)
        {
            var side = new Vector2(quarter is 0 or 1 ? -1f : 1f, quarter is 0 or 3 ? -1f : 1f);
            // From the middle of the box to beyond its corner.
            var near = center;
            var far = center + side * (half + new Vector2(margin));
            var min = Vector2.Min(near, far);
            var max = Vector2.Max(near, far);
            mesh.AddQuad(
                Texture2D.White, Ink.Corner, At(min), At(new Vector2(min.X, max.Y)), At(max), At(new Vector2(max.X, min.Y)));

            UiVertex At(Vector2 position)
            {
                var inCorner = ((position - center) * side - (half - new Vector2(radius))) / radius;
                var color = position.Y == center.Y ? middle : position.Y < center.Y ? bottom : top;
                return new UiVertex(position, inCorner, color) { Dark = parameters };
            }
        }

        static Color32 Mix(Color32 a, Color32 b) =>
            new((byte)((a.R + b.R) / 2), (byte)((a.G + b.G) / 2), (byte)((a.B + b.B) / 2), (byte)((a.A + b.A) / 2));
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetVerticesDirty();
    }
}
