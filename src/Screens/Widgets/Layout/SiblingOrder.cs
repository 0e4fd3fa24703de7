using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Layout;

/// <summary>Sorts its children with an <see cref="OrderedChildIndex"/>, and puts them after all others.</summary>
public sealed class OrderedChildContainer : TankoBase
{
    private readonly List<OrderedChildIndex> _registeredChild = new(3);
    private bool _recalculateChildren;

    /// <summary>Sorts the children whenever it is set to true.</summary>
    [Authored(false)]
    public bool RecalculateChildren
    {
        get => _recalculateChildren;
        set
        {
            _recalculateChildren = value;
            Recalculate();
        }
    }

    internal void Register(OrderedChildIndex child) => _registeredChild.Add(child);

    /// <summary>Sorts the children again, because a view-model may have asked for it before they were registered.</summary>
    protected override void Start() => Recalculate();

    private void Recalculate()
    {
        if (!_recalculateChildren)
            return;
        _registeredChild.RemoveAll(static child => !child.IsAlive());
        foreach (var child in _registeredChild.Where(static child => child.SceneObject.IsActiveSelf).OrderBy(static child => child.Index).ToArray())
            child.Transform.SiblingIndex = int.MaxValue;
    }
}

/// <summary>The position of its object among the children of an <see cref="OrderedChildContainer"/>.</summary>
public sealed class OrderedChildIndex : TankoBase
{
    public int Index { get; set; } = -1;

    protected override void Awake()
    {
        if (Transform.Parent?.SceneObject.GetComponent<OrderedChildContainer>() is { } container)
            container.Register(this);
        else
            LogManager.GetLogger<OrderedChildIndex>().Error("No parent for reorder was found");
    }
}

/// <summary>Reorders its children. The indexes refer to their initial order: [2, 0, 1] always turns A, B, C into C, A, B.</summary>
public sealed class ReorderChildWidget : TankoBase
{
    private Transform[] _initialTransforms = [];
    private int[]? _order;

    /// <summary>Whether to update the layout at once instead of with the next frame.</summary>
    public bool ForceRebuildLayout { get; set; }

    [Authored(false)]
    public int[]? Order
    {
        get => _order;
        set
        {
            _order = value;
            Apply();
        }
    }

    private void Apply()
    {
        var count = Transform.Children.Count;
        if (_order?.Length != count)
            return;
        // The children may have been replaced: then their current order is the initial one.
        if (_initialTransforms.Length != count || !Array.TrueForAll(_initialTransforms, child => child.Parent == Transform))
            _initialTransforms = [.. Transform.Children];
        foreach (var index in _order)
            _initialTransforms[index].SiblingIndex = int.MaxValue;
        if (ForceRebuildLayout && Transform.Rect is { } rect)
            LayoutGroup.Rebuild(rect);
    }
}
