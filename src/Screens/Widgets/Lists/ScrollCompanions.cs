using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>Shows a button that leads back to the target of a list while the target is far away, one for each direction.</summary>
public sealed class ScrollToTargetButtons : TankoBase
{
    /// <summary>Shown if the target is further to the left, or further down.</summary>
    public Button? MinButton { get; set; }

    /// <summary>Shown if the target is further to the right, or further up.</summary>
    public Button? MaxButton { get; set; }

    public ScrollToTarget? ScrollToTarget { get; set; }

    /// <summary>The distance from which the target counts as far away, in viewport sizes.</summary>
    public float Amount { get; set; }

    protected override void OnEnable()
    {
        Show();
        ScrollToTarget?.OnChangePosition.AddListener(Show);
        MinButton?.Click.AddListener(ToTarget);
        MaxButton?.Click.AddListener(ToTarget);
    }

    protected override void OnDisable()
    {
        ScrollToTarget?.OnChangePosition.RemoveListener(Show);
        MinButton?.Click.RemoveListener(ToTarget);
        MaxButton?.Click.RemoveListener(ToTarget);
    }

    private void Show()
    {
        if (ScrollToTarget?.ScrollRect is not { Content: { } content, Viewport: { } view })
            return;
        var axis = ScrollToTarget.IsVertical ? 1 : 0;
        var delta = ScrollToTarget.NormalizedTargetPosition - ScrollToTarget.NormalizedScrollPosition;
        var isFar = view.Size[axis] / Math.Max(content.Size[axis], 1f) * Amount < Math.Abs(delta);
        MinButton?.SceneObject.SetActive(delta < 0f && isFar);
        MaxButton?.SceneObject.SetActive(delta > 0f && isFar);
    }

    private void ToTarget() => ScrollToTarget?.ForceUpdateScrollPositionToTarget();
}

/// <summary>Raises an event when the player presses or scrolls a list: "+ ScrollToAnimateBreaker BreakEvent -> @List.CancelAnimation".</summary>
public sealed class ScrollToAnimateBreaker : TankoBase, IBeginDragHandler, IPointerDownHandler, IScrollHandler
{
    public UiEvent BreakEvent { get; } = new();

    public void OnBeginDrag(PointerEvent pointer) => BreakEvent.Invoke();

    public void OnPointerDown(PointerEvent pointer) => BreakEvent.Invoke();

    public void OnScroll(PointerEvent pointer) => BreakEvent.Invoke();
}

/// <summary>Scrolls a list back to its start whenever it is enabled.</summary>
public sealed class ScrollResetPosition : TankoBase
{
    // The left and the top.
    private static readonly Vector2 Beginning = new(0f, 1f);

    protected override void OnEnable() => SceneObject.GetComponent<ScrollView>()?.NormalizedPosition = Beginning;
}

/// <summary>Reads and sets the current page of the list on its object.</summary>
public abstract class PagedScroll : TankoBase
{
    private int _targetChildIndex;

    [ChangeEvent(nameof(OnChangeTargetChildIndex))]
    public int TargetChildIndex
    {
        get => _targetChildIndex;
        set
        {
            if (_targetChildIndex == value)
                return;
            _targetChildIndex = value;
            ScrollRect?.NormalizedPosition = GetPosition(value);
        }
    }

    /// <summary>Raised when the player has scrolled to another page.</summary>
    public UiEvent OnChangeTargetChildIndex { get; } = new();

    public virtual int ChildCount => ScrollRect?.Content?.Transform.Children.Count ?? 0;

    protected ScrollView? ScrollRect { get; private set; }

    protected abstract Vector2 GetPosition(int index);

    /// <summary>Returns how far the list is scrolled, from 0 at the first page to 1 at the last.</summary>
    protected abstract float GetProgress(Vector2 position);

    protected override void Awake()
    {
        ScrollRect = SceneObject.GetComponent<ScrollView>();
        ScrollRect?.ValueChanged.AddListener(OnValueChange);
    }

    protected override void OnDestroy() => ScrollRect?.ValueChanged.RemoveListener(OnValueChange);

    private void OnValueChange()
    {
        if (ChildCount == 0)
            return;
        var index = (int)Math.Clamp(GetProgress(ScrollRect!.NormalizedPosition) * ChildCount, 0f, ChildCount - 1);
        if (index == _targetChildIndex)
            return;
        TargetChildIndex = index;
        OnChangeTargetChildIndex.Invoke();
    }
}

public sealed class HorizontalScrollToIndex : PagedScroll
{
    /// <summary>Whether the first child is a template instead of a page.</summary>
    public bool HasTemplateInContent { get; set; }

    public override int ChildCount => Math.Max(base.ChildCount - (HasTemplateInContent ? 1 : 0), 0);

    protected override Vector2 GetPosition(int index) => new(ChildCount > 1 ? index / (ChildCount - 1f) : 0f, 0f);

    protected override float GetProgress(Vector2 position) => position.X;
}

public sealed class VerticalScrollToIndex : PagedScroll
{
    protected override Vector2 GetPosition(int index) => new(0f, 1f - index / Math.Max(ChildCount < 3 ? ChildCount : ChildCount - 1f, 1f));

    protected override float GetProgress(Vector2 position) => 1f - position.Y;
}
