namespace Engine;

/// <summary>Something that goes on over several frames. Routines wait for it, and whoever shows a bar reads how far it is.</summary>
public abstract class Operation
{
    // Some go on in other threads.
    private volatile bool _isDone;

    /// <summary>Over, well or not.</summary>
    public bool IsDone
    {
        get => _isDone;
        private protected set => _isDone = value;
    }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private protected set; }
}
