using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Scrolls its content behind a viewport by dragging, by the wheel or by code. While disabled, only by code.</summary>
public class ScrollView : UiComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    private const float WheelStep = 140f;

    // The share of the speed that is left after one second.
    private const float Deceleration = 0.1f;

    // How fast the content returns after it was dragged beyond its end.
    private const float ReturnSpeed = 14f;

    private Vector2 _velocity;
    private Vector2 _dragStart;
    private Vector2 _contentStart;
    private Vector2 _lastPosition;
    private bool _isDragging;

    // The part of the content under the finger, and its last known position in the content.
    private Transform? _pressedChild;
    private Vector3 _pressedChildPosition;

    public RectTransform? Viewport { get; set; }

    /// <summary>The content, a child of the viewport.</summary>
    public RectTransform? Content { get; set; }

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    /// <summary>Whether content that fits is centred. Otherwise it is at the top left.</summary>
    public bool IsCentered { get; set; }

    /// <summary>Raised once in every frame in which the content has moved.</summary>
    public UiEvent ValueChanged { get; } = new();

    /// <summary>The scroll position, from (0, 0) at the bottom left of the content to (1, 1) at its top right; (0, 1) if the content fits.</summary>
    [Authored(false)]
    [ChangeEvent(nameof(ValueChanged))]
    public Vector2 NormalizedPosition
    {
        get => new(GetNormalized(0), GetNormalized(1));
        set
        {
            SetNormalized(0, value.X);
            SetNormalized(1, value.Y);
        }
    }

    [Authored(false)]
    [ChangeEvent(nameof(ValueChanged))]
    public float HorizontalNormalizedPosition
    {
        get => GetNormalized(0);
        set => SetNormalized(0, value);
    }

    [Authored(false)]
    [ChangeEvent(nameof(ValueChanged))]
    public float VerticalNormalizedPosition
    {
        get => GetNormalized(1);
        set => SetNormalized(1, value);
    }

    public void StopMovement() => _velocity = Vector2.Zero;

    /// <summary>Scrolls just far enough to show a part of the content.</summary>
    public void Reveal(RectTransform target)
    {
        const float Margin = 40f;
        if (!HasContent)
            return;
        LayoutGroup.SettleAll();
        Matrix3x2.Invert(Viewport!.Transform.ToPlane(), out var toView);
        var area = target.Rect.Transform(target.Transform.ToPlane() * toView);
        var view = Viewport.Rect;
        var moved = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (axis == 0 ? !IsHorizontal : !IsVertical)
                continue;
            var (before, beyond) = (area.Min[axis] - Margin - view.Min[axis], area.Max[axis] + Margin - view.Max[axis]);
            moved[axis] = before < 0f ? -before : beyond > 0f ? -beyond : 0f;
        }
        StopMovement();
        Position = Clamp(Position + moved);
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!HasContent)
            return;
        _isDragging = true;
        // Measured from where the pointer was pressed, not from where dragging began, so that the pressed part stays under the finger.
        _dragStart = ToViewport(pointer, pointer.PressPosition);
        _contentStart = Position;
        _pressedChild = pointer.Hit?.Transform;
        while (_pressedChild is not null && _pressedChild.Parent != Content!.Transform)
            _pressedChild = _pressedChild.Parent;
        _pressedChildPosition = _pressedChild?.LocalPosition ?? default;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!_isDragging || !HasContent)
            return;
        FollowHeld();
        var moved = ToViewport(pointer, pointer.Position) - _dragStart;
        var target = _contentStart + new Vector2(IsHorizontal ? moved.X : 0f, IsVertical ? moved.Y : 0f);
        var beyond = target - Clamp(target);
        // Beyond its ends, the content follows the finger less and less.
        var size = Viewport!.Size;
        Position = target - beyond + new Vector2(Resist(beyond.X, size.X), Resist(beyond.Y, size.Y));

        static float Resist(float distance, float room) =>
            (1f - 1f / (MathF.Abs(distance) * 0.55f / Math.Max(room, 1f) + 1f)) * room * MathF.Sign(distance);
    }

    public void OnEndDrag(PointerEvent pointer) => _isDragging = false;

    public void OnScroll(PointerEvent pointer)
    {
        if (!HasContent)
            return;
        StopMovement();
        var (before, step) = (Position, pointer.Scrolled * WheelStep);
        Position = Clamp(before - (IsVertical ? new Vector2(0f, step) : new Vector2(-step, 0f)));
        // A drag that is in progress continues from the new position.
        _contentStart += Position - before;
    }

    protected internal override void OnDisable() => (_isDragging, _velocity) = (false, Vector2.Zero);

    protected internal override void LateUpdate()
    {
        if (!HasContent)
            return;
        var time = Time.UnscaledDeltaTime;
        if (_isDragging)
            FollowHeld();
        if (_isDragging && time > 0f)
        {
            _velocity = Vector2.Lerp(_velocity, (Position - _lastPosition) / time, Math.Min(time * 10f, 1f));
        }
        else if (!_isDragging)
        {
            var position = Position;
            var inside = Clamp(position);
            if (position != inside)
            {
                _velocity = Vector2.Zero;
                // Centred content that fits is placed at once, so that it doesn't slide when its size changes.
                var back = IsCentered && GetRange(0) is var (zero, one) && zero == one
                    ? inside
                    : Vector2.Lerp(position, inside, Math.Min(time * ReturnSpeed, 1f));
                Position = Vector2.Distance(back, inside) < 0.5f ? inside : back;
            }
            else if (EventSystem.Current?.IsHeld(SceneObject) == true)
            {
                // A finger anywhere on the list stops it.
                _velocity = Vector2.Zero;
            }
            else if (_velocity != Vector2.Zero)
            {
                _velocity *= MathF.Pow(Deceleration, time);
                if (_velocity.Length() < 5f)
                    _velocity = Vector2.Zero;
                Position = position + _velocity * time;
            }
        }
        if (Position == _lastPosition)
            return;
        _lastPosition = Position;
        ValueChanged.Invoke();
    }

    /// <summary>Keeps the dragged part under the finger when other parts of the list are added or removed.</summary>
    private void FollowHeld()
    {
        LayoutGroup.SettleAll();
        if (_pressedChild?.SceneObject.IsAlive() != true || _pressedChild.LocalPosition == _pressedChildPosition)
            return;
        var moved = _pressedChildPosition - _pressedChild.LocalPosition;
        var shift = new Vector2(IsHorizontal ? moved.X : 0f, IsVertical ? moved.Y : 0f);
        _pressedChildPosition = _pressedChild.LocalPosition;
        _contentStart += shift;
        Position += shift;
    }

    /// <summary>Returns the start and the length of the visible part of the content, from 0 to 1.</summary>
    internal (float Start, float Length) GetShownPart(int axis)
    {
        if (!HasContent)
            return (0f, 1f);
        var length = Viewport!.Size[axis] / Math.Max(Content!.Size[axis], 1f);
        return length >= 1f ? (0f, 1f) : (Math.Clamp(GetNormalized(axis), 0f, 1f) * (1f - length), length);
    }

    private bool HasContent => Viewport.IsAlive() && Content.IsAlive();

    private Vector2 Position
    {
        get
        {
            var position = Content!.Transform.LocalPosition;
            return new Vector2(position.X, position.Y);
        }
        set
        {
            if (value != Position)
                Content!.Transform.LocalPosition = new Vector3(value, Content.Transform.LocalPosition.Z);
        }
    }

    private Vector2 ToViewport(PointerEvent pointer, Vector2 position)
    {
        var point = Viewport!.Transform.InverseTransformPoint(new Vector3(pointer.ToWorld(position), 0f));
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Returns the positions of the content that correspond to the normalized positions 0 and 1.</summary>
    private (float Zero, float One) GetRange(int axis)
    {
        // The content may have been filled in this frame.
        LayoutGroup.SettleAll();
        var view = Viewport!.Rect;
        var content = Content!.Rect;
        var scale = Content.Transform.LocalScale;
        var (min, max) = axis == 0
            ? (content.X * scale.X, content.XMax * scale.X)
            : (content.Y * scale.Y, content.YMax * scale.Y);
        var (viewMin, viewMax) = axis == 0 ? (view.X, view.XMax) : (view.Y, view.YMax);
        var (zero, one) = (viewMin - min, viewMax - max);
        if (zero > one)
            return (zero, one);
        // Content that fits has a single position.
        var only = IsCentered ? (zero + one) / 2f : axis == 0 ? zero : one;
        return (only, only);
    }

    private Vector2 Clamp(Vector2 position)
    {
        for (var axis = 0; axis < 2; axis++)
        {
            var (zero, one) = GetRange(axis);
            position[axis] = Math.Clamp(position[axis], one, zero);
        }
        return position;
    }

    private float GetNormalized(int axis)
    {
        if (!HasContent)
            return 0f;
        var (zero, one) = GetRange(axis);
        return zero == one ? axis : (zero - Position[axis]) / (zero - one);
    }

    private void SetNormalized(int axis, float value)
    {
        if (!HasContent || !float.IsFinite(value))
            return;
        var (zero, one) = GetRange(axis);
        var position = Position;
        position[axis] = float.Lerp(zero, one, value);
        Position = position;
        _velocity[axis] = 0f;
    }
}
