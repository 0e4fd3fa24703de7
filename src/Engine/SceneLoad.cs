namespace Engine;

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad : Operation
{
    internal SceneLoad(string name) => Name = name;

    public string Name { get; }

    /// <summary>Null until the scene is loaded, or if loading fails.</summary>
    public Scene? Scene { get; private set; }

    internal void Finish(Scene? scene)
    {
        Scene = scene;
        (Progress, IsDone) = (1f, true);
    }
}
