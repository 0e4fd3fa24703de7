using System.Diagnostics;
using Core.Logging;
using Game.Common.Definitions.Models;
using Microsoft.Extensions.Logging;

namespace GameServer.Matches;

/// <summary>Lets a match tick in real time, on a thread of its own, until it is over or disposed.</summary>
public sealed class MatchRunner : IDisposable
{
    private readonly MatchHost _host;
    private readonly CancellationTokenSource _stop = new();
    private readonly Thread _thread;

    public MatchRunner(MatchHost host)
    {
        _host = host;
        _thread = new Thread(Run) { IsBackground = true, Name = "Match" };
        _thread.Start();
    }

    private static ILogger Log => field ??= LogManager.GetLogger<MatchRunner>();

    public void Dispose()
    {
        _stop.Cancel();
        _thread.Join();
        _host.Dispose();
        _stop.Dispose();
    }

    private void Run()
    {
        var tick = TimeSpan.FromMilliseconds(GlobalConfiguration.Shared.TickDurationMs);
        var clock = Stopwatch.StartNew();
        for (var due = tick; !_host.IsOver; due += tick)
        {
            var early = due - clock.Elapsed;
            if (early > TimeSpan.Zero && _stop.Token.WaitHandle.WaitOne(early))
                return;
            // After a stall of the machine the match goes on from here.
            if (early < -tick * 10)
                due = clock.Elapsed;
            try
            {
                _host.Tick();
            }
            catch (Exception exception)
            {
                Log.Error("The match has failed in a tick", exception);
            }
        }
    }
}
