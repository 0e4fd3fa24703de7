using Core.Client.Vellum;
using Engine.Graphics;
using Engine.Ui;

namespace Screens.Widgets.MaterialEffects;

/// <summary>The base of effects that draw the graphic on their object with a copy of a material: "MaterialOverride=UI/ButtonFlare".</summary>
public abstract class BaseMaterialEffect : TankoBaseWithInject, IMaterialModifier
{
    private Graphic? _graphic;
    private Material? _materialInstance;

    /// <summary>The material to copy. If null, the graphic is drawn as usual.</summary>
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

    /// <summary>The copy of <see cref="MaterialOverride"/>, or null.</summary>
    protected Material? MaterialInstance => MaterialOverride is null ? null : _materialInstance ??= new Material(MaterialOverride);

    public Material? GetModifiedMaterial(Material baseMaterial)
    {
        if (!IsRunning || MaterialInstance is not { } material)
            return baseMaterial;
        // Masks have to cut the graphic whatever material it is drawn with.
        material.TakeStencil(baseMaterial);
        return material;
    }

    protected abstract void UpdateMaterialProperties(Material material);

    protected virtual void SetDirty() => Graphic?.SetMaterialDirty();

    /// <summary>Updates the properties of the material and redraws the graphic.</summary>
    protected void Refresh()
    {
        if (!IsRunning)
            return;
        if (MaterialInstance is { } material)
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

/// <summary>The base of material effects whose shader needs additional vertex data.</summary>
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
