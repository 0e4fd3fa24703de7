namespace Engine;

/// <summary>A group of objects that are loaded and unloaded together.</summary>
public sealed class Scene
{
    internal Scene(string name, bool isRunning)
    {
        Name = name;
        IsRunning = isRunning;
    }

    public string Name { get; }

    /// <summary>Whether the scene hasn't been unloaded.</summary>
    public bool IsLoaded { get; internal set; } = true;

    /// <summary>The objects without a parent, in order.</summary>
    public SceneList<Transform> Roots => new(RootList);

    internal List<Transform> RootList { get; } = [];

    /// <summary>Whether the objects in the scene can be active.</summary>
    internal bool IsRunning { get; private set; }

    public override string ToString() => Name;

    /// <summary>Activates the objects of the scene, after all of them have been created.</summary>
    internal void Run()
    {
        IsRunning = true;
        foreach (var root in Roots)
            root.SceneObject.UpdateActivity();
    }
}
