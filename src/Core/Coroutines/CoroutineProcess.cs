namespace Core.Coroutines;

/// <summary>A running coroutine. <c>==</c> compares it with an enumerator, <c>Equals</c> with the enumerator of another process.</summary>
public sealed class CoroutineProcess(IEnumerator<YieldData> coroutine, ulong tag, Action? onKill) : IEquatable<CoroutineProcess>
{
    private float _waitTime;
    private float _waitTimeElapsed;
    private IEnumerator<float>? _waits;
    private CoroutineProcess? _subProcess;
    private bool _isKilled;
    private bool _hasFailed;

    /// <summary>The tag of the coroutine's owner, 0 without an owner.</summary>
    public ulong Tag { get; } = tag;

    /// <summary>Whether the coroutine has finished or was killed.</summary>
    public bool IsDone { get; set; }

    public bool IsStarted { get; set; }

    public float RemainingWaitTime => _waitTime - _waitTimeElapsed;

    public static bool operator ==(CoroutineProcess? process, IEnumerator<YieldData>? coroutine) =>
        process is null ? coroutine is null : process.Runs(coroutine);

    public static bool operator !=(CoroutineProcess? process, IEnumerator<YieldData>? coroutine) => !(process == coroutine);

    /// <summary>Advances the time, and resumes the coroutine if its wait is over.</summary>
    public void Process(float deltaTime)
    {
        if (IsDone)
            return;
        if (IsStarted && !IsWaitOver(deltaTime))
            return;
        IsStarted = true;
        // The last step threw an exception. Running it again could throw in every frame, before the other coroutines have had their turn.
        if (_hasFailed)
        {
            IsDone = true;
            return;
        }

        _hasFailed = true;
        var hasNext = coroutine.MoveNext();
        _hasFailed = false;
        // The step may have killed its own coroutine, which then stays killed.
        if (_isKilled)
            return;
        IsDone = !hasNext;
        if (hasNext)
            Follow(coroutine.Current, deltaTime);
    }

    /// <summary>Ends the coroutine where it is, without running its finally blocks. Does nothing if it has already ended.</summary>
    public void Kill()
    {
        if (IsDone || _isKilled)
            return;
        _isKilled = true;
        _subProcess?.Kill();
        _subProcess = null;
        IsStarted = false;
        _waitTime = _waitTimeElapsed = 0f;
        _waits = null;
        try
        {
            onKill?.Invoke();
        }
        finally
        {
            IsDone = true;
        }
    }

    public bool Equals(CoroutineProcess? other) => other is not null && Runs(other.Routine);

    public override bool Equals(object? obj) => obj is CoroutineProcess other && Equals(other);

    public override int GetHashCode() => coroutine.GetHashCode();

    private IEnumerator<YieldData> Routine => coroutine;

    private bool Runs(IEnumerator<YieldData>? routine) => coroutine.Equals(routine);

    private bool IsWaitOver(float deltaTime)
    {
        if (_subProcess is { } subProcess)
        {
            subProcess.Process(deltaTime);
            if (!subProcess.IsDone || _isKilled)
                return false;
            _subProcess = null;
        }

        _waitTimeElapsed += deltaTime;
        if (_waitTimeElapsed < _waitTime)
            return false;
        _waitTime = _waitTimeElapsed = 0f;
        return _waits is not { } waits || !TakeWait(waits);
    }

    private void Follow(YieldData instruction, float deltaTime)
    {
        switch (instruction.Type)
        {
            case YieldInstructionType.JoinedCoroutine:
                var subProcess = _subProcess = new CoroutineProcess(instruction.JoinedCoroutine!, Tag, null);
                subProcess.Process(deltaTime);
                if (subProcess.IsDone)
                    _subProcess = null;
                break;
            case YieldInstructionType.TimeEnumerator:
                TakeWait(instruction.TimeEnumerator!);
                break;
            case YieldInstructionType.Time:
                _waitTime = instruction.Time;
                break;
        }
    }

    /// <returns>Whether the sequence had another wait.</returns>
    private bool TakeWait(IEnumerator<float> waits)
    {
        // Cleared before the call, so that a sequence that throws isn't used again.
        _waits = null;
        if (!waits.MoveNext())
            return false;
        (_waits, _waitTime) = (waits, waits.Current);
        return true;
    }
}
