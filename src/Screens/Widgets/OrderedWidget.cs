using Core.Client.Vellum;
using Engine;

namespace Game.Client.Widgets;

/// <summary>Places its object among its siblings.</summary>
public class OrderedWidget : TankoBase
{
    private int _siblingIndex;

    public bool AlwaysChanged { get; set; }

    public bool DoNotReorderOnEnable { get; set; }

    [Authored(false)]
    public int SiblingIndex
    {
        get => _siblingIndex;
        set
        {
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
        if (_siblingIndex >= 0 && Transform.Parent is { } parent)
            Transform.SiblingIndex = Math.Min(_siblingIndex, parent.Children.Count - 1);
    }
}
