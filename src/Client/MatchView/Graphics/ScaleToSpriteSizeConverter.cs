using System.Numerics;
using Engine;
using Engine.Rendering;

namespace KrobleView;

/// <summary>Converts the scale of a parent into the size of a tiled sprite, so that neither the tiles nor its children are stretched.</summary>
public sealed class ScaleToSpriteSizeConverter : Component
{
    public SpriteRenderer? SpriteRenderer { get; set; }

    /// <summary>The parent whose scale is the requested size.</summary>
    public Transform? ScaledParent { get; set; }

    /// <summary>The parent of objects that keep their size. It gets the inverse scale.</summary>
    public Transform? ScaleInvertParent { get; set; }

    protected override void Update()
    {
        if (SpriteRenderer is not { Sprite: not null } renderer || ScaledParent is not { } scaled || ScaleInvertParent is not { } inverted)
            return;
        var scale = scaled.LocalScale;
        renderer.Size = new Vector2(scale.X, scale.Y);
        inverted.LocalScale = new Vector3(1f / scale.X, 1f / scale.Y, 1f);
    }
}
