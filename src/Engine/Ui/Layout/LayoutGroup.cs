using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// Places the children of its object. Changes take effect before the next frame is drawn, or at once with <see cref="Rebuild"/>. Only groups
/// with changes are measured again.
/// </summary>
public abstract class LayoutGroup : UiComponent, ILayoutSource, IRectListener
{
    private const int BothAxes = 3;

    private static readonly List<LayoutGroup> Pending = [];

    private readonly LayoutSize[] _sizes = new LayoutSize[2];

    // One bit per axis.
    private int _unmeasured = BothAxes;
    private int _unarranged = BothAxes;
    private bool _isPending;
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

    /// <summary>The position of the children if there is space left: (0, 0) is the bottom left, (1, 1) the top right.</summary>
    public Vector2 Alignment
    {
        get => _alignment;
        set => Change(ref _alignment, value);
    }

    /// <summary>Whether the group is as wide as its content.</summary>
    public bool FitsWidth
    {
        get => _fitsWidth;
        set => Change(ref _fitsWidth, value);
    }

    /// <summary>Whether the group is as high as its content.</summary>
    public bool FitsHeight
    {
        get => _fitsHeight;
        set => Change(ref _fitsHeight, value);
    }

    /// <summary>The children to lay out. Only valid while the group measures or arranges them.</summary>
    protected List<RectTransform> Children { get; } = [];

    /// <summary>The group that lays out this one. Null if this object is inactive or ignored by layouts.</summary>
    private LayoutGroup? ParentGroup => RectTransform.Parent?.Group is { Enabled: true } parent && IsInLayout(SceneObject) ? parent : null;

    /// <summary>Updates all layouts in an object at once, even if it is inactive.</summary>
    public static void Rebuild(RectTransform root)
    {
        foreach (var group in root.SceneObject.GetComponentsInChildren<LayoutGroup>(includeInactive: true))
            (group._unmeasured, group._unarranged) = (BothAxes, BothAxes);
        SettleBelow(root);
        SettleAll();
    }

    /// <summary>Has the group measured and arranged again.</summary>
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
        if (!_isBusy && ParentGroup is not { _isBusy: true })
            Enqueue();
    }

    /// <summary>Updates all layouts that have changed, as it happens before each frame is drawn.</summary>
    public static void SettleAll()
    {
        // A layout may change the size of others. The limit prevents an endless loop.
        for (var round = 0; Pending.Count > 0 && round < 1000; round++)
        {
            var group = Pending[^1];
            Pending.RemoveAt(Pending.Count - 1);
            group._isPending = false;
            if (!group.IsDestroyed)
                group.UpdateLayout();
        }
    }

    internal void Invalidate(int axes)
    {
        _unmeasured |= axes;
        _unarranged |= axes;
        if (ParentGroup is { } parent)
            parent.Invalidate(axes);
        else if (!_isBusy)
            Enqueue();
    }

    internal void OnChildResized()
    {
        if (!_isBusy)
            Invalidate(BothAxes);
    }

    internal override void OnAttached() => RectTransform.Group = this;

    protected internal override void OnEnable() => Invalidate();

    protected internal override void OnDisable() => RectTransform.Parent?.Group?.Invalidate();

    /// <summary>Returns the size that all <see cref="Children"/> need together.</summary>
    protected abstract LayoutSize MeasureChildren(int axis);

    /// <summary>Places <see cref="Children"/> along one axis.</summary>
    protected abstract void ArrangeChildren(int axis);

    /// <summary>Returns the size that a child needs.</summary>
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
            group.UpdateLayout();
        foreach (var child in rect.Transform.Children)
        {
            if (child.Rect is { } inside)
                SettleBelow(inside);
        }
    }

    internal bool Fits(int axis) => axis == 0 ? _fitsWidth : _fitsHeight;

    private void Enqueue()
    {
        if (_isPending)
            return;
        _isPending = true;
        Pending.Add(this);
    }

    private void UpdateLayout()
    {
        if (!Enabled || (_unmeasured | _unarranged) == 0)
            return;
        for (var axis = 0; axis < 2; axis++)
        {
            var size = Measure(axis);
            // The parent may have stretched the group since it was measured.
            if (Fits(axis) && ParentGroup is null)
                RectTransform.SetSize(axis, size.Preferred);
            Arrange(axis);
        }
        // Listeners of size changes have changed the content again.
        if (_unmeasured != 0)
            Enqueue();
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
            // By index: listeners of size changes may add or remove children.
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
            if (child.Rect is { } rect && IsInLayout(child.SceneObject))
                Children.Add(rect);
        }
    }

    private static bool IsInLayout(SceneObject child) =>
        child.IsActiveSelf && child.GetComponent<LayoutElement>() is not { IsIgnored: true };
}
