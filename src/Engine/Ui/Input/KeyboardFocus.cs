using System.Numerics;
using Engine.Input;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Keyboard control of the UI: buttons react to their own keys, and the arrow keys and Tab move the focus from one control to the next. Only
/// controls that a pointer could press are included, so whatever covers a screen also blocks its keys.
/// </summary>
internal static class KeyboardFocus
{
    private static readonly List<Graphic> Hits = [];
    private static readonly List<SceneObject> Receivers = [];

    // The controls that the arrow keys and Tab have focused, latest last. When a screen is uncovered, these keys begin where they were.
    private static readonly List<UiComponent> FocusHistory = [];

    /// <summary>All enabled buttons and input fields, in the order in which they were enabled.</summary>
    public static List<UiComponent> Controls { get; } = [];

    /// <param name="pointer">The pointer to pass to the handlers.</param>
    public static void Update(EventSystem events, PointerEvent pointer)
    {
        var field = events.Selected?.GetComponent<InputField>() is { IsFocused: true } focused ? focused : null;
        // Whatever covers a field gets its keys until the field is uncovered.
        field?.IsCovered = !CanReach(field.SceneObject, isScrolled: true);
        var isTyping = field is { IsCovered: false };
        // All receivers are determined before the first handler is called, because handlers open and close screens.
        Receivers.Clear();
        if (events.Selected is { } selected && (isTyping || CanReach(selected)))
        {
            var button = selected.GetComponent<Button>();
            // A button with Space as its key isn't clicked by Enter, because it may spend something.
            var isEnter = WasPressed(Key.Enter) && button is not ({ Key: Key.Space } or { IsPurchase: true });
            var isClicked = isEnter || (!isTyping && GameInput.WasPressed(Key.Space));
            if (isClicked)
                Receivers.Add(selected);
            // While a price is selected, Enter does nothing. In a field it isn't consumed: it also clicks the button that submits the form.
            if (!isTyping && (isClicked || button is { IsPurchase: true }))
                Consume(Key.Enter, Key.KeypadEnter, Key.Space);
        }
        for (var i = Controls.Count - 1; i >= 0; i--)
        {
            if (Controls[i] is not Button button || FindPressed(button) is not { } key
                || (isTyping && key is not (Key.Enter or Key.Escape)) || !CanReach(button.SceneObject))
            {
                continue;
            }
            Receivers.Add(button.SceneObject);
            // Consumed, so that neither another button nor the game reacts to it.
            Consume(key);
            if (key == Key.Enter)
                Consume(Key.KeypadEnter);
        }
        foreach (var target in Receivers)
        {
            if (target.IsAlive())
                EventSystem.Send<ISubmitHandler>(target, pointer, static (handler, pointer) => handler.OnSubmit(pointer));
        }
        // Only now, because the handlers may check which key is held.
        InputDevices.ReleaseConsumed();
        if (Receivers.Count == 0)
            MoveFocus(events, isTyping);
    }

    private static Key? FindPressed(Button button) =>
        button.Key is { } key && WasPressed(key) ? key : button.IsWayBack && WasPressed(Key.Escape) ? Key.Escape : null;

    private static bool WasPressed(Key key) => GameInput.WasPressed(key) || (key == Key.Enter && GameInput.WasPressed(Key.KeypadEnter));

    private static void Consume(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
            InputDevices.Consume(key);
    }

    private static void MoveFocus(EventSystem events, bool isTyping)
    {
        var isTab = GameInput.WasPressed(Key.Tab);
        // Fields have a single line, so up and down move the focus.
        var direction = GameInput.WasPressed(Key.Left) && !isTyping ? -Vector2.UnitX
            : GameInput.WasPressed(Key.Right) && !isTyping ? Vector2.UnitX
            : GameInput.WasPressed(Key.Up) ? Vector2.UnitY
            : GameInput.WasPressed(Key.Down) ? -Vector2.UnitY
            : Vector2.Zero;
        if (isTab || direction != Vector2.Zero)
            MoveFocus(events, isTab, direction);
    }

    private static void MoveFocus(EventSystem events, bool isTab, Vector2 direction)
    {
        var reachable = Controls.Where(static control => HearsArrows(control) && CanReach(control.SceneObject, isScrolled: true)).ToList();
        if (reachable.Count == 0)
            return;
        var from = events.Selected is { } selected ? reachable.Find(control => control.SceneObject == selected) : null;
        var to = from is null ? FindFirst(reachable)
            : isTab ? FindNext(reachable, from) : FindNearest(reachable, from, direction);
        if (to is null)
            return;
        FocusHistory.RemoveAll(control => control == to || !control.IsAlive());
        FocusHistory.Add(to);
        for (var scrollView = to.SceneObject.GetComponentInParent<ScrollView>();
            scrollView is not null;
            scrollView = scrollView.Transform.Parent?.SceneObject.GetComponentInParent<ScrollView>())
        {
            scrollView.Reveal(to.RectTransform);
        }
        events.Select(to.SceneObject);
        if (to is Button button)
            button.SetFocused(true);
        if (to is not InputField field)
            return;
        field.Activate();
        // Consumed, because the same key press would also move the caret and remove the selection.
        Consume(Key.Left, Key.Right);
        InputDevices.ReleaseConsumed();
    }

    /// <summary>Returns the control that had the focus last, else the Enter button, else the first in reading order, Escape buttons last.</summary>
    private static UiComponent FindFirst(List<UiComponent> controls)
    {
        // Only controls on the lowest layer: overlays are shared by screens, or belong to a tutorial that explains a button below them.
        var lowest = controls.Min(static control => LayerOf(control.Transform));
        var lowestControls = controls.FindAll(control => LayerOf(control.Transform) == lowest);
        return FocusHistory.FindLast(lowestControls.Contains)
            ?? lowestControls.Find(static control => control is Button { Key: Key.Enter })
            ?? InReadingOrder(lowestControls).MinBy(static control => control is Button { Key: Key.Escape })!;
    }

    private static int LayerOf(Transform part) => part.Parent?.Parent is null ? part.SiblingIndex : LayerOf(part.Parent);

    private static UiComponent FindNext(List<UiComponent> controls, UiComponent from)
    {
        var order = InReadingOrder(controls);
        var isBack = GameInput.IsHeld(Key.LeftShift) || GameInput.IsHeld(Key.RightShift);
        return order[(order.IndexOf(from) + (isBack ? order.Count - 1 : 1)) % order.Count];
    }

    /// <summary>Returns the nearest control in a direction. Distance to the side counts a little more.</summary>
    private static UiComponent? FindNearest(List<UiComponent> controls, UiComponent from, Vector2 direction)
    {
        var start = AreaOf(from);
        var (along, across) = (Vector2.Abs(direction), Vector2.One - Vector2.Abs(direction));
        return controls.Where(control => control != from && float.IsFinite(FindDistance(control))).MinBy(FindDistance);

        float FindDistance(UiComponent control)
        {
            var area = AreaOf(control);
            var offset = area.Center - start.Center;
            var sizes = area.Size + start.Size;
            var ahead = Vector2.Dot(offset, direction);
            var beside = Vector2.Dot(Vector2.Abs(offset), across);
            // The centre has to be clearly ahead and not far to the side. Controls may overlap, as a price does with its card.
            var isThere = ahead > Vector2.Dot(sizes, along) * 0.3f && beside - Vector2.Dot(sizes, across) * 0.5f <= ahead * 4f;
            return isThere ? ahead + beside * 1.2f : float.PositiveInfinity;
        }
    }

    private static List<UiComponent> InReadingOrder(List<UiComponent> controls) =>
        [.. controls.OrderByDescending(static control => MathF.Round(AreaOf(control).Center.Y / 60f)).ThenBy(static control => AreaOf(control).X)];

    private static Graphics.Rect AreaOf(UiComponent control) => control.RectTransform.Rect.Transform(control.Transform.ToPlane());

    private static bool HearsArrows(UiComponent control)
    {
        for (var ancestor = control.Transform; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (ancestor.SceneObject.GetComponent<CanvasGroup>() is { HearsArrows: false })
                return false;
        }
        return control is not Button { IsInteractable: false };
    }

    /// <summary>Whether a pointer could press a control.</summary>
    /// <param name="isScrolled">Whether controls count as well that are scrolled out of view.</param>
    internal static bool CanReach(SceneObject control, bool isScrolled = false)
    {
        if (!control.IsActive || control.GetComponentInParent<Canvas>()?.Camera is not { } camera || !camera.IsAlive())
            return false;
        var (target, center) = (control, CenterOf(control.Transform.Rect!));
        if (isScrolled && control.GetComponentInParent<ScrollView>() is { Viewport: { } viewport } scroll && !viewport.Contains(center))
            (target, center) = (scroll.SceneObject, CenterOf(viewport));
        Hits.Clear();
        EventSystem.Raycast(camera.WorldToScreen(center), Hits);
        return Hits.Count > 0 && Hits[0].Transform.IsInside(target.Transform);
    }

    private static Vector2 CenterOf(RectTransform rect)
    {
        var center = rect.Transform.TransformPoint(new Vector3(rect.Rect.Center, 0f));
        return new Vector2(center.X, center.Y);
    }
}
