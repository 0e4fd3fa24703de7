using System.Diagnostics;

namespace Engine;

/// <summary>The time of the current frame, in seconds.</summary>
public static class Time
{
    // Limits how far things can jump in the first frame after a long pause.
    private const float MaxDeltaTime = 1f / 3f;

    private static readonly long Start = Stopwatch.GetTimestamp();
    private static double _now;
    private static double _unscaledNow;
    private static long _frameStart = Start;

    /// <summary>The time since the last frame, but at most a third of a second.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>The time since the last frame, without a limit.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>The sum of all <see cref="DeltaTime"/>.</summary>
    public static float Now => (float)_now;

    /// <summary>The sum of all <see cref="UnscaledDeltaTime"/>.</summary>
    public static float UnscaledNow => (float)_unscaledNow;

    /// <summary>The real time since about the first frame of the program. It also advances within a frame.</summary>
    public static float SinceStart => (float)Stopwatch.GetElapsedTime(Start).TotalSeconds;

    /// <summary>The real time since the start of the current frame.</summary>
    public static TimeSpan SpentInFrame => Stopwatch.GetElapsedTime(_frameStart);

    public static int Frame { get; private set; }

    /// <summary>Resets the time, but not the number of the frame: other code recognizes by it that a frame has ended.</summary>
    internal static void Restart()
    {
        _now = 0;
        _unscaledNow = 0;
        DeltaTime = 0f;
        UnscaledDeltaTime = 0f;
    }

    internal static void Advance(float deltaTime)
    {
        Frame++;
        _frameStart = Stopwatch.GetTimestamp();
        UnscaledDeltaTime = deltaTime;
        DeltaTime = Math.Min(deltaTime, MaxDeltaTime);
        _unscaledNow += UnscaledDeltaTime;
        _now += DeltaTime;
    }
}
