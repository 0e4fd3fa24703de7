using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

/// <summary>One member of a wire record.</summary>
internal sealed record MemberModel(string Name, string Codec);

/// <summary>The place of a class in a family.</summary>
internal sealed record SubtypeModel(string Family, string CodeType, string CodeValueType, string Code);

internal sealed record RecordModel(
    PartialType Type,
    string Name,
    bool IsValueType,
    EquatableArray<MemberModel> Members,
    SubtypeModel? Subtype,
    EquatableArray<DiagnosticInfo> Diagnostics)
{
    private const string Proto = "global::" + CodecNames.Space;

    public static RecordModel? Read(GeneratorAttributeSyntaxContext context)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        if (type.IsAbstract)
            return null;
        var diagnostics = new List<DiagnosticInfo>();
        var location = context.TargetNode.GetLocation();
        var members = ReadMembers(type, location, diagnostics).ToEquatableArray();
        return new RecordModel(
            PartialType.Of(type), CodecNames.TypeName(type), type.IsValueType, members,
            ReadSubtype(type, location, diagnostics), diagnostics.ToEquatableArray());
    }

    public void Write(SourceWriter writer)
    {
        var absent = IsValueType ? "" : "?";
        var self = Type.Headers[Type.Headers.Count - 1];
        using (writer.Open($"{self} : {Proto}.IProtoRecord<{Name}>"))
        {
            using (writer.Open($"public static {Name}{absent} ReadProto({Proto}.PlayerProto.Reader reader)"))
            {
                writer.Line(IsValueType
                    ? $"reader.BeginValue<{Name}>({Members.Count});"
                    : $"if (!reader.BeginRecord<{Name}>({Members.Count})) return null;");
                writer.Line($"var value = new {Name}();");
                foreach (var member in Members)
                    writer.Line($"value.{member.Name} = {member.Codec}.Read(reader)!;");
                writer.Line("reader.EndRecord();").Line("return value;");
            }

            using (writer.Open($"public static void WriteProto({Proto}.PlayerProto.Writer writer, {Name}{absent} value)"))
            {
                if (!IsValueType)
                    writer.Line("if (value is null) { writer.WriteNull(); return; }");
                writer.Line($"writer.WriteArrayHeader({Members.Count});");
                foreach (var member in Members)
                    writer.Line($"{member.Codec}.Write(writer, value.{member.Name});");
            }

            if (Subtype is null)
                return;
            writer.Line($"public override {Subtype.CodeType} ClassType => ({Subtype.CodeType})({Subtype.Code});");
            using (writer.Open($"public override void WriteInner({Proto}.PlayerProto.Writer writer)"))
                writer.Line($"writer.Write(({Subtype.CodeValueType})({Subtype.Code}));").Line("WriteProto(writer, this);");
        }
    }

    private static IEnumerable<MemberModel> ReadMembers(INamedTypeSymbol type, Location location, List<DiagnosticInfo> diagnostics)
    {
        var lines = new Stack<INamedTypeSymbol>();
        for (var current = type; current is { SpecialType: SpecialType.None }; current = current.BaseType)
            lines.Push(current);
        foreach (var declaring in lines)
        {
            var sent = declaring.GetMembers().Where(IsSent).ToArray();
            if (sent.SelectMany(static member => member.Locations).Select(static at => at.SourceTree).Distinct().Count() > 1)
                diagnostics.Add(DiagnosticInfo.At(location, WireDiagnostics.Scattered, declaring.Name));
            foreach (var member in sent)
            {
                var memberType = member is IFieldSymbol field ? field.Type : ((IPropertySymbol)member).Type;
                var codec = CodecNames.Of(memberType);
                if (codec is null)
                {
                    diagnostics.Add(DiagnosticInfo.At(
                        LocationOf(member, location), WireDiagnostics.NoCodec, $"{declaring.Name}.{member.Name}", memberType.ToDisplayString()));
                }
                else if (member is IFieldSymbol { IsReadOnly: true } or IPropertySymbol { SetMethod: null or { IsInitOnly: true } })
                {
                    diagnostics.Add(DiagnosticInfo.At(
                        LocationOf(member, location), WireDiagnostics.NotSettable, $"{declaring.Name}.{member.Name}"));
                }
                else
                {
                    yield return new MemberModel(member.Name, codec);
                }
            }
        }
    }

    private static Location LocationOf(ISymbol member, Location fallback) =>
        member.Locations.FirstOrDefault(static location => location.IsInSource) ?? fallback;

    private static bool IsSent(ISymbol member) =>
        member is { IsStatic: false, DeclaredAccessibility: Accessibility.Public }
        && !member.HasAttribute(CodecNames.NotSent)
        && member switch
        {
            IFieldSymbol field => !field.IsImplicitlyDeclared,
            // Only a property with storage of its own; elsewhere that cannot be seen, and a setter has to do.
            IPropertySymbol { IsIndexer: false, IsOverride: false } property => property.Locations.Any(static at => at.IsInSource)
                ? property.ContainingType.GetMembers().OfType<IFieldSymbol>()
                    .Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property))
                : property.SetMethod is { DeclaredAccessibility: Accessibility.Public },
            _ => false,
        };

    private static SubtypeModel? ReadSubtype(INamedTypeSymbol type, Location location, List<DiagnosticInfo> diagnostics)
    {
        if (type.FindAttribute(CodecNames.Subtype) is not { } subtype)
            return null;
        if (subtype.ConstructorArguments.FirstOrDefault() is not { Value: { } value } code)
            return null;
        for (var family = type.BaseType; family is not null; family = family.BaseType)
        {
            if (family.FindAttribute(CodecNames.Family) is { } marker
                && marker.ConstructorArguments[1].Value is INamedTypeSymbol codeType
                && SymbolEqualityComparer.Default.Equals(codeType, code.Type))
            {
                return new SubtypeModel(
                    CodecNames.TypeName(family), CodecNames.TypeName(codeType), CodecNames.TypeName(codeType.EnumUnderlyingType!),
                    value.ToString());
            }
        }

        diagnostics.Add(DiagnosticInfo.At(location, WireDiagnostics.NoFamily, type.Name));
        return null;
    }
}
