using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Benchmarks.Engine;

/// <summary>The CPU time of single threads, so that other programs and the threads of software renderers don't count.</summary>
internal static partial class ThreadTime
{
    private const int ThreadClock = 3;

    // Longer than the line in the file.
    private static readonly byte[] Line = new byte[1024];

    /// <summary>The CPU time of the current thread. On systems other than Linux, the elapsed time.</summary>
    public static TimeSpan Now
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return Stopwatch.GetElapsedTime(0);
            _ = Read(ThreadClock, out var time);
            return TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0);
        }
    }

    /// <summary>Returns the total CPU time of all threads whose names contain a text. On systems other than Linux, returns 0.</summary>
    public static TimeSpan Of(string name)
    {
        const double TicksPerSecond = 100.0;
        if (!OperatingSystem.IsLinux())
            return default;
        var ticks = 0L;
        foreach (var thread in Directory.EnumerateDirectories("/proc/self/task"))
        {
            // File readers with their buffers would cause as many garbage collections as the match itself.
            using var file = File.OpenHandle(Path.Combine(thread, "stat"));
            var fields = Encoding.ASCII.GetString(Line.AsSpan(0, RandomAccess.Read(file, Line, 0)));
            // The name is in brackets and may contain spaces.
            var end = fields.LastIndexOf(')');
            if (!fields.AsSpan(0, end).Contains(name, StringComparison.Ordinal))
                continue;
            var numbers = fields[(end + 2)..].Split(' ');
            ticks += long.Parse(numbers[11], CultureInfo.InvariantCulture) + long.Parse(numbers[12], CultureInfo.InvariantCulture);
        }
        return TimeSpan.FromSeconds(ticks / TicksPerSecond);
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Time time);

    private struct Time
    {
        public nint Seconds;
        public nint Nanoseconds;
    }
}
