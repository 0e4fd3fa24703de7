using System.Numerics;
using Engine.Graphics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>
/// Is clicked, by pointers and by its key, and shows what can be done with it: it grows and gets lighter below the mouse, sinks onto
/// its edge while it is held, and is grey while it can't be clicked. What it waits for turns on it.
/// </summary>
public class Button : UiComponent,
    IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler, IPointerClickHandler, ISubmitHandler, IDeselectHandler
{
    private const float HoverTime = 0.08f;
    private const float SinkTime = 0.05f;

    // Long enough to be seen when a key was only tapped.
    private const float TapTime = 0.1f;

    private readonly UiSpring _depth = new();
    private bool _isInteractable = true;
    private bool _isWaiting;
    private bool _isHeld;
    private bool _isHovered;
    private bool _isChosen;
    private float _tapTime;
    private float _light;

    // The scale that others have given the button, while pointing or pressing changes it.
    private Vector3? _scaleBefore;
    private Vector3 _scaled;
    private Spinner? _spinner;

    /// <summary>Told of every click, before the button's own listeners: for what all buttons have in common, such as their sound.</summary>
    public static event Action<Button>? Clicked;

    public UiEvent Click { get; } = new();

    /// <summary>Whether it can be clicked now.</summary>
    public bool IsInteractable
    {
        get => _isInteractable;
        set
        {
            _isInteractable = value;
            ShowState();
        }
    }

    /// <summary>Something that it has begun isn't finished, so it can't be clicked again.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            _isWaiting = value;
            ShowState();
        }
    }

    /// <summary>Clicks it as well, unless another screen lies over it.</summary>
    public Key? Key { get; set; }

    /// <summary>Escape clicks it, too: nothing else leads back.</summary>
    public bool IsWayBack { get; set; }

    /// <summary>What it does can be heard, so that the click needn't be.</summary>
    public bool IsSilent { get; set; }

    /// <summary>What shows its state: the graphic beside it unless it is set.</summary>
    public Graphic? Target { get; set; }

    /// <summary>Light on it while it is pointed at.</summary>
    public Color HoverColor { get; set; } = new(1f, 1f, 1f, 0.22f);

    /// <summary>How much it grows while it is pointed at.</summary>
    public float HoverScale { get; set; } = 1.05f;

    /// <summary>How much it shrinks while it is held, for those that have nothing to sink onto.</summary>
    public float HeldScale { get; set; } = 1f;

    /// <summary>Its colours while it can't be clicked, from top to bottom, with that of its edge.</summary>
    public Color OffColor { get; set; } = new(0.85f, 0.84f, 0.9f);

    /// <inheritdoc cref="OffColor"/>
    public Color OffBottomColor { get; set; } = new(0.74f, 0.72f, 0.82f);

    /// <inheritdoc cref="OffColor"/>
    public Color OffEdgeColor { get; set; } = new(0.58f, 0.55f, 0.69f);

    /// <summary>What is written on it while it can't be clicked.</summary>
    public Color OffTextColor { get; set; } = new(0.49f, 0.46f, 0.6f);

    /// <summary>Around it while keys have chosen it.</summary>
    public Color RingColor { get; set; } = new(0.48f, 0.29f, 0.88f);

    private bool CanBeClicked => _isInteractable && !_isWaiting;

    public void OnPointerDown(PointerEvent pointer) => ShowState(isHeld: true, _isHovered);

    public void OnPointerUp(PointerEvent pointer) => ShowState(isHeld: false, _isHovered);

    public void OnPointerEnter(PointerEvent pointer) => ShowState(_isHeld, isHovered: true);

    public void OnPointerExit(PointerEvent pointer) => ShowState(_isHeld, isHovered: false);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!CanBeClicked)
            return;
        Clicked?.Invoke(this);
        Click.Invoke();
    }

    /// <summary>By a key.</summary>
    public void OnSubmit(PointerEvent pointer)
    {
        _tapTime = TapTime;
        OnPointerClick(pointer);
    }

    public void OnDeselect() => SetChosen(false);

    /// <summary>Whether the ring of the keys is around it.</summary>
    internal void SetChosen(bool isChosen)
    {
        _isChosen = isChosen;
        ShowState();
    }

    protected internal override void OnEnable()
    {
        KeyboardFocus.Controls.Add(this);
        Rest();
    }

    protected internal override void OnDisable()
    {
        KeyboardFocus.Controls.Remove(this);
        Rest();
    }

    protected internal override void Update()
    {
        var time = Time.UnscaledDeltaTime;
        _tapTime -= time;
        var isHeld = (_isHeld || _tapTime > 0f) && CanBeClicked;
        var isLit = (_isHovered || _isChosen) && CanBeClicked;
        _light = isLit ? Math.Min(_light + time / HoverTime, 1f) : Math.Max(_light - time / HoverTime, 0f);
        _depth.Move(isHeld ? 1f : 0f, time, SinkTime);
        Show();
    }

    private void Rest()
    {
        (_isHeld, _isHovered, _tapTime, _light) = (false, false, 0f, 0f);
        _depth.Rest();
        ShowState();
        Show();
    }

    private void ShowState(bool isHeld, bool isHovered) => (_isHeld, _isHovered) = (isHeld, isHovered);

    private void Show()
    {
        Target ??= SceneObject.GetComponent<Graphic>();
        var depth = _depth.Value;
        if (Target is not null)
            Target.Highlight = _light > 0f ? HoverColor.WithAlpha(HoverColor.A * _light) : default;
        if (Target is Panel panel)
        {
            var sunk = panel.Depth * depth;
            if (sunk != panel.Sunk)
            {
                panel.Sunk = sunk;
                // All that is on it sinks with it.
                RectTransform.Displacement = new Vector2(0f, -sunk);
            }
        }
        var scale = float.Lerp(1f, HoverScale, _light) * float.Lerp(1f, HeldScale, Math.Clamp(depth, 0f, 1f));
        if (scale == 1f && _scaleBefore is null)
            return;
        // Whatever else moves it goes on meanwhile, as when it has just come under the mouse.
        if (_scaleBefore is not { } before || Transform.LocalScale != _scaled)
            before = Transform.LocalScale;
        _scaleBefore = scale == 1f ? null : before;
        _scaled = before * new Vector3(scale, scale, 1f);
        if (Transform.LocalScale != _scaled)
            Transform.LocalScale = _scaled;
    }

    private void ShowState()
    {
        Target ??= SceneObject.GetComponent<Graphic>();
        var look = _isInteractable ? null : new OffLook(OffColor, OffBottomColor, OffEdgeColor, OffTextColor);
        if (Target is Panel panel)
            panel.FocusRing = _isChosen ? (8f, RingColor) : default;
        if (_isWaiting && _spinner is null)
            _spinner = Spinner.AddTo(SceneObject);
        _spinner?.SceneObject.SetActive(_isWaiting);
        ShowOn(Transform, look);
    }

    /// <param name="isOnPanel">What is written on a panel of its own fades with it: in the colour of the rest it couldn't be read there.</param>
    private void ShowOn(Transform part, OffLook? look, bool isOnPanel = false)
    {
        foreach (var component in part.SceneObject.Components)
        {
            if (component is not Graphic graphic || graphic == _spinner)
                continue;
            var isFace = graphic == Target;
            isOnPanel |= !isFace && graphic is Panel;
            graphic.Look = (isFace && graphic is Panel) || (graphic is Label && !isOnPanel) ? look : null;
            graphic.Presence = !isFace && _isWaiting ? 0f : look is null || graphic.Look is not null ? 1f : 0.5f;
        }
        foreach (var child in part.Children)
        {
            // Others see to themselves.
            if (child.SceneObject.GetComponent<Button>() is null)
                ShowOn(child, look, isOnPanel);
        }
    }
}
