using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Behaviours;

/// <summary>Tells once when a pointer has rested on its object for long enough: "+ LongPressEvent OnLongPress -> ShowInfo".</summary>
public sealed class LongPressEvent : UITankoBase, IPointerDownHandler, IPointerUpHandler, IPointerExitHandler
{
    // Of the press that it waits for.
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

/// <summary>Tells whenever anything is pressed anywhere, also what reacts itself: "+ TapHandler OnTap -> Skip".</summary>
public sealed class TapHandler : TankoBase
{
    public UiEvent OnTap { get; } = new();

    protected override void Update()
    {
        if (EventSystem.Current is { WasPressedAnywhere: true })
            OnTap.Invoke();
    }
}
