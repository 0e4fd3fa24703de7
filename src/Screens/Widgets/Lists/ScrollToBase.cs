using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>
/// Scrolls a list until something is in its center. Positions range from 0 at the left or bottom to 1 at the right or top. Subclasses that
/// animate the scrolling jump instead while they are disabled.
/// </summary>
public abstract class ScrollToBase : TankoBase
{
    private Routine? _animation;

    public ScrollView? ScrollRect { get; set; }

    /// <summary>An offset along the list, which is added to the position of the element.</summary>
    public float Offset { get; set; }

    public bool IsVertical { get; set; } = true;

    /// <summary>Raised when the list has scrolled, whatever the cause, while this component is enabled.</summary>
    public UiEvent OnChangePosition { get; } = new();

    [Authored(false)]
    public float NormalizedScrollPosition
    {
        get => ScrollRect is null ? 0f : IsVertical ? ScrollRect.VerticalNormalizedPosition : ScrollRect.HorizontalNormalizedPosition;
        set
        {
            if (IsVertical)
                ScrollRect?.VerticalNormalizedPosition = value;
            else
                ScrollRect?.HorizontalNormalizedPosition = value;
        }
    }

    /// <summary>The position to scroll to.</summary>
    public float NormalizedTargetPosition { get; protected set; }

    protected bool HasContent => ScrollRect.IsAlive() && ScrollRect.Viewport.IsAlive() && ScrollRect.Content.IsAlive();

    protected virtual float GetNormalizedPosition(RectTransform child)
    {
        if (!HasContent)
            return 0f;
        LayoutGroup.SettleAll();
        var axis = IsVertical ? 1 : 0;
        var content = ScrollRect!.Content!;
        var localPosition = content.Transform.InverseTransformPoint(child.Transform.Position);
        // Measured from the edge of the content, independently of its pivot.
        var distance = (axis == 0 ? localPosition.X : localPosition.Y) - content.Rect.Min[axis];
        var view = ScrollRect.Viewport!.Size[axis];
        var room = content.Size[axis] - view;
        // If the whole content is visible, the list stays at its start: 0 horizontally, 1 vertically.
        return room > 0f ? Math.Clamp((Offset + distance - view / 2f) / room, 0f, 1f) : axis;
    }

    protected override void OnEnable() => ScrollRect?.ValueChanged.AddListener(OnValueChange);

    protected override void OnDisable() => ScrollRect?.ValueChanged.RemoveListener(OnValueChange);

    protected virtual void OnValueChange() => OnChangePosition.Invoke();

    protected void JumpTo(float position) =>
        ScrollRect?.NormalizedPosition = IsVertical ? new Vector2(0f, position) : new Vector2(position, 0f);

    protected void Begin(IEnumerator<Wait> animation)
    {
        Stop();
        _animation = StartRoutine(animation);
    }

    protected void Stop()
    {
        _animation?.Stop();
        _animation = null;
    }

    /// <summary>Scrolls to the current <see cref="NormalizedTargetPosition"/>. Later changes of it are ignored.</summary>
    protected IEnumerator<Wait> Move(float duration)
    {
        var (from, to) = (NormalizedScrollPosition, NormalizedTargetPosition);
        for (var remaining = duration; remaining > 0f;)
        {
            remaining -= Time.DeltaTime;
            JumpTo(float.Lerp(from, to, 1f - Math.Clamp(remaining / duration, 0f, 1f)));
            yield return Wait.Frame;
        }
    }
}
