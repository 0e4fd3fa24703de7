using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A component that changes what the graphic on its object draws, whenever that is made anew.</summary>
public interface IMeshModifier
{
    void ModifyMesh(UiMesh mesh);
}

/// <summary>A component that decides with which material the graphic on its object is drawn.</summary>
public interface IMaterialModifier
{
    /// <returns>The base material, or another one; none falls back to the base material.</returns>
    Material? GetModifiedMaterial(Material baseMaterial);
}

/// <summary>A component that decides whether pointers hit its object.</summary>
public interface IRaycastFilter
{
    /// <param name="screenPoint">In pixels from the bottom left.</param>
    /// <param name="camera">Shows the canvas.</param>
    bool IsRaycastLocationValid(System.Numerics.Vector2 screenPoint, Rendering.Camera camera);
}
