using System.Numerics;
using Engine;
using Engine.Graphics;
using Engine.Rendering;

namespace Client.Hud.World;

/// <summary>Pictures in the arena that only the small map shows.</summary>
internal static class MapMarks
{
    private const int MinimapLayer = 8;

    public static SceneObject Add(Transform parent, string name)
    {
        var child = new SceneObject(name) { Layer = MinimapLayer };
        child.Transform.SetParent(parent, keepWorld: false);
        return child;
    }

    /// <param name="root">What it hangs on.</param>
    /// <param name="sprite">None until it is shown.</param>
    /// <param name="size">Units of the root, for its longer side.</param>
    /// <param name="order">Higher ones lie above.</param>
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
