using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Client.Hud.Sticks;

/// <summary>
/// A stick on the screen. Fingers press and drag it; keys and the mouse push it through <see cref="StickKeys"/> as a thumb would. It tells
/// one value at a time, and only when that changes.
/// </summary>
public sealed class VirtualJoystickV2 : UITankoBase, IPointerDownHandler, IDragHandler, IPointerUpHandler
{
    private const int Mouse = -1;
    private const int NoFinger = -2;

    private int _finger = NoFinger;
    private float _pressTime = -1f;
    private Vector2 _startPosition;

    /// <summary>The longest press that still counts as a tap, in seconds.</summary>
    public float TapDelay { get; set; } = 0.2f;

    /// <summary>Otherwise the stick comes to where the finger is put down.</summary>
    public bool IsFixedPosition { get; set; } = true;

    /// <summary>The stick stays within reach of the finger. Only of those that aren't fixed.</summary>
    public bool IsFollowToFinger { get; set; }

    public float TapZoneRadius { get; set; } = 30f;

    public float DeadZoneRadius { get; set; } = 50f;

    /// <summary>How far away the finger pushes it all the way.</summary>
    public float GripMoveRadius { get; set; } = 250f;

    public float InactiveAlpha { get; set; } = 0.5f;

    public float ActiveAlpha { get; set; } = 1f;

    /// <summary>Fades the whole stick.</summary>
    public CanvasGroup? RootCanvasGroup { get; set; }

    /// <summary>Goes with the finger. Both are children of the stick.</summary>
    public RectTransform Grip { get; set; } = null!;

    public RectTransform Background { get; set; } = null!;

    /// <summary>The background is shown only under a finger.</summary>
    public bool AutoHideBackground { get; set; }

    [ToldBy(nameof(ActivationStateChanged))]
    public StickActivationState ActivationState
    {
        get;
        set => Set(ref field, value, ActivationStateChanged);
    }

    [ToldBy(nameof(ActionStateChanged))]
    public StickActionState ActionState
    {
        get;
        set => Set(ref field, value, ActionStateChanged);
    }

    [ToldBy(nameof(ZoneStateChanged))]
    public StickZoneState ZoneState
    {
        get;
        set => Set(ref field, value, ZoneStateChanged);
    }

    [ToldBy(nameof(AxisChanged))]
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

    /// <summary>Whoever holds it when this ends has to press it anew.</summary>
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

    // Keys move nothing on the screen: only a finger needs to see where the stick is.
    private bool IsUnderFinger => _finger != NoFinger;

    public void OnPointerDown(PointerEvent pointer)
    {
        ArgumentNullException.ThrowIfNull(pointer);
        // The mouse aims wherever it is, also over a stick.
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
        // The system has taken the finger away: nobody has let go.
        if (pointer.IsCancelled)
            ResetStates();
        else
            Lift(pointer.WorldPosition);
    }

    /// <summary>A key does what a thumb does in the middle of the stick.</summary>
    public void Press()
    {
        // A stick that is hidden hides its keys.
        if (IsInteractable && !IsPressed && IsRunning)
            Press(Center);
    }

    /// <summary>Moves the thumb that a key has put down.</summary>
    /// <param name="axis">None leaves it in the middle, the rest is beyond the dead zone, which only fingers need.</param>
    public void Push(Vector2 axis)
    {
        if (IsPressed && !IsUnderFinger)
            Drag(GetPoint(axis));
    }

    /// <summary>The key is let go while the thumb is there.</summary>
    public void Release(Vector2 axis)
    {
        if (IsPressed && !IsUnderFinger)
            Lift(GetPoint(axis));
    }

    /// <summary>Takes the thumb away without letting go: nothing is fired.</summary>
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
        (_finger, _pressTime, IsPressed) = (NoFinger, -1f, false);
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

    private static void Place(RectTransform part, Vector2 position) =>
        part.Transform.LocalPosition = new Vector3(position, part.Transform.LocalPosition.Z);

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
