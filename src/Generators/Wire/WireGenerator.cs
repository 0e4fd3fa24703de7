/*
 * Turns attributed types into C# source through incremental pipelines: a codec file for each
 * record or subtype, a file for each family, and shared files for shapes, collections and family
 * members. Find collects the models of one attribute, and the record pipeline merges plain records
 * with subtypes so that both get codecs. The shapes and collections files derive from that merged
 * stream, while the family members come from the subtypes and from attributes on referenced
 * assemblies. Diagnostics travel inside the models, because they can only be reported in the
 * output callbacks.
 */
using System.Collections.Immutable;
using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>
/// Generates the reader and writer of each marked class or struct:
/// <code>
/// [ProtoRecord]
/// public partial class Progress { public int Level; public List&lt;int&gt;? Rewards; }
///
/// Progress.WriteProto(writer, progress);
/// var progress = Progress.ReadProto(reader);
/// </code>
/// </summary>
[Generator]
internal sealed class WireGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var subtypes = Find(context, WireNames.Subtype, RecordDeclaration.Read);
        // Combine pairs two single values, so both sides arrive as collected arrays, and
        // SelectMany splits the joined array again. With 3 records and 2 subtypes, the output
        // below runs for 5 separate models.
        var records = Find(context, WireNames.Record, RecordDeclaration.Read).Combine(subtypes)
            .SelectMany(static (combined, _) => combined.Left.AddRange(combined.Right));
        context.RegisterSourceOutput(records, static (context, record) =>
        {
            foreach (var diagnostic in record.Diagnostics)
                diagnostic.Report(context);
            // Hint names must be unique within a generator, so the suffix keeps this file apart
            // from the Family file of a type with the same FileName.
            context.AddSource($"{record.Type.FileName}.Wire.g.cs", RecordSource.Write(record));
        });

        context.RegisterSourceOutput(records.Collect(), static (context, records) =>
        {
            if (!records.IsEmpty)
                context.AddSource("ProtoShapes.g.cs", RecordSource.WriteShapes(records));
        });

        // Several records can use the same collection type, but the shared class needs one codec
        // for each name. If two records both hold a list of int, the grouping keeps the first
        // entry only.
        var collections = records
            .SelectMany(static (record, _) => record.Collections)
            .Collect()
            .Select(static (types, _) => types.GroupBy(static type => type.Name).Select(static same => same.First()).ToEquatableArray());
        context.RegisterSourceOutput(collections, static (context, collections) =>
        {
            if (collections.Count > 0)
                context.AddSource("ProtoCollections.g.cs", CollectionSource.Write(collections));
        });

        var families = Find(context, WireNames.Family, ReadFamily).SelectMany(static (models, _) => models);
        context.RegisterSourceOutput(families, static (context, family) =>
        {
            // Problem is null for a valid code type. The source is written either way, so a wrong
            // code type doesn't add errors about missing generated members.
            family.Problem?.Report(context);
            context.AddSource($"{family.Type.FileName}.Family.g.cs", FamilySource.Write(family));
        });

        var members = subtypes.Select(static (records, _) => records.Where(static record => record.Subtype is not null).ToEquatableArray());
        // The compilation changes with nearly every edit, so this step reruns often. Its result is
        // a plain array of type names, which lets the output below be skipped while the names stay
        // equal.
        var referenced = context.CompilationProvider.Select(static (compilation, _) => MembersOfReferences(compilation).ToEquatableArray());
        context.RegisterSourceOutput(members.Combine(referenced), static (context, combined) => WriteMembers(context, combined.Left, combined.Right));
    }

    private static void WriteMembers(SourceProductionContext context, EquatableArray<RecordModel> members, EquatableArray<string> referenced)
    {
        // Codes have to be unique within a family only, hence the pair as key. Three members that
        // share a code give two diagnostics, each naming the first member as the other party.
        foreach (var same in members.GroupBy(static record => (record.Subtype!.Family, record.Subtype.Code)))
        {
            foreach (var second in same.Skip(1))
            {
                var arguments = new[] { second.Entity, same.First().Entity, same.Key.Code }.ToEquatableArray();
                (second.Subtype!.SameCode with { Arguments = arguments }).Report(context);
            }
        }
        // A project without subtypes of its own still gets the file if a referenced assembly
        // brings members.
        if (members.Count + referenced.Count > 0)
            context.AddSource("ProtoFamilyMembers.g.cs", FamilySource.WriteMembers(members, referenced));
    }

    private static IncrementalValueProvider<ImmutableArray<T>> Find<T>(
        IncrementalGeneratorInitializationContext context, string attribute, Func<GeneratorAttributeSyntaxContext, CancellationToken, T?> read)
        where T : class => context.SyntaxProvider
            .ForAttributeWithMetadataName(attribute, static (_, _) => true, read)
            .Where(static model => model is not null)
            .Collect()!;

    private static FamilyModel? ReadFamily(GeneratorAttributeSyntaxContext context, CancellationToken cancellation)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        var arguments = context.Attributes[0].ConstructorArguments;
        // An attribute without arguments, as while it is being typed, gives a default constant
        // whose Value is null. The method then returns null, and Find drops the model.
        if (arguments.LastOrDefault().Value is not INamedTypeSymbol codeType)
            return null;
        // A code type that isn't an enum has no underlying type, so it gets the same diagnostic as
        // an enum that is neither byte nor int.
        return new FamilyModel(
            PartialType.Of(type),
            type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            WireTypes.EntityName(type),
            arguments[0].Value!.ToString(),
            codeType.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
            codeType.EnumUnderlyingType?.SpecialType is SpecialType.System_Byte or SpecialType.System_Int32
                ? null
                : DiagnosticInfo.At(type.Locations[0], WireDiagnostics.CodeWidth, type.Name));
    }

    /// <summary>
    /// References without the attribute give null here, which OfType removes together with values
    /// that aren't named types.
    /// </summary>
    private static IEnumerable<string> MembersOfReferences(Compilation compilation) => compilation.SourceModule.ReferencedAssemblySymbols
        .Select(static assembly => assembly.FindAttribute(WireNames.Members)?.ConstructorArguments[0].Value)
        .OfType<INamedTypeSymbol>()
        .Select(static type => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat));
}
