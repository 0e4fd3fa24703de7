/*
 * Checks the getter passed to one call and returns what is wrong with it, with each diagnostic
 * placed at the call's first argument. Run tests the lambda itself for captures and delegate
 * calls, then Follow walks through the members it uses. Members of this project are followed into
 * their bodies, and for those of other projects ExportedReads supplies the findings. The set of
 * followed members is shared by the whole walk.
 */
using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Sync;

/// <summary>Reports getters that can't become a rule, or whose changes would go unnoticed.</summary>
internal sealed class GetterCheck
{
    private readonly Compilation _compilation;
    private readonly Location _location;
    /// <summary>
    /// Keeps recursive members from being followed forever, and a member used twice from being
    /// reported twice.
    /// </summary>
    private readonly HashSet<ISymbol> _followed = new(SymbolEqualityComparer.Default);
    private readonly List<DiagnosticInfo> _diagnostics = [];

    private GetterCheck(Compilation compilation, Location location) => (_compilation, _location) = (compilation, location);

    public static IReadOnlyList<DiagnosticInfo> Run(IOperation getter, InvocationExpressionSyntax call, Compilation compilation)
    {
        var check = new GetterCheck(compilation, call.ArgumentList.Arguments[0].GetLocation());
        // A lambda passed as an argument arrives wrapped in a delegate creation or conversions,
        // which are peeled off until something else appears.
        while (getter is IDelegateCreationOperation or IConversionOperation)
            getter = (getter as IDelegateCreationOperation)?.Target ?? ((IConversionOperation)getter).Operand;
        if (getter is not IAnonymousFunctionOperation lambda)
        {
            check.Add(SyncDiagnostics.NotLambda);
            return check._diagnostics;
        }
        // Only the first captured name is reported, even if there are several.
        if (lambda.Descendants().Select(operation => Captured(operation, lambda)).OfType<string>().FirstOrDefault() is { } captured)
            check.Add(SyncDiagnostics.Captures, captured);
        if (ReadAnalysis.CallsDelegate(lambda))
            check.Add(SyncDiagnostics.Opaque, "The getter");
        check.Follow(lambda);
        return check._diagnostics;
    }

    private static string? Captured(IOperation operation, IAnonymousFunctionOperation lambda)
    {
        var symbol = operation switch
        {
            ILocalReferenceOperation reference => reference.Local,
            IParameterReferenceOperation reference => reference.Parameter,
            _ => (ISymbol?)null,
        };
        if (operation is IInstanceReferenceOperation { ReferenceKind: InstanceReferenceKind.ContainingTypeInstance })
            return "this";
        // A symbol declared outside the lambda's text is captured. In "view => view.Count >
        // limit", view lies inside the span and gives null, while the outer local limit is
        // returned.
        return symbol is not null && !lambda.Syntax.Span.Contains(symbol.Locations[0].SourceSpan) ? symbol.Name : null;
    }

    private void Add(DiagnosticDescriptor descriptor, params string[] arguments) =>
        _diagnostics.Add(DiagnosticInfo.At(_location, descriptor, arguments));

    // Checks the bodies of members in this project, and what other projects export about theirs.
    private void Follow(IOperation body)
    {
        foreach (var member in ReadAnalysis.MembersIn(body))
        {
            // The original definition is stored, so different constructions of a generic member
            // count as one.
            if (!_followed.Add(member.OriginalDefinition) || !ReadAnalysis.IsOurs(member.ContainingAssembly, _compilation.Assembly))
                continue;
            if (!SymbolEqualityComparer.Default.Equals(member.ContainingAssembly, _compilation.Assembly))
            {
                foreach (var (name, isOpaque) in ExportedReads.Of(_compilation).BlindSpotsBehind(ReadAnalysis.NameOf(member)))
                    Add(isOpaque ? SyncDiagnostics.Opaque : SyncDiagnostics.Untracked, name);
                continue;
            }
            var shortName = $"{member.ContainingType.Name}.{member.Name}";
            if (ReadAnalysis.IsUntracked(member))
                Add(SyncDiagnostics.Untracked, shortName);
            // The attribute ends the walk here, so the body isn't searched for delegate calls or
            // further members. The check for untracked members has already run.
            if (member.HasAttribute(EntityNames.Reads))
                continue;
            foreach (var reference in member.OriginalDefinition.DeclaringSyntaxReferences)
            {
                // The member may be declared in another file than the getter, so the semantic
                // model is fetched for its own tree. Declarations without a body are passed over.
                var syntax = reference.GetSyntax();
                if (ReadAnalysis.BodyOf(syntax, _compilation.GetSemanticModel(syntax.SyntaxTree)) is not { } next)
                    continue;
                if (ReadAnalysis.CallsDelegate(next))
                    Add(SyncDiagnostics.Opaque, shortName);
                Follow(next);
            }
        }
    }
}
