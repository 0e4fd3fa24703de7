using System.Runtime.ExceptionServices;
using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Core.Coroutines;

public class CoroutineManagerBase(int initializeSize, uint framesUntilMaintenance, ILogger log) : ICoroutineManager
{
    // A finished process leaves its slot empty, so that nothing moves while the slots are walked.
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
        _processes.Add(process);
        process.Process(0f);
        return process;
    }

    public virtual CoroutineProcess RunCoroutinesOneByOne(
        IEnumerable<IEnumerator<YieldData>> coroutines, ulong tag = 0, Action? onKill = null, Action? onDone = null) =>
        RunCoroutine(RunCoroutinesOneByOneInternal(coroutines, tag, onDone), tag, onKill);

    public virtual void KillCoroutines(ulong coroutineTag) =>
        Kill([.. _processes.Where(process => process?.Tag == coroutineTag)]);

    public virtual ulong NewCoroutineTag() => _nextCoroutineId++;

    public virtual void Update(float deltaTime)
    {
        if (IsPaused)
            return;
        LastDeltaTime = deltaTime;
        var rearrangements = _rearrangements;
        // From the end: what is started on the way stands behind and has made its first step already.
        for (var i = _processes.Count - 1; i >= 0; i--)
        {
            if (_processes[i] is not { } process)
                continue;
            ProcessCoroutine(process, deltaTime);
            if (IsPaused)
                return;
            // The step has killed everything or closed the gaps: the places don't hold what they held.
            if (rearrangements != _rearrangements)
                break;
            if (process.IsDone)
                _processes[i] = null;
        }

        _currentFrame++;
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
        IsPaused = true;
        KillAllCoroutines();
        GC.SuppressFinalize(this);
    }

    /// <summary>Routines that are started by what the killing sets off survive.</summary>
    public void KillAllCoroutines()
    {
        var processes = _processes.ToArray();
        _processes.Clear();
        _rearrangements++;
        Kill(processes);
    }

    /// <summary>Closes the gaps of finished processes.</summary>
    public void Maintenance()
    {
        _lastFrameMaintenance = _currentFrame;
        _rearrangements++;
        _processes.RemoveAll(static process => process is null);
    }

    protected virtual void ProcessCoroutine(CoroutineProcess process, float deltaTime) => process.Process(deltaTime);

    /// <summary>An error of a kill action is passed on when all have been killed.</summary>
    private void Kill(CoroutineProcess?[] processes)
    {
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
        yield return delay;
        action();
    }

    private IEnumerator<YieldData> RunCoroutinesOneByOneInternal(
        IEnumerable<IEnumerator<YieldData>> coroutines, ulong tag, Action? onDone)
    {
        foreach (var coroutine in coroutines)
            yield return RunCoroutine(coroutine, tag);
        onDone?.Invoke();
    }
}
