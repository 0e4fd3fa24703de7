namespace Engine;

/// <summary>A running routine of a component, which can be stopped or waited for.</summary>
public sealed class Routine : Operation
{
    private readonly IEnumerator<Wait> _steps;
    private Operation? _awaited;
    private float _remaining;
    private int _frame;
    private bool _isStepping;

    internal Routine(Component owner, IEnumerator<Wait> steps) => (Owner, _steps) = (owner, steps);

    internal Component Owner { get; }

    internal bool IsAtFrameEnd { get; private set; }

    /// <summary>Ends it where it waits.</summary>
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        if (!_isStepping)
            _steps.Dispose();
    }

    /// <summary>Goes on if it isn't waiting any more.</summary>
    internal void Continue()
    {
        if (_frame == Time.Frame && !IsAtFrameEnd)
            return;
        _remaining -= Time.DeltaTime;
        if (_remaining <= 0f && _awaited is null or { IsDone: true })
            Step();
    }

    internal void Step()
    {
        var goesOn = false;
        _isStepping = true;
        try
        {
            goesOn = _steps.MoveNext();
        }
        catch (Exception error)
        {
            // One component that fails never stops the others.
            Owner.Report(error, "a routine");
        }

        _isStepping = false;
        // It may also have been stopped in this very step.
        if (!goesOn || IsDone)
        {
            IsDone = true;
            _steps.Dispose();
            return;
        }
        var wait = _steps.Current;
        (_remaining, _awaited, IsAtFrameEnd, _frame) = (wait.Time, wait.Operation, wait.IsForFrameEnd, Time.Frame);
    }
}
