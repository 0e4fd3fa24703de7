/*
 * Keeps a list of coroutines and advances them from Update, once per frame. The other run methods
 * wrap their work in a coroutine and end up in RunCoroutine, which appends a process and runs its
 * first step. Update empties the slots of finished processes, and Maintenance compacts the list
 * from time to time. A step or kill action may call back into the manager, so _rearrangements
 * tells a running Update that its indexes are stale. Nothing is locked, so calls belong on one
 * thread.
 */
using System.Runtime.ExceptionServices;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Core.Coroutines;

public class CoroutineManagerBase(int initializeSize, uint framesUntilMaintenance, ILogger log) : ICoroutineManager
{
    // Finished coroutines are set to null, not removed, so that indexes stay valid while Update iterates over the list.
    private readonly List<CoroutineProcess?> _processes = new(initializeSize);
    private ulong _lastFrameMaintenance;
    private ulong _currentFrame;
    private ulong _nextCoroutineId = 1;
    private int _rearrangements;

    public virtual bool IsPaused { get; set; }

    public virtual float LastDeltaTime { get; private set; }

    protected ILogger Log { get; } = log;

    public virtual CoroutineProcess RunThreadCoroutine<TIn, TOut>(
        Func<TIn, CancellationToken, TOut> execute, TIn parameter, Action<TOut>? callback, ulong coroutineTag) =>
        new ThreadCoroutine<TIn, TOut>(this, coroutineTag, parameter, execute, callback).Run();

    public virtual CoroutineProcess RunCoroutine(IEnumerator<YieldData> coroutine, ulong tag = 0, Action? onKill = null)
    {
        foreach (var running in _processes)
        {
            if (running is not null && running == coroutine)
                return running;
        }
        var process = new CoroutineProcess(coroutine, tag, onKill);
        // Added before the first step, so that a step that kills its own tag finds this process,
        // and one that starts the same enumerator gets it back.
        _processes.Add(process);
        process.Process(0f);
        return process;
    }

    public virtual CoroutineProcess RunCoroutinesOneByOne(
        IEnumerable<IEnumerator<YieldData>> coroutines, ulong tag = 0, Action? onKill = null, Action? onDone = null) =>
        RunCoroutine(RunCoroutinesOneByOneInternal(coroutines, tag, onDone), tag, onKill);

    /// <summary>
    /// Copied to an array first, as kill actions may start coroutines and so change the list.
    /// Killed processes keep their slots until an Update reaches them.
    /// </summary>
    public virtual void KillCoroutines(ulong coroutineTag) =>
        Kill([.. _processes.Where(process => process?.Tag == coroutineTag)]);

    public virtual ulong NewCoroutineTag() => _nextCoroutineId++;

    public virtual void Update(float deltaTime)
    {
        if (IsPaused)
            return;
        LastDeltaTime = deltaTime;
        var rearrangements = _rearrangements;
        // Backwards: coroutines started during the loop are appended, and have already run their first step.
        for (var i = _processes.Count - 1; i >= 0; i--)
        {
            if (_processes[i] is not { } process)
                continue;
            ProcessCoroutine(process, deltaTime);
            // A step that pauses or disposes the manager ends the frame here, and the frame isn't
            // counted.
            if (IsPaused)
                return;
            // The step has killed all coroutines or compacted the list, so the indexes aren't valid any more.
            if (rearrangements != _rearrangements)
                break;
            if (process.IsDone)
                _processes[i] = null;
        }

        _currentFrame++;
        // With a limit of 100 and the last maintenance at frame 0, this first holds at frame 101.
        if (_currentFrame - _lastFrameMaintenance > framesUntilMaintenance)
            Maintenance();
    }

    public virtual void ExecuteWithDelay(Action? action, float seconds, ulong coroutineTag = 0)
    {
        if (action is not null)
            RunCoroutine(ExecuteWithDelayCoroutine(action, seconds), coroutineTag);
    }

    public virtual void Reset()
    {
        try
        {
            Dispose();
        }
        finally
        {
            IsPaused = false;
        }
    }

    public virtual void Dispose()
    {
        // Set before the kills, so that an Update in progress stops after its current step.
        IsPaused = true;
        KillAllCoroutines();
        GC.SuppressFinalize(this);
    }

    /// <summary>Kills all coroutines, except those that are started by the kill actions.</summary>
    public void KillAllCoroutines()
    {
        var processes = _processes.ToArray();
        _processes.Clear();
        _rearrangements++;
        Kill(processes);
    }

    /// <summary>Removes the empty slots of finished coroutines.</summary>
    public void Maintenance()
    {
        _lastFrameMaintenance = _currentFrame;
        _rearrangements++;
        _processes.RemoveAll(static process => process is null);
    }

    protected virtual void ProcessCoroutine(CoroutineProcess process, float deltaTime) => process.Process(deltaTime);

    /// <summary>Kills all processes, and then throws the first exception of their kill actions.</summary>
    private void Kill(CoroutineProcess?[] processes)
    {
        // Exceptions are caught one by one, so that the remaining processes are still killed. If
        // the first and third of three fail, the third is logged and the first is thrown.
        ExceptionDispatchInfo? failure = null;
        foreach (var process in processes)
        {
            try
            {
                process?.Kill();
            }
            catch (Exception error)
            {
                if (failure is not null)
                    Log.Error("One more kill action has failed", error);
                failure ??= ExceptionDispatchInfo.Capture(error);
            }
        }
        failure?.Throw();
    }

    private static IEnumerator<YieldData> ExecuteWithDelayCoroutine(Action action, float delay)
    {
        // With a delay of 0.5 and updates of 0.2 seconds, the action runs in the third update.
        yield return delay;
        action();
    }

    private IEnumerator<YieldData> RunCoroutinesOneByOneInternal(
        IEnumerable<IEnumerator<YieldData>> coroutines, ulong tag, Action? onDone)
    {
        // The next coroutine starts only when the process of the last one is done, whether
        // finished or killed. Even one that ends in its first step costs a wait for the next
        // update.
        foreach (var coroutine in coroutines)
            yield return RunCoroutine(coroutine, tag);
        onDone?.Invoke();
    }
}
