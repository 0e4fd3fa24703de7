namespace Engine;

/// <summary>An operation that takes several frames. Coroutines can wait for it.</summary>
public abstract class Operation
{
    // Some operations are finished by other threads.
    private volatile bool _isDone;

    /// <summary>Whether the operation has ended, successfully or not.</summary>
    public bool IsDone
    {
        get => _isDone;
        private protected set => _isDone = value;
    }

    /// <summary>The progress, from 0 to 1.</summary>
    public float Progress { get; private protected set; }
}
