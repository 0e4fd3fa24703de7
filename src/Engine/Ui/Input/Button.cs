using System.Numerics;
using Engine.Graphics;

namespace Engine.Ui;

/// <summary>Is clicked, and shows that it can be.</summary>
public class Button : UiComponent,
    IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler, IPointerClickHandler, ISubmitHandler
{
    private bool _isInteractable = true;
    private bool _isHeld;
    private bool _isHovered;

    // While it is held.
    private Vector3? _scaleBefore;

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

    /// <summary>What shows its state: the graphic beside it unless it is set.</summary>
    public Graphic? Target { get; set; }

    public Color HoverTint { get; set; } = new(1.08f, 1.08f, 1.08f);

    public Color HeldTint { get; set; } = new(0.82f, 0.82f, 0.82f);

    public Color DisabledTint { get; set; } = new(0.6f, 0.6f, 0.6f, 0.6f);

    /// <summary>How much it shrinks while it is held.</summary>
    public float HeldScale { get; set; } = 0.97f;

    public void OnPointerDown(PointerEvent pointer) => ShowState(isHeld: true, _isHovered);

    public void OnPointerUp(PointerEvent pointer) => ShowState(isHeld: false, _isHovered);

    public void OnPointerEnter(PointerEvent pointer) => ShowState(_isHeld, isHovered: true);

    public void OnPointerExit(PointerEvent pointer) => ShowState(_isHeld, isHovered: false);

    public void OnPointerClick(PointerEvent pointer)
    {
        if (_isInteractable)
            Click.Invoke();
    }

    public void OnSubmit(PointerEvent pointer) => OnPointerClick(pointer);

    protected internal override void OnEnable() => ShowState(isHeld: false, isHovered: false);

    protected internal override void OnDisable() => ShowState(isHeld: false, isHovered: false);

    private void ShowState(bool isHeld, bool isHovered)
    {
        (_isHeld, _isHovered) = (isHeld, isHovered);
        ShowState();
    }

    private void ShowState()
    {
        Target ??= SceneObject.GetComponent<Graphic>();
        var isHeld = _isHeld && _isInteractable;
        if (Target is not null)
            Target.Tint = !_isInteractable ? DisabledTint : isHeld ? HeldTint : _isHovered ? HoverTint : Color.White;
        if (isHeld == _scaleBefore.HasValue)
            return;
        var scale = _scaleBefore ?? Transform.LocalScale;
        _scaleBefore = isHeld ? scale : null;
        Transform.LocalScale = isHeld ? scale * new Vector3(HeldScale, HeldScale, 1f) : scale;
    }
}
