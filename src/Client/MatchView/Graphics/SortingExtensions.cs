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
    public static SortingGroup SetLayer(this SceneObject sceneObject, SortingLayer layer, int order)
    {
        var group = sceneObject.GetOrAddComponent<SortingGroup>();
        (group.SortingOrder, group.SortingLayerName) = (order, layer.ToString());
        return group;
    }
}
