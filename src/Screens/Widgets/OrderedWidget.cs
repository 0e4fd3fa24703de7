using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Places its object among its siblings.</summary>
public class OrderedWidget : TankoBase
{
    // Players change places all the time.
    private static readonly List<OrderedWidget> Placed = [];

    private int _siblingIndex;
    private bool _isPlaced;

    public bool AlwaysChanged { get; set; }

    public bool DoNotReorderOnEnable { get; set; }

    [Authored(false)]
    public int SiblingIndex
    {
        get => _siblingIndex;
        set
        {
            _isPlaced = value >= 0;
            if (value == _siblingIndex && !AlwaysChanged)
                return;
            _siblingIndex = value;
            Apply();
        }
    }

    protected override void OnEnable()
    {
        if (!DoNotReorderOnEnable)
            _siblingIndex = Transform.SiblingIndex;
    }

    private void Apply()
    {
        // Those without a place stay where they are.
        if (_siblingIndex < 0 || Transform.Parent is not { } parent)
            return;
        // Moving one pushes others aside, who won't hear of it while their own place stays the same.
        Placed.Clear();
        for (var i = 0; i < parent.Children.Count; i++)
        {
            if (parent.Children[i].SceneObject.GetComponent<OrderedWidget>() is not { _isPlaced: true } widget)
                continue;
            var index = Placed.Count;
            while (index > 0 && (widget._siblingIndex < Placed[index - 1]._siblingIndex
                || (widget == this && widget._siblingIndex == Placed[index - 1]._siblingIndex)))
                index--;
            Placed.Insert(index, widget);
        }
        var next = 0;
        foreach (var widget in Placed)
        {
            next = Math.Min(Math.Max(widget._siblingIndex, next), parent.Children.Count - 1);
            widget.Transform.SiblingIndex = next++;
        }
        // A list for all must not keep those that are gone.
        Placed.Clear();
    }
}

/// <summary>Also follows an order that a clip changes: "track Card OrderedInUpdateWidget.ForceSiblingIndex=…".</summary>
public sealed class OrderedInUpdateWidget : OrderedWidget
{
    /// <summary>Below 0 it stays where it is.</summary>
    public int ForceSiblingIndex { get; set; } = -1;

    protected override void Update()
    {
        if (ForceSiblingIndex >= 0 && ForceSiblingIndex != SiblingIndex)
            SiblingIndex = ForceSiblingIndex;
    }
}
