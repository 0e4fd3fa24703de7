using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Core.Time;

/// <summary>A UTC clock that never runs backwards, and doesn't stop while the machine sleeps.</summary>
public static partial class PreciseDateTime
{
    // CLOCK_BOOTTIME on Linux and CLOCK_MONOTONIC_RAW on macOS. Stopwatch stops on both while the machine sleeps.
    private static readonly int SleeplessClock = OperatingSystem.IsLinux() ? 7 : OperatingSystem.IsMacOS() ? 4 : -1;

    private static readonly DateTime Sync = DateTime.UtcNow;
    private static readonly TimeSpan Start = GetElapsed();

    public static DateTime Now => Sync + (GetElapsed() - Start);

    private static TimeSpan GetElapsed() => SleeplessClock >= 0 && GetTime(SleeplessClock, out var time) == 0
        ? new TimeSpan(time.Seconds * TimeSpan.TicksPerSecond + time.Nanoseconds / TimeSpan.NanosecondsPerTick)
        : Stopwatch.GetElapsedTime(0);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out Reading time);

    private readonly record struct Reading(nint Seconds, nint Nanoseconds);
}
