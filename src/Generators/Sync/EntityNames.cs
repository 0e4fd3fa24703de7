/*
 * Holds the names by which the generators recognize the entity framework in a compilation, with
 * the symbol tests built on them. They are matched as text, so renaming a framework type compiles
 * here but stops the match.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Sync;

/// <summary>The names in the entity framework that the generators use.</summary>
internal static class EntityNames
{
    public const string Space = "Game.Common.Entities";
    public const string Entity = $"{Space}.IEntity";
    public const string Signal = $"{Space}.SignalBase";
    public const string Sync = $"{Space}.SyncAttribute";
    public const string Reads = $"{Space}.ReadsAttribute";
    public const string Weaved = $"{Space}.AssemblyIsWeavedAttribute";
    public const string ServerEntity = $"{Space}.BaseServerEntityAttribute";
    public const string ClientEntity = $"{Space}.BaseClientEntityAttribute";
    /// <summary>
    /// The suffix is the metadata notation for one type parameter.
    /// </summary>
    public const string TypeBuilder = $"{Space}.TypeSubscriptionBuilder`1";

    /// <summary>The attributes that make a property report its changes.</summary>
    public static readonly string[] Markers = ["Sync", "Tracked", "Owner", "Owns", "OneToOne"];

    /// <summary>
    /// Each short name is expanded first, for example "Sync" to
    /// "Game.Common.Entities.SyncAttribute".
    /// </summary>
    public static bool IsTracked(IPropertySymbol property) =>
        Markers.Any(marker => property.HasAttribute($"{Space}.{marker}Attribute"));

    public static bool IsSignal(ITypeSymbol type) => type.IsOrDerivesFrom(Signal);

    /// <summary>
    /// A type parameter counts as an entity if one of its constraints does. The interface has its
    /// own case because AllInterfaces doesn't include the type itself. Comparing the short name
    /// first saves building full names for unrelated interfaces.
    /// </summary>
    public static bool IsEntity(ITypeSymbol? type) => type switch
    {
        null => false,
        ITypeParameterSymbol parameter => parameter.ConstraintTypes.Any(IsEntity),
        INamedTypeSymbol named when SymbolNames.FullName(named) == Entity => true,
        _ => type.AllInterfaces.Any(static contract => contract.Name == "IEntity" && SymbolNames.FullName(contract) == Entity),
    };

    /// <summary>Whether the assembly exports what its computed members read.</summary>
    public static bool IsWeaved(IAssemblySymbol assembly) => assembly.HasAttribute(Weaved);
}
