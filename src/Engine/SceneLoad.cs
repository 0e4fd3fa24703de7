namespace Engine;

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad : Operation
{
    internal SceneLoad(string name) => Name = name;

    public string Name { get; }

    /// <summary>None until it is loaded, and when it can't be.</summary>
    public Scene? Scene { get; private set; }

    internal void Finish(Scene? scene)
    {
        Scene = scene;
        (Progress, IsDone) = (1f, true);
    }
}
