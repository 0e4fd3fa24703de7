using System.Diagnostics;
using System.Diagnostics.Metrics;
using Core.Logging;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging;

namespace GameServer.Matches;

/// <summary>Runs a match in real time, or faster, until it is over or the runner is disposed.</summary>
public sealed class MatchRunner : IDisposable
{
    // Players hardly notice a single failed tick, but a match that fails for 5 s won't recover.
    private const int MaxFailures = 50;

    // A match that is further behind doesn't catch up, but continues from there.
    private const int MaxTicksBehind = 10;

    // For monitoring tools such as dotnet-counters.
    private static readonly Histogram<double> Lateness =
        new Meter("Kroble.Server").CreateHistogram<double>("kroble.tick.lateness", "ms", "Time from when a tick is due until it is done");

    private readonly MatchHost _host;
    private readonly int _speed;
    private readonly Action<MatchHost>? _onEnd;
    private readonly Lock _ticking = new();
    private long _due = Stopwatch.GetTimestamp();
    private long _tickTime;
    private int _failures;
    private bool _isDisposed;

    /// <param name="host">The match, which the runner disposes.</param>
    /// <param name="speed">The speed, as a multiple of real time. While the match waits for users, it always runs in real time.</param>
    /// <param name="onEnd">
    /// Called on a match thread when the match is over, or has failed without results. It is already disposed; only results and users remain.
    /// </param>
    public MatchRunner(MatchHost host, int speed = 1, Action<MatchHost>? onEnd = null)
    {
        _host = host;
        _speed = speed;
        _onEnd = onEnd;
        _tickTime = GetTickTime();
        TickLater();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<MatchRunner>();

    /// <summary>Disposes the match after its current tick. Can be called repeatedly.</summary>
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
            if (now - due > MaxTicksBehind * _tickTime)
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
                    Log.Error("Error in a match tick", exception);
            }
            Lateness.Record(Stopwatch.GetElapsedTime(due).TotalMilliseconds);
            if (!_host.IsOver && _failures < MaxFailures)
            {
                TickLater();
                return;
            }
            // Disposed here, not on the server thread: hundreds of matches may end at once, and all players would wait.
            Dispose();
            _onEnd?.Invoke(_host);
        }
    }

    private long GetTickTime() => GlobalConfiguration.Shared.TickDurationMs * Stopwatch.Frequency / 1000 / (_host.IsWaitingForUsers ? 1 : _speed);

    private void TickLater() => MatchThreads.Shared.Add(this, _due += _tickTime);
}
