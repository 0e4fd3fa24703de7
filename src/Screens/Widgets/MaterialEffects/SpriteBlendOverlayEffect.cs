using Engine.Graphics;

namespace Screens.Widgets.MaterialEffects;

/// <summary>Blends a color over an image, with its alpha as the strength: "+ SpriteBlendOverlayEffect MaterialOverride=UI/BlendOverlay".</summary>
public sealed class SpriteBlendOverlayEffect : BaseMaterialEffect
{
    private static readonly int BlendColorId = Shader.PropertyToId("_BlendColor");

    public Color BlendColor
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = Color.Clear;

    protected override void UpdateMaterialProperties(Material material) => material.SetColor(BlendColorId, BlendColor);
}
