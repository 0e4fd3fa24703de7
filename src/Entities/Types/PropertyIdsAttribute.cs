using System.Reflection;

namespace Game.Common.Entities;

/// <summary>
/// Generated for replicated classes. Lists the replicated members in the order of their property ids, which are the same on both sides of a
/// match.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class PropertyIdsAttribute(params string[] members) : Attribute
{
    public string[] Members { get; } = members;

    internal static IReadOnlyDictionary<string, int>? Read(Type type) =>
        type.GetCustomAttribute<PropertyIdsAttribute>(false)?.Members
            .Select(static (name, position) => (name, position))
            .ToDictionary(static item => item.name, static item => item.position + 1);
}
