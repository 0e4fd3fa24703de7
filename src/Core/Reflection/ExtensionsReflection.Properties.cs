using System.Reflection;

namespace Core.Reflection;

public static partial class ExtensionsReflection
{
    private const BindingFlags PublicInstance = BindingFlags.Public | BindingFlags.Instance;

    /// <summary>Returns a property of the type or one of its base types; the most derived one if a class hides that of its base.</summary>
    public static PropertyInfo? GetPublicProperty(this Type type, string name) =>
        GetWithBaseTypes(type)
            .Select(type => type.GetProperty(name, PublicInstance | BindingFlags.DeclaredOnly))
            .FirstOrDefault(static property => property is not null);

    /// <summary>Returns all public properties, including inherited ones, which come first if the type is an interface.</summary>
    public static PropertyInfo[] GetPublicProperties(this Type type) =>
        type.IsInterface
            ? [.. GetWithBaseTypes(type).Reverse().SelectMany(static type => type.GetProperties(PublicInstance))]
            : type.GetProperties(PublicInstance);

    /// <summary>Returns the type with its base classes or, for an interface, with the interfaces that it extends.</summary>
    private static IEnumerable<Type> GetWithBaseTypes(Type type)
    {
        if (type.IsInterface)
            return [type, .. type.GetInterfaces()];
        var classes = new List<Type>();
        for (var current = type; current is not null; current = current.BaseType)
            classes.Add(current);
        return classes;
    }
}
