using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Sync;

/// <summary>Refuses getters that a rule cannot be made of, or whose changes would go unnoticed.</summary>
internal static class GetterCheck
{
    public static IEnumerable<DiagnosticInfo> Run(IOperation getter, InvocationExpressionSyntax call, Compilation compilation)
    {
        var location = call.ArgumentList.Arguments[0].GetLocation();
        while (getter is IDelegateCreationOperation or IConversionOperation)
            getter = (getter as IDelegateCreationOperation)?.Target ?? ((IConversionOperation)getter).Operand;
        if (getter is not IAnonymousFunctionOperation lambda)
            return [DiagnosticInfo.At(location, SyncDiagnostics.NotLambda)];

        var found = new List<DiagnosticInfo>();
        if (lambda.Descendants().Select(operation => Captured(operation, lambda)).FirstOrDefault(static name => name is not null) is { } captured)
            found.Add(DiagnosticInfo.At(location, SyncDiagnostics.Captures, captured));
        Follow(lambda, "The getter", []);
        return found;

        // Through the computed members of this project; others have been checked in theirs.
        void Follow(IOperation body, string reader, HashSet<ISymbol> followed)
        {
            if (body.Descendants().Any(static operation =>
                    operation is IInvocationOperation { TargetMethod.MethodKind: MethodKind.DelegateInvoke }))
            {
                found.Add(DiagnosticInfo.At(location, SyncDiagnostics.Opaque, reader));
            }
            foreach (var member in ReadAnalysis.MembersIn(body))
            {
                if (!followed.Add(member.OriginalDefinition) || member.HasAttribute(EntityNames.Reads))
                    continue;
                if (member is IPropertySymbol property && IsUntracked(property))
                    found.Add(DiagnosticInfo.At(location, SyncDiagnostics.Untracked, $"{property.ContainingType.Name}.{property.Name}"));
                foreach (var reference in member.OriginalDefinition.DeclaringSyntaxReferences)
                {
                    var syntax = reference.GetSyntax();
                    if (ReadAnalysis.BodyOf(syntax, compilation.GetSemanticModel(syntax.SyntaxTree)) is { } next)
                        Follow(next, $"{member.ContainingType.Name}.{member.Name}", followed);
                }
            }
        }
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
        return symbol is not null && !lambda.Syntax.Span.Contains(symbol.Locations[0].SourceSpan) ? symbol.Name : null;
    }

    // State that can change without telling anyone.
    private static bool IsUntracked(IPropertySymbol property) =>
        property is { IsStatic: false, IsAbstract: false, SetMethod.IsInitOnly: false }
        && EntityNames.IsEntity(property.ContainingType)
        && !ReadAnalysis.IsFramework(property.ContainingAssembly)
        && !EntityNames.IsTracked(property)
        && !EntityNames.IsSignal(property.Type)
        && IsAuto(property);

    private static bool IsAuto(IPropertySymbol property) =>
        property.DeclaringSyntaxReferences is { Length: > 0 } references
            ? references[0].GetSyntax() is PropertyDeclarationSyntax { ExpressionBody: null } syntax
                && syntax.AccessorList!.Accessors.All(static accessor => accessor is { Body: null, ExpressionBody: null })
            : property.GetMethod?.GetAttributes().Any(static attribute => attribute.AttributeClass?.Name == "CompilerGeneratedAttribute") == true;
}
