/*
 * Turns a property's accessors into typed delegates once, so that later reads and writes need no
 * reflection. Callers hold the untyped base class, and those that know the exact value type can
 * cast to the middle class and call Write without boxing.
 */
using System.Reflection;

namespace Game.Common.Entities;

/// <summary>Reads and writes one property through delegates of its accessors.</summary>
internal abstract class PropertyAccess
{
    public abstract object? Get(IEntity entity);

    public abstract void Set(IEntity entity, object? value);

    /// <summary>
    /// The type arguments are known only at run time, so the closed generic class is created by
    /// reflection.
    /// </summary>
    public static PropertyAccess Of(PropertyInfo property) =>
        (PropertyAccess)Activator.CreateInstance(
            typeof(PropertyAccess<,>).MakeGenericType(property.DeclaringType!, property.PropertyType), property)!;
}

internal abstract class PropertyAccess<TValue> : PropertyAccess
{
    public abstract void Write(IEntity entity, TValue value);
}

internal sealed class PropertyAccess<TEntity, TValue>(PropertyInfo property) : PropertyAccess<TValue>
    where TEntity : class
{
    /// <summary>
    /// A missing accessor leaves null here and throws only when it is used.
    /// </summary>
    private readonly Func<TEntity, TValue>? _get = property.GetMethod?.CreateDelegate<Func<TEntity, TValue>>();
    private readonly Action<TEntity, TValue>? _set = SetterOf(property)?.CreateDelegate<Action<TEntity, TValue>>();

    public override object? Get(IEntity entity) =>
        _get is null ? throw new ArgumentException($"Property {property.Name} has no getter.") : _get((TEntity)entity);

    /// <summary>
    /// The cast throws if the value is null and TValue is a non-nullable value type, or if a boxed
    /// int meets a long property.
    /// </summary>
    public override void Set(IEntity entity, object? value) => Write(entity, (TValue)value!);

    public override void Write(IEntity entity, TValue value)
    {
        if (_set is null)
            throw new ArgumentException($"Property {property.Name} has no setter.");
        _set((TEntity)entity, value);
    }

    // An override may declare only the getter. The setter is then that of the base class.
    private static MethodInfo? SetterOf(PropertyInfo property)
    {
        foreach (var type in property.DeclaringType!.WithBases())
        {
            // Matching the type and an empty index list skips indexers and base properties of the
            // same name but another type.
            var declared = type.GetProperty(property.Name, PropertyJointInfo.DeclaredOnly, null, property.PropertyType, [], null);
            if (declared?.SetMethod is { } setter)
                return setter;
        }
        return null;
    }
}
