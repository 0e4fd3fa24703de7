namespace Core.Utils;

/// <summary>Is disposed once, even when several threads and the finalizer want to at the same time.</summary>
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

    /// <param name="disposing">False in the finalizer, when other objects may be gone already.</param>
    protected virtual void OnDispose(bool disposing)
    {
    }
}
