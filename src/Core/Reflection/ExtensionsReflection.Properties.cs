using System.Reflection;

namespace Core.Reflection;

public static partial class ExtensionsReflection
{
    private const BindingFlags PublicInstance = BindingFlags.Public | BindingFlags.Instance;

    /// <summary>The property of a class or of its bases, the nearest one where a class hides that of its base.</summary>
    public static PropertyInfo? GetPublicProperty(this Type type, string name) =>
        Lineage(type)
            .Select(type => type.GetProperty(name, PublicInstance | BindingFlags.DeclaredOnly))
            .FirstOrDefault(static property => property is not null);

    /// <summary>Those of the interfaces that an interface extends stand before its own.</summary>
    public static PropertyInfo[] GetPublicProperties(this Type type) =>
        type.IsInterface
            ? [.. Lineage(type).Reverse().SelectMany(static type => type.GetProperties(PublicInstance))]
            : type.GetProperties(PublicInstance);

    /// <summary>The type and all whose properties it has; an interface doesn't list those of the interfaces that it extends.</summary>
    private static IEnumerable<Type> Lineage(Type type)
    {
        if (type.IsInterface)
            return [type, .. type.GetInterfaces()];
        var classes = new List<Type>();
        for (var current = type; current is not null; current = current.BaseType)
            classes.Add(current);
        return classes;
    }
}
