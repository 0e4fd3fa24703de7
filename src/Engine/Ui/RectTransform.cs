using System.Numerics;
using Engine.Graphics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Where a part of the interface is inside its parent. The anchors are two points of the parent, from (0, 0) at its bottom left to
/// (1, 1) at its top right; the rectangle keeps its distance to them and grows with what lies between. Everything is up to date at
/// any time, also on objects that are inactive or have never woken.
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

    /// <summary>The point that it is placed, turned and scaled by, relative to its size.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value)
                return;
            _pivot = value;
            Place();
            // What is inside is placed from here.
            PlaceChildren();
            Tell();
        }
    }

    /// <summary>How much larger it is than the space between its anchors.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Change(ref _sizeDelta, value);
    }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Change(ref _anchoredPosition, value);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    [Authored(false)]
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    [Authored(false)]
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>How far it is seen from its place, of which layouts know nothing: a button that is held, a card that comes up.</summary>
    [Authored(false)]
    public Vector2 Displacement
    {
        get => _displacement;
        set => Change(ref _displacement, value);
    }

    public Vector2 Size { get; private set; } = new(100f);

    /// <summary>Around the pivot, in its own units.</summary>
    public Rect Rect => new(-_pivot.X * Size.X, -_pivot.Y * Size.Y, Size.X, Size.Y);

    /// <summary>The upright rectangle around it in the world.</summary>
    public Rect WorldArea => Rect.Transform(Transform.ToPlane());

    public RectTransform? Parent => Transform.Parent?.Rect;

    /// <summary>Not before it pops up: all points of the world would lie in it.</summary>
    internal bool HasArea => Transform.ToPlane().GetDeterminant() != 0f;

    /// <summary>The layout group on the same object.</summary>
    internal LayoutGroup? Group { get; set; }

    /// <summary>Bottom left, top left, top right and bottom right in the world.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = Transform.TransformPoint(new Vector3(rect.Min, 0f));
        corners[1] = Transform.TransformPoint(new Vector3(rect.X, rect.YMax, 0f));
        corners[2] = Transform.TransformPoint(new Vector3(rect.Max, 0f));
        corners[3] = Transform.TransformPoint(new Vector3(rect.XMax, rect.Y, 0f));
    }

    /// <summary>Whether a point of the world lies in it.</summary>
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

    /// <summary>Gives it the distances of its corners from the anchors.</summary>
    public void SetOffsets(Vector2 min, Vector2 max)
    {
        _sizeDelta = max - min;
        _anchoredPosition = min + _sizeDelta * _pivot;
        Place();
    }

    /// <summary>Fills the parent, less a margin.</summary>
    public void Cover(float margin = 0f)
    {
        (_anchorMin, _anchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(new Vector2(margin), new Vector2(-margin));
    }

    /// <summary>Holds it by its pivot at a point of its parent, from 0 to 1 in both directions.</summary>
    public void Pin(Vector2 point)
    {
        SetAnchors(point, point);
        AnchoredPosition = default;
    }

    /// <summary>Gives it a size along one axis, 0 for the width and 1 for the height, whatever its anchors are.</summary>
    public void SetSize(int axis, float size)
    {
        var between = Parent is { } parent ? parent.Size[axis] * (_anchorMax[axis] - _anchorMin[axis]) : 0f;
        if (size - between == _sizeDelta[axis])
            return;
        _sizeDelta[axis] = size - between;
        Place();
    }

    /// <summary>As layout groups do it: a distance from the left or the top edge of the parent, and a size.</summary>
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

    /// <summary>Finds size and place anew, after something of it or around it has changed.</summary>
    internal void Place()
    {
        var around = Parent;
        var space = around?.Size ?? default;
        var size = space * (_anchorMax - _anchorMin) + _sizeDelta;
        var anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
        var position = (anchor - (around?._pivot ?? default)) * space + _anchoredPosition + _displacement;
        Transform.Shift(new Vector3(position, Transform.LocalPosition.Z));
        if (size == Size)
            return;
        Size = size;
        PlaceChildren();
        Tell();
    }

    /// <summary>Somebody has placed the transform itself.</summary>
    internal void OnMoved()
    {
        var around = Parent;
        var anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
        var position = Transform.LocalPosition;
        _anchoredPosition = new Vector2(position.X, position.Y) - _displacement - (anchor - (around?._pivot ?? default)) * (around?.Size ?? default);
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
            Tell(SceneObject.Components[i], nameof(OnChildrenChanged), static listener => listener.OnChildrenChanged());
    }

    internal void OnActivityChanged()
    {
        Canvas.Version++;
        Parent?.Group?.Invalidate();
        // What is hidden has to see to itself.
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

    private void Tell()
    {
        Parent?.Group?.OnChildResized();
        for (var i = 0; i < SceneObject.Components.Count; i++)
            Tell(SceneObject.Components[i], nameof(IRectListener.OnRectChanged), static listener => listener.OnRectChanged());
    }

    private static void Tell(Component component, string what, Action<IRectListener> tell)
    {
        if (component is not IRectListener listener)
            return;
        try
        {
            tell(listener);
        }
        catch (Exception error)
        {
            // All that is placed after it would keep the size of the former window.
            component.Report(error, what, isRepeated: true);
        }
    }
}
