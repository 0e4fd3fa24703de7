using System.Collections.Concurrent;
using System.Reflection;

namespace Game.Common.Entities.Collections;

/// <summary>On an integer property of an entity: the joint id under which a list or dictionary holds it, 0 when none does.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ItemIdAttribute : Attribute;

/// <summary>On an integer property of an entity: its position when it entered a list, 0 when it left.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IndexAttribute : Attribute;

/// <summary>On a property of an entity: the key under which a dictionary holds it.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class KeyAttribute : Attribute;

/// <summary>Writes the marked properties of an entity that enters or leaves a collection.</summary>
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
