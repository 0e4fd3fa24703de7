namespace Engine.Assets;

/// <summary>An asset that the game gets as a template object. Asset readers can't create objects, because they run on other threads.</summary>
public interface ITemplateAsset
{
    /// <summary>The inactive template object. It is created on first access, on the main thread.</summary>
    SceneObject Template { get; }
}
