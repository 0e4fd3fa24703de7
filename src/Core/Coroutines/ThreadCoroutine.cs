/*
 * Starts the function as a task and lets a coroutine of the manager poll it, so that the callback
 * runs on the thread that steps the coroutine.
 */
using System.Runtime.CompilerServices;

namespace Core.Coroutines;

/// <summary>Runs a function on a pool thread and delivers its result or exception on the main thread.</summary>
public sealed class ThreadCoroutine<TIn, TOut>(
    ICoroutineManager coroutineManager,
    ulong coroutineTag,
    TIn parameter,
    Func<TIn, CancellationToken, TOut> execute,
    Action<TOut>? callback)
{
    private bool _isStarted;
    private TaskAwaiter<TOut> _awaiter;

    public CoroutineProcess Run()
    {
        if (_isStarted)
            throw new InvalidOperationException("You cannot start ThreadCoroutine twice!");
        _isStarted = true;
        var cancellation = new CancellationTokenSource();
        var token = cancellation.Token;
        _awaiter = Task.Run(() => execute(parameter, token), token).GetAwaiter();
        // Killing the coroutine cancels the token, which stops a running function only if it
        // checks the token.
        return coroutineManager.RunCoroutine(WatchThreadCoroutine(token), coroutineTag, cancellation.Cancel);
    }

    public IEnumerator<YieldData> WatchThreadCoroutine(CancellationToken cancellationToken)
    {
        while (!_awaiter.IsCompleted)
        {
            if (cancellationToken.IsCancellationRequested)
                yield break;
            yield return default;
        }
        // If the function has failed, this throws its exception out of the step, and the callback
        // isn't called.
        var result = _awaiter.GetResult();
        callback?.Invoke(result);
    }
}
