using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// Places the children of its object. A change is settled before the next picture; <see cref="Rebuild"/> does it at once. Only groups
/// in which something has changed are measured again.
/// </summary>
public abstract class LayoutGroup : UiComponent, ILayoutSource, IRectListener
{
    private const int BothAxes = 3;

    private static readonly List<LayoutGroup> Waiting = [];

    private readonly LayoutSize[] _sizes = new LayoutSize[2];

    // One bit for each axis.
    private int _unmeasured = BothAxes;
    private int _unarranged = BothAxes;
    private bool _isWaiting;
    private bool _isBusy;

    private Edges _padding;
    private Vector2 _alignment = new(0f, 1f);
    private bool _fitsWidth;
    private bool _fitsHeight;

    public Edges Padding
    {
        get => _padding;
        set => Change(ref _padding, value);
    }

    /// <summary>Where the children gather when there is room left: (0, 0) is the bottom left, (1, 1) the top right.</summary>
    public Vector2 Alignment
    {
        get => _alignment;
        set => Change(ref _alignment, value);
    }

    /// <summary>It is as wide as its content.</summary>
    public bool FitsWidth
    {
        get => _fitsWidth;
        set => Change(ref _fitsWidth, value);
    }

    /// <summary>It is as high as its content.</summary>
    public bool FitsHeight
    {
        get => _fitsHeight;
        set => Change(ref _fitsHeight, value);
    }

    /// <summary>The children that take part, while it measures or arranges.</summary>
    protected List<RectTransform> Children { get; } = [];

    /// <summary>The group that gives this one its place. None does for what is hidden or keeps its own place.</summary>
    private LayoutGroup? Around => RectTransform.Parent?.Group is { Enabled: true } around && TakesPart(SceneObject) ? around : null;

    /// <summary>Settles everything in an object at once, also when it is inactive.</summary>
    public static void Rebuild(RectTransform root)
    {
        foreach (var group in root.SceneObject.GetComponentsInChildren<LayoutGroup>(includeInactive: true))
            (group._unmeasured, group._unarranged) = (BothAxes, BothAxes);
        SettleBelow(root);
        SettleAll();
    }

    /// <summary>Something in it needs another size or place.</summary>
    public void Invalidate() => Invalidate(BothAxes);

    public LayoutSize Measure(int axis)
    {
        if ((_unmeasured & 1 << axis) == 0)
            return _sizes[axis];
        var wasBusy = _isBusy;
        _isBusy = true;
        try
        {
            CollectChildren();
            var size = MeasureChildren(axis);
            var padding = _padding.Sum(axis);
            _sizes[axis] = size with { Min = size.Min + padding, Preferred = size.Preferred + padding };
            _unmeasured &= ~(1 << axis);
            if (Fits(axis))
                RectTransform.SetSize(axis, _sizes[axis].Preferred);
            return _sizes[axis];
        }
        finally
        {
            _isBusy = wasBusy;
        }
    }

    public virtual void OnRectChanged()
    {
        _unarranged = BothAxes;
        if (!_isBusy && Around is not { _isBusy: true })
            Wait();
    }

    /// <summary>Settles what has changed since the last picture, as the next one would.</summary>
    public static void SettleAll()
    {
        // What is settled may change the size of others, but never for ever.
        for (var round = 0; Waiting.Count > 0 && round < 1000; round++)
        {
            var group = Waiting[^1];
            Waiting.RemoveAt(Waiting.Count - 1);
            group._isWaiting = false;
            if (!group.IsDestroyed)
                group.Run();
        }
    }

    internal void Invalidate(int axes)
    {
        _unmeasured |= axes;
        _unarranged |= axes;
        if (Around is { } around)
            around.Invalidate(axes);
        else if (!_isBusy)
            Wait();
    }

    internal void OnChildResized()
    {
        if (!_isBusy)
            Invalidate(BothAxes);
    }

    internal override void OnAttached() => RectTransform.Group = this;

    protected internal override void OnEnable() => Invalidate();

    protected internal override void OnDisable() => RectTransform.Parent?.Group?.Invalidate();

    /// <summary>What <see cref="Children"/> need together.</summary>
    protected abstract LayoutSize MeasureChildren(int axis);

    /// <summary>Gives <see cref="Children"/> their places along one axis.</summary>
    protected abstract void ArrangeChildren(int axis);

    /// <summary>What a child asks for.</summary>
    protected static LayoutSize MeasureChild(RectTransform child, int axis)
    {
        var size = default(LayoutSize);
        LayoutElement? element = null;
        var components = child.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is LayoutElement { Enabled: true } found)
                element = found;
            else if (components[i] is ILayoutSource source && components[i].Enabled)
                size = size.Including(source.Measure(axis));
        }
        return element?.Apply(size, axis) ?? size;
    }

    protected void Change<T>(ref T field, T value)
        where T : struct, IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        Invalidate();
    }

    private static void SettleBelow(RectTransform rect)
    {
        if (rect.Group is { Enabled: true } group)
            group.Run();
        foreach (var child in rect.Transform.Children)
        {
            if (child.Rect is { } inside)
                SettleBelow(inside);
        }
    }

    internal bool Fits(int axis) => axis == 0 ? _fitsWidth : _fitsHeight;

    private void Wait()
    {
        if (_isWaiting)
            return;
        _isWaiting = true;
        Waiting.Add(this);
    }

    private void Run()
    {
        if (!Enabled || (_unmeasured | _unarranged) == 0)
            return;
        for (var axis = 0; axis < 2; axis++)
        {
            var size = Measure(axis);
            // What is around it may have stretched it.
            if (Fits(axis) && Around is null)
                RectTransform.SetSize(axis, size.Preferred);
            Arrange(axis);
        }
        // Those who heard of their new size have changed what they need.
        if (_unmeasured != 0)
            Wait();
    }

    private void Arrange(int axis)
    {
        if ((_unarranged & 1 << axis) == 0)
            return;
        _isBusy = true;
        try
        {
            CollectChildren();
            ArrangeChildren(axis);
            _unarranged &= ~(1 << axis);
            // By place: what hears of its new size may change what there is.
            for (var i = 0; i < Children.Count; i++)
            {
                if (Children[i].Group is { Enabled: true } inside)
                    inside.Arrange(axis);
            }
        }
        finally
        {
            _isBusy = false;
        }
    }

    private void CollectChildren()
    {
        Children.Clear();
        foreach (var child in Transform.Children)
        {
            if (child.Rect is { } rect && TakesPart(child.SceneObject))
                Children.Add(rect);
        }
    }

    private static bool TakesPart(SceneObject child) =>
        child.IsActiveSelf && child.GetComponent<LayoutElement>() is not { IsIgnored: true };
}
