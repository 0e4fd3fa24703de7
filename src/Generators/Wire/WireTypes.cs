using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>Reads the attributes and members of types that can be sent.</summary>
internal static class WireTypes
{
    public static bool IsRecord(this ITypeSymbol type) => type.HasAttribute(WireNames.Record) || type.HasAttribute(WireNames.Subtype);

    public static bool IsFamily(this ITypeSymbol type) => type.HasAttribute(WireNames.Family);

    /// <summary>Whether the interface declares deep copies of the type.</summary>
    public static bool IsCloneableTo(this INamedTypeSymbol contract, ITypeSymbol type) =>
        SymbolNames.FullName(contract) == WireNames.Cloneable && SymbolEqualityComparer.Default.Equals(contract.TypeArguments[0], type);

    /// <summary>Returns the stored public members of a type, those of base classes first.</summary>
    public static IEnumerable<ISymbol> DataMembers(this ITypeSymbol type) => type is { SpecialType: SpecialType.None }
        ? (type.BaseType?.DataMembers() ?? []).Concat(type.GetMembers().Where(IsData))
        : [];

    public static bool IsSent(this ISymbol member) => !member.HasAttribute(WireNames.NotSent);

    /// <summary>Whether a member that is not sent receives the subtype code of another one.</summary>
    public static bool IsSubtypeOf(this ISymbol member, ISymbol other) =>
        member.FindAttribute(WireNames.NotSent)?.NamedArguments.Any(argument => argument.Value.Value as string == other.Name) == true;

    public static ITypeSymbol DataType(this ISymbol member) => member is IFieldSymbol field ? field.Type : ((IPropertySymbol)member).Type;

    /// <summary>Whether code inside the type can set the member.</summary>
    public static bool CanBeSetIn(this ISymbol member, ITypeSymbol type) => member switch
    {
        IFieldSymbol field => !field.IsReadOnly,
        IPropertySymbol { SetMethod: { IsInitOnly: false } setter } =>
            setter.DeclaredAccessibility == Accessibility.Public || SymbolEqualityComparer.Default.Equals(member.ContainingType, type),
        _ => false,
    };

    /// <summary>Returns the name for error messages: outer types and type joined by dots, items of collections in angle brackets.</summary>
    public static string EntityName(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => $"{EntityName(array.ElementType)}[]",
        INamedTypeSymbol { IsGenericType: true } generic =>
            $"{SymbolNames.FullName(generic).Split('`')[0]}<{string.Join(", ", generic.TypeArguments.Select(EntityName))}>",
        INamedTypeSymbol named => SymbolNames.FullName(named).Replace('+', '.'),
        _ => type.Name,
    };

    private static bool IsData(this ISymbol member) => member is { IsStatic: false, DeclaredAccessibility: Accessibility.Public } && member switch
    {
        IFieldSymbol => true,
        // An override is left out if a base class already stores the value.
        IPropertySymbol { IsIndexer: false } property => property.OverriddenProperty?.IsData() != true && IsStored(property),
        _ => false,
    };

    // The backing fields of other assemblies aren't visible, nor those that another generator writes.
    private static bool IsStored(IPropertySymbol property) => property.DeclaringSyntaxReferences.IsEmpty
        ? property.SetMethod is not null
        : property is { IsPartialDefinition: true, PartialImplementationPart: null } || property.ContainingType.GetMembers().OfType<IFieldSymbol>()
            .Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property));
}
