using System.Collections.Concurrent;

namespace Game.Common.Entities;

/// <summary>
/// Numbers the properties of a class that report their changes, those of its bases first, so that a setter and every node of
/// a derived class mean the same property by one small number.
/// </summary>
public static class PropertySlots
{
    private static readonly ConcurrentDictionary<Type, string[]> Layouts = [];

    private static readonly Type[] Markers =
    [
        typeof(SyncAttribute), typeof(TrackedAttribute), typeof(OwnerAttribute), typeof(OwnsAttribute), typeof(OneToOneAttribute),
    ];

    /// <summary>Called by generated setters, once per property and process.</summary>
    public static int Of(Type type, string property) => Array.LastIndexOf(Layout(type), property);

    internal static string[] Layout(Type type)
    {
        if (type.IsConstructedGenericType)
            type = type.GetGenericTypeDefinition();
        return Layouts.GetOrAdd(type, static type =>
        {
            var own = type.GetProperties(PropertyJointInfo.DeclaredOnly)
                .Where(property => Markers.Any(marker => property.IsDefined(marker, false))
                    || property.PropertyType.IsDerivedFrom<SignalBase>())
                .Select(property => property.Name)
                .Order(StringComparer.Ordinal);
            return type.BaseType is { } baseType ? [.. Layout(baseType), .. own] : [.. own];
        });
    }
}
