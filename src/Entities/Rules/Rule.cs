namespace Game.Common.Entities;

/// <summary>A named value computed from an entity.</summary>
public abstract class Rule(string name)
{
    public string Name { get; } = name;

    /// <summary>The number of the name, unique in the process.</summary>
    internal int Id { get; } = RuleRegistry.IdOf(name);

    public abstract ValueContainer CreateContainer(IEntity entity);
}

public sealed class Rule<TEntity, TValue>(string name, Func<TEntity, TValue> getter) : Rule(name)
    where TEntity : IEntity
{
    /// <summary>Returns the getter's value, or the default value if something on its path is null.</summary>
    public TValue GetValue(TEntity entity)
    {
        try
        {
            return getter(entity);
        }
        catch (Exception exception) when (exception is NullReferenceException or ArgumentNullException)
        {
            // LINQ throws ArgumentNullException when an entity that is being destroyed has already lost its collections.
            return default!;
        }
    }

    public override ValueContainer CreateContainer(IEntity entity) =>
        entity is TEntity typed
            ? new ValueContainer<TEntity, TValue>(this, typed)
            : throw new ArgumentException($"Entity {entity} is not {typeof(TEntity).GetReadableName()}");
}
