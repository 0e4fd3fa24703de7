namespace Engine;

/// <summary>The scenes that are there, side by side. New objects join the active one.</summary>
public static class SceneManager
{
    private static readonly List<Scene> Loaded = [];
    private static readonly Dictionary<string, Action> Builders = [];
    private static readonly Queue<SceneLoad> Loads = [];
    private static Scene? _active;
    private static Scene? _unfinished;

    /// <summary>Objects that never wake: they are there to be copied.</summary>
    public static Scene Templates { get; } = new("Templates", isRunning: false);

    public static IReadOnlyList<Scene> Scenes => Loaded;

    public static Scene ActiveScene
    {
        get => _active ??= Loaded.Count > 0 ? Loaded[^1] : Create("");
        set => _active = value.IsLoaded ? value : throw new ArgumentException($"Scene {value} is not loaded.", nameof(value));
    }

    /// <summary>Where new objects go.</summary>
    internal static Scene BirthScene => _unfinished ?? ActiveScene;

    /// <summary>Adds an empty scene, which doesn't become the active one.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name, isRunning: true);
        Add(scene);
        return scene;
    }

    /// <summary>Tells what is in a scene, for when it is loaded by its name.</summary>
    /// <param name="name">Its name.</param>
    /// <param name="build">Makes its objects, which wake when all are there.</param>
    public static void Define(string name, Action build) => Builders[name] = build;

    /// <summary>Adds a defined scene to those that are there, at the beginning of the next frame.</summary>
    public static SceneLoad Load(string name)
    {
        var load = new SceneLoad(name);
        Loads.Enqueue(load);
        return load;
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
        Clear(scene);
    }

    /// <summary>The first active object that carries a tag.</summary>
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

    /// <summary>The live components of a class or with an interface.</summary>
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
        // The last hooks may open another one, but nobody can go on so for ever.
        for (var left = Loaded.Count + 10; Loaded.Count > 0 && left > 0; left--)
            Unload(Loaded[^1]);
    }

    /// <summary>Calls a hook of the whole program on everything that runs.</summary>
    internal static void Tell(string hook, Action<Component> call)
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
                // One component that fails never stops the others.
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
            // Whoever loads a scene finds out that it isn't there.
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
        // The active scene stays the one it is, also when nobody has asked for it yet.
        _active ??= Loaded.LastOrDefault();
        Loaded.Add(scene);
    }

    private static void Clear(Scene scene)
    {
        // One that asks for this in its own last hook is still there afterwards, and goes when the hook returns.
        for (var i = 0; i < scene.RootList.Count;)
        {
            var root = scene.RootList[i];
            root.SceneObject.DestroyNow();
            if (i < scene.RootList.Count && scene.RootList[i] == root)
                i++;
        }
    }
}
