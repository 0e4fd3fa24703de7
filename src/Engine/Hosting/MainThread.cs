using System.Collections.Concurrent;

namespace Engine.Hosting;

/// <summary>Brings work from other threads to the one that scenes live on.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> Posted = [];

    /// <summary>Runs an action at the beginning of the next frame. Actions keep their order.</summary>
    public static void Post(Action action) => Posted.Enqueue(action);

    internal static void Forget() => Posted.Clear();

    /// <returns>Whether there were any.</returns>
    internal static bool RunPosted()
    {
        // What is posted on the way waits for the next frame.
        var all = Posted.Count;
        for (var count = all; count > 0 && Posted.TryDequeue(out var action); count--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                // One action that fails never stops the others.
                EngineLog.Error(typeof(MainThread), "An action from another thread failed", error);
            }
        }
        return all > 0;
    }
}
