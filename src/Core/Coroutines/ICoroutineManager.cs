namespace Core.Coroutines;

/// <summary>
/// Runs routines that wait, on the main thread. Owners take a tag, run their routines under it and kill it when they end.
/// </summary>
/// <example><code>
/// IEnumerator&lt;YieldData&gt; Blink()
/// {
///     while (true)
///     {
///         _light.Toggle();
///         yield return 0.5f;
///     }
/// }
///
/// _tag = coroutineManager.NewCoroutineTag();
/// coroutineManager.RunCoroutine(Blink(), _tag, null);
/// </code></example>
public interface ICoroutineManager : IDisposable
{
    /// <summary>While set, no time passes for any routine.</summary>
    bool IsPaused { get; set; }

    /// <summary>The duration of the frame that is being processed, in seconds.</summary>
    float LastDeltaTime { get; }

    /// <summary>Runs work on another thread and hands its result over on this one.</summary>
    CoroutineProcess RunThreadCoroutine<TIn, TOut>(
        Func<TIn, CancellationToken, TOut> execute, TIn parameter, Action<TOut>? callback, ulong coroutineTag);

    /// <summary>The first step runs within the call. A routine that is running already goes on as it was.</summary>
    CoroutineProcess RunCoroutine(IEnumerator<YieldData> coroutine, ulong tag = 0, Action? onKill = null);

    CoroutineProcess RunCoroutinesOneByOne(
        IEnumerable<IEnumerator<YieldData>> coroutines, ulong tag = 0, Action? onKill = null, Action? onDone = null);

    void KillCoroutines(ulong coroutineTag);

    /// <summary>Never 0, which is for routines without an owner.</summary>
    ulong NewCoroutineTag();

    /// <summary>One frame.</summary>
    void Update(float deltaTime);

    /// <summary>Never runs the action within the call.</summary>
    void ExecuteWithDelay(Action? action, float seconds, ulong coroutineTag = 0);

    /// <summary>Kills everything and goes on.</summary>
    void Reset();
}
