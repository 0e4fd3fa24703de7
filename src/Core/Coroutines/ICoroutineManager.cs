namespace Core.Coroutines;

/// <summary>
/// Runs coroutines on the main thread. Owners create a tag, start their coroutines with it, and kill them by this tag when they end.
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
    /// <summary>Whether all coroutines are paused.</summary>
    bool IsPaused { get; set; }

    /// <summary>The duration of the frame that is being processed, in seconds.</summary>
    float LastDeltaTime { get; }

    /// <summary>Runs a function on a pool thread and passes its result to the callback on the main thread.</summary>
    CoroutineProcess RunThreadCoroutine<TIn, TOut>(
        Func<TIn, CancellationToken, TOut> execute, TIn parameter, Action<TOut>? callback, ulong coroutineTag);

    /// <summary>Starts a coroutine and runs its first step at once. If it is already running, returns its process.</summary>
    CoroutineProcess RunCoroutine(IEnumerator<YieldData> coroutine, ulong tag = 0, Action? onKill = null);

    CoroutineProcess RunCoroutinesOneByOne(
        IEnumerable<IEnumerator<YieldData>> coroutines, ulong tag = 0, Action? onKill = null, Action? onDone = null);

    void KillCoroutines(ulong coroutineTag);

    /// <summary>Returns a new tag. It is never 0, the tag of coroutines without an owner.</summary>
    ulong NewCoroutineTag();

    /// <summary>Advances all coroutines by one frame.</summary>
    void Update(float deltaTime);

    /// <summary>Runs the action after a delay: even without one, at the next update at the earliest.</summary>
    void ExecuteWithDelay(Action? action, float seconds, ulong coroutineTag = 0);

    /// <summary>Kills all coroutines. New ones can be started afterwards.</summary>
    void Reset();
}
