using Core.Client.Vellum;
using Core.Logging;
using Engine;
using Engine.Ui;

namespace Screens.Widgets.Layout;

/// <summary>Puts the children that have an <see cref="OrderedChildIndex"/> in their order, behind all others.</summary>
public sealed class OrderedChildContainer : TankoBase
{
    private readonly List<OrderedChildIndex> _registeredChild = new(3);
    private bool _recalculateChildren;

    /// <summary>Orders them whenever it is set.</summary>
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

    /// <summary>A view-model may tell it before the children wake.</summary>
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

/// <summary>Where its object belongs among those of an <see cref="OrderedChildContainer"/>.</summary>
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

/// <summary>Puts the children in another order. It always means the one that they had first: "2|0|1" makes C, A, B of A, B, C, however often.</summary>
public sealed class ReorderChildWidget : TankoBase
{
    private Transform[] _initialTransforms = [];
    private int[]? _order;

    /// <summary>Whether layouts follow at once instead of with the next picture.</summary>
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
        // Others may have come in their places.
        if (_initialTransforms.Length != count || !Array.TrueForAll(_initialTransforms, child => child.Parent == Transform))
            _initialTransforms = [.. Transform.Children];
        foreach (var place in _order)
            _initialTransforms[place].SiblingIndex = int.MaxValue;
        if (ForceRebuildLayout && Transform.Rect is { } rect)
            LayoutGroup.Rebuild(rect);
    }
}
