using System.Collections.Concurrent;
using System.Reflection;

namespace Game.Common.Entities;

/// <summary>What the framework asks of types and members. All answers hold for the whole process.</summary>
public static class ReflectionExtensions
{
    private static readonly ConcurrentDictionary<MemberInfo, object[]> Attributes = [];

    /// <summary>Whether a value of the type fits where the base is expected; an open generic base matches each form of it.</summary>
    public static bool IsDerivedFrom(this Type type, Type baseType) =>
        baseType.IsGenericTypeDefinition ? type.IsDerivedFromGeneric(baseType) : baseType.IsAssignableFrom(type);

    public static bool IsDerivedFrom<T>(this Type type) => typeof(T).IsAssignableFrom(type);

    public static bool IsDerivedFromGeneric(this Type type, Type genericType)
    {
        if (!genericType.IsGenericTypeDefinition)
            return false;
        if (type.GetInterfaces().Any(IsForm))
            return true;
        for (var current = type; current is not null; current = current.BaseType)
        {
            if (IsForm(current))
                return true;
        }
        return false;

        bool IsForm(Type candidate) => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == genericType;
    }

    /// <summary>Whether the member itself carries the attribute or one derived from it.</summary>
    public static bool HasAttribute<TAttribute>(this MemberInfo member)
        where TAttribute : Attribute =>
        Attributes.GetOrAdd(member, static member => member.GetCustomAttributes(false)).Any(static attribute => attribute is TAttribute);

    public static string GetReadableName(this Type type)
    {
        if (!type.IsGenericType)
            return type.Name;
        return $"{TypeNameFormatter.WithoutArity(type.Name)}<{string.Join(",", type.GetGenericArguments().Select(GetReadableName))}>";
    }

    /// <summary>The class that declares the accessor: for an override the overriding one.</summary>
    public static Type DeclaringTypeStrong(this PropertyInfo property) =>
        (property.GetGetMethod(true) ?? property.GetSetMethod(true))!.DeclaringType!;
}
