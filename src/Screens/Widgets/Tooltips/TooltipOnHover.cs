using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Tooltips;

/// <summary>
/// Opens a balloon while the mouse rests on its object: "+ TooltipOnHover Tooltip=Why". For what does something else when it is pressed.
/// </summary>
public sealed class TooltipOnHover : TankoBase, IPointerEnterHandler, IPointerExitHandler
{
    private bool _isOver;
    private bool _isToldOrPressed;
    private float _time;

    public TooltipWidget? Tooltip { get; set; }

    /// <summary>Whoever only passes by isn't asking.</summary>
    public float Delay { get; set; } = 0.35f;

    public void OnPointerEnter(PointerEvent pointer) => (_isOver, _isToldOrPressed, _time) = (true, false, 0f);

    public void OnPointerExit(PointerEvent pointer) => _isOver = false;

    /// <summary>Buttons catch the mouse; pictures, words and pills only do when they are told to.</summary>
    protected override void Start()
    {
        if (SceneObject.GetComponent<Button>() is not null)
            return;
        foreach (var graphic in SceneObject.GetComponentsInChildren<Graphic>(includeInactive: true))
            graphic.IsRaycastTarget |= Tooltip is null || !graphic.Transform.IsInside(Tooltip.Transform);
    }

    protected override void Update()
    {
        // One that is still opening can't be closed yet.
        if (!_isOver && _isToldOrPressed && Tooltip is { IsVisible: true })
        {
            _isToldOrPressed = false;
            Tooltip.Hide();
        }
        if (!_isOver || _isToldOrPressed)
            return;
        _time += Time.UnscaledDeltaTime;
        _isToldOrPressed = _time >= Delay || EventSystem.Current is { WasPressedAnywhere: true };
        if (_time >= Delay)
            Tooltip?.ShowTooltip();
    }

    protected override void OnDisable() => _isOver = false;
}
