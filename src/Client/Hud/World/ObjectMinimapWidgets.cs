using System.Numerics;
using Core.Client.Vellum;
using Engine;
using Engine.Graphics;
using Engine.Rendering;

namespace Client.Hud.World;

/// <summary>The mark of an object on the minimap. It follows the object and is destroyed with it.</summary>
/// <example><code>
/// CollectorInformerMinimapWidget.Create&lt;CollectorInformerMinimapWidget&gt;(Transform).Initialize(SpriteLibrary.Find("minimap_tube"));
/// </code></example>
public abstract class ObjectMinimapWidget : TankoBase
{
    private const float MarkSize = 0.26f;

    private SpriteRenderer _iconSpriteRenderer = null!;

    /// <summary>The sorting order: above the ground, and below players, who start at 130.</summary>
    protected virtual int Order => 105;

    protected virtual float Scale => 14f;

    public static T Create<T>(Transform parent)
        where T : ObjectMinimapWidget => MapMarks.Add(parent, typeof(T).Name).AddComponent<T>();

    public void Initialize(Sprite icon) => MapMarks.Show(_iconSpriteRenderer, icon, MarkSize);

    protected override void Awake()
    {
        Transform.LocalScale = new Vector3(Scale);
        _iconSpriteRenderer = MapMarks.AddPicture(SceneObject, null, MarkSize, Order);
    }
}

public sealed class CollectorInformerMinimapWidget : ObjectMinimapWidget;

/// <summary>A flag that no player has.</summary>
public sealed class FlagInformerMinimapWidget : ObjectMinimapWidget
{
    protected override int Order => 120;

    protected override void Awake()
    {
        base.Awake();
        Initialize(SpriteLibrary.Find("mode_flag"));
    }
}

/// <summary>An enemy that carries valuable loot.</summary>
public sealed class DeliveryZombieMinimapWidget : ObjectMinimapWidget
{
    protected override int Order => 120;

    protected override float Scale => 10f;

    protected override void Awake()
    {
        base.Awake();
        Initialize(SpriteLibrary.Find("gift"));
    }
}
