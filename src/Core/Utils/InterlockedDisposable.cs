namespace Core.Utils;

/// <summary>Makes sure that <see cref="OnDispose"/> runs only once, even if several threads and the finalizer dispose the object.</summary>
public abstract class InterlockedDisposable : IDisposable
{
    private int _disposed;

    ~InterlockedDisposable() => Dispose(false);

    public bool IsDisposed => Volatile.Read(ref _disposed) != 0;

    public virtual void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected void Dispose(bool disposing)
    {
        if (Interlocked.Exchange(ref _disposed, 1) == 0)
            OnDispose(disposing);
    }

    /// <param name="disposing">False in the finalizer, where other objects may have been finalized already.</param>
    protected virtual void OnDispose(bool disposing)
    {
    }
}
