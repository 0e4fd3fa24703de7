using System.Collections.Concurrent;
using System.Reflection;

namespace Game.Common.Entities.Collections;

/// <summary>Marks an integer property that receives the entity's joint id in a list or dictionary, and 0 when it is removed.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ItemIdAttribute : Attribute;

/// <summary>Marks an integer property that receives the index at which the entity is added to a list, and 0 when it is removed.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IndexAttribute : Attribute;

/// <summary>Marks a property that receives the entity's key in a dictionary.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class KeyAttribute : Attribute;

/// <summary>Sets the marked properties of an entity that is added to a collection or removed from it.</summary>
internal static class ItemMarkers
{
    private static readonly ConcurrentDictionary<(Type Entity, Type Marker), PropertyInfo[]> Marked = new();

    public static void Write<TMarker, TValue>(object? item, TValue value)
        where TMarker : Attribute
    {
        if (item is not IEntity)
            return;
        foreach (var property in Marked.GetOrAdd((item.GetType(), typeof(TMarker)), static key => Find(key.Entity, key.Marker)))
        {
            if (property.PropertyType == typeof(TValue)
                || (typeof(TMarker) == typeof(KeyAttribute) && property.PropertyType.IsAssignableFrom(typeof(TValue))))
            {
                property.SetValue(item, value);
            }
        }
    }

    private static PropertyInfo[] Find(Type entity, Type marker) =>
        [.. Metatype.GetProperties(entity).Where(property => property.IsDefined(marker))];
}
