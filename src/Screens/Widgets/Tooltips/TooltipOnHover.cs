using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Tooltips;

/// <summary>
/// Opens a tooltip while the mouse is over its object: "+ TooltipOnHover Tooltip=Why". For objects that react to presses in another way.
/// </summary>
public sealed class TooltipOnHover : TankoBase, IPointerEnterHandler, IPointerExitHandler
{
    private bool _isOver;
    private bool _isShownOrPressed;
    private float _time;

    public TooltipWidget? Tooltip { get; set; }

    /// <summary>In seconds. A mouse that only passes over the object opens no tooltip.</summary>
    public float Delay { get; set; } = 0.35f;

    public void OnPointerEnter(PointerEvent pointer)
    {
        _isOver = true;
        _isShownOrPressed = false;
        _time = 0f;
    }

    public void OnPointerExit(PointerEvent pointer) => _isOver = false;

    /// <summary>Makes the graphics of the object react to the mouse. Buttons already do.</summary>
    protected override void Start()
    {
        if (SceneObject.GetComponent<Button>() is not null)
            return;
        foreach (var graphic in SceneObject.GetComponentsInChildren<Graphic>(includeInactive: true))
            graphic.IsRaycastTarget |= Tooltip is null || !graphic.Transform.IsInside(Tooltip.Transform);
    }

    protected override void Update()
    {
        // A tooltip can't be closed before its opening animation has ended.
        if (!_isOver && _isShownOrPressed && Tooltip is { IsVisible: true })
        {
            _isShownOrPressed = false;
            Tooltip.Hide();
        }
        if (!_isOver || _isShownOrPressed)
            return;
        _time += Time.UnscaledDeltaTime;
        _isShownOrPressed = _time >= Delay || EventSystem.Current is { WasPressedAnywhere: true };
        if (_time >= Delay)
            Tooltip?.ShowTooltip();
    }

    protected override void OnDisable() => _isOver = false;
}
