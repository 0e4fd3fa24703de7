using System.Collections.Concurrent;
using System.Reflection;

namespace Core.Reflection;

/// <summary>Finds classes of the program by what they are, and tells their names and members.</summary>
/// <example><code>
/// AppDomain.CurrentDomain.GetTypesDerivingFromWithBaseAssemblyFilter(typeof(IGameEvent), includeBaseType: false, includeAbstract: false)
/// </code></example>
public static partial class ExtensionsReflection
{
    // How the names of the runtime's and the packages' modules begin. Searching them costs more than the whole program.
    private static readonly string[] AssemblyBaseBlackList =
    [
        "System", "mscorlib", "netstandard", "Microsoft", "Autofac", "NLog", "Raylib", "SkiaSharp", "Svg", "xunit",
    ];

    // The runtime looks through a module anew at each call, which takes it several milliseconds.
    private static readonly ConcurrentDictionary<Assembly, Type[]> KnownTypes = [];

    /// <summary>Whether a module is one of the program's own.</summary>
    public static bool IsAssemblyValid(this Assembly assembly) => IsOwn(assembly.FullName!);

    /// <summary>Looks through modules by name and through the classes of each as they are declared.</summary>
    public static IEnumerable<TResult> GetTypes<TResult>(
        this AppDomain domain, Func<Type, bool>? typesPredicate, Func<Assembly, bool>? assemblyPredicate, Func<Type, TResult> selector)
    {
        var types = Modules(domain).Where(assemblyPredicate ?? (static _ => true)).SelectMany(TypesOf);
        return types.Where(typesPredicate ?? (static _ => true)).Select(selector);
    }

    public static IEnumerable<Type> GetTypesDerivingFrom(
        this AppDomain domain, Type baseType, bool includeBaseType, bool includeAbstract, Func<Assembly, bool>? assemblyPredicate = null) =>
        domain.GetTypes(
            type => (includeBaseType || type != baseType) && (includeAbstract || !type.IsAbstract) && baseType.IsAssignableFrom(type),
            assemblyPredicate,
            static type => type);

    /// <summary>Searches the program's own modules.</summary>
    public static IEnumerable<Type> GetTypesDerivingFromWithBaseAssemblyFilter(
        this AppDomain domain, Type baseType, bool includeBaseType, bool includeAbstract) =>
        domain.GetTypesDerivingFrom(baseType, includeBaseType, includeAbstract, IsAssemblyValid);

    /// <summary>Inherited attributes count.</summary>
    public static IEnumerable<Type> GetTypesMarkedWithAttribute<TAttribute>(
        this AppDomain domain, Func<Assembly, bool>? assemblyPredicate = null)
        where TAttribute : Attribute =>
        domain.GetTypes(static type => type.IsDefined(typeof(TAttribute), inherit: true), assemblyPredicate, static type => type);

    /// <summary>Searches all modules, unlike <see cref="GetTypesDerivingFromWithBaseAssemblyFilter"/>.</summary>
    public static IEnumerable<Type> GetTypesMarkedWithAttributeWithBaseAssemblyFilter<TAttribute>(this AppDomain domain)
        where TAttribute : Attribute => domain.GetTypesMarkedWithAttribute<TAttribute>();

    /// <summary>The classes of a module. Those that need a missing package can't be used and are left out.</summary>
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
    /// By name, so that the order doesn't hang on what was called first. A module loads with the first call into it: those that nobody
    /// has called yet are loaded here.
    /// </summary>
    private static IEnumerable<Assembly> Modules(AppDomain domain)
    {
        var modules = domain.GetAssemblies().Where(static module => !module.IsDynamic).ToList();
        var names = modules.Select(static module => module.FullName!).ToHashSet();
        for (var i = 0; i < modules.Count; i++)
        {
            if (!modules[i].IsAssemblyValid())
                continue;
            foreach (var reference in modules[i].GetReferencedAssemblies())
            {
                if (IsOwn(reference.FullName) && names.Add(reference.FullName))
                    modules.Add(Assembly.Load(reference));
            }
        }
        foreach (var module in modules.OrderBy(static module => module.FullName, StringComparer.Ordinal))
            yield return module;
    }
}
