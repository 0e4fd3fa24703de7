using Core.Client.Vellum;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.Masks;

/// <summary>The base of components that change the stencil settings of the graphic on their object.</summary>
public abstract class HoleMaskBase : UITankoBase, IMaterialModifier
{
    public Material GetModifiedMaterial(Material baseMaterial)
    {
        if (!IsRunning)
            return baseMaterial;
        // Only called when something has changed, so a new copy each time keeps it up to date.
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
/// Cuts a hole in the shape of its graphic, which is invisible itself, into each <see cref="HoleMaskableWidget"/> that follows: after it among
/// its siblings, or below them.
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
        // With another shader, the whole rectangle would be the hole.
        material.Shader = Shader.Mask;
        material.SetInt("_Stencil", 1);
        material.SetInt("_StencilOp", (int)StencilOperation.Replace);
        material.SetInt("_ColorMask", 0);
    }
}

/// <summary>Draws its graphic only outside of the holes of each <see cref="HoleMaskWidget"/> before it.</summary>
public sealed class HoleMaskableWidget : HoleMaskBase
{
    protected override void Change(Material material)
    {
        material.SetInt("_StencilComp", (int)StencilCompare.Equal);
        material.SetInt("_StencilWriteMask", 0);
        material.SetInt("_StencilReadMask", 1);
    }
}
