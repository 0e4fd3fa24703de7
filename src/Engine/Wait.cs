namespace Engine;

/// <summary>What a coroutine of a component waits for before its next step.</summary>
public readonly struct Wait
{
    private Wait(float time, Operation? operation = null, bool isForFrameEnd = false)
    {
        Time = time;
        Operation = operation;
        IsForFrameEnd = isForFrameEnd;
    }

    /// <summary>Waits for the next frame, after all updates.</summary>
    public static Wait Frame => default;

    /// <summary>Waits for the end of the current frame, after everything has been drawn.</summary>
    public static Wait FrameEnd => new(0f, isForFrameEnd: true);

    internal float Time { get; }

    internal Operation? Operation { get; }

    internal bool IsForFrameEnd { get; }

    /// <summary>Waits for a period of game time.</summary>
    public static Wait Seconds(float seconds) => new(seconds);

    public static implicit operator Wait(Operation operation) => new(0f, operation);
}
