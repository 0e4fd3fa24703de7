using System.Collections.Concurrent;

namespace Engine.Hosting;

/// <summary>Runs actions from other threads on the main thread, to which all scenes belong.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> Posted = [];

    /// <summary>Runs an action at the beginning of the next frame. Actions keep their order.</summary>
    public static void Post(Action action) => Posted.Enqueue(action);

    internal static void Reset() => Posted.Clear();

    /// <returns>Whether there were any actions.</returns>
    internal static bool RunPosted()
    {
        // Actions that are posted meanwhile wait for the next frame.
        var all = Posted.Count;
        for (var count = all; count > 0 && Posted.TryDequeue(out var action); count--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                // An exception in one action must not stop the others.
                EngineLog.Error(typeof(MainThread), "An action from another thread failed", error);
            }
        }
        return all > 0;
    }
}
