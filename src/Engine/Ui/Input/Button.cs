using System.Numerics;
using Engine.Graphics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>
/// A button that is clicked by pointers or by its key. It grows and lights up while hovered or focused, sinks onto its edge while pressed, is
/// grey while disabled, and shows a spinner while it waits.
/// </summary>
public class Button : UiComponent,
    IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler, IPointerClickHandler, ISubmitHandler, IDeselectHandler
{
    private const float HoverTime = 0.08f;
    private const float SinkTime = 0.05f;

    // How long a button looks pressed after a key has clicked it, in seconds.
    private const float TapTime = 0.1f;

    // The first moment after a button has appeared or has been uncovered, in seconds. Double clicks are faster, and players need longer to read a
    // price or a question.
    private const float DoubleClickTime = 0.3f;

    // The frame in which a screen opens or closes may take longer than a double click.
    private const float MaxFrameTime = 0.1f;

    private readonly UiSpring _depth = new();
    private bool _isInteractable = true;
    private bool _isWaiting;
    private bool _isHeld;
    private bool _isHovered;
    private bool _hasFocus;
    private float _tapTime;
    private float _shownTime;
    private float _light;

    // The scale that other code has set, while the button replaces it with its own.
    private Vector3? _originalScale;
    private Vector3 _appliedScale;
    private Spinner? _spinner;

    /// <summary>Raised by every button when it is clicked, before its own event: for what all buttons have in common, such as the sound.</summary>
    public static event Action<Button>? Clicked;

    public UiEvent Click { get; } = new();

    /// <summary>Whether the button is enabled.</summary>
    public bool IsInteractable
    {
        get => _isInteractable;
        set
        {
            _isInteractable = value;
            ShowState();
        }
    }

    /// <summary>Whether the button waits for the result of a click. It can't be clicked again meanwhile.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            _isWaiting = value;
            ShowState();
        }
    }

    /// <summary>A key that clicks the button, unless another screen covers it.</summary>
    public Key? Key { get; set; }

    /// <summary>Whether Escape clicks the button as well. For screens without another way back.</summary>
    public bool IsWayBack { get; set; }

    /// <summary>Whether a click spends something. Enter doesn't click such a button, and it ignores early clicks.</summary>
    public bool IsPurchase { get; set; }

    /// <summary>
    /// Whether the button ignores clicks and its key in the first moment after it has appeared or has been uncovered. They were meant for what was
    /// there before, such as the second click of a double click.
    /// </summary>
    public bool IgnoresEarlyClicks
    {
        get => IsPurchase || field;
        set;
    }

    /// <summary>Whether the click is silent, because the action has a sound of its own.</summary>
    public bool IsSilent { get; set; }

    /// <summary>The graphic that shows the state of the button. By default the one on the same object.</summary>
    public Graphic? Target { get; set; }

    /// <summary>The highlight while the button is hovered or focused.</summary>
    public Color HoverColor { get; set; } = new(1f, 1f, 1f, 0.22f);

    /// <summary>The scale while the button is hovered or focused.</summary>
    public float HoverScale { get; set; } = 1.05f;

    /// <summary>The scale while the button is pressed, for buttons that have no edge to sink onto.</summary>
    public float HeldScale { get; set; } = 1f;

    /// <summary>The colour at the top of a disabled button.</summary>
    public Color OffColor { get; set; } = new(0.85f, 0.84f, 0.9f);

    /// <summary>The colour at the bottom of a disabled button.</summary>
    public Color OffBottomColor { get; set; } = new(0.74f, 0.72f, 0.82f);

    /// <summary>The colour of the edge below a disabled button.</summary>
    public Color OffEdgeColor { get; set; } = new(0.58f, 0.55f, 0.69f);

    /// <summary>The colour of the text on a disabled button.</summary>
    public Color OffTextColor { get; set; } = new(0.49f, 0.46f, 0.6f);

    /// <summary>The colour of the ring that shows the keyboard focus.</summary>
    public Color RingColor { get; set; } = new(0.48f, 0.29f, 0.88f);

    private bool CanBeClicked => _isInteractable && !_isWaiting;

    public void OnPointerDown(PointerEvent pointer) => SetPointerState(isHeld: true, _isHovered);

    public void OnPointerUp(PointerEvent pointer) => SetPointerState(isHeld: false, _isHovered);

    public void OnPointerEnter(PointerEvent pointer) => SetPointerState(_isHeld, isHovered: true);

    public void OnPointerExit(PointerEvent pointer) => SetPointerState(_isHeld, isHovered: false);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!CanBeClicked || (IgnoresEarlyClicks && _shownTime < DoubleClickTime))
            return;
        Clicked?.Invoke(this);
        Click.Invoke();
    }

    /// <summary>Clicks the button by a key.</summary>
    public void OnSubmit(PointerEvent pointer)
    {
        _tapTime = TapTime;
        OnPointerClick(pointer);
    }

    public void OnDeselect() => SetFocused(false);

    /// <summary>Shows or hides the ring for the keyboard focus.</summary>
    internal void SetFocused(bool hasFocus)
    {
        _hasFocus = hasFocus;
        ShowState();
    }

    protected internal override void OnEnable()
    {
        KeyboardFocus.Controls.Add(this);
        Reset();
    }

    protected internal override void OnDisable()
    {
        KeyboardFocus.Controls.Remove(this);
        Reset();
    }

    protected internal override void Update()
    {
        var time = Time.UnscaledDeltaTime;
        _tapTime -= time;
        // A screen stays enabled below a window.
        _shownTime = IgnoresEarlyClicks && !KeyboardFocus.CanReach(SceneObject, isScrolled: true) ? 0f : _shownTime + Math.Min(time, MaxFrameTime);
        var isHeld = (_isHeld || _tapTime > 0f) && CanBeClicked;
        var isLit = (_isHovered || _hasFocus) && CanBeClicked;
        _light = isLit ? Math.Min(_light + time / HoverTime, 1f) : Math.Max(_light - time / HoverTime, 0f);
        _depth.Move(isHeld ? 1f : 0f, time, SinkTime);
        Show();
    }

    private void Reset()
    {
        _isHeld = false;
        _isHovered = false;
        _tapTime = 0f;
        _shownTime = 0f;
        _light = 0f;
        _depth.Reset();
        ShowState();
        Show();
    }

    private void SetPointerState(bool isHeld, bool isHovered) => (_isHeld, _isHovered) = (isHeld, isHovered);

    private void Show()
    {
        Target ??= SceneObject.GetComponent<Graphic>();
        var depth = _depth.Value;
        if (Target is not null)
            Target.Highlight = _light > 0f ? HoverColor.WithAlpha(HoverColor.A * _light) : default;
        if (Target is Panel panel)
        {
            var pressedDepth = panel.Depth * depth;
            if (pressedDepth != panel.PressedDepth)
            {
                panel.PressedDepth = pressedDepth;
                // Everything on the button sinks with it.
                RectTransform.Displacement = new Vector2(0f, -pressedDepth);
            }
        }
        var scale = float.Lerp(1f, HoverScale, _light) * float.Lerp(1f, HeldScale, Math.Clamp(depth, 0f, 1f));
        if (scale == 1f && _originalScale is null)
            return;
        // Other code may change the scale meanwhile, for example the entrance of a button that appears below the mouse.
        if (_originalScale is not { } before || Transform.LocalScale != _appliedScale)
            before = Transform.LocalScale;
        _originalScale = scale == 1f ? null : before;
        _appliedScale = before * new Vector3(scale, scale, 1f);
        if (Transform.LocalScale != _appliedScale)
            Transform.LocalScale = _appliedScale;
    }

    private void ShowState()
    {
        Target ??= SceneObject.GetComponent<Graphic>();
        var look = _isInteractable ? null : new DisabledLook(OffColor, OffBottomColor, OffEdgeColor, OffTextColor);
        if (Target is Panel panel)
            panel.FocusRing = _hasFocus ? (8f, RingColor) : default;
        if (_isWaiting && _spinner is null)
            _spinner = Spinner.AddTo(SceneObject);
        _spinner?.SceneObject.SetActive(_isWaiting);
        ShowOn(Transform, look);
    }

    /// <param name="isOnPanel">
    /// Whether the part is on a panel within the button. Its text fades together with that panel, because the colour for disabled text would be
    /// unreadable there.
    /// </param>
    private void ShowOn(Transform transform, DisabledLook? look, bool isOnPanel = false)
    {
        foreach (var component in transform.SceneObject.Components)
        {
            if (component is not Graphic graphic || graphic == _spinner)
                continue;
            var isFace = graphic == Target;
            isOnPanel |= !isFace && graphic is Panel;
            graphic.Look = (isFace && graphic is Panel) || (graphic is Label && !isOnPanel) ? look : null;
            graphic.StateOpacity = !isFace && _isWaiting ? 0f : look is null || graphic.Look is not null ? 1f : 0.5f;
        }
        foreach (var child in transform.Children)
        {
            // Nested buttons show their own state.
            if (child.SceneObject.GetComponent<Button>() is null)
                ShowOn(child, look, isOnPanel);
        }
    }
}
