using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// Shows which part of a list is visible, and scrolls it. Its child "Thumb" covers the same part of the bar. If everything fits, all children
/// are hidden.
/// </summary>
public sealed class ScrollBar : UiComponent, IPointerDownHandler, IDragHandler
{
    private RectTransform? _thumb;

    public ScrollView? View { get; set; }

    private int Axis => View is { IsHorizontal: true, IsVertical: false } ? 0 : 1;

    public void OnPointerDown(PointerEvent pointer) => MoveTo(pointer);

    public void OnDrag(PointerEvent pointer) => MoveTo(pointer);

    protected internal override void LateUpdate()
    {
        _thumb ??= Transform.Find("Thumb")?.Rect;
        if (_thumb is null || !View.IsAlive())
            return;
        var (start, length) = View.GetShownPart(Axis);
        foreach (var child in Transform.Children)
            child.SceneObject.SetActive(length < 1f);
        var (min, max) = (Vector2.Zero, Vector2.One);
        (min[Axis], max[Axis]) = (start, start + length);
        if (_thumb.AnchorMin != min || _thumb.AnchorMax != max)
            _thumb.SetAnchors(min, max);
    }

    /// <summary>Moves the centre of the thumb to the pointer.</summary>
    private void MoveTo(PointerEvent pointer)
    {
        if (!View.IsAlive())
            return;
        var point = Transform.InverseTransformPoint(new Vector3(pointer.WorldPosition, 0f));
        var rect = RectTransform.Rect;
        var fraction = Axis == 0 ? (point.X - rect.X) / rect.Width : (point.Y - rect.Y) / rect.Height;
        var length = View.GetShownPart(Axis).Length;
        if (length >= 1f)
            return;
        var wanted = Math.Clamp((fraction - length * 0.5f) / (1f - length), 0f, 1f);
        if (Axis == 0)
            View.HorizontalNormalizedPosition = wanted;
        else
            View.VerticalNormalizedPosition = wanted;
    }
}
