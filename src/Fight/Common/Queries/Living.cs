using System.Buffers;

namespace Game.Common.Fight.Helpers;

/// <summary>
/// Enumerates the entities of a type that exist at the start of the loop. The loop may create and destroy entities: new ones are not included, and
/// destroyed ones are skipped.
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
