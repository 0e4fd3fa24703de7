/*
 * Advances all scenes by one frame, in a fixed order that `Step` defines. Between frames, the
 * static lists hold the components to call and those still to be started. Objects queued by
 * `DestroyAtFrameEnd` stay usable until the last step.
 */
using Engine.Hosting;
using Engine.Sound;
using Engine.Ui;

namespace Engine.Running;

/// <summary>Runs the frames of all scenes.</summary>
internal static class FrameLoop
{
    private static readonly CallList Updates = new(FramePhase.Update);
    private static readonly CallList Animations = new(FramePhase.Animate);
    private static readonly CallList LateUpdates = new(FramePhase.LateUpdate);
    private static readonly List<Component> Starting = [];
    private static readonly List<EngineObject> ObjectsToDestroy = [];

    /// <summary>Runs one frame.</summary>
    /// <param name="deltaTime">The time since the last frame, in seconds.</param>
    /// <param name="render">Draws the frame; null means no drawing.</param>
    public static void Step(float deltaTime, Action? render = null)
    {
        Time.Advance(deltaTime);
        MainThread.RunPosted();
        // Before `StartAll`, so that components activated by a finished load can start and update
        // in this frame.
        SceneManager.FinishLoads();
        StartAll();
        EventSystem.HandleKeys();
        Updates.Run();
        RoutineList.Run(isFrameEnd: false);
        // New components must be complete before they are drawn for the first time.
        StartAll();
        Animations.Run();
        LateUpdates.Run();
        SoundSystem.Step(Time.UnscaledDeltaTime);
        render?.Invoke();
        // Before `DestroyAll`, so these routines still run if their owner is queued for
        // destruction.
        RoutineList.Run(isFrameEnd: true);
        DestroyAll();
    }

    public static void Add(Component component, bool isStarted)
    {
        var kind = component.Kind;
        if (kind.HasStart && !isStarted)
            Starting.Add(component);
        if (kind.HasUpdate)
            Updates.Add(component);
        if (kind.HasAnimate)
            Animations.Add(component);
        if (kind.HasLateUpdate)
            LateUpdates.Add(component);
    }

    public static void Remove(Component component)
    {
        // Needs no check of the hooks: a list ignores components whose position is 0. `Starting`
        // isn't searched.
        Updates.Remove(component);
        Animations.Remove(component);
        LateUpdates.Remove(component);
    }

    public static void DestroyAtFrameEnd(EngineObject engineObject) => ObjectsToDestroy.Add(engineObject);

    private static void StartAll()
    {
        // `Count` is read again each time, because a start may enable further components: if the
        // first of two adds one, three are started in this pass.
        for (var i = 0; i < Starting.Count; i++)
            Starting[i].StartOnce();
        Starting.Clear();
    }

    private static void DestroyAll()
    {
        // Last hooks may queue more objects, which are then destroyed in the same pass.
        for (var i = 0; i < ObjectsToDestroy.Count; i++)
            ObjectsToDestroy[i].DestroyNow();
        ObjectsToDestroy.Clear();
    }
}
