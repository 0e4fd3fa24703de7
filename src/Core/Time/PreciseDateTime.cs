using System.Diagnostics;

namespace Core.Time;

/// <summary>A UTC clock that never runs backwards, with the resolution of the stopwatch.</summary>
public static class PreciseDateTime
{
    private static readonly DateTime Sync = DateTime.UtcNow;
    private static readonly long Start = Stopwatch.GetTimestamp();

    public static DateTime Now => Sync + Stopwatch.GetElapsedTime(Start);
}
