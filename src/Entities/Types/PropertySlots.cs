using System.Collections.Concurrent;

namespace Game.Common.Entities;

/// <summary>
/// Assigns an index to each property of a class that reports its changes, starting with those of its base classes. So a setter can use the
/// same index for the nodes of all derived classes.
/// </summary>
public static class PropertySlots
{
    private static readonly ConcurrentDictionary<Type, string[]> Layouts = [];

    private static readonly Type[] Markers =
    [
        typeof(SyncAttribute), typeof(TrackedAttribute), typeof(OwnerAttribute), typeof(OwnsAttribute), typeof(OneToOneAttribute),
    ];

    /// <summary>Returns the index of a property. Generated setters call it once per property and process.</summary>
    public static int Of(Type type, string property) => Array.LastIndexOf(Layout(type), property);

    internal static string[] Layout(Type type)
    {
        if (type.IsConstructedGenericType)
            type = type.GetGenericTypeDefinition();
        return Layouts.GetOrAdd(type, static type =>
        {
            var ownProperties = type.GetProperties(PropertyJointInfo.DeclaredOnly)
                .Where(property => Markers.Any(marker => property.IsDefined(marker, false))
                    || property.PropertyType.IsDerivedFrom<SignalBase>())
                .Select(property => property.Name)
                .Order(StringComparer.Ordinal);
            return type.BaseType is { } baseType ? [.. Layout(baseType), .. ownProperties] : [.. ownProperties];
        });
    }
}
