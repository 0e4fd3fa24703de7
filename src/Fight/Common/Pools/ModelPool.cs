namespace Game.Common.Fight.Helpers;

/// <summary>An entity that a pool keeps between two uses. It stays in the match all the time.</summary>
public interface IPoolable<T> : IEntity
    where T : class, IPoolable<T>
{
    ModelPool<T>? Pool { get; set; }

    void OnReturningToGame();

    void OnReturningToPool();
}

public static class PoolableExtensions
{
    public static void ReturnToPoolOrDestroy<T>(this IPoolable<T> poolable)
        where T : class, IPoolable<T>
    {
        if (poolable.Pool is { } pool)
            pool.Return((T)poolable);
        else
            poolable.DestroySelf();
    }
}

public class ModelPool<T> : Entity
    where T : class, IPoolable<T>
{
    // In the order of their return, so that a match repeats itself.
    private readonly List<T> _free = [];
    private readonly HashSet<T> _used = [];

    public T GetOrCreate(Action<T>? initializer = null) => GetOrCreate<T>(static _ => true, initializer, false)!;

    public T GetOrCreate(Func<T, bool> predicate, Action<T>? initializer = null) => GetOrCreate<T>(predicate, initializer, false)!;

    /// <summary>A warm-up only makes one and parks it, and gives nothing.</summary>
    public T2? GetOrCreate<T2>(Func<T2, bool> predicate, Action<T2>? initializer, bool warmUp)
        where T2 : class, T
    {
        if (warmUp)
        {
            var spare = this.Create(initializer);
            spare.Pool = this;
            Return(spare);
            return null;
        }

        var entity = Get(predicate);
        if (entity is not null)
            initializer?.Invoke(entity);
        else
            entity = this.Create(initializer);
        entity.OnReturningToGame();
        entity.Pool = this;
        _used.Add(entity);
        return entity;
    }

    /// <summary>Takes a parked one out of the pool, if one fits.</summary>
    public T2? Get<T2>(Func<T2, bool> predicate)
        where T2 : class, T
    {
        for (var i = 0; i < _free.Count; i++)
        {
            if (_free[i] is not T2 candidate || !predicate(candidate))
                continue;
            _free.RemoveAt(i);
            return candidate;
        }
        return null;
    }

    public void Return(T entity)
    {
        if (entity.Pool != this)
            throw new ArgumentException($"{entity} belongs to another pool", nameof(entity));
        if (_free.Contains(entity))
            return;
        entity.OnReturningToPool();
        _free.Add(entity);
        _used.Remove(entity);
    }

    public void ReturnAll()
    {
        foreach (var entity in _used.ToArray())
            Return(entity);
    }

    /// <summary>Destroys what is parked.</summary>
    public void Cleanup()
    {
        foreach (var entity in _free)
            entity.DestroySelf();
    }
}
