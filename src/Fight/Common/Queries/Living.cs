using System.Buffers;

namespace Game.Common.Fight.Helpers;

/// <summary>
/// Goes through the entities of a type that live when the pass begins. They may come and go on the way: new ones are not met,
/// and those that have left are passed over.
/// </summary>
/// <example><code>foreach (var enemy in this.Living&lt;Enemy&gt;()) enemy.Die();</code></example>
public struct Living<T> : IDisposable
    where T : class, IEntity
{
    private readonly T[] _entities;
    private readonly int _count;
    private int _next;

    public Living(List<T> entities)
    {
        ArgumentNullException.ThrowIfNull(entities);
        _count = entities.Count;
        _entities = ArrayPool<T>.Shared.Rent(_count);
        entities.CopyTo(_entities);
    }

    public readonly T Current => _entities[_next - 1];

    public readonly Living<T> GetEnumerator() => this;

    public bool MoveNext()
    {
        while (_next < _count)
        {
            if (_entities[_next++].Node.State == NodeState.Managed)
                return true;
        }
        return false;
    }

    public readonly void Dispose()
    {
        Array.Clear(_entities, 0, _count);
        ArrayPool<T>.Shared.Return(_entities);
    }
}

public static class LivingExtensions
{
    public static Living<T> Living<T>(this Domain domain)
        where T : class, IEntity => new(domain.All<T>());

    public static Living<T> Living<T>(this IEntity entity)
        where T : class, IEntity => entity.Node.Domain.Living<T>();
}
