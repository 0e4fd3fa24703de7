namespace Engine;

/// <summary>A group of objects that come and go together.</summary>
public sealed class Scene
{
    internal Scene(string name, bool isRunning)
    {
        Name = name;
        IsRunning = isRunning;
    }

    public string Name { get; }

    /// <summary>Complete and not unloaded.</summary>
    public bool IsLoaded { get; internal set; } = true;

    /// <summary>The objects without a parent, in order.</summary>
    public SceneList<Transform> Roots => new(RootList);

    internal List<Transform> RootList { get; } = [];

    /// <summary>Whether its objects wake.</summary>
    internal bool IsRunning { get; private set; }

    public override string ToString() => Name;

    /// <summary>Wakes everything, once all of it is there.</summary>
    internal void Run()
    {
        IsRunning = true;
        foreach (var root in Roots)
            root.SceneObject.SettleActivity();
    }
}
