using System.Collections.Concurrent;
using System.Reflection;

namespace Game.Common.Entities;

/// <summary>Reflection helpers of the entity framework.</summary>
public static class ReflectionExtensions
{
    private static readonly ConcurrentDictionary<MemberInfo, object[]> Attributes = [];
    private static readonly ConcurrentDictionary<Type, Type[]> Derived = [];
    private static readonly Lazy<Type[]> Types = new(FindTypes);

    /// <summary>All types of the assemblies that have the <see cref="AssemblyIsWeavedAttribute"/>.</summary>
    public static IReadOnlyList<Type> AllTypes => Types.Value;

    /// <summary>Whether the type is, derives from or implements the base type. An open generic type matches all its constructed types.</summary>
    public static bool IsDerivedFrom(this Type type, Type baseType) =>
        baseType.IsGenericTypeDefinition ? type.IsDerivedFromGeneric(baseType) : baseType.IsAssignableFrom(type);

    public static bool IsDerivedFrom<T>(this Type type) => typeof(T).IsAssignableFrom(type);

    public static bool IsDerivedFromGeneric(this Type type, Type genericType)
    {
        if (!genericType.IsGenericTypeDefinition)
            return false;
        if (type.GetInterfaces().Any(IsForm))
            return true;
        return type.WithBases().Any(IsForm);

        bool IsForm(Type candidate) => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == genericType;
    }

    /// <summary>Whether the member itself has the attribute or one derived from it.</summary>
    public static bool HasAttribute<TAttribute>(this MemberInfo member)
        where TAttribute : Attribute =>
        Attributes.GetOrAdd(member, static member => member.GetCustomAttributes(false)).Any(static attribute => attribute is TAttribute);

    public static string GetReadableName(this Type type)
    {
        if (!type.IsGenericType)
            return type.Name;
        return $"{TypeNameFormatter.WithoutArity(type.Name)}<{string.Join(",", type.GetGenericArguments().Select(GetReadableName))}>";
    }

    /// <summary>Returns the concrete types of <see cref="AllTypes"/> that are, derive from or implement the type. Generic ones are open.</summary>
    public static IReadOnlyList<Type> GetAllDerivedFrom(this Type baseType) =>
        Derived.GetOrAdd(baseType, static baseType => [.. Types.Value.Where(type => !type.IsAbstract && type.IsDerivedFrom(baseType))]);

    /// <summary>Compares only full names, so that the same type in another assembly counts too.</summary>
    public static bool IsDerivedFromTypeWithName(this Type type, Type baseType) =>
        type.GetInterfaces().Concat(type.WithBases()).Any(candidate => candidate.FullName == baseType.FullName);

    /// <summary>Returns the number of base classes, plus one for the type itself.</summary>
    public static int GetInheritanceDepth(this Type type) => type.WithBases().Count();

    /// <summary>Returns the class that declares the accessor. For an override, that is the overriding class.</summary>
    public static Type DeclaringTypeStrong(this PropertyInfo property) =>
        (property.GetGetMethod(true) ?? property.GetSetMethod(true))!.DeclaringType!;

    internal static IEnumerable<Type> WithBases(this Type type)
    {
        for (var current = type; current is not null; current = current.BaseType)
            yield return current;
    }

    private static Type[] FindTypes()
    {
        var assemblies = new OrderedDictionary<Assembly, bool>();
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            Add(assembly);
        return [.. assemblies.Keys.SelectMany(TypesOf)];

        void Add(Assembly assembly)
        {
            if (assembly.GetCustomAttribute<AssemblyIsWeavedAttribute>() is not { } marker || !assemblies.TryAdd(assembly, true))
                return;
            foreach (var reference in marker.References)
                Add(Assembly.Load(reference));
        }
    }

    private static Type[] TypesOf(Assembly assembly)
    {
        try
        {
            return assembly.GetTypes();
        }
        catch (ReflectionTypeLoadException exception)
        {
            Console.WriteLine($"_allTypes.AddRange error {exception}");
            return [];
        }
    }
}
