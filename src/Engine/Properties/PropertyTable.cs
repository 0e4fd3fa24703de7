/*
 * Builds, for each type, a fixed list of the properties that count as authored, and copies their
 * values from one object to another. Of returns the cached table of a type; on first use the
 * constructor walks the inheritance chain and lets IsAuthored filter what reflection finds. Copy
 * then runs through the list in its order, while Find looks up the same entries by name.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Properties;

/// <summary>The authored properties of a class, determined once. See <see cref="AuthoredAttribute"/>.</summary>
public sealed class PropertyTable
{
    private const BindingFlags Declared =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, PropertyTable> Tables = [];

    private readonly Property[] _properties;
    private readonly Dictionary<string, Property> _byName;

    private PropertyTable(Type type)
    {
        // Base classes first, then in the order of declaration, so that a setter can rely on the properties above it.
        var properties = new List<PropertyInfo>();
        var classes = new Stack<Type>();
        // The walk goes from derived to base, and the stack turns it round.
        for (var current = type; current is not null && current != typeof(object); current = current.BaseType)
            classes.Push(current);
        // Reflection promises no order, so the metadata token restores that of declaration.
        foreach (var property in classes.SelectMany(current => current.GetProperties(Declared).OrderBy(p => p.MetadataToken)))
        {
            // An override replaces the property of the base class at the same position.
            var hiddenIndex = properties.FindIndex(other => other.Name == property.Name);
            // A redeclaration that isn't authored is skipped, and an entry of the base class stays
            // in the list.
            if (!IsAuthored(property))
                continue;
            if (hiddenIndex < 0)
                properties.Add(property);
            else
                properties[hiddenIndex] = property;
        }

        _properties = [.. properties.Select(Property.Create)];
        _byName = _properties.ToDictionary(property => property.Name);
    }

    /// <summary>
    /// Threads that race may each build a table, but all get the one that was stored.
    /// </summary>
    public static PropertyTable Of(Type type) => Tables.GetOrAdd(type, static type => new PropertyTable(type));

    public Property? Find(string name) => _byName.GetValueOrDefault(name);

    internal void Copy(object from, object to, in TemplateCopy copy)
    {
        foreach (var property in _properties)
        {
            try
            {
                property.Copy(from, to, copy);
            }
            catch (Exception error)
            {
                // An exception in one property must not stop the others.
                EngineLog.Error(from.GetType(), $"{property.Name} of {from} can't be copied", error);
            }
        }
    }

    private static bool IsAuthored(PropertyInfo property)
    {
        var type = property.PropertyType;
        if (property.GetMethod is not { } getter || property.GetIndexParameters().Length > 0)
            return false;
        // The attribute decides before the checks of visibility and type, but can't admit an
        // indexer or a property without a getter.
        if (property.GetCustomAttribute<AuthoredAttribute>() is { } attribute)
            return attribute.IsAuthored;
        if (!getter.IsPublic || type.IsByRefLike || type.IsByRef || type.IsPointer || type.IsSubclassOf(typeof(Delegate)))
            return false;
        // An init accessor counts as a setter to reflection and is known only by its
        // IsExternalInit modifier. Without a setter, a property needs a copier for its type.
        return property.SetMethod is { } setter
            ? setter.IsPublic && !setter.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit))
            : !type.IsArray && Copier.Of(type) is not null;
    }
}
