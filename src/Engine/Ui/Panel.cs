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
        // The ink knows boxes by their corners, so there is always something of one.
        var radius = Math.Min(Math.Max(_radius, 0.5f), Math.Min(area.Width, area.Height) * 0.5f);
        if (_shadow > 0f && _shadowColor.A > 0f)
        {
            var around = Grow(area, _shadow * 0.5f);
            var wide = Math.Min(radius + _shadow, Math.Min(around.Width, around.Height) * 0.5f);
            var color = (Color32)_shadowColor;
            var blurred = around with { X = around.X + _shadowOffset.X, Y = around.Y + _shadowOffset.Y };
            Add(mesh, blurred, wide, _shadow * 0.5f, color, color, new Color32(0, RoundBox.Share(_shadow * 0.5f / wide), 0));
        }
        if (Color.A > 0f || _bottomColor is { A: > 0f })
            Add(mesh, area, radius, 1f, (Color32)(_bottomColor ?? Color), (Color32)Color, default);
        if (_border > 0f && _borderColor.A > 0f)
            Add(mesh, area, radius, 1f, (Color32)_borderColor, (Color32)_borderColor, new Color32(RoundBox.Share(_border / radius), 0, 0));
    }

    private static void Add(
        UiMesh mesh, in Rect area, float radius, float margin, Color32 bottom, Color32 top, Color32 parameters)
    {
        Span<UiVertex> vertices = stackalloc UiVertex[RoundBox.VertexCount];
        RoundBox.Write(vertices, area, radius, bottom, top, parameters, margin);
        for (; !vertices.IsEmpty; vertices = vertices[4..])
            mesh.AddQuad(Texture2D.White, Ink.Corner, vertices[0], vertices[1], vertices[2], vertices[3]);
    }

    private static Rect Grow(in Rect area, float by) => new(area.X - by, area.Y - by, area.Width + by * 2f, area.Height + by * 2f);
}
