using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

/// <summary>Sends pointer and key events to the UI. While its object is inactive, the UI gets no input.</summary>
public sealed class EventSystem : Component
{
    private const int Mouse = -1;
    private const float DragThreshold = 10f;
    private const float DoubleClickTime = 0.35f;

    private static readonly List<Canvas> Canvases = [];

    private readonly Dictionary<int, PointerEvent> _pointers = [];
    private readonly List<Graphic> _hits = [];
    private SceneObject? _selected;

    /// <summary>The active event system.</summary>
    public static EventSystem? Current { get; private set; }

    /// <summary>Whether a pointer was pressed in this frame, on the UI or anywhere else.</summary>
    public bool WasPressedAnywhere { get; private set; }

    /// <summary>The object that receives key events.</summary>
    public SceneObject? Selected => _selected.IsAlive() ? _selected : null;

    /// <summary>Finds all graphics at a point that can be hit by pointers, topmost first.</summary>
    /// <param name="screenPoint">The point, in pixels from the bottom left of the window.</param>
    /// <param name="hits">The list to append the graphics to.</param>
    /// <returns>The canvas of the first graphic.</returns>
    public static Canvas? Raycast(Vector2 screenPoint, List<Graphic> hits)
    {
        Canvases.Clear();
        Canvases.AddRange(Canvas.Shown);
        Canvases.Sort(static (a, b) => Compare(b, a));
        Canvas? first = null;
        foreach (var canvas in Canvases)
        {
            var count = hits.Count;
            canvas.Raycast(screenPoint, hits);
            if (hits.Count > count)
                first ??= canvas;
        }
        return first;
    }

    /// <summary>Calls all handlers of a type on an object, but not on its parents.</summary>
    /// <returns>Whether the object has such a handler.</returns>
    public static bool Send<T>(SceneObject target, PointerEvent pointer, Action<T, PointerEvent> call)
        where T : class
    {
        var isHandled = false;
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T handler || !target.Components[i].IsRunning)
                continue;
            isHandled = true;
            try
            {
                call(handler, pointer);
            }
            catch (Exception error)
            {
                // An exception in one control must not stop the others.
                EngineLog.Error(handler.GetType(), $"{target} failed in {typeof(T).Name}", error);
            }
        }
        return isHandled;
    }

    /// <summary>Whether a pressed pointer drags the object or may begin to.</summary>
    internal bool IsHeld(SceneObject target)
    {
        foreach (var pointer in _pointers.Values)
        {
            if (pointer.Dragged == target)
                return true;
        }
        return false;
    }

    public void Select(SceneObject? target)
    {
        if (target == _selected)
            return;
        var before = _selected;
        _selected = target;
        if (!before.IsAlive())
            return;
        // By index: a handler may destroy the object.
        for (var i = 0; i < before.Components.Count; i++)
        {
            try
            {
                (before.Components[i] as IDeselectHandler)?.OnDeselect();
            }
            catch (Exception error)
            {
                // The caller selects something else and can't handle errors of the previous object.
                EngineLog.Error(typeof(EventSystem), $"{before} failed in OnDeselect", error);
            }
        }
    }

    /// <summary>Handles the keys before all updates, so that the game behind the UI doesn't get those that the UI has used.</summary>
    internal static void HandleKeys()
    {
        if (Current is not { } events)
            return;
        try
        {
            KeyboardFocus.Update(events, events.PointerOf(Mouse));
        }
        catch (Exception error)
        {
            // An exception, for example in a listener for the focus of a field, must not end the game.
            events.Report(error, nameof(HandleKeys));
        }
    }

    protected internal override void OnEnable() => Current = this;

    protected internal override void OnDisable()
    {
        foreach (var pointer in _pointers.Values)
        {
            Release(pointer, isCancelled: true);
            Hover(pointer, null);
        }
        _pointers.Clear();
        if (Current == this)
            Current = null;
    }

    protected internal override void Update()
    {
        WasPressedAnywhere = false;
        var isMouseDown = false;
        foreach (var touch in GameInput.Touches)
        {
            isMouseDown |= touch.Id == Mouse;
            Move(PointerOf(touch.Id), touch.Position, touch.Phase);
        }
        if (isMouseDown)
            return;
        if (InputDevices.IsMouseOutside)
            Hover(PointerOf(Mouse), null);
        else
            Move(PointerOf(Mouse), GameInput.MousePosition, null);
    }

    private static int Compare(Canvas a, Canvas b)
    {
        var depth = (a.Camera?.Depth ?? 0f).CompareTo(b.Camera?.Depth ?? 0f);
        if (depth == 0)
            depth = a.Layer.CompareTo(b.Layer);
        return depth != 0 ? depth : a.SortingOrder.CompareTo(b.SortingOrder);
    }

    /// <summary>Returns the nearest object with an active handler: the given one or one of its ancestors.</summary>
    private static SceneObject? FindHandler<T>(SceneObject? from)
        where T : class
    {
        for (var current = from?.Transform; current is not null; current = current.Parent)
        {
            foreach (var component in current.SceneObject.Components)
            {
                if (component is T && component.IsRunning)
                    return current.SceneObject;
            }
        }
        return null;
    }

    private PointerEvent PointerOf(int id)
    {
        if (!_pointers.TryGetValue(id, out var pointer))
            _pointers[id] = pointer = new PointerEvent { Id = id };
        return pointer;
    }

    /// <param name="position">The current position in pixels.</param>
    /// <param name="phase">The phase of the touch; null for a mouse whose button isn't pressed.</param>
    private void Move(PointerEvent pointer, Vector2 position, TouchPhase? phase)
    {
        // A handler may have disabled the event system while another pointer was processed.
        if (!IsRunning)
            return;
        pointer.Delta = phase == TouchPhase.Began ? Vector2.Zero : position - pointer.Position;
        pointer.Position = position;
        pointer.Scrolled = pointer.Id == Mouse ? GameInput.Scrolled : 0f;
        Find(pointer);
        Hover(pointer, pointer.Hit);
        if (phase == TouchPhase.Began)
            Press(pointer);
        else if (phase is not null)
            Drag(pointer);
        if (pointer.Scrolled != 0f && FindHandler<IScrollHandler>(pointer.Hit) is { } scrolled)
            Send<IScrollHandler>(scrolled, pointer, static (handler, pointer) => handler.OnScroll(pointer));
        if (phase is not (TouchPhase.Ended or TouchPhase.Canceled))
            return;
        Release(pointer, isCancelled: phase == TouchPhase.Canceled);
        if (pointer.Id == Mouse)
            return;
        Hover(pointer, null);
        _pointers.Remove(pointer.Id);
    }

    private void Find(PointerEvent pointer)
    {
        _hits.Clear();
        var canvas = Raycast(pointer.Position, _hits);
        pointer.Hit = _hits.Count > 0 ? _hits[0].SceneObject : null;
        // While a pointer presses or drags something, it keeps the camera of the canvas on which that began.
        if (pointer.Pressed is null && pointer.Dragged is null && canvas is not null)
            pointer.Camera = canvas.Camera;
    }

    private static void Hover(PointerEvent pointer, SceneObject? hit)
    {
        var entered = pointer.Entered;
        for (var i = entered.Count - 1; i >= 0; i--)
        {
            var left = entered[i];
            if (left.IsAlive() && hit is not null && hit.Transform.IsInside(left.Transform))
                continue;
            entered.RemoveAt(i);
            if (left.IsAlive())
                Send<IPointerExitHandler>(left, pointer, static (handler, pointer) => handler.OnPointerExit(pointer));
        }
        for (var current = hit?.Transform; current is not null; current = current.Parent)
        {
            if (entered.Contains(current.SceneObject))
                continue;
            entered.Add(current.SceneObject);
            Send<IPointerEnterHandler>(current.SceneObject, pointer, static (handler, pointer) => handler.OnPointerEnter(pointer));
        }
    }

    private void Press(PointerEvent pointer)
    {
        WasPressedAnywhere = true;
        var isAgain = Time.UnscaledNow - pointer.PressTime < DoubleClickTime
            && Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold;
        pointer.ClickCount = isAgain ? pointer.ClickCount + 1 : 1;
        pointer.PressTime = Time.UnscaledNow;
        pointer.PressPosition = pointer.Position;
        pointer.IsClick = true;
        pointer.IsDragging = false;
        pointer.Dragged = FindHandler<IDragHandler>(pointer.Hit);
        pointer.Pressed = FindHandler<IPointerDownHandler>(pointer.Hit);
        pointer.Clicked = FindHandler<IPointerClickHandler>(pointer.Hit);
        if (Selected is { } selected && pointer.Hit?.Transform.IsInside(selected.Transform) != true)
            Select(null);
        if (pointer.Pressed is not null)
            Send<IPointerDownHandler>(pointer.Pressed, pointer, static (handler, pointer) => handler.OnPointerDown(pointer));
    }

    private static void Drag(PointerEvent pointer)
    {
        if (!pointer.Dragged.IsAlive())
            return;
        if (!pointer.IsDragging)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold)
                return;
            pointer.IsDragging = true;
            Send<IBeginDragHandler>(pointer.Dragged, pointer, static (handler, pointer) => handler.OnBeginDrag(pointer));
            if (pointer.Pressed.IsAlive() && pointer.Pressed != pointer.Dragged)
            {
                // Dragging a list doesn't press the button under the finger.
                Send<IPointerUpHandler>(pointer.Pressed, pointer, static (handler, pointer) => handler.OnPointerUp(pointer));
                pointer.Pressed = null;
            }
            pointer.IsClick = false;
        }
        if (pointer.Delta != Vector2.Zero && pointer.Dragged.IsAlive())
            Send<IDragHandler>(pointer.Dragged, pointer, static (handler, pointer) => handler.OnDrag(pointer));
    }

    private static void Release(PointerEvent pointer, bool isCancelled)
    {
        var pressed = pointer.Pressed;
        var clicked = pointer.Clicked;
        var dragged = pointer.IsDragging ? pointer.Dragged : null;
        var isClick = pointer.IsClick && !isCancelled;
        pointer.IsCancelled = isCancelled;
        // Reset before the handlers are called, because they may disable the event system, which releases all pointers.
        pointer.Pressed = null;
        pointer.Clicked = null;
        pointer.Dragged = null;
        pointer.IsDragging = false;
        pointer.IsClick = false;
        if (pressed.IsAlive())
            Send<IPointerUpHandler>(pressed, pointer, static (handler, pointer) => handler.OnPointerUp(pointer));
        if (isClick && clicked.IsAlive() && clicked == FindHandler<IPointerClickHandler>(pointer.Hit))
            Send<IPointerClickHandler>(clicked, pointer, static (handler, pointer) => handler.OnPointerClick(pointer));
        if (dragged.IsAlive())
            Send<IEndDragHandler>(dragged, pointer, static (handler, pointer) => handler.OnEndDrag(pointer));
    }
}
