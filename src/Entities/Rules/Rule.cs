namespace Game.Common.Entities;

/// <summary>A named value computed from an entity.</summary>
public abstract class Rule(string name)
{
    public string Name { get; } = name;

    /// <summary>One number per name, for the life of the process.</summary>
    internal int Id { get; } = RuleRegistry.IdOf(name);

    public abstract ValueContainer CreateContainer(IEntity entity);
}

public sealed class Rule<TEntity, TValue>(string name, Func<TEntity, TValue> getter) : Rule(name)
    where TEntity : IEntity
{
    /// <summary>The getter's value, or the default where something on its path is missing.</summary>
    public TValue GetValue(TEntity entity)
    {
        try
        {
            return getter(entity);
        }
        catch (Exception exception) when (exception is NullReferenceException or ArgumentNullException)
        {
            // The second comes from sequences: an entity that is being destroyed has lost its collections already.
            return default!;
        }
    }

    public override ValueContainer CreateContainer(IEntity entity) =>
        entity is TEntity typed
            ? new ValueContainer<TEntity, TValue>(this, typed)
            : throw new ArgumentException($"Entity {entity} is not {typeof(TEntity).GetReadableName()}");
}
