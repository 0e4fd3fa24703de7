using System.Diagnostics;
using System.Diagnostics.Metrics;
using Core.Logging;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging;

namespace GameServer.Matches;

/// <summary>Lets a match tick in real time, or faster, until it is over or disposed.</summary>
public sealed class MatchRunner : IDisposable
{
    // One lost tick is hardly noticed; a match that fails five seconds long won't recover.
    private const int MostFailures = 50;

    // After a longer stall of the machine the match goes on from there.
    private const int MostTicksBehind = 10;

    // For whoever watches a server, such as dotnet-counters.
    private static readonly Histogram<double> Lateness =
        new Meter("Kroble.Server").CreateHistogram<double>("kroble.tick.lateness", "ms", "How long after its time a tick is done");

    private readonly MatchHost _host;
    private readonly int _speed;
    private readonly Action<MatchHost>? _onEnd;
    private readonly Lock _ticking = new();
    private long _due = Stopwatch.GetTimestamp();
    private long _tickTime;
    private int _failures;
    private bool _isDisposed;

    /// <param name="host">The match, which belongs to the runner from now on.</param>
    /// <param name="speed">How many times faster than usual it is played. Its patience with users is that of people all the same.</param>
    /// <param name="onEnd">Hears on a thread of the matches that it is over, or has failed and has no results. Only these are left of it then.</param>
    public MatchRunner(MatchHost host, int speed = 1, Action<MatchHost>? onEnd = null)
    {
        (_host, _speed, _onEnd) = (host, speed, onEnd);
        _tickTime = GetTickTime();
        TickLater();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<MatchRunner>();

    /// <summary>Waits for the end of a tick. Again, it does nothing.</summary>
    public void Dispose()
    {
        lock (_ticking)
        {
            if (_isDisposed)
                return;
            _isDisposed = true;
            _host.Dispose();
        }
    }

    internal void Tick()
    {
        lock (_ticking)
        {
            if (_isDisposed)
                return;
            var (due, now) = (_due, Stopwatch.GetTimestamp());
            if (now - due > MostTicksBehind * _tickTime)
                _due = now;
            try
            {
                _host.Tick();
                _tickTime = GetTickTime();
                _failures = 0;
            }
            catch (Exception exception)
            {
                if (_failures++ == 0)
                    Log.Error("The match has failed in a tick", exception);
            }
            Lateness.Record(Stopwatch.GetElapsedTime(due).TotalMilliseconds);
            if (!_host.IsOver && _failures < MostFailures)
            {
                TickLater();
                return;
            }
            // Here, and not where all players of the server wait for it: hundreds may end at once.
            Dispose();
            _onEnd?.Invoke(_host);
        }
    }

    private long GetTickTime() => GlobalConfiguration.Shared.TickDurationMs * Stopwatch.Frequency / 1000 / (_host.IsWaitingForUsers ? 1 : _speed);

    private void TickLater() => MatchThreads.Shared.Add(this, _due += _tickTime);
}
