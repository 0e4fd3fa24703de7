using Generators.Common;
using Generators.Wire;
using Microsoft.CodeAnalysis;

namespace Generators.Snapshots;

/// <summary>
/// Generates a record for each pair of classes with the same type code. It transfers the state from the server's class to the client's:
/// <code>
/// [ServerSyncedEntity(EntityTypeCode.Grave)] partial class Grave : Entity { [Sync] public partial int ResourceAmount { get; set; } }
///
/// var record = GraveDto.From(serverGrave);     // copies the members: node ids instead of entities, and records of sub-entities
/// record.Apply(clientGrave);                   // sets everything except references
/// record.ResolveReferences(clientGrave, references);
/// </code>
/// </summary>
[Generator]
internal sealed class SnapshotGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var sources = context.SyntaxProvider
            .ForAttributeWithMetadataName(EntityDeclaration.ServerMarker, static (_, _) => true, EntityDeclaration.ReadSource)
            .Where(static source => source is not null)
            .Collect();
        var targets = context.SyntaxProvider
            .ForAttributeWithMetadataName(EntityDeclaration.ClientMarker, static (_, _) => true, EntityDeclaration.ReadTarget)
            .Where(static target => target is not null)
            .Collect();
        var pairs = sources.Combine(targets).Select(static (combined, _) =>
        {
            var targets = combined.Right.ToLookup(static target => target!.Code);
            return combined.Left.GroupBy(static source => source!.Code)
                .Select(same => new Pair(
                    same.First()!,
                    targets[same.Key].FirstOrDefault(),
                    same.Skip(1).Select(static source => source!.SameCode)
                        .Concat(targets[same.Key].Skip(1).Select(static target => target!.SameCode)).ToEquatableArray()))
                .OrderBy(static pair => int.Parse(pair.Source.CodeNumber))
                .ToEquatableArray();
        });
        context.RegisterSourceOutput(pairs.SelectMany(static (pairs, _) => pairs), static (context, pair) =>
        {
            foreach (var problem in pair.Source.Problems.Concat(pair.Others))
                problem.Report(context);
            if (pair.Target is not { } target)
            {
                pair.Source.MissingTwin.Report(context);
                return;
            }
            context.AddSource($"{pair.Source.Code}Dto.g.cs", SnapshotSource.Write(pair.Source, target));
            context.AddSource($"{pair.Source.Code}Dto.Wire.g.cs", RecordSource.Write(SnapshotSource.ToRecord(pair.Source)));
        });
        context.RegisterSourceOutput(pairs, static (context, pairs) =>
        {
            var complete = pairs.Where(static pair => pair.Target is not null).ToList();
            if (complete.Count == 0)
                return;
            context.AddSource("EntityTypes.g.cs", SnapshotSource.WriteTable(complete.Select(static pair => (pair.Source, pair.Target!))));
            RecordModel[] records = [.. complete.Select(static pair => SnapshotSource.ToRecord(pair.Source))];
            context.AddSource("EntityFamilyMembers.g.cs", FamilySource.WriteMembers(records, []));
            context.AddSource("EntityShapes.g.cs", RecordSource.WriteShapes(records));
        });
    }

    /// <param name="Source">The first server class with the code.</param>
    /// <param name="Target">The first client class with the code, if there is one.</param>
    /// <param name="Others">Errors for further classes with the code. Usually they are copies in which it wasn't changed.</param>
    private sealed record Pair(SourceModel Source, TargetModel? Target, EquatableArray<DiagnosticInfo> Others);
}
