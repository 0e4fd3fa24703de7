using Engine.Graphics;

namespace Engine.Ui;

/// <summary>A component that changes the mesh of the graphic on its object whenever the mesh is rebuilt.</summary>
public interface IMeshModifier
{
    void ModifyMesh(UiMesh mesh);
}

/// <summary>A component that can replace the material of the graphic on its object.</summary>
public interface IMaterialModifier
{
    /// <returns>The material to draw with; null means the base material.</returns>
    Material? GetModifiedMaterial(Material baseMaterial);
}

/// <summary>A component that can exclude its object and everything below it from being hit by pointers.</summary>
public interface IRaycastFilter
{
    /// <param name="screenPoint">The position of the pointer, in pixels from the bottom left of the window.</param>
    /// <param name="camera">The camera of the canvas.</param>
    bool IsRaycastLocationValid(System.Numerics.Vector2 screenPoint, Rendering.Camera camera);
}
