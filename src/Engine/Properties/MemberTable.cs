using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Properties;

/// <summary>The public members of a class to which view files can refer, looked up on first use.</summary>
public sealed class MemberTable
{
    private const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;

    private static readonly ConcurrentDictionary<Type, MemberTable> Tables = [];

    private readonly Type _type;
    private readonly ConcurrentDictionary<string, Property?> _properties = [];
    private readonly ConcurrentDictionary<string, MethodInfo?> _methods = [];

    private MemberTable(Type type) => _type = type;

    public static MemberTable Of(Type type) => Tables.GetOrAdd(type, static type => new MemberTable(type));

    /// <summary>Finds a readable property.</summary>
    public Property? FindProperty(string name) => _properties.GetOrAdd(name, static (name, type) =>
    {
        // A derived class may hide a property by one of another type.
        var properties = type.GetProperties(Public).Where(property => property.Name == name && property.GetMethod is { IsPublic: true });
        return properties.OrderByDescending(property => Depth(property.DeclaringType)).FirstOrDefault() is { } property ? Property.Create(property) : null;
    }, _type);

    /// <summary>Looks up all properties in advance, so that bindings don't have to wait for it later.</summary>
    public void FindProperties()
    {
        foreach (var property in _type.GetProperties(Public))
        {
            if (property.GetIndexParameters().Length == 0)
                FindProperty(property.Name);
        }
    }

    /// <summary>Finds a parameterless method.</summary>
    public MethodInfo? FindMethod(string name) => _methods.GetOrAdd(name, static (name, type) => type.GetMethod(name, Public, []), _type);

    private static int Depth(Type? type) => type is null ? 0 : Depth(type.BaseType) + 1;
}
