/*
 * Turns the symbol of a marked class or struct into a RecordModel, which holds only finished
 * snippets, names and diagnostics for RecordSource to write out. Members and Copies go through the
 * data members and ask one shared Codecs instance for each type, which collects the collection
 * types on the way. Subtype finds the family and checks the code against it. Problems don't stop
 * the reading: they are added to _diagnostics, and the member or subtype concerned is left out of
 * the model.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>Reads the declaration of one record into a model of its codecs.</summary>
internal sealed class RecordDeclaration
{
    private readonly INamedTypeSymbol _type;
    private readonly Codecs _codecs = new();
    private readonly List<DiagnosticInfo> _diagnostics = [];

    private RecordDeclaration(INamedTypeSymbol type) => _type = type;

    /// <summary>Returns null for an abstract class, which only passes its members on to derived ones.</summary>
    public static RecordModel? Read(GeneratorAttributeSyntaxContext context, CancellationToken cancellation) =>
        context.TargetSymbol is INamedTypeSymbol { IsAbstract: false } type ? new RecordDeclaration(type).Read() : null;

    /// <summary>
    /// The order of the arguments matters. Members and Copies are lazy iterators that fill _codecs
    /// and _diagnostics while they are enumerated, and Subtype may report too, so the collections
    /// and the diagnostics must come last.
    /// </summary>
    private RecordModel Read() => new(
        PartialType.Of(_type),
        _type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
        WireTypes.EntityName(_type),
        _type.IsValueType,
        Contains(_type, _type, new HashSet<ITypeSymbol>(SymbolEqualityComparer.Default)),
        Members().ToEquatableArray(),
        Subtype(),
        Copies().ToEquatableArray(),
        _codecs.Collections.ToEquatableArray(),
        _diagnostics.ToEquatableArray());

    private IEnumerable<MemberModel> Members()
    {
        // Holds the file of the first sent member for each declaring type. A base class and a
        // derived class may therefore lie in different files, but the sent members of a single
        // class may not.
        var files = new Dictionary<ISymbol, string?>(SymbolEqualityComparer.Default);
        foreach (var member in _type.DataMembers().Where(WireTypes.IsSent))
        {
            // A member from a referenced assembly has no syntax tree, so its file is null. All
            // such members of a type compare equal and pass the check.
            var file = member.Locations[0].SourceTree?.FilePath;
            if (!files.TryGetValue(member.ContainingType, out var first))
                files.Add(member.ContainingType, first = file);

            if (file != first)
                Report(member, WireDiagnostics.SeveralFiles, member.ContainingType.Name, member.Name);
            else if (!member.CanBeSetIn(_type))
                Report(member, WireDiagnostics.ReadOnly, NameOf(member));
            else if (_codecs.Of(member.DataType()) is not { } codec)
                Report(member, WireDiagnostics.NoCodec, NameOf(member), member.DataType().ToDisplayString());
            else
                yield return new MemberModel($"{codec.WriteOf($"value.{member.Name}")};", $"value.{member.Name} = {Read(member, codec)};");
        }
    }

    /// <summary>
    /// If another member holds the subtype code of this one, the code is read straight into it
    /// through "(reader, out value.X)". Otherwise the existing value is reused where the codec can
    /// do that.
    /// </summary>
    private string Read(ISymbol member, Codec codec) => _type.DataMembers().FirstOrDefault(other => other.IsSubtypeOf(member)) is { } subtype
        ? codec.Read.Replace("(reader)", $"(reader, out value.{subtype.Name})")
        : codec.ReadAgain?.Replace("$", $"value.{member.Name}") ?? codec.Read;

    private SubtypeModel? Subtype()
    {
        // If the code was renamed in the enumeration, there is no value here, and the compiler reports the error.
        if (_type.FindAttribute(WireNames.Subtype)?.ConstructorArguments.FirstOrDefault() is not { Type: INamedTypeSymbol codeType, Value: { } code })
            return null;
        // The family need not be the direct base class, so the search climbs until it finds one or
        // runs out of bases.
        var family = _type.BaseType;
        while (family is not null && !family.IsFamily())
            family = family.BaseType;
        var familyCodes = family?.FindAttribute(WireNames.Family)!.ConstructorArguments.LastOrDefault().Value as ITypeSymbol;
        // This also covers a missing family: familyCodes is then null and can't equal codeType.
        // Past this check family is not null.
        if (!SymbolEqualityComparer.Default.Equals(codeType, familyCodes))
        {
            Report(_type, WireDiagnostics.NoFamily, _type.Name, codeType.ToDisplayString());
            return null;
        }
        return new SubtypeModel(
            family!.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            codeType.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            codeType.EnumUnderlyingType!.ToDisplayString(),
            code.ToString(),
            IsPublic(_type),
            DiagnosticInfo.At(_type.Locations[0], WireDiagnostics.SameCode));
    }

    /// <summary>Returns the assignments of a deep copy, if the type implements the interface for it without writing the method itself.</summary>
    private IEnumerable<string> Copies()
    {
        // Only an interface on the type's own list counts, not an inherited one, and a handwritten
        // DeepClone takes precedence.
        if (!_type.Interfaces.Any(contract => contract.IsCloneableTo(_type)) || !_type.GetMembers("DeepClone").IsEmpty)
            yield break;
        // Members that are not sent are copied as well. Those without a setter are skipped,
        // because the copies are assigned in an object initializer.
        foreach (var member in _type.DataMembers()
            .Where(static member => member is IFieldSymbol { IsReadOnly: false } or IPropertySymbol { SetMethod: not null }))
        {
            var type = member.DataType();
            // If the copy is just the member's name, null needs no care. Otherwise a nullable
            // member is tested first, so a byte[]? called Data gives "Data = Data is null ? null :
            // (byte[])Data.Clone()".
            if (_codecs.Of(type)?.CopyOf(member.Name) is not { } copy)
                Report(member, WireDiagnostics.NoCopy, NameOf(member), type.ToDisplayString());
            else if (copy != member.Name && type.NullableAnnotation == NullableAnnotation.Annotated)
                yield return $"{member.Name} = {member.Name} is null ? null : {copy}";
            else
                yield return $"{member.Name} = {copy}";
        }
    }

    /// <summary>Reports a member. Those of other projects have no location in this one, so the type is reported instead.</summary>
    private void Report(ISymbol symbol, DiagnosticDescriptor descriptor, params string[] arguments) =>
        _diagnostics.Add(DiagnosticInfo.At((symbol.Locations[0].IsInSource ? symbol : _type).Locations[0], descriptor, arguments));

    private static string NameOf(ISymbol member) => $"{member.ContainingType.Name}.{member.Name}";

    /// <summary>
    /// A public type nested in a non-public one can't be reached from outside, so all the enclosing
    /// types are checked.
    /// </summary>
    private static bool IsPublic(INamedTypeSymbol type) =>
        type.DeclaredAccessibility == Accessibility.Public && (type.ContainingType is null || IsPublic(type.ContainingType));

    /// <summary>Whether a record can contain itself. Families in between don't count, since they limit the depth themselves.</summary>
    private static bool Contains(ITypeSymbol type, ITypeSymbol searched, HashSet<ITypeSymbol> seen)
    {
        // Arrays and generic types are looked through, so a class Node with a List<Node> counts as
        // recursive. The set of seen records ends the search when other records form a cycle that
        // doesn't include the searched one.
        return type switch
        {
            IArrayTypeSymbol array => Reaches(array.ElementType),
            INamedTypeSymbol { IsGenericType: true } generic => generic.TypeArguments.Any(Reaches),
            _ => type.IsRecord() && seen.Add(type) && type.DataMembers().Where(WireTypes.IsSent).Any(member => Reaches(member.DataType())),
        };

        // The comparison comes before the descent, since the searched type is itself in the set of
        // seen ones by then and would be passed over.
        bool Reaches(ITypeSymbol memberType) => SymbolEqualityComparer.Default.Equals(memberType, searched) || Contains(memberType, searched, seen);
    }
}
