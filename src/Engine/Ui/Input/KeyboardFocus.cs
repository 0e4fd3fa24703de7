using System.Numerics;
using Engine.Input;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>
/// Plays the interface with keys: buttons hear their own, arrows and Tab lead a ring from one control to the next. Only what a pointer
/// could press is meant, so whatever lies over a screen keeps its keys from it.
/// </summary>
internal static class KeyboardFocus
{
    private static readonly List<Graphic> Hits = [];
    private static readonly List<SceneObject> Heard = [];

    // Where the ring has been, on all screens that are still there.
    private static readonly List<UiComponent> Chosen = [];

    /// <summary>Buttons and fields that can be seen, the latest last.</summary>
    public static List<UiComponent> Controls { get; } = [];

    /// <param name="events">Knows what is chosen.</param>
    /// <param name="pointer">For those who hear of it.</param>
    public static void Update(EventSystem events, PointerEvent pointer)
    {
        var field = events.Selected?.GetComponent<InputField>() is { IsFocused: true } focused ? focused : null;
        // What lies over a field gets its keys, and the field has them back afterwards.
        field?.IsCovered = !CanReach(field.SceneObject, isScrolled: true);
        var isTyping = field is { IsCovered: false };
        // Who a key is for is decided before anything closes or opens.
        Heard.Clear();
        if (events.Selected is { } selected && (isTyping || CanReach(selected)))
        {
            // What is pressed with Space wants no other key: it may spend something.
            var isEnter = WasPressed(Key.Enter) && selected.GetComponent<Button>() is not { Key: Key.Space };
            if (isEnter || (!isTyping && GameInput.WasPressed(Key.Space)))
            {
                Heard.Add(selected);
                // A form is sent from its fields.
                if (!isTyping)
                    Take(Key.Enter, Key.KeypadEnter, Key.Space);
            }
        }
        for (var i = Controls.Count - 1; i >= 0; i--)
        {
            if (Controls[i] is not Button button || FindPressed(button) is not { } key || (isTyping && key is not (Key.Enter or Key.Escape)) || !CanReach(button.SceneObject))
                continue;
            Heard.Add(button.SceneObject);
            // Neither another button nor the game behind it may take it for theirs.
            Take(key);
            if (key == Key.Enter)
                Take(Key.KeypadEnter);
        }
        foreach (var target in Heard)
        {
            if (target.IsAlive())
                EventSystem.Send<ISubmitHandler>(target, pointer, static (handler, pointer) => handler.OnSubmit(pointer));
        }
        // Those who have heard it may still ask which key it was.
        InputDevices.LetGoOfTaken();
        if (Heard.Count == 0)
            MoveRing(events, isTyping);
    }

    private static Key? FindPressed(Button button) =>
        button.Key is { } key && WasPressed(key) ? key : button.IsWayBack && WasPressed(Key.Escape) ? Key.Escape : null;

    private static bool WasPressed(Key key) => GameInput.WasPressed(key) || (key == Key.Enter && GameInput.WasPressed(Key.KeypadEnter));

    private static void Take(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
            InputDevices.Take(key);
    }

    private static void MoveRing(EventSystem events, bool isTyping)
    {
        var isTab = GameInput.WasPressed(Key.Tab);
        // A field has one line: up and down lead out of it.
        var direction = GameInput.WasPressed(Key.Left) && !isTyping ? -Vector2.UnitX
            : GameInput.WasPressed(Key.Right) && !isTyping ? Vector2.UnitX
            : GameInput.WasPressed(Key.Up) ? Vector2.UnitY
            : GameInput.WasPressed(Key.Down) ? -Vector2.UnitY
            : Vector2.Zero;
        if (isTab || direction != Vector2.Zero)
            MoveRing(events, isTab, direction);
    }

    private static void MoveRing(EventSystem events, bool isTab, Vector2 direction)
    {
        var reachable = Controls.Where(static control => HearsArrows(control) && CanReach(control.SceneObject, isScrolled: true)).ToList();
        if (reachable.Count == 0)
            return;
        var from = events.Selected is { } selected ? reachable.Find(control => control.SceneObject == selected) : null;
        var to = from is null ? FindFirst(reachable)
            : isTab ? FindNext(reachable, from) : FindNearest(reachable, from, direction);
        if (to is null)
            return;
        Chosen.RemoveAll(control => control == to || !control.IsAlive());
        Chosen.Add(to);
        for (var around = to.SceneObject.GetComponentInParent<ScrollView>(); around is not null; around = around.Transform.Parent?.SceneObject.GetComponentInParent<ScrollView>())
            around.Reveal(to.RectTransform);
        events.Select(to.SceneObject);
        if (to is Button button)
            button.SetChosen(true);
        if (to is not InputField field)
            return;
        field.Activate();
        // The arrow that led there would move the caret as well, and what stands there would no longer be written over.
        Take(Key.Left, Key.Right);
        InputDevices.LetGoOfTaken();
    }

    /// <summary>Where the ring was before, or what is most wanted; the way out only where there is nothing else.</summary>
    private static UiComponent FindFirst(List<UiComponent> controls)
    {
        // What lies over a screen belongs to others as well, or to a lesson, which is about the button below.
        var lowest = controls.Min(static control => LayerOf(control.Transform));
        var own = controls.FindAll(control => LayerOf(control.Transform) == lowest);
        return Chosen.FindLast(own.Contains)
            ?? own.Find(static control => control is Button { Key: Key.Enter })
            ?? InReadingOrder(own).MinBy(static control => control is Button { Key: Key.Escape })!;
    }

    private static int LayerOf(Transform part) => part.Parent?.Parent is null ? part.SiblingIndex : LayerOf(part.Parent);

    private static UiComponent FindNext(List<UiComponent> controls, UiComponent from)
    {
        var order = InReadingOrder(controls);
        var isBack = GameInput.IsHeld(Key.LeftShift) || GameInput.IsHeld(Key.RightShift);
        return order[(order.IndexOf(from) + (isBack ? order.Count - 1 : 1)) % order.Count];
    }

    /// <summary>The one that is least far away and least beside the way.</summary>
    private static UiComponent? FindNearest(List<UiComponent> controls, UiComponent from, Vector2 direction)
    {
        var start = AreaOf(from);
        var (along, across) = (Vector2.Abs(direction), Vector2.One - Vector2.Abs(direction));
        return controls.Where(control => control != from && float.IsFinite(FindDistance(control))).MinBy(FindDistance);

        float FindDistance(UiComponent control)
        {
            var area = AreaOf(control);
            var (way, sizes) = (area.Center - start.Center, area.Size + start.Size);
            var (ahead, beside) = (Vector2.Dot(way, direction), Vector2.Dot(Vector2.Abs(way), across));
            // A price lies on its card and is still below its middle; what begins as high as a button isn't above it, nor what is far to the side.
            var isThere = ahead > Vector2.Dot(sizes, along) * 0.3f && beside - Vector2.Dot(sizes, across) * 0.5f <= ahead * 4f;
            return isThere ? ahead + beside * 1.2f : float.PositiveInfinity;
        }
    }

    private static List<UiComponent> InReadingOrder(List<UiComponent> controls) =>
        [.. controls.OrderByDescending(static control => MathF.Round(AreaOf(control).Center.Y / 60f)).ThenBy(static control => AreaOf(control).X)];

    private static Graphics.Rect AreaOf(UiComponent control) => control.RectTransform.Rect.Transform(control.Transform.ToPlane());

    private static bool HearsArrows(UiComponent control)
    {
        for (var around = control.Transform; around is not null; around = around.Parent)
        {
            if (around.SceneObject.GetComponent<CanvasGroup>() is { HearsArrows: false })
                return false;
        }
        return control is not Button { IsInteractable: false };
    }

    /// <summary>Whether a pointer could press it.</summary>
    /// <param name="control">A button or a field.</param>
    /// <param name="isScrolled">It may be further up or down in a list.</param>
    private static bool CanReach(SceneObject control, bool isScrolled = false)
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
