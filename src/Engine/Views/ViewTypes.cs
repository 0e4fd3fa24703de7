/*
 * Turns the simple class names in view files into types. Add extends the list of searched
 * assemblies and drops what was derived from it; the next lookup that misses the caches rebuilds
 * the name index in Find, and FindComponent and FindModel keep its answer per name. A lock on the
 * list guards both the list and the index, while the two caches are concurrent dictionaries that
 * are read without it.
 */
using System.Collections.Concurrent;
using System.ComponentModel;
using System.Reflection;
using Core.Reflection;
using Engine.Properties;

namespace Engine.Views;

/// <summary>The classes to which view files can refer: components and view-models.</summary>
public static class ViewTypes
{
    private static readonly List<Assembly> Assemblies = [typeof(ViewTypes).Assembly];
    /// <summary>
    /// Null means that the index must be rebuilt. Its keys lack namespaces, so several types can
    /// share one key.
    /// </summary>
    private static ILookup<string, Type>? _types;
    private static readonly ConcurrentDictionary<string, Type?> Components = [];
    private static readonly ConcurrentDictionary<string, Type?> Models = [];

    /// <summary>Registers the classes of an assembly and of those that it references.</summary>
    public static void Add(Assembly assembly)
    {
        lock (Assemblies)
        {
            Include(assembly);
            _types = null;
        }
        // Names that weren't found are cached as null, so without this a class of the new assembly
        // could stay unknown.
        Components.Clear();
        Models.Clear();
    }

    internal static Type? FindComponent(string name) =>
        Components.GetOrAdd(name, static name => Find(name, static type => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract));

    internal static Type? FindModel(string name) =>
        Models.GetOrAdd(name, static name => Find(name, static type => type.IsAssignableTo(typeof(INotifyPropertyChanged))));

    /// <summary>Returns the component of an object that has a certain parameterless method.</summary>
    internal static Component? FindReceiver(SceneObject target, string method) =>
        target.Components.FirstOrDefault(component => MemberTable.Of(component.GetType()).FindMethod(method) is not null);

    // Assemblies that don't use the engine have neither components nor view-models.
    private static void Include(Assembly assembly)
    {
        if (Assemblies.Contains(assembly))
            return;
        // Listed before its references are visited, so an assembly reached by two paths is scanned
        // once.
        Assemblies.Add(assembly);
        var engineName = typeof(ViewTypes).Assembly.GetName().Name;
        foreach (var name in assembly.GetReferencedAssemblies())
        {
            if (name.Name == engineName
                || name.Name!.StartsWith("System", StringComparison.Ordinal) || name.Name.StartsWith("Microsoft", StringComparison.Ordinal))
            {
                continue;
            }
            var used = Assembly.Load(name);
            if (Array.Exists(used.GetReferencedAssemblies(), reference => reference.Name == engineName))
                Include(used);
        }
    }

    private static Type? Find(string name, Func<Type, bool> fits)
    {
        lock (Assemblies)
        {
            _types ??= Assemblies.SelectMany(static assembly => assembly.TypesOf()).ToLookup(static type => type.Name);
            // Of several fitting types, the one from the assembly registered first wins, so the
            // engine's own classes take precedence.
            return _types[name].FirstOrDefault(fits);
        }
    }
}
