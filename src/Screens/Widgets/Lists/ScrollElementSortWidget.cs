using System.Numerics;
using Core.Client.Vellum;
using Core.Coroutines;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>
/// Animates a row of a sorted list from its old to its new place: the row is lifted, flies while the list scrolls along, and drops into a gap.
/// The list must already be in its new order.
/// </summary>
public sealed class ScrollElementSortWidget : UITankoBaseWithInject
{
    private ICoroutineManager? _coroutineManager;
    private ulong _coroutineTag;
    private int _fromIndex;
    private int _toIndex;
    private int _selfIndex;
    private RectTransform? _moved;

    public ScrollView? ScrollRect { get; set; }

    /// <summary>The layout of the list's content.</summary>
    public VerticalLayout? LayoutGroup { get; set; }

    /// <summary>The rectangle in which the row flies. It covers the viewport of the list.</summary>
    public RectTransform? OverlayTransform { get; set; }

    public float AnimationDelay { get; set; } = 2f;

    public float ScaleRatio { get; set; } = 1.1f;

    public float ScaleAnimationTime { get; set; } = 0.25f;

    public float ScrollAnimationTime { get; set; } = 0.4f;

    public float ExpanderAnimationTime { get; set; } = 0.4f;

    /// <summary>The easing of all animations.</summary>
    public AnimationCurve Curve { get; set; } = AnimationCurve.EaseInOut(0f, 0f, 1f, 1f);

    public UiEvent BeginScaleAnimation { get; } = new();

    public UiEvent SelfIndexChanged { get; } = new();

    public UiEvent EndScaleAnimation { get; } = new();

    /// <summary>The old and the new index of the row. Negative indexes start no animation.</summary>
    [Authored(false)]
    public (int From, int To) BindingArgs
    {
        get => (_fromIndex, _toIndex);
        set
        {
            (_fromIndex, _toIndex) = value;
            if (_fromIndex < 0 || _toIndex < 0)
                return;
            _selfIndex = _fromIndex;
            RunAnimation();
        }
    }

    /// <summary>The index that the row displays while it flies.</summary>
    [Authored(false)]
    [ChangeEvent(nameof(SelfIndexChanged))]
    public int SelfIndex
    {
        get => _selfIndex;
        set
        {
            if (_selfIndex == value)
                return;
            _selfIndex = value;
            SelfIndexChanged.Invoke();
        }
    }

    private Transform Content => ScrollRect!.Content!.Transform;

    [TankoInject]
    public void Constructor(ICoroutineManager coroutineManager)
    {
        _coroutineManager = coroutineManager;
        _coroutineTag = coroutineManager.NewCoroutineTag();
    }

    /// <summary>Returns the scroll position that centers an element.</summary>
    public static float GetNormalizedPosition(ScrollView scrollView, RectTransform target)
    {
        var view = scrollView.Viewport!;
        var distance = view.Rect.Center.Y - TransformBoundsTo(target, view.Transform).Center.Y;
        return Math.Clamp(scrollView.VerticalNormalizedPosition - NormalizeScrollDistance(scrollView, 1, distance), 0f, 1f);
    }

    /// <summary>Converts a distance in the viewport to a part of the scrollable range.</summary>
    public static float NormalizeScrollDistance(ScrollView scrollView, int axis, float distance)
    {
        var view = scrollView.Viewport!;
        var room = TransformBoundsTo(scrollView.Content!, view.Transform).Size[axis] - view.Size[axis];
        return room > 0f ? distance / room : 0f;
    }

    /// <summary>Returns the bounds of a rectangle in the space of another transform.</summary>
    public static Rect TransformBoundsTo(RectTransform source, Transform target)
    {
        Engine.Ui.LayoutGroup.SettleAll();
        Span<Vector3> corners = stackalloc Vector3[4];
        source.GetWorldCorners(corners);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var corner in corners)
        {
            var point = target.InverseTransformPoint(corner);
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    public RectTransform GetScrollElement(int index) => Content.Children[index].Rect!;

    public void ScrollToElementImmediate(int index) =>
        ScrollRect!.VerticalNormalizedPosition = GetNormalizedPosition(ScrollRect, GetScrollElement(index));

    public void RunAnimation()
    {
        _coroutineManager!.KillCoroutines(_coroutineTag);
        PutBack();
        _coroutineManager.RunCoroutine(MoveRow(), _coroutineTag);
    }

    protected override void VellumDestroy() => _coroutineManager?.KillCoroutines(_coroutineTag);

    private IEnumerator<YieldData> MoveRow()
    {
        while (Content.Children.Count == 0)
            yield return 0f;
        var (from, to) = (Math.Min(_fromIndex, Content.Children.Count - 1), Math.Min(_toIndex, Content.Children.Count - 1));
        var target = _moved = GetScrollElement(to);
        target.Transform.SiblingIndex = from;
        yield return 0f;
        if (target.IsAlive())
        {
            ScrollToElementImmediate(from);
            SetListEnabled(false);
            yield return AnimationDelay;
        }

        // If the screen has closed meanwhile, the row is destroyed.
        if (!target.IsAlive())
        {
            PutBack();
            yield break;
        }
        target.Transform.SetParent(OverlayTransform!.Transform);
        BeginScaleAnimation.Invoke();
        Run(ExpanderAnimationTime, Compact());
        yield return Run(ScaleAnimationTime, blend => Scale(target, float.Lerp(1f, ScaleRatio, blend)));
        SetListEnabled(true);
        yield return 0f;

        Run(ScrollAnimationTime, Fly(target, from, to));
        yield return Run(ScrollAnimationTime, FollowTo(to));
        EndScaleAnimation.Invoke();
        LayoutGroup?.Enabled = false;
        Run(ExpanderAnimationTime, Expand(to, target));
        yield return Run(ScaleAnimationTime, blend => Scale(target, float.Lerp(ScaleRatio, 1f, blend)));
        // Waits until the gap is fully open; otherwise the rows would jump.
        yield return Math.Max(ExpanderAnimationTime - ScaleAnimationTime, 0f);
        PutBack();
    }

    /// <summary>Puts the row back into the list and unlocks the list, even if the animation was interrupted.</summary>
    private void PutBack()
    {
        if (_moved.IsAlive() && ScrollRect?.Content.IsAlive() == true)
        {
            if (_moved.Transform.Parent != Content)
                _moved.Transform.SetParent(Content);
            _moved.Transform.LocalScale = Vector3.One;
            _moved.Transform.SiblingIndex = Math.Min(_toIndex, Content.Children.Count - 1);
        }
        _moved = null;
        SetListEnabled(true);
    }

    private void SetListEnabled(bool isEnabled)
    {
        ScrollRect?.Enabled = isEnabled;
        LayoutGroup?.Enabled = isEnabled;
    }

    private CoroutineProcess Run(float time, Action<float> show) => _coroutineManager!.RunCoroutine(GeneralRoutine(time, show), _coroutineTag);

    private IEnumerator<YieldData> GeneralRoutine(float animationTime, Action<float> show)
    {
        for (var time = 0f; time < animationTime; time += _coroutineManager!.LastDeltaTime)
        {
            show(Math.Clamp(Curve.Evaluate(time / animationTime), 0f, 1f));
            yield return 0f;
        }
        show(Math.Clamp(Curve.Evaluate(1f), 0f, 1f));
    }

    private static void Scale(RectTransform target, float scale)
    {
        if (target.IsAlive())
            target.Transform.LocalScale = new Vector3(scale);
    }

    private Action<float> Compact()
    {
        var top = LayoutGroup!.Padding.Top;
        var moves = new List<(RectTransform Row, Vector2 Start, Vector2 End)>();
        foreach (var child in Content.Children)
        {
            var row = child.Rect!;
            moves.Add((row, row.AnchoredPosition, row.AnchoredPosition with { Y = -(top + row.Rect.YMax) }));
            top += row.Size.Y + LayoutGroup.Spacing;
        }
        return blend => Place(moves, blend);
    }

    private Action<float> Expand(int from, RectTransform target)
    {
        var step = new Vector2(0f, target.Size.Y + LayoutGroup!.Spacing);
        var moves = Content.Children.ToArray().Skip(from)
            .Select(child => (child.Rect!, child.Rect!.AnchoredPosition, child.Rect.AnchoredPosition - step)).ToList();
        return blend => Place(moves, blend);
    }

    private static void Place(List<(RectTransform Row, Vector2 Start, Vector2 End)> moves, float blend)
    {
        foreach (var (row, start, end) in moves)
        {
            if (row.IsAlive())
                row.AnchoredPosition = Vector2.Lerp(start, end, blend);
        }
    }

    private Action<float> Fly(RectTransform target, int from, int to)
    {
        var start = target.AnchoredPosition;
        var (height, step) = (OverlayTransform!.Size.Y, target.Size.Y + LayoutGroup!.Spacing);
        // The list scrolls along until the new place is in its middle, and the row flies there. Near its ends, the list can't scroll so far, and the
        // row flies to where its place will be instead.
        var place = LayoutGroup.Padding.Top + step * to + target.Size.Y / 2f;
        var scrolled = Math.Clamp(place - height / 2f, 0f, Math.Max(ScrollRect!.Content!.Size.Y - height, 0f));
        var end = start with { Y = scrolled - place };
        return blend =>
        {
            if (!target.IsAlive())
                return;
            target.AnchoredPosition = Vector2.Lerp(start, end, blend);
            SelfIndex = (int)MathF.Floor(float.Lerp(from, to, blend));
        };
    }

    private Action<float> FollowTo(int index)
    {
        var start = ScrollRect!.VerticalNormalizedPosition;
        // The row that makes room, or the last one if the new place is behind it.
        var end = Content.Children.Count > 0
            ? GetNormalizedPosition(ScrollRect, GetScrollElement(Math.Min(index, Content.Children.Count - 1)))
            : start;
        return blend => ScrollRect!.VerticalNormalizedPosition = float.Lerp(start, end, blend);
    }
}
