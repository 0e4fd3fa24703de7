using System.Diagnostics;

namespace GameServer.Matches;

/// <summary>
/// The threads on which all matches of the server tick, each match when its time has come and on one thread at a time. With a thread for
/// each match, every garbage collection would have to look through hundreds of stacks.
/// </summary>
internal sealed class MatchThreads
{
    // Beside other programs each gets its share of a processor only: with one for each processor matches came 20 ms late where these come 3 ms late.
    private static readonly int Most = 8 * Environment.ProcessorCount;

    private readonly PriorityQueue<MatchRunner, long> _waiting = new();
    private int _count;
    private int _idle;
    private bool _isWatched;

    private MatchThreads() => Start();

    public static MatchThreads Shared { get; } = new();

    /// <param name="match">It is let tick once.</param>
    /// <param name="due">When, as the stopwatch counts.</param>
    public void Add(MatchRunner match, long due)
    {
        lock (_waiting)
        {
            _waiting.Enqueue(match, due);
            // Whoever watches the time sleeps until a later one.
            if (_waiting.Peek() == match)
                Monitor.PulseAll(_waiting);
        }
    }

    private void Start()
    {
        _count++;
        new Thread(Run) { IsBackground = true, Name = "Matches" }.Start();
    }

    private void Run()
    {
        while (true)
            Take().Tick();
    }

    private MatchRunner Take()
    {
        lock (_waiting)
        {
            _idle++;
            while (true)
            {
                var wait = _waiting.TryPeek(out _, out var due)
                    ? Math.Max(0, (int)Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), due).TotalMilliseconds)
                    : Timeout.Infinite;
                if (wait == 0)
                    break;
                // One is enough to watch the time: the others would wake up for nothing.
                if (_isWatched)
                {
                    Monitor.Wait(_waiting);
                    continue;
                }
                _isWatched = true;
                Monitor.Wait(_waiting, wait);
                _isWatched = false;
            }
            _idle--;
            if (_idle > 0)
                Monitor.Pulse(_waiting);
            else if (_count < Most)
                Start();
            return _waiting.Dequeue();
        }
    }
}
