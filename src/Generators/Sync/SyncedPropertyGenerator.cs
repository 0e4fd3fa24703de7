using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Sync;

/// <summary>
/// Generates the setters of entity properties that report their changes. For
/// <code>[Sync] public partial int Health { get; set; }</code>
/// the setter does nothing if the value is equal. Otherwise it lets the node save the values of the rules that read the property, stores the
/// value, and reports the change to the node. <c>OnHealthChanging(ref int value)</c> can change the value before the comparison;
/// <c>OnHealthChanged(int value)</c> runs before the change is reported.
/// </summary>
[Generator]
internal sealed class SyncedPropertyGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var properties = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => IsCandidate(node), Read)
            .SelectMany(static (property, _) => property is null ? Enumerable.Empty<PropertyModel>() : [property])
            .Collect()
            .SelectMany(static (all, _) => all.GroupBy(static property => property.Type).Select(static group =>
                new TypeModel(group.Key, group.ToEquatableArray())));
        context.RegisterSourceOutput(properties, Write);
    }

    private static bool IsCandidate(SyntaxNode node) =>
        node is PropertyDeclarationSyntax { AttributeLists.Count: > 0 } property
        && property.AttributeLists.SelectMany(static list => list.Attributes).Any(static attribute =>
            EntityNames.Markers.Contains(LastName(attribute.Name).Replace("Attribute", "")));

    private static string LastName(NameSyntax name) => name switch
    {
        QualifiedNameSyntax qualified => qualified.Right.Identifier.Text,
        SimpleNameSyntax simple => simple.Identifier.Text,
        _ => "",
    };

    private static PropertyModel? Read(GeneratorSyntaxContext context, CancellationToken cancellation)
    {
        var syntax = (PropertyDeclarationSyntax)context.Node;
        if (context.SemanticModel.GetDeclaredSymbol(syntax, cancellation) is not { } property || !EntityNames.IsTracked(property))
            return null;
        var type = PartialType.Of(property.ContainingType);
        var declaration = PartialProperty.Of(property, syntax);
        if (!property.IsPartialDefinition)
        {
            // A signal is set once, by the container.
            return EntityNames.IsSignal(property.Type)
                ? null
                : new PropertyModel(
                    type, declaration, DiagnosticInfo.At(syntax.Identifier.GetLocation(), SyncDiagnostics.NotPartial, property.Name));
        }
        return new PropertyModel(type, declaration, null)
        {
            Declaring = property.ContainingType.ToDisplayString(SymbolNames.Qualified),
            // A derived class can override the getter. Its result is what others see, not the stored value.
            IsVirtual = property.IsVirtual || property.IsOverride,
            IsReference = property.Type.IsReferenceType
                && !HasEqualityOperator(property.Type)
                && property.Type.GetMembers(nameof(Equals)).IsEmpty,
            HasEquality = HasEqualityOperator(property.Type),
            IsAlways = property.FindAttribute(EntityNames.Sync) is { } sync
                && sync.NamedArguments.Any(static argument => argument is { Key: "Always", Value.Value: true }),
        };
    }

    private static bool HasEqualityOperator(ITypeSymbol type) =>
        type.SpecialType is not SpecialType.None
        || type.TypeKind == TypeKind.Enum
        || (type is INamedTypeSymbol { OriginalDefinition.SpecialType: SpecialType.System_Nullable_T } nullable
            && HasEqualityOperator(nullable.TypeArguments[0]))
        || type.GetMembers(WellKnownMemberNames.EqualityOperatorName).Length > 0;

    private static void Write(SourceProductionContext context, TypeModel type)
    {
        foreach (var property in type.Properties)
            property.Diagnostic?.Report(context);
        var writer = new SourceWriter();
        type.Type.Write(writer, _ =>
        {
            foreach (var property in type.Properties.Where(static property => property.Diagnostic is null))
                property.Write(writer);
        });
        context.AddSource($"{type.Type.FileName}.Properties.g.cs", writer.ToString());
    }

    private sealed record TypeModel(PartialType Type, EquatableArray<PropertyModel> Properties);

    private sealed record PropertyModel(PartialType Type, PartialProperty Declaration, DiagnosticInfo? Diagnostic)
    {
        public string Declaring { get; init; } = "";

        public bool IsVirtual { get; init; }

        public bool IsReference { get; init; }

        public bool HasEquality { get; init; }

        public bool IsAlways { get; init; }

        private string Name => Declaration.Name;

        private string ValueType => Declaration.ValueType;

        public void Write(SourceWriter writer)
        {
            var current = IsVirtual ? Name : "field";
            writer.Line($"private static readonly int __{Name} = global::{EntityNames.Space}.PropertySlots.Of(typeof({Declaring}), \"{Name}\");");
            writer.Line($"partial void On{Name}Changing(ref {ValueType} value);");
            writer.Line($"partial void On{Name}Changed({ValueType} value);");
            using (Declaration.Open(writer))
            {
                writer.Line($"{Declaration.GetModifiers}get => field!;");
                using (writer.Open($"{Declaration.SetModifiers}set"))
                {
                    writer.Line($"On{Name}Changing(ref value);");
                    if (!IsAlways)
                        writer.Line($"if ({Equal(current)}) return;");
                    writer.Line("var node = Node;");
                    using (writer.Open($"if (node is null || node.IsQuiet(__{Name}))"))
                        writer.Line("field = value;").Line($"On{Name}Changed(value);").Line("return;");
                    writer.Line($"var old = {current};");
                    writer.Line($"node.SaveRulesFor(__{Name});");
                    writer.Line("field = value;");
                    writer.Line($"On{Name}Changed(value);");
                    writer.Line($"node.SourceChanged(__{Name}, old, {(IsVirtual ? Name : "value")});");
                }
            }
            writer.Line();
        }

        private string Equal(string current) =>
            IsReference ? $"ReferenceEquals({current}, value)"
            : HasEquality ? $"{current} == value"
            : $"global::System.Collections.Generic.EqualityComparer<{ValueType}>.Default.Equals({current}, value)";
    }
}
