namespace Engine;

/// <summary>The scenes that are there, side by side. New objects join the active one.</summary>
public static class SceneManager
{
    private static readonly List<Scene> Loaded = [];
    private static Scene? _active;

    /// <summary>Objects that never wake: they are there to be copied.</summary>
    public static Scene Templates { get; } = new("Templates", isRunning: false);

    public static IReadOnlyList<Scene> Scenes => Loaded;

    public static Scene ActiveScene
    {
        get => _active ??= Loaded.Count > 0 ? Loaded[^1] : Create("");
        set => _active = value.IsLoaded ? value : throw new ArgumentException($"Scene {value} is not loaded.", nameof(value));
    }

    /// <summary>Where new objects go.</summary>
    internal static Scene BirthScene => ActiveScene;

    /// <summary>Adds an empty scene, which doesn't become the active one.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name, isRunning: true);
        Loaded.Add(scene);
        return scene;
    }

    /// <summary>The newest loaded scene of that name.</summary>
    public static Scene? Find(string name) => Loaded.FindLast(scene => scene.Name == name);

    /// <summary>Destroys all that is in it before the call returns.</summary>
    public static void Unload(Scene scene)
    {
        if (!Loaded.Remove(scene))
            return;
        scene.IsLoaded = false;
        // What the last hooks make goes elsewhere.
        if (_active == scene)
            _active = null;
        // One that asks for this in its own last hook is still there afterwards, and goes when the hook returns.
        for (var i = 0; i < scene.RootList.Count;)
        {
            var root = scene.RootList[i];
            root.SceneObject.DestroyNow();
            if (i < scene.RootList.Count && scene.RootList[i] == root)
                i++;
        }
    }

    /// <summary>The one live component of a class or with an interface.</summary>
    public static T? FindComponent<T>()
        where T : class
    {
        foreach (var scene in Loaded)
        {
            foreach (var root in scene.Roots)
            {
                if (root.SceneObject.GetComponentInChildren<T>() is { } found)
                    return found;
            }
        }
        return null;
    }

    public static List<T> FindComponents<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        foreach (var scene in Loaded)
        {
            foreach (var root in scene.Roots)
                root.SceneObject.GetComponentsInChildren(found, includeInactive);
        }
        return found;
    }
}
