using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// The position and size of a UI element within its parent. The anchors are two points of the parent, from (0, 0) at its bottom left to
/// (1, 1) at its top right. The rectangle keeps its distance from them, so it grows with the space between them. All values are always up
/// to date, even on objects that are inactive or have never been active.
/// </summary>
public sealed class RectTransform : Component
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _sizeDelta = new(100f);
    private Vector2 _anchoredPosition;
    private Vector2 _displacement;

    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Change(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Change(ref _anchorMax, value);
    }

    /// <summary>
    /// The point of the rectangle that is placed, and around which it is rotated and scaled: (0, 0) is its bottom left, (1, 1) its top right.
    /// </summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value)
                return;
            _pivot = value;
            Place();
            // Children are positioned relative to the pivot.
            PlaceChildren();
            Notify();
        }
    }

    /// <summary>The size of the rectangle minus the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Change(ref _sizeDelta, value);
    }

    /// <summary>The offset of the pivot from the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Change(ref _anchoredPosition, value);
    }

    /// <summary>The offset of the lower left corner from the lower left anchor.</summary>
    [Authored(false)]
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The offset of the upper right corner from the upper right anchor.</summary>
    [Authored(false)]
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>An additional offset that layouts ignore, for animations such as a button that is pressed.</summary>
    [Authored(false)]
    public Vector2 Displacement
    {
        get => _displacement;
        set => Change(ref _displacement, value);
    }

    public Vector2 Size { get; private set; } = new(100f);

    /// <summary>The rectangle in local coordinates, whose origin is the pivot.</summary>
    public Rect Rect => new(-_pivot.X * Size.X, -_pivot.Y * Size.Y, Size.X, Size.Y);

    /// <summary>The axis-aligned bounding box in world coordinates.</summary>
    public Rect WorldArea => Rect.Transform(Transform.ToPlane());

    public RectTransform? Parent => Transform.Parent?.Rect;

    /// <summary>Whether the scale differs from 0. At 0, as before a pop-up animation, every point would seem to be inside.</summary>
    internal bool HasArea => Transform.ToPlane().GetDeterminant() != 0f;

    /// <summary>The layout group on the same object.</summary>
    internal LayoutGroup? Group { get; set; }

    /// <summary>Gets the corners in world coordinates: bottom left, top left, top right and bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = Transform.TransformPoint(new Vector3(rect.Min, 0f));
        corners[1] = Transform.TransformPoint(new Vector3(rect.X, rect.YMax, 0f));
        corners[2] = Transform.TransformPoint(new Vector3(rect.Max, 0f));
        corners[3] = Transform.TransformPoint(new Vector3(rect.XMax, rect.Y, 0f));
    }

    /// <summary>Whether the rectangle contains a point, given in world coordinates.</summary>
    public bool Contains(Vector2 worldPoint)
    {
        var point = Transform.InverseTransformPoint(new Vector3(worldPoint, Transform.Position.Z));
        return HasArea && Rect.Contains(new Vector2(point.X, point.Y));
    }

    public void SetAnchors(Vector2 min, Vector2 max)
    {
        (_anchorMin, _anchorMax) = (min, max);
        Place();
    }

    /// <summary>Sets <see cref="OffsetMin"/> and <see cref="OffsetMax"/>.</summary>
    public void SetOffsets(Vector2 min, Vector2 max)
    {
        _sizeDelta = max - min;
        _anchoredPosition = min + _sizeDelta * _pivot;
        Place();
    }

    /// <summary>Fills the parent except for a margin.</summary>
    public void Cover(float margin = 0f)
    {
        (_anchorMin, _anchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(new Vector2(margin), new Vector2(-margin));
    }

    /// <summary>Places the pivot at a point of the parent, given from 0 to 1 in both directions.</summary>
    public void Pin(Vector2 point)
    {
        SetAnchors(point, point);
        AnchoredPosition = default;
    }

    /// <summary>Sets the size along one axis, 0 for the width and 1 for the height, independently of the anchors.</summary>
    public void SetSize(int axis, float size)
    {
        var between = Parent is { } parent ? parent.Size[axis] * (_anchorMax[axis] - _anchorMin[axis]) : 0f;
        if (size - between == _sizeDelta[axis])
            return;
        _sizeDelta[axis] = size - between;
        Place();
    }

    /// <summary>Sets the distance from the left or top edge of the parent and the size along that axis, as layout groups do.</summary>
    internal void SetInset(int axis, float distance, float size)
    {
        var anchor = axis == 0 ? 0f : 1f;
        var position = axis == 0 ? distance + size * _pivot.X : -distance - size * (1f - _pivot.Y);
        if (_anchorMin[axis] == anchor && _anchorMax[axis] == anchor && _sizeDelta[axis] == size && _anchoredPosition[axis] == position)
            return;
        _anchorMin[axis] = _anchorMax[axis] = anchor;
        _sizeDelta[axis] = size;
        _anchoredPosition[axis] = position;
        Place();
    }

    /// <summary>Recalculates position and size after a change of this rectangle or its parent.</summary>
    internal void Place()
    {
        var parent = Parent;
        var space = parent?.Size ?? default;
        var size = space * (_anchorMax - _anchorMin) + _sizeDelta;
        var anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
        var position = (anchor - (parent?._pivot ?? default)) * space + _anchoredPosition + _displacement;
        Transform.Shift(new Vector3(position, Transform.LocalPosition.Z));
        if (size == Size)
            return;
        Size = size;
        PlaceChildren();
        Notify();
    }

    /// <summary>Updates the anchored position after the transform was moved directly.</summary>
    internal void OnMoved()
    {
        var parent = Parent;
        var anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
        var position = Transform.LocalPosition;
        _anchoredPosition = new Vector2(position.X, position.Y) - _displacement - (anchor - (parent?._pivot ?? default)) * (parent?.Size ?? default);
    }

    internal override void OnAttached()
    {
        Transform.Rect = this;
        OnMoved();
    }

    internal void OnChildrenChanged()
    {
        Canvas.Version++;
        Group?.Invalidate();
        for (var i = 0; i < SceneObject.Components.Count; i++)
            Notify(SceneObject.Components[i], nameof(OnChildrenChanged), static listener => listener.OnChildrenChanged());
    }

    internal void OnActivityChanged()
    {
        Canvas.Version++;
        Parent?.Group?.Invalidate();
        // An inactive object isn't laid out by its parent's group, so its own group has to update itself.
        Group?.Invalidate();
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Place();
    }

    private void PlaceChildren()
    {
        foreach (var child in Transform.Children)
            child.Rect?.Place();
    }

    private void Notify()
    {
        Parent?.Group?.OnChildResized();
        for (var i = 0; i < SceneObject.Components.Count; i++)
            Notify(SceneObject.Components[i], nameof(IRectListener.OnRectChanged), static listener => listener.OnRectChanged());
    }

    private static void Notify(Component component, string what, Action<IRectListener> notify)
    {
        if (component is not IRectListener listener)
            return;
        try
        {
            notify(listener);
        }
        catch (Exception error)
        {
            // An exception must not reach the caller: the rectangles that are placed after this one would keep their old sizes.
            component.Report(error, what, isRepeated: true);
        }
    }
}
