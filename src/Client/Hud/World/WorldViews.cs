using System.Numerics;
using Engine;
using Engine.Ui;
using Engine.Views;
using KrobleView;

namespace Client.Hud.World;

/// <summary>Shows view files in the arena, in the measures that screens have: what is 24px there is 24px here.</summary>
/// <example><code>
/// // Its lower edge is at the feet of whoever it hangs on.
/// var bar = views.ShowInWorld("EnemyInformer", Transform, SortingLayer.PvPUI).GetComponentInChildren&lt;EnemyHealthWidget&gt;();
/// </code></example>
public static class WorldViews
{
    /// <summary>What one unit of a view is in the arena: a match shows 6.6 units where a view has 1370.</summary>
    public const float Scale = 6.6f / 1370f;

    // Around everything that hangs on somebody; what is outside of the picture with it isn't drawn.
    private static readonly Vector2 Size = new(800f, 600f);

    /// <returns>The canvas with the view.</returns>
    public static SceneObject ShowInWorld(this ViewLibrary views, string name, Transform parent, SortingLayer layer)
    {
        ArgumentNullException.ThrowIfNull(views);
        var canvas = AddCanvas(name, parent, layer, Size);
        canvas.Transform.Rect!.Pivot = new Vector2(0.5f, 0f);
        canvas.Transform.LocalPosition = Vector3.Zero;
        views.Instantiate(name, canvas.Transform).SetActive(true);
        return canvas;
    }

    internal static SceneObject AddCanvas(string name, Transform? parent, SortingLayer layer, Vector2 size)
    {
        var canvas = new SceneObject(name);
        canvas.AddComponent<Canvas>().SortingLayerName = layer.ToString();
        canvas.Transform.SetParent(parent, keepWorld: false);
        canvas.Transform.Rect!.SizeDelta = size;
        canvas.Transform.LocalScale = new Vector3(Scale);
        return canvas;
    }
}
