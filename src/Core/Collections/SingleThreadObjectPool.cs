namespace Core.Collections;

public interface ISingleThreadObjectPool<TObject>
    where TObject : class, IDisposable
{
    void Reset();

    TObject? GetObject();

    void PutObject(TObject item);

    void Increase(int size);
}

/// <summary>An object pool for a single thread. It calls <c>Dispose</c> of an object to reset it for its next use.</summary>
/// <example><code>
/// public sealed class BoosterPool() : SingleThreadObjectPool&lt;BoosterPool, Booster&gt;(static pool => new Booster(pool));
/// </code></example>
/// <param name="objectGenerator">Creates an object when the pool is empty.</param>
public abstract class SingleThreadObjectPool<TSelf, TObject>(Func<TSelf, TObject> objectGenerator)
    : ISingleThreadObjectPool<TObject>, IDisposable
    where TSelf : SingleThreadObjectPool<TSelf, TObject>
    where TObject : class, IDisposable
{
    private readonly Func<TSelf, TObject> _objectGenerator =
        objectGenerator ?? throw new ArgumentNullException(nameof(objectGenerator));

    public bool IsDisposed { get; private set; }

    protected Stack<TObject> Objects { get; } = [];

    /// <summary>Returns a pooled or new object, or null if the pool is disposed.</summary>
    public virtual TObject? GetObject() => IsDisposed ? null : Objects.TryPop(out var item) ? item : _objectGenerator((TSelf)this);

    public virtual void PutObject(TObject item)
    {
        item.Dispose();
        Objects.Push(item);
    }

    /// <summary>Creates objects in advance.</summary>
    public virtual void Increase(int size)
    {
        for (var i = 0; i < size; i++)
            PutObject(_objectGenerator((TSelf)this));
    }

    public virtual void Reset()
    {
        foreach (var item in Objects)
            item.Dispose();
        Objects.Clear();
    }

    public virtual void Dispose()
    {
        IsDisposed = true;
        Reset();
        GC.SuppressFinalize(this);
    }
}
