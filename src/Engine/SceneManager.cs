namespace Engine;

/// <summary>The loaded scenes, which exist side by side. New objects are added to the active one, except while a scene is being built.</summary>
public static class SceneManager
{
    private static readonly List<Scene> Loaded = [];
    private static readonly Dictionary<string, Action> Builders = [];
    private static readonly Queue<SceneLoad> Loads = [];
    private static Scene? _active;
    private static Scene? _unfinished;

    /// <summary>The scene for template objects, which are only copied and never active themselves.</summary>
    public static Scene Templates { get; } = new("Templates", isRunning: false);

    public static IReadOnlyList<Scene> Scenes => Loaded;

    public static Scene ActiveScene
    {
        get => _active ??= Loaded.Count > 0 ? Loaded[^1] : Create("");
        set => _active = value.IsLoaded ? value : throw new ArgumentException($"Scene {value} is not loaded.", nameof(value));
    }

    /// <summary>The scene that new objects are added to: the one that is being built, or else the active one.</summary>
    internal static Scene SceneForNewObjects => _unfinished ?? ActiveScene;

    /// <summary>Adds an empty scene. It only becomes the active one if there is no other.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name, isRunning: true);
        Add(scene);
        return scene;
    }

    /// <summary>Defines the content of a scene that can be loaded by name.</summary>
    /// <param name="build">Creates the objects. They become active when all of them exist.</param>
    public static void Define(string name, Action build) => Builders[name] = build;

    /// <summary>Loads a defined scene at the beginning of the next frame, in addition to the others.</summary>
    public static SceneLoad Load(string name)
    {
        var load = new SceneLoad(name);
        Loads.Enqueue(load);
        return load;
    }

    /// <summary>Returns the last loaded scene with this name, or null.</summary>
    public static Scene? Find(string name) => Loaded.FindLast(scene => scene.Name == name);

    /// <summary>Unloads a scene and destroys its objects immediately.</summary>
    public static void Unload(Scene scene)
    {
        if (!Loaded.Remove(scene))
            return;
        scene.IsLoaded = false;
        // Objects that are created by the last hooks have to go to another scene.
        if (_active == scene)
            _active = null;
        Clear(scene);
    }

    /// <summary>Returns the first active object with a tag, or null.</summary>
    public static SceneObject? FindByTag(string tag)
    {
        foreach (var scene in Loaded)
        {
            foreach (var root in scene.Roots)
            {
                if (Find(root.SceneObject) is { } found)
                    return found;
            }
        }
        return null;

        SceneObject? Find(SceneObject candidate)
        {
            if (!candidate.IsActive)
                return null;
            if (candidate.Tag == tag)
                return candidate;
            foreach (var child in candidate.Transform.Children)
            {
                if (Find(child.SceneObject) is { } found)
                    return found;
            }
            return null;
        }
    }

    /// <summary>Returns all components of a class or with an interface.</summary>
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

    internal static void UnloadAll()
    {
        Loads.Clear();
        // The last hooks may create new scenes. The limit prevents an endless loop.
        for (var left = Loaded.Count + 10; Loaded.Count > 0 && left > 0; left--)
            Unload(Loaded[^1]);
    }

    /// <summary>Calls a hook on all running components.</summary>
    internal static void CallHook(string hook, Action<Component> call)
    {
        foreach (var component in FindComponents<Component>())
        {
            if (!component.IsRunning)
                continue;
            try
            {
                call(component);
            }
            catch (Exception error)
            {
                // A failing component must not stop others.
                component.Report(error, hook);
            }
        }
    }

    internal static void FinishLoads()
    {
        while (Loads.TryDequeue(out var load))
            load.Finish(Build(load.Name));
    }

    private static Scene? Build(string name)
    {
        if (!Builders.TryGetValue(name, out var build))
        {
            EngineLog.Error(typeof(SceneManager), $"There is no scene {name}.");
            return null;
        }

        var scene = _unfinished = new Scene(name, isRunning: false);
        try
        {
            build();
        }
        catch (Exception error)
        {
            // Callers notice the failure by the missing scene.
            EngineLog.Error(typeof(SceneManager), $"Scene {name} can't be built", error);
            _unfinished = null;
            Clear(scene);
            return null;
        }

        _unfinished = null;
        Add(scene);
        scene.Run();
        return scene;
    }

    private static void Add(Scene scene)
    {
        // A new scene must not become the active one: if none is selected, ActiveScene returns the last loaded scene.
        _active ??= Loaded.LastOrDefault();
        Loaded.Add(scene);
    }

    private static void Clear(Scene scene)
    {
        // An object that unloads the scene in its own last hook is still in the list, and is removed when the hook returns.
        for (var i = 0; i < scene.RootList.Count;)
        {
            var root = scene.RootList[i];
            root.SceneObject.DestroyNow();
            if (i < scene.RootList.Count && scene.RootList[i] == root)
                i++;
        }
    }
}
