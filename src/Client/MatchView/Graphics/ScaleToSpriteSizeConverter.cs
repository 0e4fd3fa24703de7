using System.Numerics;
using Engine;
using Engine.Rendering;

namespace KrobleView;

/// <summary>Makes a tiled sprite as large as the scale around it says, without stretching it or what lies in it.</summary>
public sealed class ScaleToSpriteSizeConverter : Component
{
    public SpriteRenderer? SpriteRenderer { get; set; }

    /// <summary>Its scale is the size that is wanted.</summary>
    public Transform? ScaledParent { get; set; }

    /// <summary>What keeps its own size.</summary>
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
