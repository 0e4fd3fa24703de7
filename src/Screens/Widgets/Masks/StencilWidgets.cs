using Core.Client.Vellum;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.Masks;

/// <summary>Changes how the graphic beside it meets the marks of masks.</summary>
public abstract class HoleMaskBase : UITankoBase, IMaterialModifier
{
    public Material GetModifiedMaterial(Material baseMaterial)
    {
        if (!IsRunning)
            return baseMaterial;
        // Asked for only when something has changed, so that a copy of its own is always up to date.
        var material = new Material(baseMaterial);
        Change(material);
        return material;
    }

    protected abstract void Change(Material material);

    protected override void OnEnable() => SetMaterialDirty();

    protected override void OnDisable() => SetMaterialDirty();

    private void SetMaterialDirty() => SceneObject?.GetComponent<Graphic>()?.SetMaterialDirty();
}

/// <summary>Shows its graphic only where the masks around it would hide it.</summary>
public sealed class InvertMask : HoleMaskBase
{
    protected override void Change(Material material) => material.SetInt("_StencilComp", (int)StencilCompare.NotEqual);
}

/// <summary>
/// Is a hole in the shape of its graphic, which can't be seen itself. It is cut into each <see cref="HoleMaskableWidget"/> that stands
/// after it, beside it or below.
/// </summary>
/// <example><code>
/// image Hole size=200 Sprite=circle
///   + HoleMaskWidget
/// panel Veil fill=0 style=veil
///   + HoleMaskableWidget
/// </code></example>
public sealed class HoleMaskWidget : HoleMaskBase
{
    protected override void Change(Material material)
    {
        // Otherwise its whole rectangle would be the hole.
        material.Shader = Shader.Mask;
        material.SetInt("_Stencil", 1);
        material.SetInt("_StencilOp", (int)StencilOperation.Replace);
        material.SetInt("_ColorMask", 0);
    }
}

/// <summary>Is drawn outside of every <see cref="HoleMaskWidget"/> before it.</summary>
public sealed class HoleMaskableWidget : HoleMaskBase
{
    protected override void Change(Material material)
    {
        material.SetInt("_StencilComp", (int)StencilCompare.Equal);
        material.SetInt("_StencilWriteMask", 0);
        material.SetInt("_StencilReadMask", 1);
    }
}
