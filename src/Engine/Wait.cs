namespace Engine;

/// <summary>What a routine of a component waits for before it goes on.</summary>
public readonly struct Wait
{
    private Wait(float time, Operation? operation = null, bool isForFrameEnd = false) =>
        (Time, Operation, IsForFrameEnd) = (time, operation, isForFrameEnd);

    /// <summary>The next frame, after all updates.</summary>
    public static Wait Frame => default;

    /// <summary>The end of this frame, when everything has been drawn.</summary>
    public static Wait FrameEnd => new(0f, isForFrameEnd: true);

    internal float Time { get; }

    internal Operation? Operation { get; }

    internal bool IsForFrameEnd { get; }

    /// <summary>Game time.</summary>
    public static Wait Seconds(float seconds) => new(seconds);

    public static implicit operator Wait(Operation operation) => new(0f, operation);
}
