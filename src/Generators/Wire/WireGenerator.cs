using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>
/// Writes reader, writer and size check of wire records, and registers the members of families. For
/// <code>[ProtoRecord] public partial class ProfileChampEntry { public short League; public List&lt;int&gt;? Places; }</code>
/// the class implements <c>IProtoRecord</c>: an array of two items, each by the codec of its type.
/// </summary>
[Generator]
internal sealed class WireGenerator : IIncrementalGenerator
{
    private const string Proto = "global::" + CodecNames.Space;

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var plain = Find(context, CodecNames.Record);
        var subtypes = Find(context, CodecNames.Subtype);
        context.RegisterSourceOutput(plain, WriteRecord);
        context.RegisterSourceOutput(subtypes, WriteRecord);
        context.RegisterSourceOutput(subtypes.Collect(), static (output, all) => WriteRegistration(output, all));
        context.RegisterSourceOutput(
            context.SyntaxProvider.ForAttributeWithMetadataName(CodecNames.Family, static (_, _) => true, static (found, _) => FamilyModel.Read(found))
                .Where(static family => family is not null),
            static (output, family) => output.AddSource($"{family!.Type.FileName}.Family.g.cs", family.Write()));
    }

    private static IncrementalValuesProvider<RecordModel> Find(IncrementalGeneratorInitializationContext context, string attribute) =>
        context.SyntaxProvider
            .ForAttributeWithMetadataName(attribute, static (_, _) => true, static (found, _) => RecordModel.Read(found))
            .Where(static record => record is not null)!;

    private static void WriteRecord(SourceProductionContext output, RecordModel record)
    {
        foreach (var diagnostic in record.Diagnostics)
            diagnostic.Report(output);
        var writer = new SourceWriter();
        record.Type.WriteAround(writer, record.Write);
        output.AddSource($"{record.Type.FileName}.Wire.g.cs", writer.ToString());
    }

    private static void WriteRegistration(SourceProductionContext output, IReadOnlyList<RecordModel> records)
    {
        var writer = new SourceWriter();
        var taken = new Dictionary<(string Family, string Code), string>();
        using (writer.Open("file static class WireSubtypes"))
        {
            writer.Line("[global::System.Runtime.CompilerServices.ModuleInitializer]");
            using (writer.Open("internal static void Register()"))
            {
                foreach (var record in records)
                {
                    if (record.Subtype is not { } subtype)
                        continue;
                    if (taken.TryGetValue((subtype.Family, subtype.Code), out var other))
                    {
                        output.ReportDiagnostic(Diagnostic.Create(WireDiagnostics.DuplicateCode, Location.None, record.Name, subtype.Code, other));
                        continue;
                    }

                    taken.Add((subtype.Family, subtype.Code), record.Name);
                    writer.Line($"{Proto}.ProtoFamily<{subtype.Family}>.Register<{record.Name}>({subtype.Code});");
                }
            }
        }

        if (taken.Count > 0)
            output.AddSource("WireSubtypes.g.cs", writer.ToString());
    }

    private sealed record FamilyModel(PartialType Type, string Name, string Code, string CodeType, string CodeCodec)
    {
        public static FamilyModel? Read(GeneratorAttributeSyntaxContext context)
        {
            var type = (INamedTypeSymbol)context.TargetSymbol;
            var arguments = context.Attributes[0].ConstructorArguments;
            if (arguments.Length != 2 || arguments[1].Value is not INamedTypeSymbol { EnumUnderlyingType: { } underlying } codeType)
                return null;
            return new FamilyModel(
                PartialType.Of(type), CodecNames.TypeName(type), arguments[0].Value!.ToString(), CodecNames.TypeName(codeType),
                CodecNames.Of(underlying)!);
        }

        public string Write()
        {
            var writer = new SourceWriter();
            Type.WriteAround(writer, _ =>
            {
                var interfaces = $"{Proto}.IProtoFamily<{Name}>, {Proto}.IProtoPolyMessage<{CodeType}>";
                using (writer.Open($"{Type.Headers[Type.Headers.Count - 1]} : {interfaces}"))
                {
                    writer.Line($"static byte {Proto}.IProtoFamily<{Name}>.FamilyCode => {Code};");
                    writer.Line($"static int {Proto}.IProtoFamily<{Name}>.ReadSubtypeCode({Proto}.PlayerProto.Reader reader) => {CodeCodec}.Read(reader);");
                    writer.Line($"public abstract {CodeType} ClassType {{ get; }}");
                    writer.Line($"public abstract void WriteInner({Proto}.PlayerProto.Writer writer);");
                }
            });
            return writer.ToString();
        }
    }
}
