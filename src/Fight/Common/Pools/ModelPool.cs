namespace Game.Common.Fight.Helpers;

/// <summary>A pooled entity. It stays in the match even while it is in the pool.</summary>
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
    // Reused in the order of their return, so that matches are repeatable.
    private readonly List<T> _free = [];
    private readonly HashSet<T> _used = [];

    public T GetOrCreate(Action<T>? initializer = null) => GetOrCreate<T>(static _ => true, initializer, false)!;

    public T GetOrCreate(Func<T, bool> predicate, Action<T>? initializer = null) => GetOrCreate<T>(predicate, initializer, false)!;

    /// <summary>Returns a pooled or a new entity. A warm-up only adds a new one to the pool, and returns null.</summary>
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

    /// <summary>Takes the first pooled entity that meets the condition, or returns null.</summary>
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

    /// <summary>Destroys the entities in the pool, but not those in use.</summary>
    public void Cleanup()
    {
        foreach (var entity in _free)
            entity.DestroySelf();
    }
}
