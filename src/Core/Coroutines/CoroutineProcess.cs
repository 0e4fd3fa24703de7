namespace Core.Coroutines;

/// <summary>One running routine. It equals its routine, and other processes of the same one.</summary>
public sealed class CoroutineProcess(IEnumerator<YieldData> coroutine, ulong tag, Action? onKill) : IEquatable<CoroutineProcess>
{
    private float _waitTime;
    private float _waitTimeElapsed;
    private IEnumerator<float>? _waits;
    private CoroutineProcess? _subProcess;
    private bool _isKilled;
    private bool _hasFailed;

    /// <summary>Whose routine it is.</summary>
    public ulong Tag { get; } = tag;

    /// <summary>Finished or killed.</summary>
    public bool IsDone { get; set; }

    public bool IsStarted { get; set; }

    public float RemainingWaitTime => _waitTime - _waitTimeElapsed;

    public static bool operator ==(CoroutineProcess? process, IEnumerator<YieldData>? coroutine) =>
        process is null ? coroutine is null : process.Runs(coroutine);

    public static bool operator !=(CoroutineProcess? process, IEnumerator<YieldData>? coroutine) => !(process == coroutine);

    /// <summary>One step: time passes, and the routine goes on when its wait is over.</summary>
    public void Process(float deltaTime)
    {
        if (IsDone)
            return;
        if (IsStarted && !IsWaitOver(deltaTime))
            return;
        IsStarted = true;
        // One that fails is over, or its error would end every frame before the others have had their turn.
        if (_hasFailed)
        {
            IsDone = true;
            return;
        }

        _hasFailed = true;
        var goesOn = coroutine.MoveNext();
        _hasFailed = false;
        // It may have been killed in this very step, by itself or by what it called; that is final.
        if (_isKilled)
            return;
        IsDone = !goesOn;
        if (goesOn)
            Follow(coroutine.Current, deltaTime);
    }

    /// <summary>Ends it where it stands; nothing of the routine itself runs any more. One that has ended stays as it is.</summary>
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

    /// <returns>Whether there was one more.</returns>
    private bool TakeWait(IEnumerator<float> waits)
    {
        // A sequence that fails is not asked again.
        _waits = null;
        if (!waits.MoveNext())
            return false;
        (_waits, _waitTime) = (waits, waits.Current);
        return true;
    }
}
