using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Client.Hud.Sticks;

/// <summary>
/// A stick on the screen. Fingers press and drag it; <see cref="StickKeys"/> does the same for keys and the mouse. Each property notifies of its
/// changes separately.
/// </summary>
public sealed class VirtualJoystickV2 : UITankoBase, IPointerDownHandler, IDragHandler, IPointerUpHandler
{
    private const int Mouse = -1;
    private const int NoFinger = -2;

    private int _finger = NoFinger;
    private float _pressTime = -1f;
    private Vector2 _startPosition;

    /// <summary>The maximum duration of a tap, in seconds.</summary>
    public float TapDelay { get; set; } = 0.2f;

    /// <summary>Whether the stick stays in its place; it moves to where the finger is put down if not.</summary>
    public bool IsFixedPosition { get; set; } = true;

    /// <summary>Whether the stick follows a finger that moves beyond <see cref="GripMoveRadius"/>. Ignored if its position is fixed.</summary>
    public bool IsFollowToFinger { get; set; }

    public float TapZoneRadius { get; set; } = 30f;

    public float DeadZoneRadius { get; set; } = 50f;

    /// <summary>The distance of the finger at which the stick is fully pushed.</summary>
    public float GripMoveRadius { get; set; } = 250f;

    public float InactiveAlpha { get; set; } = 0.5f;

    public float ActiveAlpha { get; set; } = 1f;

    /// <summary>The group that fades the whole stick.</summary>
    public CanvasGroup? RootCanvasGroup { get; set; }

    /// <summary>The part that follows the finger. It and the background are children of the stick.</summary>
    public RectTransform Grip { get; set; } = null!;

    public RectTransform Background { get; set; } = null!;

    /// <summary>Whether the background is only visible while a finger is on the stick.</summary>
    public bool AutoHideBackground { get; set; }

    [ChangeEvent(nameof(ActivationStateChanged))]
    public StickActivationState ActivationState
    {
        get;
        set => Set(ref field, value, ActivationStateChanged);
    }

    [ChangeEvent(nameof(ActionStateChanged))]
    public StickActionState ActionState
    {
        get;
        set => Set(ref field, value, ActionStateChanged);
    }

    [ChangeEvent(nameof(ZoneStateChanged))]
    public StickZoneState ZoneState
    {
        get;
        set => Set(ref field, value, ZoneStateChanged);
    }

    [ChangeEvent(nameof(AxisChanged))]
    public Vector2 Axis
    {
        get;
        set
        {
            if (Vector2.DistanceSquared(field, value) < 1e-10f)
                return;
            field = value;
            AxisChanged.Invoke();
        }
    }

    public UiEvent ActivationStateChanged { get; } = new();

    public UiEvent ActionStateChanged { get; } = new();

    public UiEvent ZoneStateChanged { get; } = new();

    public UiEvent AxisChanged { get; } = new();

    /// <summary>Whether the stick can be used. If this ends while it is pressed, it has to be pressed again.</summary>
    public bool IsInteractable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!value)
                ResetStates();
        }
    } = true;

    [Authored(false)]
    public bool IsPressed { get; private set; }

    // Keys don't move the stick on the screen, since only players who touch it need to see its position.
    private bool IsUnderFinger => _finger != NoFinger;

    public void OnPointerDown(PointerEvent pointer)
    {
        ArgumentNullException.ThrowIfNull(pointer);
        // Ignores the mouse, which is for aiming even when it is over a stick.
        if (pointer.Id == Mouse || !IsInteractable || IsPressed)
            return;
        _finger = pointer.Id;
        if (RootCanvasGroup is not null)
            RootCanvasGroup.Opacity = ActiveAlpha;
        Press(pointer.WorldPosition);
        if (AutoHideBackground)
            Background.SceneObject.SetActive(true);
    }

    public void OnDrag(PointerEvent pointer)
    {
        ArgumentNullException.ThrowIfNull(pointer);
        if (IsPressed && pointer.Id == _finger)
            Drag(pointer.WorldPosition);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        ArgumentNullException.ThrowIfNull(pointer);
        if (!IsPressed || pointer.Id != _finger)
            return;
        // The system has cancelled the touch, so this isn't a release that fires.
        if (pointer.IsCancelled)
            ResetStates();
        else
            Lift(pointer.WorldPosition);
    }

    /// <summary>Presses the middle of the stick, for a key.</summary>
    public void Press()
    {
        // The keys of hidden sticks don't work.
        if (IsInteractable && !IsPressed && IsRunning)
            Press(Center);
    }

    /// <summary>Pushes a stick that is pressed by a key.</summary>
    /// <param name="axis">The direction. Zero is the middle; everything else is outside of the dead zone, which only fingers need.</param>
    public void Push(Vector2 axis)
    {
        if (IsPressed && !IsUnderFinger)
            Drag(GetPoint(axis));
    }

    /// <summary>Releases a stick that is pressed by a key.</summary>
    public void Release(Vector2 axis)
    {
        if (IsPressed && !IsUnderFinger)
            Lift(GetPoint(axis));
    }

    /// <summary>Resets the stick without a release, so that nothing is fired.</summary>
    public void ResetStates()
    {
        if (AutoHideBackground)
            Background.SceneObject.SetActive(false);
        if (RootCanvasGroup is not null)
            RootCanvasGroup.Opacity = InactiveAlpha;
        if (IsUnderFinger)
        {
            Place(Background, _startPosition);
            Place(Grip, _startPosition);
        }
        _finger = NoFinger;
        _pressTime = -1f;
        IsPressed = false;
        Axis = default;
        ZoneState = StickZoneState.None;
        ActionState = StickActionState.None;
        ActivationState = StickActivationState.Inactive;
    }

    protected override void Start() => _startPosition = ToLocal(Center);

    protected override void OnEnable()
    {
        if (AutoHideBackground)
            Background.SceneObject.SetActive(false);
        if (RootCanvasGroup is not null)
            RootCanvasGroup.Opacity = InactiveAlpha;
    }

    protected override void OnDisable() => ResetStates();

    protected override void OnApplicationFocus(bool hasFocus) => ResetStates();

    protected override void Update()
    {
        if (IsInteractable && IsPressed && ActionState == StickActionState.None && Time.UnscaledNow - _pressTime > TapDelay)
            ActionState = StickActionState.Hold;
    }

    private Vector2 Center => new(Background.Transform.Position.X, Background.Transform.Position.Y);

    private static void Set<T>(ref T field, T value, UiEvent changed)
        where T : struct, Enum
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        changed.Invoke();
    }

    private static void Place(RectTransform rect, Vector2 position) =>
        rect.Transform.LocalPosition = new Vector3(position, rect.Transform.LocalPosition.Z);

    private void Press(Vector2 point)
    {
        ActivationState = StickActivationState.Active;
        if (IsFixedPosition || !IsUnderFinger)
        {
            var (axis, grip) = CalculateAxisAndGripPosition(point);
            if (ZoneState == StickZoneState.Free)
                Axis = axis;
            PlaceGrip(ZoneState == StickZoneState.Free ? grip : Center);
        }
        else
        {
            Place(Background, ToLocal(point));
            PlaceGrip(point);
            ZoneState = StickZoneState.Tap;
        }
        (_pressTime, IsPressed) = (Time.UnscaledNow, true);
    }

    private void Drag(Vector2 point)
    {
        var (axis, grip) = CalculateAxisAndGripPosition(point);
        if (ZoneState == StickZoneState.Tap)
        {
            Axis = default;
            PlaceGrip(Center);
            return;
        }
        ActionState = StickActionState.Hold;
        Axis = axis;
        PlaceGrip(grip);
    }

    private void Lift(Vector2 point)
    {
        Axis = CalculateAxisAndGripPosition(point).Axis;
        if (ActionState == StickActionState.None && ZoneState == StickZoneState.Tap && Time.UnscaledNow - _pressTime <= TapDelay)
            ActionState = StickActionState.Tap;
        else if (ActionState == StickActionState.Hold)
            ActionState = StickActionState.Release;
        ResetStates();
    }

    private (Vector2 Axis, Vector2 Grip) CalculateAxisAndGripPosition(Vector2 point)
    {
        var center = Center;
        var offset = point - center;
        var distance = offset.Length();
        var direction = distance > 0f ? offset / distance : default;
        var push = Math.Clamp((distance - TapZoneRadius) / (GripMoveRadius - TapZoneRadius), 0f, 1f);
        var reach = Math.Min(distance, GripMoveRadius);
        var grip = center + direction * reach;
        if (IsFollowToFinger && !IsFixedPosition && IsUnderFinger)
        {
            Place(Background, ToLocal(point - direction * reach));
            grip = point;
        }
        ZoneState = distance <= TapZoneRadius ? StickZoneState.Tap : distance <= DeadZoneRadius ? StickZoneState.Dead : StickZoneState.Free;
        return (direction * push, grip);
    }

    private void PlaceGrip(Vector2 point)
    {
        if (IsUnderFinger)
            Place(Grip, ToLocal(point));
    }

    private Vector2 GetPoint(Vector2 axis)
    {
        var length = axis.Length();
        return length == 0f
            ? Center
            : Center + axis / length * Math.Max(TapZoneRadius + (GripMoveRadius - TapZoneRadius) * length, DeadZoneRadius + 1f);
    }

    private Vector2 ToLocal(Vector2 point)
    {
        var local = Transform.InverseTransformPoint(new Vector3(point, Transform.Position.Z));
        return new Vector2(local.X, local.Y);
    }
}
