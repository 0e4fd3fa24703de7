using Core.Client.Vellum;
using Engine;
using Engine.Ui;
using Game.Client.Widgets;

namespace Client.Hud.Bridge;

/// <summary>Lets widgets of a match update the layout of their parent without depending on the layout classes.</summary>
public abstract class LayoutParentUpdateMock : TankoBase
{
    private RectTransform? _parent;

    [Authored(false)]
    public RectTransform? Parent
    {
        get => _parent ??= Transform.Parent?.Rect;
        set => _parent = value;
    }

    public abstract void UpdateParentLayout();

    protected override void Awake() => _parent = Transform.Parent?.Rect;
}

public sealed class LayoutParentUpdateWrapper : LayoutParentUpdateMock
{
    public override void UpdateParentLayout()
    {
        if (Parent is { } parent)
            LayoutGroup.Rebuild(parent);
    }
}

/// <summary>Lets widgets of a match set their position among their siblings without depending on the layout classes.</summary>
public abstract class OrderedWidgetMock : TankoBase
{
    [Authored(false)]
    public abstract int SiblingIndex { get; set; }
}

public sealed class OrderedWidgetWrapper : OrderedWidgetMock
{
    public OrderedWidget Widget { get; set; } = null!;

    [Authored(false)]
    public override int SiblingIndex
    {
        get => Widget.SiblingIndex;
        set => Widget.SiblingIndex = value;
    }
}
