using System.Numerics;
using Engine;
using Engine.Ui;
using Engine.Views;
using KrobleView;

namespace Client.Hud.World;

/// <summary>Shows view files in the arena at the same scale as on screens: 24px there are 24px here.</summary>
/// <example><code>
/// // The lower edge is at the feet of the enemy.
/// var bar = views.ShowInWorld("EnemyInformer", Transform, SortingLayer.PvPUI).GetComponentInChildren&lt;PlayerInformerHealthWidget&gt;();
/// </code></example>
public static class WorldViews
{
    /// <summary>The size of one unit of a view in the arena: a match shows a height of 6.6 units, and a view one of 1370.</summary>
    public const float Scale = 6.6f / 1370f;

    // Encloses what is attached to an actor, except for the lower half of the ring at its feet. The canvas isn't drawn while this area is outside of
    // the camera's view.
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
