namespace Engine;

/// <summary>A running coroutine of a component, which can be stopped or waited for.</summary>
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

    /// <summary>Ends the coroutine where it is waiting.</summary>
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        if (!_isStepping)
            _steps.Dispose();
    }

    /// <summary>Runs the next step if the coroutine isn't waiting any more.</summary>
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
            // A failing component must not stop others.
            Owner.Report(error, "a routine");
        }

        _isStepping = false;
        // The step may have stopped its own coroutine.
        if (!goesOn || IsDone)
        {
            IsDone = true;
            _steps.Dispose();
            return;
        }
        var wait = _steps.Current;
        _remaining = wait.Time;
        _awaited = wait.Operation;
        IsAtFrameEnd = wait.IsForFrameEnd;
        _frame = Time.Frame;
    }
}
