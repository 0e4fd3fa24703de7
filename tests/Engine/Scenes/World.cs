using Engine.Running;

// Tests don't run in parallel, because there is only one window and one set of scenes per process.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Engine.Tests.Scenes;

/// <summary>An empty active scene, whose probes write to a common log.</summary>
internal sealed class World : IDisposable
{
    public World() => SceneManager.ActiveScene = Scene;

    public Scene Scene { get; } = SceneManager.Create("Test");

    public List<string> Log { get; } = [];

    public Probe Add(string name, SceneObject? parent = null, bool isActive = true, params (string Hook, Action<Probe> Script)[] scripts)
    {
        var added = new SceneObject(name);
        added.SetActive(isActive);
        added.Transform.SetParent(parent?.Transform);
        return Add(name, added, scripts);
    }

    /// <summary>Adds a probe to an existing object.</summary>
    public Probe Add(string name, SceneObject to, params (string Hook, Action<Probe> Script)[] scripts)
    {
        Probe.Next = (name, Log, scripts);
        return to.AddComponent<Probe>();
    }

    /// <summary>Runs one frame and returns the hooks that were called.</summary>
    public string Step(float deltaTime = 0.02f)
    {
        FrameLoop.Step(deltaTime);
        return TakeLog();
    }

    public string TakeLog()
    {
        var log = string.Join(' ', Log);
        Log.Clear();
        return log;
    }

    public void Dispose() => SceneManager.Unload(Scene);
}
