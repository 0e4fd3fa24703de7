using Core.Client.Vellum;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.MaterialEffects;

/// <summary>Draws the picture beside it with a copy of a material, whose values it keeps up to date: "MaterialOverride=UI/ButtonFlare".</summary>
public abstract class BaseMaterialEffect : TankoBaseWithInject, IMaterialModifier
{
    private Graphic? _graphic;
    private Material? _materialInstance;

    /// <summary>Without one it changes nothing.</summary>
    public Material? MaterialOverride
    {
        get;
        set
        {
            if (field == value)
                return;
            (field, _materialInstance) = (value, null);
            Refresh();
        }
    }

    protected Graphic? Graphic => _graphic ??= SceneObject?.GetComponent<Graphic>();

    /// <summary>Its own copy, while there is something to copy.</summary>
    protected Material? MaterialInstance => MaterialOverride is null ? null : _materialInstance ??= new Material(MaterialOverride);

    public Material? GetModifiedMaterial(Material baseMaterial)
    {
        if (!IsRunning || MaterialInstance is not { } material)
            return baseMaterial;
        // Masks around the graphic cut it whatever it is drawn with.
        material.TakeStencil(baseMaterial);
        return material;
    }

    protected abstract void UpdateMaterialProperties(Material material);

    protected virtual void SetDirty() => Graphic?.SetMaterialDirty();

    /// <summary>Writes the values anew, and lets the graphic be drawn with them.</summary>
    protected void Refresh()
    {
        if (!IsRunning || MaterialInstance is not { } material)
            return;
        UpdateMaterialProperties(material);
        SetDirty();
    }

    protected override void OnEnable() => Refresh();

    protected override void OnDisable()
    {
        _materialInstance = null;
        SetDirty();
    }
}

/// <summary>One whose shader also needs something in the vertices.</summary>
public abstract class BaseMeshAndMaterialEffect : BaseMaterialEffect, IMeshModifier
{
    public void ModifyMesh(UiMesh mesh)
    {
        if (IsRunning && MaterialOverride is not null && mesh.Count > 0)
            ChangeMesh(mesh);
    }

    protected abstract void ChangeMesh(UiMesh mesh);

    protected override void SetDirty()
    {
        base.SetDirty();
        Graphic?.SetVerticesDirty();
    }
}
