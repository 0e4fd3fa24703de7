using System.Numerics;
using Engine;
using Engine.Rendering;

namespace KrobleView;

/// <summary>What a match is drawn in, back to front.</summary>
public enum SortingLayer
{
    Default = 0,
    Traps = 1,
    Aim = 2,
    Collectors = 3,
    Main = 4,
    Bullets = 5,
    VfxAlphaBlend = 6,
    VfxPremultiply = 7,
    PvPUI = 8,
    PvPText = 9,
}

public static class SortingExtensions
{
    /// <summary>With what is carried over the head. Larger toys are wider.</summary>
    private static readonly Vector2 FigureSize = new(1.2f, 2.2f);
    private const float Behind = 0.01f;

    public static SortingGroup SetLayer(this SceneObject sceneObject, SortingLayer layer, int order)
    {
        var group = sceneObject.GetOrAddComponent<SortingGroup>();
        (group.SortingOrder, group.SortingLayerName) = (order, layer.ToString());
        return group;
    }

    /// <summary>Whose figure would cover somebody at this place is drawn behind him.</summary>
    public static void StayBehind(this SceneObject sceneObject, Vector2 feet)
    {
        if (sceneObject.GetComponent<SortingGroup>() is not { } group)
            return;
        var way = feet - sceneObject.Transform.Position2d();
        // Among themselves, they keep their order.
        group.SortingRise = way.Y > 0f && way.Y < FigureSize.Y && Math.Abs(way.X) < FigureSize.X
            ? way.Y + Behind * (1f + FigureSize.Y - way.Y)
            : 0f;
    }
}
