using System.Reflection;

namespace Core.Reflection;

/// <summary>The classes of an assembly that have an attribute, by a key. Each assembly is searched only once. Thread-safe.</summary>
/// <param name="keySelector">Returns the key of a class for each of its attributes.</param>
public sealed class AssemblyClassesCache<TKey, TAttribute>(Func<Type, TAttribute, TKey> keySelector)
    where TKey : notnull
    where TAttribute : Attribute
{
    private readonly Dictionary<Assembly, IReadOnlyDictionary<TKey, Type>> _cache = [];

    public IReadOnlyDictionary<TKey, Type> this[Assembly assembly]
    {
        get
        {
            lock (_cache)
                return _cache.TryGetValue(assembly, out var classes) ? classes : _cache[assembly] = Search(assembly);
        }
    }

    private Dictionary<TKey, Type> Search(Assembly assembly)
    {
        var marked =
            from type in ExtensionsReflection.TypesOf(assembly)
            from attribute in type.GetCustomAttributes<TAttribute>(inherit: false)
            select (Key: keySelector(type, attribute), Type: type);
        return marked.ToDictionary(static entry => entry.Key, static entry => entry.Type);
    }
}
