/*
 * Plays one match on the calling thread and condenses it into a report of outcome, correctness and
 * cost. Each pass of the loop advances the host by a tick, then the mirror, and only then compares
 * the two. Time and allocations are measured around the host's tick alone, so the mirror's step
 * and the comparison don't count. The totals become medians, averages and rates after the loop.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using Game.Common.Protocol;
using Game.Server.Definitions;
using GameServer.Matches;

namespace GameServer;

public sealed record SimulationOptions(HostMode Mode, int Players, long Seed);

/// <summary>The result of a simulated match.</summary>
public sealed record SimulationReport(
    int Mode,
    int Location,
    int Players,
    long Seed,
    int Ticks,
    bool Finished,
    string? Winner,
    IReadOnlyList<SimulatedResult> Results,
    string StateHash,
    int MirrorDifferences,
    double TickMicrosecondsMedian,
    double TickMicrosecondsP99,
    long AllocatedBytesPerTick,
    long BytesPerSecondPerPlayer,
    int FullStateBytes)
{
    /// <summary>The first differences between the match and the client's copy, for the log.</summary>
    internal IReadOnlyList<string> Differences { get; init; } = [];
}

/// <summary>The result of one bot. <c>Kills</c> is the number of toys that it has defeated.</summary>
public sealed record SimulatedResult(string Name, int Place, int Krobles, int Kills);

/// <summary>Runs a match of bots as fast as possible, and compares it with a client's copy after each tick.</summary>
public static class Simulation
{
    private const int TicksPerSecond = 10;

    // 20 minutes, in case a mode never ends.
    private const int MaxTicks = 20 * 60 * TicksPerSecond;
    /// <summary>
    /// Limits only the texts kept for the log; MirrorDifferences still counts them all.
    /// </summary>
    private const int DifferencesKept = 5;

    public static SimulationReport Run(MatchFactory factory, SimulationOptions options)
    {
        ArgumentNullException.ThrowIfNull(factory);
        ArgumentNullException.ThrowIfNull(options);
        using var host = factory.Create(options.Mode, options.Players, options.Seed);
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        using var mirror = new MatchMirror(host);
        // Subscribed before the first tick, so that the hash covers the events from the start.
        // Runs whose event bytes are the same in the same order get the same StateHash.
        mirror.Link.Subscribe<PlayerMessage.EventsMsg>(events => hash.AppendData(events.Events!));

        var microseconds = new List<double>();
        var differences = new List<string>();
        var allocated = 0L;
        var differenceCount = 0;
        var fullStateBytes = 0;
        // The list has one entry per tick, so its count is also the tick number. A match stopped
        // at 12,000 ticks is reported with Finished false.
        while (!host.IsOver && microseconds.Count < MaxTicks)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var started = Stopwatch.GetTimestamp();
            host.Tick();
            microseconds.Add(Stopwatch.GetElapsedTime(started).TotalMicroseconds);
            allocated += GC.GetAllocatedBytesForCurrentThread() - before;

            mirror.Step();
            fullStateBytes = Math.Max(fullStateBytes, mirror.FullStateBytes);
            var newDifferences = mirror.FindDifferences();
            differenceCount += newDifferences.Count;
            // With 3 texts kept, 2 more fit; at 5, Take(0) adds none.
            differences.AddRange(newDifferences.Take(DifferencesKept - differences.Count));
        }

        var ticks = microseconds.Count;
        // Sorting loses the order of the ticks but lets percentiles be read by index: of 600
        // ticks, the median is at 300 and P99 at 594.
        microseconds.Sort();
        var names = host.Participants.ToDictionary(static participant => participant.PlayerId, static participant => participant.Name);
        // Results may be null, which gives an empty list and no winner. Otherwise the winner is
        // the first row, whatever its Place.
        var results = host.Match.Results?
            .Select(row => new SimulatedResult(names[row.ProfileId], row.Place, row.KroblesTakenAway, row.ZombiesKilled))
            .ToArray();
        // Rates multiply before the integer division: 120,000 bytes in 600 ticks are 2,000 per
        // second.
        return new SimulationReport(
            (int)options.Mode.Mode,
            options.Mode.LocationId,
            options.Players,
            options.Seed,
            ticks,
            host.IsOver,
            results?.FirstOrDefault()?.Name,
            results ?? [],
            Convert.ToHexString(hash.GetHashAndReset())[..16],
            differenceCount,
            Math.Round(microseconds[ticks / 2], 1),
            Math.Round(microseconds[ticks * 99 / 100], 1),
            allocated / ticks,
            mirror.Link.BytesToClient * TicksPerSecond / ticks,
            fullStateBytes)
        {
            Differences = differences,
        };
    }
}
