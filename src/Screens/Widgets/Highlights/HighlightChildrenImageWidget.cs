using Core.Client.Vellum;
using Engine;

namespace Screens.Widgets.Highlights;

/// <summary>Highlights the first images of a row, such as the stars that were earned.</summary>
public sealed class HighlightChildrenImageWidget : TankoBase
{
    private int _highlightedChildrenCount;

    /// <summary>The images of the row. By default, all images with a highlight among its children.</summary>
    public IReadOnlyList<HighlightImageWidget> HighlightableChildren { get; set; } = [];

    [Authored(false)]
    public int HighlightedChildrenCount
    {
        get => _highlightedChildrenCount;
        set
        {
            _highlightedChildrenCount = value;
            // A view-model may set this before Awake is called.
            FindChildren();
            for (var i = 0; i < HighlightableChildren.Count; i++)
                HighlightableChildren[i].IsHighlighted = i < value;
        }
    }

    protected override void Awake() => FindChildren();

    private void FindChildren()
    {
        if (HighlightableChildren.Count == 0)
            HighlightableChildren = SceneObject.GetComponentsInChildren<HighlightImageWidget>(includeInactive: !SceneObject.IsActive);
    }
}
