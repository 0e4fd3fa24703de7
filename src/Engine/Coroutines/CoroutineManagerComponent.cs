/*
 * Create gives the manager a scene object of its own, whose Update hands it the frame's elapsed
 * time and whose destruction disposes it.
 */
namespace Engine.Coroutines;

/// <summary>Updates a coroutine manager in every frame, and disposes it together with its object.</summary>
public sealed class CoroutineManagerComponent : Component
{
    /// <summary>
    /// Null until Create assigns it, after AddComponent has returned; callbacks that run before
    /// then do nothing.
    /// </summary>
    private VellumCoroutineManager? _coroutineManager;

    public static CoroutineManagerComponent Create(Transform? parent, VellumCoroutineManager coroutineManager)
    {
        var sceneObject = new SceneObject("Vellum CoroutineManager");
        var component = sceneObject.AddComponent<CoroutineManagerComponent>();
        component._coroutineManager = coroutineManager;
        if (parent is not null)
            sceneObject.Transform.SetParent(parent);
        return component;
    }

    protected internal override void Update() => _coroutineManager?.Update(Time.DeltaTime);

    protected internal override void OnDestroy() => _coroutineManager?.Dispose();
}
