using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;

namespace Client.Hud.World;

/// <summary>Adds pictures to the arena that are visible only on the minimap.</summary>
internal static class MapMarks
{
    private const int MinimapLayer = 8;

    public static SceneObject Add(Transform parent, string name)
    {
        var child = new SceneObject(name) { Layer = MinimapLayer };
        child.Transform.SetParent(parent, keepWorld: false);
        return child;
    }

    /// <param name="root">The object to attach the picture to.</param>
    /// <param name="sprite">The sprite, or null to set it later.</param>
    /// <param name="size">The length of the longer side, in units of the root.</param>
    /// <param name="order">The sorting order. Higher values are on top.</param>
    public static SpriteRenderer AddPicture(SceneObject root, Sprite? sprite, float size, int order)
    {
        var renderer = Add(root.Transform, "Picture").AddComponent<SpriteRenderer>();
        renderer.SortingOrder = order;
        if (sprite is not null)
            Show(renderer, sprite, size);
        return renderer;
    }

    public static void Show(SpriteRenderer renderer, Sprite sprite, float size)
    {
        renderer.Sprite = sprite;
        renderer.Transform.LocalScale = new Vector3(size / Math.Max(sprite.Size.X, sprite.Size.Y));
    }
}
