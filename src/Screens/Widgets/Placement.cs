using System.Numerics;
using Engine;
using Engine.Ui;

namespace Screens.Widgets;

/// <summary>Lets a view-model set the anchors, the pivot and the position of its object.</summary>
public sealed class Placement : Component
{
    public Vector2 AnchorMin
    {
        get => Rect.AnchorMin;
        set => Rect.AnchorMin = value;
    }

    public Vector2 AnchorMax
    {
        get => Rect.AnchorMax;
        set => Rect.AnchorMax = value;
    }

    public Vector2 Pivot
    {
        get => Rect.Pivot;
        set => Rect.Pivot = value;
    }

    public Vector2 AnchoredPosition
    {
        get => Rect.AnchoredPosition;
        set => Rect.AnchoredPosition = value;
    }

    private RectTransform Rect => Transform.Rect!;
}
