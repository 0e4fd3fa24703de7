using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace GameServer.Serving;

/// <summary>
/// The thread that owns players, rooms and the store, which therefore need no locks. Other threads post actions to it. Matches and connections only
/// exchange messages with it.
/// </summary>
internal sealed class ServerThread : IDisposable
{
    private static readonly TimeSpan Slow = TimeSpan.FromSeconds(1);

    private readonly BlockingCollection<(Action Action, string Name)> _posted = [];
    private readonly PriorityQueue<(Action Action, string Name), long> _later = new();
    private readonly Thread _thread;

    public ServerThread()
    {
        _thread = new Thread(Run) { IsBackground = true, Name = "Server" };
        _thread.Start();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<ServerThread>();

    /// <summary>Runs an action on this thread. Can be called from any thread; does nothing once the server is shutting down.</summary>
    /// <param name="action">The action to run.</param>
    /// <param name="name">The name for the log if the action takes too long. By default, that of the caller.</param>
    public void Post(Action action, [CallerMemberName] string name = "")
    {
        try
        {
            _posted.Add((action, name));
        }
        catch (InvalidOperationException)
        {
            // The server has started to shut down.
        }
    }

    /// <summary>Runs an action after a delay. Must be called on this thread.</summary>
    public void PostLater(TimeSpan delay, Action action, [CallerMemberName] string name = "")
    {
        Debug.Assert(Thread.CurrentThread == _thread, "Timers belong to the thread of the server");
        _later.Enqueue((action, name), Stopwatch.GetTimestamp() + (long)(delay.TotalSeconds * Stopwatch.Frequency));
    }

    /// <summary>Runs the actions that are already posted, and ends the thread.</summary>
    public void Dispose()
    {
        _posted.CompleteAdding();
        _thread.Join();
        _posted.Dispose();
    }

    private void Run()
    {
        while (!_posted.IsCompleted)
        {
            if (_posted.TryTake(out var posted, GetWait()))
                RunSafely(posted.Action, posted.Name);
            while (_later.TryPeek(out var later, out var due) && due <= Stopwatch.GetTimestamp())
            {
                _later.Dequeue();
                RunSafely(later.Action, later.Name);
            }
        }
    }

    private int GetWait() => _later.TryPeek(out _, out var due)
        ? (int)Math.Clamp(Math.Ceiling((due - Stopwatch.GetTimestamp()) * 1000.0 / Stopwatch.Frequency), 0, int.MaxValue)
        : Timeout.Infinite;

    private static void RunSafely(Action action, string name)
    {
        var started = Stopwatch.GetTimestamp();
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Error("Unhandled error on the server thread, which continues", exception);
        }
        if (Stopwatch.GetElapsedTime(started) is var time && time > Slow)
            Log.Warn($"All players have waited {time.TotalSeconds:0.0} s for {name}");
    }
}
