using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Sync;

/// <summary>The replicated members of a class in the order of their ids: its own by declaration, then those of its bases.</summary>
internal static class SyncedMembersExtension
{
    public static IEnumerable<IPropertySymbol> SyncedMembers(this INamedTypeSymbol type)
    {
        var names = new HashSet<string>();
        for (var current = type; current is not null; current = current.BaseType)
        {
            foreach (var property in current.GetMembers().OfType<IPropertySymbol>())
            {
                // An override without the marker takes the member out of the class. Of a dictionary only its items travel.
                if (names.Add(property.Name) && property.HasAttribute(EntityNames.Sync) && property.Type.Name != "MDictionary")
                    yield return property;
            }
        }
    }
}
