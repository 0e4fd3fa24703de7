/*
 * Generates an override of FollowReads for each view-model class, which links the names of the
 * properties that a getter reads to the property computed from them. Initialize picks candidates
 * by syntax, Read resolves them and lets ViewModelReads collect what they depend on, and Write
 * emits the links of a whole type at once. Properties with neither reads nor a mistake drop out on
 * the way.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Observable;

/// <summary>
/// Makes computed properties of view-models report a change when a property that they read has changed. For
/// <code>public string Heading => Model.Title + "!";</code>
/// a change of the model's title also reports a change of the heading. Getters are followed through the members of the view-model and of its
/// model. Reading observable properties of other objects, or the content of observable lists, is an error.
/// </summary>
[Generator]
internal sealed class WatchGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // The first function sees every syntax node, so it looks at syntax alone. The costlier
        // work with symbols in Read is left to the nodes that pass.
        var types = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => node is PropertyDeclarationSyntax property && IsComputed(property), Read)
            .Where(static shown => shown is not null)
            .Select(static (shown, _) => shown!)
            .Collect()
            .SelectMany(static (all, _) => all.GroupBy(static shown => shown.Type).Select(static group =>
                new ShownType(group.Key, group.ToEquatableArray())));
        context.RegisterSourceOutput(types, Write);
    }

    /// <summary>
    /// The accessors of an auto-property have neither kind of body, so it doesn't count as
    /// computed. The cast gives the block and the expression body a common type for the ??
    /// operator.
    /// </summary>
    private static bool IsComputed(PropertyDeclarationSyntax property) =>
        property.ExpressionBody is not null
        || property.AccessorList?.Accessors.Any(static accessor =>
            accessor.Keyword.Text == "get" && (accessor.Body ?? (object?)accessor.ExpressionBody) is not null) is true;

    private static ShownProperty? Read(GeneratorSyntaxContext context, CancellationToken cancellation)
    {
        // IsOrDerivesFrom also accepts the base class itself, which therefore needs its own
        // exclusion: the generated override calls base.FollowReads and belongs in derived classes.
        if (context.SemanticModel.GetDeclaredSymbol(context.Node, cancellation) is not IPropertySymbol { IsStatic: false } property
            || !property.ContainingType.IsOrDerivesFrom(ViewModelReads.ViewModel)
            || property.ContainingType.OriginalDefinition.IsViewModelBase()
            || property.HasAttribute("Core.Reactive.WatchedByHandAttribute"))
        {
            return null;
        }
        var reads = new ViewModelReads(context.SemanticModel.Compilation, cancellation);
        reads.Follow(property);
        if (reads is { Mistake: null, OfModel.Count: 0, OfSelf.Count: 0 })
            return null;
        var location = property.Locations[0];
        // A read that can't be tracked takes precedence over a missing partial, so a property
        // reports one error at a time.
        var mistake = reads.Mistake is { } read ? DiagnosticInfo.At(location, ObservableDiagnostics.NotFollowed, property.Name, read)
            : IsPartial((PropertyDeclarationSyntax)context.Node) ? null
            : DiagnosticInfo.At(location, ObservableDiagnostics.ViewModelNotPartial, property.ContainingType.Name, property.Name);
        return new ShownProperty(
            PartialType.Of(property.ContainingType), property.Name, reads.OfModel.ToEquatableArray(), reads.OfSelf.ToEquatableArray(), mistake);
    }

    /// <summary>
    /// Containing types count too, because PartialType.Write declares each of them as partial
    /// again: for a view-model nested in a class, both need the modifier.
    /// </summary>
    private static bool IsPartial(PropertyDeclarationSyntax property) =>
        property.Ancestors().OfType<TypeDeclarationSyntax>().All(static type => type.Modifiers.Any(static modifier => modifier.Text == "partial"));

    private static void Write(SourceProductionContext context, ShownType type)
    {
        var mistakes = type.Properties.Select(static property => property.Mistake).OfType<DiagnosticInfo>().ToArray();
        foreach (var mistake in mistakes)
            mistake.Report(context);
        // Unlike in ObservableGenerator, one mistake stops the output for the whole type. The
        // reported errors fail the build anyway.
        if (mistakes.Length > 0)
            return;

        var writer = new SourceWriter();
        type.Type.Write(writer, writer =>
        {
            using (writer.Open("protected override void FollowReads()"))
            {
                // Keeps the links that base classes have set up for their own computed properties.
                writer.Line("base.FollowReads();");
                // If Heading reads Title of the model, this writes FollowModel("Title",
                // "Heading"): first the property that changes, then the one to report. A getter
                // with several reads gets one call for each.
                foreach (var property in type.Properties)
                {
                    foreach (var read in property.OfModel)
                        writer.Line($"FollowModel(\"{read}\", \"{property.Name}\");");
                    foreach (var read in property.OfSelf)
                        writer.Line($"FollowSelf(\"{read}\", \"{property.Name}\");");
                }
            }
        });
        context.AddSource($"{type.Type.FileName}.Reads.g.cs", writer.ToString());
    }

    private sealed record ShownType(PartialType Type, EquatableArray<ShownProperty> Properties);

    /// <summary>
    /// With a Mistake, the lists may still hold the names found, but Write doesn't use them.
    /// </summary>
    private sealed record ShownProperty(
        PartialType Type, string Name, EquatableArray<string> OfModel, EquatableArray<string> OfSelf, DiagnosticInfo? Mistake);
}
