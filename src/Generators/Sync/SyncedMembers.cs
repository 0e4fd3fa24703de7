using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Sync;

/// <summary>The replicated members of a class in the order of their ids: its own as declared, then those of its base classes.</summary>
internal static class SyncedMembersExtension
{
    public static IEnumerable<IPropertySymbol> SyncedMembers(this INamedTypeSymbol type)
    {
        var names = new HashSet<string>();
        for (var current = type; current is not null; current = current.BaseType)
        {
            foreach (var property in current.GetMembers().OfType<IPropertySymbol>())
            {
                // An override without the attribute removes the member. Dictionaries are left out, since only their items are sent.
                if (names.Add(property.Name) && property.HasAttribute(EntityNames.Sync) && property.Type.Name != "MDictionary")
                    yield return property;
            }
        }
    }
}
