using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Places its object among its siblings.</summary>
public class OrderedWidget : TankoBase
{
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
        var placed = parent.Children
            .Select(static child => child.SceneObject.GetComponent<OrderedWidget>())
            .Where(static widget => widget is { _isPlaced: true })
            .OrderBy(static widget => widget!._siblingIndex)
            .ThenBy(widget => widget != this)
            .ToArray();
        var next = 0;
        foreach (var widget in placed)
        {
            next = Math.Min(Math.Max(widget!._siblingIndex, next), parent.Children.Count - 1);
            widget.Transform.SiblingIndex = next++;
        }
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
