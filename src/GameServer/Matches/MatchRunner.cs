using System.Diagnostics;
using Core.Logging;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging;

namespace GameServer.Matches;

/// <summary>Lets a match tick in real time, or faster, on a thread of its own, until it is over or disposed.</summary>
public sealed class MatchRunner : IDisposable
{
    // One lost tick is hardly noticed; a match that fails five seconds long won't recover.
    private const int MostFailures = 50;

    private readonly MatchHost _host;
    private readonly int _speed;
    private readonly Action<MatchHost>? _onEnd;
    private readonly CancellationTokenSource _stop = new();
    private readonly Thread _thread;

    /// <param name="host">The match, which belongs to the runner from now on.</param>
    /// <param name="speed">How many times faster than usual it is played. Its patience with users is that of people all the same.</param>
    /// <param name="onEnd">Hears on the thread of the match that it is over, or has failed and has no results; not that it is disposed.</param>
    public MatchRunner(MatchHost host, int speed = 1, Action<MatchHost>? onEnd = null)
    {
        (_host, _speed, _onEnd) = (host, speed, onEnd);
        _thread = new Thread(Run) { IsBackground = true, Name = "Match" };
        _thread.Start();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<MatchRunner>();

    /// <summary>Again, it does nothing.</summary>
    public void Dispose()
    {
        if (_stop.IsCancellationRequested)
            return;
        _stop.Cancel();
        _thread.Join();
        _host.Dispose();
        _stop.Dispose();
    }

    private void Run()
    {
        var usualTick = TimeSpan.FromMilliseconds(GlobalConfiguration.Shared.TickDurationMs);
        var clock = Stopwatch.StartNew();
        var due = TimeSpan.Zero;
        var failures = 0;
        while (!_host.IsOver && failures < MostFailures)
        {
            var tick = _host.IsWaitingForUsers ? usualTick : usualTick / _speed;
            due += tick;
            var early = due - clock.Elapsed;
            // Also a match that is always late ends when it is told to: whoever tells it waits.
            if (_stop.IsCancellationRequested || (early > TimeSpan.Zero && _stop.Token.WaitHandle.WaitOne(early)))
                return;
            // After a stall of the machine the match goes on from here.
            if (early < -tick * 10)
                due = clock.Elapsed;
            try
            {
                _host.Tick();
                failures = 0;
            }
            catch (Exception exception)
            {
                if (failures++ == 0)
                    Log.Error("The match has failed in a tick", exception);
            }
        }
        _onEnd?.Invoke(_host);
    }
}
