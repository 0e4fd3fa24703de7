namespace Core.Coroutines;

public enum YieldInstructionType
{
    Time = 0,
    TimeEnumerator = 1,
    JoinedCoroutine = 2,
}

/// <summary>What a coroutine waits for before its next step. The default value waits for the next update.</summary>
public readonly struct YieldData
{
    public readonly YieldInstructionType Type;

    /// <summary>The duration of the wait, in seconds.</summary>
    public readonly float Time;

    /// <summary>The durations of consecutive waits, in seconds.</summary>
    public readonly IEnumerator<float>? TimeEnumerator;

    /// <summary>A coroutine that has to finish first.</summary>
    public readonly IEnumerator<YieldData>? JoinedCoroutine;

    public YieldData(float time) => Time = time;

    public YieldData(IEnumerator<float> timeEnumerator) =>
        (Type, TimeEnumerator) = (YieldInstructionType.TimeEnumerator, timeEnumerator);

    public YieldData(IEnumerator<YieldData> joinedCoroutine) =>
        (Type, JoinedCoroutine) = (YieldInstructionType.JoinedCoroutine, joinedCoroutine);

    public static implicit operator YieldData(float time) => new(time);

    /// <summary>Waits until the process is done. If it is killed during a wait, the rest of that wait still has to pass.</summary>
    public static implicit operator YieldData(CoroutineProcess? process) =>
        process is null or { IsDone: true } ? default : new YieldData(WaitForProcess(process));

    public static YieldData Join(IEnumerator<YieldData> coroutine) => new(coroutine);

    private static IEnumerator<float> WaitForProcess(CoroutineProcess process)
    {
        while (!process.IsDone)
            yield return process.RemainingWaitTime;
    }
}
