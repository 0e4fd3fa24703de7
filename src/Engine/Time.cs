using System.Diagnostics;

namespace Engine;

/// <summary>The clock of the frame that is running, in seconds.</summary>
public static class Time
{
    // After a long stop, nothing should jump across the whole arena at once.
    private const float LongestStep = 1f / 3f;

    private static readonly long Start = Stopwatch.GetTimestamp();
    private static double _now;
    private static double _unscaledNow;
    private static long _frameStart = Start;

    /// <summary>Since the last frame, but never more than a third of a second.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Since the last frame, however long that was.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>The sum of all <see cref="DeltaTime"/>.</summary>
    public static float Now => (float)_now;

    /// <summary>The sum of all <see cref="UnscaledDeltaTime"/>.</summary>
    public static float UnscaledNow => (float)_unscaledNow;

    /// <summary>Since the program started, by the clock on the wall: it also goes on within a frame.</summary>
    public static float SinceStart => (float)Stopwatch.GetElapsedTime(Start).TotalSeconds;

    /// <summary>What this frame has taken until now, by the clock on the wall.</summary>
    public static TimeSpan SpentInFrame => Stopwatch.GetElapsedTime(_frameStart);

    /// <summary>Game time runs as fast as real time.</summary>
    public static float Scale => 1f;

    /// <summary>The number of the frame.</summary>
    public static int Frame { get; private set; }

    /// <summary>Frames count on: some know by the number that a frame is over.</summary>
    internal static void Restart() => (_now, _unscaledNow, DeltaTime, UnscaledDeltaTime) = (0, 0, 0f, 0f);

    internal static void Advance(float deltaTime)
    {
        Frame++;
        _frameStart = Stopwatch.GetTimestamp();
        UnscaledDeltaTime = deltaTime;
        DeltaTime = Math.Min(deltaTime, LongestStep);
        _unscaledNow += UnscaledDeltaTime;
        _now += DeltaTime;
    }
}
