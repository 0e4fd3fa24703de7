using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Moves its content behind a viewport, by hand, by wheel or by code. Disabled, it only listens to code.</summary>
public class ScrollView : UiComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
{
    private const float WheelStep = 140f;

    // How much of its speed it keeps in a second.
    private const float Deceleration = 0.1f;

    // How fast it comes back when it was pulled too far.
    private const float Pull = 14f;

    private Vector2 _velocity;
    private Vector2 _dragStart;
    private Vector2 _contentStart;
    private Vector2 _lastPosition;
    private bool _isDragging;

    // What is under the finger, and where it was in the content.
    private Transform? _held;
    private Vector3 _heldPlace;

    public RectTransform? Viewport { get; set; }

    /// <summary>Lies in the viewport.</summary>
    public RectTransform? Content { get; set; }

    public bool IsHorizontal { get; set; }

    public bool IsVertical { get; set; } = true;

    /// <summary>Content that fits stands in the middle, not at the top left.</summary>
    public bool IsCentered { get; set; }

    /// <summary>Told once in every frame in which the content has moved.</summary>
    public UiEvent ValueChanged { get; } = new();

    /// <summary>From 0 at the left and the bottom to 1 at the right and the top. Content that fits stands at the top left.</summary>
    [Authored(false)]
    [ToldBy(nameof(ValueChanged))]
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
    [ToldBy(nameof(ValueChanged))]
    public float HorizontalNormalizedPosition
    {
        get => GetNormalized(0);
        set => SetNormalized(0, value);
    }

    [Authored(false)]
    [ToldBy(nameof(ValueChanged))]
    public float VerticalNormalizedPosition
    {
        get => GetNormalized(1);
        set => SetNormalized(1, value);
    }

    public void StopMovement() => _velocity = Vector2.Zero;

    /// <summary>Moves just so far that a part of the content is seen.</summary>
    public void Reveal(RectTransform part)
    {
        const float Margin = 40f;
        if (!HasContent)
            return;
        LayoutGroup.SettleAll();
        Matrix3x2.Invert(Viewport!.Transform.ToPlane(), out var toView);
        var area = part.Rect.Transform(part.Transform.ToPlane() * toView);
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
        // What was pressed stays under the finger.
        _dragStart = ToViewport(pointer, pointer.PressPosition);
        _contentStart = Position;
        _held = pointer.Hit?.Transform;
        while (_held is not null && _held.Parent != Content!.Transform)
            _held = _held.Parent;
        _heldPlace = _held?.LocalPosition ?? default;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!_isDragging || !HasContent)
            return;
        FollowHeld();
        var moved = ToViewport(pointer, pointer.Position) - _dragStart;
        var target = _contentStart + new Vector2(IsHorizontal ? moved.X : 0f, IsVertical ? moved.Y : 0f);
        var beyond = target - Clamp(target);
        // The further it is pulled, the less it follows.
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
        // Whoever drags it meanwhile goes on from there.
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
                // What fits is put there at once: nobody has pulled it away.
                var back = IsCentered && GetRange(0) is var (zero, one) && zero == one
                    ? inside
                    : Vector2.Lerp(position, inside, Math.Min(time * Pull, 1f));
                Position = Vector2.Distance(back, inside) < 0.5f ? inside : back;
            }
            else if (EventSystem.Current?.IsHeld(SceneObject) == true)
            {
                // A finger on it stops it, whatever part of it was pressed.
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

    /// <summary>What comes and goes elsewhere in the list doesn't take away what is held.</summary>
    private void FollowHeld()
    {
        LayoutGroup.SettleAll();
        if (_held?.SceneObject.IsAlive() != true || _held.LocalPosition == _heldPlace)
            return;
        var moved = _heldPlace - _held.LocalPosition;
        var shift = new Vector2(IsHorizontal ? moved.X : 0f, IsVertical ? moved.Y : 0f);
        _heldPlace = _held.LocalPosition;
        _contentStart += shift;
        Position += shift;
    }

    /// <summary>From 0 to 1: where the part of the content begins that is seen, and how much of it that is.</summary>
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

    /// <summary>Along one axis, the places of the content at which 0 and 1 are reached.</summary>
    private (float Zero, float One) GetRange(int axis)
    {
        // Somebody may have filled it just now.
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
        // It fits, so there is but one place for it.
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
