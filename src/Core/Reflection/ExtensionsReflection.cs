using System.Collections.Concurrent;
using System.Reflection;

namespace Core.Reflection;

/// <summary>Finds classes by base type or attribute, and formats names and signatures.</summary>
/// <example><code>
/// AppDomain.CurrentDomain.GetTypesDerivingFromWithBaseAssemblyFilter(typeof(IGameEvent), includeBaseType: false, includeAbstract: false)
/// </code></example>
public static partial class ExtensionsReflection
{
    // Name prefixes of assemblies of .NET and of packages. Searching these takes longer than searching all of the program's own.
    private static readonly string[] AssemblyBaseBlackList =
    [
        "System", "mscorlib", "netstandard", "Microsoft", "Autofac", "NLog", "Raylib", "SkiaSharp", "Svg", "xunit",
    ];

    // .NET doesn't cache the types of an assembly: each call takes several milliseconds.
    private static readonly ConcurrentDictionary<Assembly, Type[]> KnownTypes = [];

    /// <summary>Whether the assembly is part of the program, or of a package that isn't excluded by name.</summary>
    public static bool IsAssemblyValid(this Assembly assembly) => IsOwn(assembly.FullName!);

    /// <summary>Returns the matching types, ordered by assembly name and then as they are declared.</summary>
    public static IEnumerable<TResult> GetTypes<TResult>(
        this AppDomain domain, Func<Type, bool>? typesPredicate, Func<Assembly, bool>? assemblyPredicate, Func<Type, TResult> selector)
    {
        var types = LoadAssemblies(domain).Where(assemblyPredicate ?? (static _ => true)).SelectMany(TypesOf);
        return types.Where(typesPredicate ?? (static _ => true)).Select(selector);
    }

    public static IEnumerable<Type> GetTypesDerivingFrom(
        this AppDomain domain, Type baseType, bool includeBaseType, bool includeAbstract, Func<Assembly, bool>? assemblyPredicate = null) =>
        domain.GetTypes(
            type => (includeBaseType || type != baseType) && (includeAbstract || !type.IsAbstract) && baseType.IsAssignableFrom(type),
            assemblyPredicate,
            static type => type);

    /// <summary>Searches only the program's own assemblies.</summary>
    public static IEnumerable<Type> GetTypesDerivingFromWithBaseAssemblyFilter(
        this AppDomain domain, Type baseType, bool includeBaseType, bool includeAbstract) =>
        domain.GetTypesDerivingFrom(baseType, includeBaseType, includeAbstract, IsAssemblyValid);

    /// <summary>Returns the types that have or inherit the attribute.</summary>
    public static IEnumerable<Type> GetTypesMarkedWithAttribute<TAttribute>(
        this AppDomain domain, Func<Assembly, bool>? assemblyPredicate = null)
        where TAttribute : Attribute =>
        domain.GetTypes(static type => type.IsDefined(typeof(TAttribute), inherit: true), assemblyPredicate, static type => type);

    /// <summary>Searches all assemblies, unlike <see cref="GetTypesDerivingFromWithBaseAssemblyFilter"/>.</summary>
    public static IEnumerable<Type> GetTypesMarkedWithAttributeWithBaseAssemblyFilter<TAttribute>(this AppDomain domain)
        where TAttribute : Attribute => domain.GetTypesMarkedWithAttribute<TAttribute>();

    /// <summary>Returns the types of an assembly, except those that need a missing package.</summary>
    public static IReadOnlyList<Type> TypesOf(this Assembly assembly) => KnownTypes.GetOrAdd(assembly, ReadTypes);

    private static Type[] ReadTypes(Assembly assembly)
    {
        try
        {
            return assembly.GetTypes();
        }
        catch (ReflectionTypeLoadException error)
        {
            return [.. error.Types.OfType<Type>()];
        }
    }

    private static bool IsOwn(string assemblyName) =>
        !AssemblyBaseBlackList.Any(prefix => assemblyName.StartsWith(prefix, StringComparison.Ordinal));

    /// <summary>
    /// Returns the assemblies sorted by name, so that the order doesn't depend on which was used first. .NET loads an assembly on its first
    /// use: the program's own ones that aren't loaded yet are loaded here.
    /// </summary>
    private static IEnumerable<Assembly> LoadAssemblies(AppDomain domain)
    {
        var assemblies = domain.GetAssemblies().Where(static assembly => !assembly.IsDynamic).ToList();
        var names = assemblies.Select(static assembly => assembly.FullName!).ToHashSet();
        for (var i = 0; i < assemblies.Count; i++)
        {
            if (!assemblies[i].IsAssemblyValid())
                continue;
            foreach (var reference in assemblies[i].GetReferencedAssemblies())
            {
                if (IsOwn(reference.FullName) && names.Add(reference.FullName))
                    assemblies.Add(Assembly.Load(reference));
            }
        }
        foreach (var assembly in assemblies.OrderBy(static assembly => assembly.FullName, StringComparer.Ordinal))
            yield return assembly;
    }
}
