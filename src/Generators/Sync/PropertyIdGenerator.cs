using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Sync;

/// <summary>
/// Assigns ids to the synced members of replicated classes: first to those of the class itself in the order of declaration, then to those of
/// its base classes. A client class takes over the ids of the server class with the same type code:
/// <code>[ServerSyncedEntity(EntityTypeCode.Grave)] and [ClientSyncedEntity(EntityTypeCode.Grave)]</code>
/// </summary>
[Generator]
internal sealed class PropertyIdGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var classes = context.SyntaxProvider
            .CreateSyntaxProvider(static (node, _) => node is ClassDeclarationSyntax { AttributeLists.Count: > 0 }, Read)
            .SelectMany(static (model, _) => model is null ? Enumerable.Empty<ClassModel>() : [model])
            .Collect();
        context.RegisterSourceOutput(classes, static (context, classes) =>
        {
            var authoritative = classes.Where(static model => model.IsServer && model.Code.Length > 0)
                .GroupBy(static model => model.Code)
                .ToDictionary(static group => group.Key, static group => group.First());
            foreach (var model in classes)
                Write(context, model, !model.IsServer && authoritative.TryGetValue(model.Code, out var server) ? server : model);
        });
    }

    private static ClassModel? Read(GeneratorSyntaxContext context, CancellationToken cancellation)
    {
        var syntax = (ClassDeclarationSyntax)context.Node;
        if (context.SemanticModel.GetDeclaredSymbol(syntax, cancellation) is not { } type)
            return null;
        var server = type.FindAttribute(EntityNames.ServerEntity);
        var client = type.FindAttribute(EntityNames.ClientEntity);
        if ((server ?? client) is not { } marker || marker.ApplicationSyntaxReference?.GetSyntax(cancellation).Parent?.Parent != syntax)
            return null;

        var synced = type.SyncedMembers().ToList();
        var scattered = synced
            .GroupBy(static property => property.ContainingType, SymbolEqualityComparer.Default)
            .Where(static members => members.Select(static property => property.Locations[0].SourceTree?.FilePath).Distinct().Count() > 1)
            .Select(members => DiagnosticInfo.At(syntax.Identifier.GetLocation(), SyncDiagnostics.SeveralFiles, members.Key!.Name));
        var code = marker.ConstructorArguments.FirstOrDefault();
        return new ClassModel(
            PartialType.Of(type),
            server is not null,
            code.IsNull ? "" : code.ToCSharpString(),
            synced.Select(static property => property.Name).ToEquatableArray(),
            NamesIn(type).ToEquatableArray(),
            DiagnosticInfo.At(syntax.Identifier.GetLocation(), SyncDiagnostics.MissingMember, type.Name, ""),
            scattered.ToEquatableArray());
    }

    private static IEnumerable<string> NamesIn(INamedTypeSymbol type)
    {
        for (var current = type; current is not null; current = current.BaseType)
        {
            foreach (var property in current.GetMembers().OfType<IPropertySymbol>())
                yield return property.Name;
        }
    }

    private static void Write(SourceProductionContext context, ClassModel model, ClassModel numbered)
    {
        foreach (var diagnostic in model.Scattered)
            diagnostic.Report(context);
        foreach (var missing in numbered.Members.Except(model.Names))
            (model.Missing with { Arguments = new[] { model.Missing.Arguments[0], missing }.ToEquatableArray() }).Report(context);
        var writer = new SourceWriter();
        var names = string.Join(", ", numbered.Members.Select(static name => $"\"{name}\""));
        model.Type.Write(writer, static _ => { }, $"[global::{EntityNames.Space}.PropertyIds({names})]");
        context.AddSource($"{model.Type.FileName}.PropertyIds.g.cs", writer.ToString());
    }

    private sealed record ClassModel(
        PartialType Type,
        bool IsServer,
        string Code,
        EquatableArray<string> Members,
        EquatableArray<string> Names,
        DiagnosticInfo Missing,
        EquatableArray<DiagnosticInfo> Scattered);
}
