using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;
using Game.Common.Entities;

namespace KrobleView;

/// <summary>The layers of a match, from back to front.</summary>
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
    /// <summary>The highest sorting order of puddles.</summary>
    internal const int MaxPuddleOrder = 3;

    /// <summary>The sorting order of the fence, which covers puddles.</summary>
    internal const int Fence = MaxPuddleOrder + 1;

    // The height of the largest enemies with what they carry over their heads, in units.
    private const float MaxFigureHeight = 2.2f;
    private const float Behind = 0.01f;

    /// <summary>The sorting order of llamas, which is the highest of all figures.</summary>
    private const int LlamaOrder = 2;

    private static readonly Vector2 FigureSize = new(0.9f, 1.5f);

    public static SortingGroup SetLayer(this SceneObject sceneObject, SortingLayer layer, int order)
    {
        var group = sceneObject.GetOrAddComponent<SortingGroup>();
        (group.SortingOrder, group.SortingLayerName) = (order, layer.ToString());
        return group;
    }

    /// <summary>Draws a figure in front of all others that would cover it, but still behind obstacles and collectors.</summary>
    internal static void StepForward(this SortingGroup figure, List<ICover> covers)
    {
        var feet = figure.Transform.Position2d();
        var body = new Rect(feet.X - FigureSize.X * 0.5f, feet.Y, FigureSize.X, FigureSize.Y);
        var sortingY = feet.Y - MaxFigureHeight;
        var isCovered = false;
        foreach (var cover in covers)
        {
            if (!cover.SceneObject.IsActive || cover.SceneObject.GetComponent<SortingGroup>() is not { } group || cover.Renderer is not { } renderer)
                continue;
            var edge = group.Transform.Position.Y + group.SortingRise;
            if (edge > sortingY && edge < feet.Y && renderer.Bounds.Overlaps(body))
                (sortingY, isCovered) = (edge + Behind, true);
        }
        figure.SortingRise = sortingY - feet.Y;
        figure.SortingOrder = isCovered ? 0 : LlamaOrder;
    }
}

/// <summary>An object that hides players behind it, even the current player.</summary>
public interface ICover : IEntity
{
    SceneObject SceneObject { get; }

    Renderer? Renderer { get; }
}
