using Core.Client.Vellum;
using Engine;

namespace Screens.Widgets.Highlights;

/// <summary>Highlights the first of a row of images, such as stars that were earned.</summary>
public sealed class HighlightChildrenImageWidget : TankoBase
{
    private int _highlightedChildrenCount;

    /// <summary>All in its object unless they are named.</summary>
    public IReadOnlyList<HighlightImageWidget> HighlightableChildren { get; set; } = [];

    [Authored(false)]
    public int HighlightedChildrenCount
    {
        get => _highlightedChildrenCount;
        set
        {
            _highlightedChildrenCount = value;
            // A view-model may tell it before it wakes.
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
