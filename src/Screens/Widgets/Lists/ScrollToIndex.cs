/*
 * Scrolls a list to the element at an index, at once or with an animation. A new index, enabling
 * and Start all lead to ForceUpdateScrollPositionByIndex, which looks up the child, turns its
 * place into NormalizedTargetPosition and then jumps or starts the routine. The multi-child
 * variant replaces the lookup: providers register their roots with it in Awake, and the index
 * counts through the children of these roots as one sequence.
 */
using System.Diagnostics.CodeAnalysis;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Lists;

/// <summary>Jumps to the element with an index: "+ ScrollToIndex ScrollRect=List Index &lt;- OwnPlace".</summary>
public class ScrollToIndex : ScrollToBase
{
    private int _index;

    public virtual int Index
    {
        get => _index;
        set
        {
            // An unchanged index leaves the list where the user has scrolled it. SetIndex skips
            // this check.
            if (_index == value)
                return;
            _index = value;
            ForceUpdateScrollPositionByIndex();
        }
    }

    protected void SetIndex(int index)
    {
        _index = index;
        ForceUpdateScrollPositionByIndex();
    }

    protected virtual void ForceUpdateScrollPositionByIndex()
    {
        FindTarget();
        JumpTo(NormalizedTargetPosition);
    }

    /// <summary>
    /// Without content or a matching child, the target is 1: the top of a vertical list, the right
    /// end of a horizontal one.
    /// </summary>
    protected void FindTarget() =>
        NormalizedTargetPosition = HasContent && TryGetChild(_index, out var child) ? GetNormalizedPosition(child) : 1f;

    /// <summary>
    /// Call it only while HasContent is true, as it dereferences the content unchecked.
    /// </summary>
    protected virtual bool TryGetChild(int index, [NotNullWhen(true)] out RectTransform? child)
    {
        var children = ScrollRect!.Content!.Transform.Children;
        child = index >= 0 && index < children.Count ? children[index].Rect : null;
        return child is not null;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ForceUpdateScrollPositionByIndex();
    }

    protected override void Start()
    {
        if (ScrollRect?.Content is { } content)
            LayoutGroup.Rebuild(content);
        ForceUpdateScrollPositionByIndex();
    }
}

/// <summary>Scrolls to the element with an animation. Setting the same index again scrolls back to it.</summary>
public class ScrollToIndexAnimate : ScrollToIndex
{
    /// <summary>The speed in list lengths per second.</summary>
    public float Speed { get; set; } = 1f;

    public override int Index
    {
        get => base.Index;
        set => SetIndex(value);
    }

    public void CancelAnimation() => Stop();

    /// <summary>
    /// Needs the target from FindTarget first. From 1 to 0.25 at speed 0.5 takes 1.5 seconds; at
    /// the target already, it is 0 and Move ends without a frame.
    /// </summary>
    protected virtual float GetDuration() => Math.Abs(NormalizedScrollPosition - NormalizedTargetPosition) / Speed;

    protected override void ForceUpdateScrollPositionByIndex()
    {
        // The index is already stored, so enabling or Start can still apply it once there is
        // content.
        if (!HasContent)
            return;
        Stop();
        FindTarget();
        if (IsRunning)
            Begin(Move(GetDuration()));
        else
            JumpTo(NormalizedTargetPosition);
    }
}

/// <summary>For lists with several parts that count as one. Each part has a <see cref="RootProviderForMultiChildScroll"/>.</summary>
public sealed class ScrollToIndexAnimateMultiChild : ScrollToIndexAnimate
{
    private readonly List<RootProviderForMultiChildScroll> _rootProviders = [];

    public override int Index
    {
        get => base.Index;
        set
        {
            // The base setter measures the element immediately, so the layout has to be current
            // before it.
            if (ScrollRect?.Content is { } content)
                LayoutGroup.Rebuild(content);
            base.Index = value;
        }
    }

    public void AddRoot(RootProviderForMultiChildScroll provider) => _rootProviders.Add(provider);

    public void RemoveRoot(RootProviderForMultiChildScroll provider) => _rootProviders.Remove(provider);

    protected override bool TryGetChild(int index, [NotNullWhen(true)] out RectTransform? child)
    {
        // Sorted at each lookup, because roots register in Awake order. With 3 and 2 active
        // children, index 3 is the first child of the second root; inactive ones don't count.
        child = _rootProviders
            .OrderBy(static provider => provider.Transform.SiblingIndex)
            .SelectMany(static provider => provider.Root?.Transform.Children.ToArray() ?? [])
            .Where(static item => item.SceneObject.IsActive)
            .ElementAtOrDefault(index)?.Rect;
        return child is not null;
    }

    protected override float GetNormalizedPosition(RectTransform child) =>
        HasContent ? ScrollElementSortWidget.GetNormalizedPosition(ScrollRect!, child) : 0f;
}

public sealed class RootProviderForMultiChildScroll : Core.Client.Vellum.TankoBase
{
    private ScrollToIndexAnimateMultiChild? _scroll;

    public RectTransform? Root { get; set; }

    protected override void Awake()
    {
        // Kept so that OnDestroy unregisters from the same list, even if this object has moved to
        // another parent.
        _scroll = SceneObject.GetComponentInParent<ScrollToIndexAnimateMultiChild>();
        _scroll?.AddRoot(this);
    }

    protected override void OnDestroy() => _scroll?.RemoveRoot(this);
}
