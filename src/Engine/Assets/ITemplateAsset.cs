namespace Engine.Assets;

/// <summary>An asset that the game takes as an object to make copies of. Readers can't make objects: they run on other threads.</summary>
public interface ITemplateAsset
{
    /// <summary>Sleeps among the templates; made at the first call, on the main thread.</summary>
    SceneObject Template { get; }
}
