using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Behaviours;

/// <summary>Raises an event when its object has been pressed for long enough: "+ LongPressEvent OnLongPress -> ShowInfo".</summary>
public sealed class LongPressEvent : UITankoBase, IPointerDownHandler, IPointerUpHandler, IPointerExitHandler
{
    // The start of the current press; null if there is none, or if its event has been raised.
    private float? _timePressStarted;

    /// <summary>In seconds.</summary>
    public float DurationThreshold { get; set; } = 1f;

    public UiEvent OnLongPress { get; } = new();

    public void OnPointerDown(PointerEvent pointer) => _timePressStarted = Time.Now;

    public void OnPointerUp(PointerEvent pointer) => _timePressStarted = null;

    public void OnPointerExit(PointerEvent pointer) => _timePressStarted = null;

    protected override void OnDisable() => _timePressStarted = null;

    protected override void Update()
    {
        if (!(Time.Now - _timePressStarted > DurationThreshold))
            return;
        _timePressStarted = null;
        OnLongPress.Invoke();
    }
}

/// <summary>Raises an event whenever the player presses anything, even a button: "+ TapHandler OnTap -> Skip".</summary>
public sealed class TapHandler : TankoBase
{
    public UiEvent OnTap { get; } = new();

    protected override void Update()
    {
        if (EventSystem.Current is { WasPressedAnywhere: true })
            OnTap.Invoke();
    }
}
