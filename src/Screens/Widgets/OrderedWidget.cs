using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Sets the position of its object among its siblings.</summary>
public class OrderedWidget : TankoBase
{
    // Reused, because players in a list change places all the time.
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
        // Objects with a negative index stay where they are.
        if (_siblingIndex < 0 || Transform.Parent is not { } parent)
            return;
        // Moving one object shifts its siblings, although their own index stays the same. So all of them are placed again.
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
        // The static list must not keep destroyed objects.
        Placed.Clear();
    }
}

/// <summary>An ordered widget whose index an animation clip can change: "track Card OrderedInUpdateWidget.ForceSiblingIndex=…".</summary>
public sealed class OrderedInUpdateWidget : OrderedWidget
{
    /// <summary>The index that the clip sets. Negative ones are ignored.</summary>
    public int ForceSiblingIndex { get; set; } = -1;

    protected override void Update()
    {
        if (ForceSiblingIndex >= 0 && ForceSiblingIndex != SiblingIndex)
            SiblingIndex = ForceSiblingIndex;
    }
}
