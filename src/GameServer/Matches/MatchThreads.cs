using System.Diagnostics;
using System.Runtime.InteropServices;

namespace GameServer.Matches;

/// <summary>
/// The threads that run the ticks of all matches when they are due, each match on one thread at a time. With one thread per match, each garbage
/// collection would have to scan hundreds of stacks.
/// </summary>
internal sealed class MatchThreads
{
    // Several per processor, to get a larger share of it beside other programs: with one each, ticks were 20 ms late instead of 3 ms.
    private static readonly int MaxThreads = 8 * Environment.ProcessorCount;

    private readonly PriorityQueue<MatchRunner, long> _waiting = new();
    private int _count;
    private int _idle;
    private bool _hasTimedWaiter;

    private MatchThreads()
    {
        // Otherwise Windows wakes up threads as much as 16 ms late.
        if (OperatingSystem.IsWindows())
            TimeBeginPeriod(1);
        Start();
    }

    public static MatchThreads Shared { get; } = new();

    /// <summary>Schedules one tick of a match.</summary>
    /// <param name="due">The time of the tick, as a <see cref="Stopwatch"/> timestamp.</param>
    public void Add(MatchRunner match, long due)
    {
        lock (_waiting)
        {
            _waiting.Enqueue(match, due);
            // The thread that waits for the next tick would wake up too late.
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
                // One thread that waits for the next tick is enough: the others would wake up for nothing.
                if (_hasTimedWaiter)
                {
                    Monitor.Wait(_waiting);
                    continue;
                }
                _hasTimedWaiter = true;
                Monitor.Wait(_waiting, wait);
                _hasTimedWaiter = false;
            }
            _idle--;
            if (_idle > 0)
                Monitor.Pulse(_waiting);
            else if (_count < MaxThreads)
                Start();
            return _waiting.Dequeue();
        }
    }

    /// <summary>Sets how exactly threads of this program are woken up.</summary>
    /// <param name="period">In milliseconds.</param>
    [DllImport("winmm.dll", EntryPoint = "timeBeginPeriod")]
    private static extern uint TimeBeginPeriod(uint period);
}
