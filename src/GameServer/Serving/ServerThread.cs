using System.Collections.Concurrent;
using System.Diagnostics;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace GameServer.Serving;

/// <summary>
/// Players, rooms and the store belong to one thread, so that nothing of them needs a lock. Whoever else wants something of them
/// posts it here; matches and connections only exchange messages with it.
/// </summary>
internal sealed class ServerThread : IDisposable
{
    private static readonly TimeSpan Slow = TimeSpan.FromSeconds(1);

    private readonly BlockingCollection<(Action Action, string? Name)> _posted = [];
    private readonly PriorityQueue<Action, long> _later = new();
    private readonly Thread _thread;

    public ServerThread()
    {
        _thread = new Thread(Run) { IsBackground = true, Name = "Server" };
        _thread.Start();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<ServerThread>();

    /// <summary>From any thread. Once the server ends, nothing more is taken.</summary>
    /// <param name="action">What is to be done.</param>
    /// <param name="name">For the log, if all have to wait for it: its method unless it is given.</param>
    public void Post(Action action, string? name = null)
    {
        try
        {
            _posted.Add((action, name));
        }
        catch (InvalidOperationException)
        {
            // It has ended in between.
        }
    }

    /// <summary>Only from this thread itself.</summary>
    public void PostLater(TimeSpan delay, Action action)
    {
        Debug.Assert(Thread.CurrentThread == _thread, "Timers belong to the thread of the server");
        _later.Enqueue(action, Stopwatch.GetTimestamp() + (long)(delay.TotalSeconds * Stopwatch.Frequency));
    }

    /// <summary>Does what has been posted, and ends.</summary>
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
                Do(posted.Action, posted.Name);
            while (_later.TryPeek(out var action, out var due) && due <= Stopwatch.GetTimestamp())
            {
                _later.Dequeue();
                Do(action);
            }
        }
    }

    private int GetWait() => _later.TryPeek(out _, out var due)
        ? (int)Math.Clamp(Math.Ceiling((due - Stopwatch.GetTimestamp()) * 1000.0 / Stopwatch.Frequency), 0, int.MaxValue)
        : Timeout.Infinite;

    private static void Do(Action action, string? name = null)
    {
        var started = Stopwatch.GetTimestamp();
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Error("The server goes on after an error", exception);
        }
        if (Stopwatch.GetElapsedTime(started) is var time && time > Slow)
            Log.Warn($"All players have waited {time.TotalSeconds:0.0} s for {name ?? action.Method.Name}");
    }
}
