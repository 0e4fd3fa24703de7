using System.Runtime.CompilerServices;
using Generators.Common;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Generators.Sync;

/// <summary>
/// Finds the members that a getter or a computed member reads directly. What these read in turn is determined at run time, when all
/// assemblies are known.
/// </summary>
internal static class ReadAnalysis
{
    // Cached, since it is needed for every member that a body uses.
    private static readonly ConditionalWeakTable<IAssemblySymbol, StrongBox<bool>> Weaved = new();

    public static IEnumerable<string> ReadsOf(IOperation? body, IAssemblySymbol assembly) =>
        MembersIn(body)
            .Where(member => IsOurs(member.ContainingAssembly, assembly))
            .SelectMany(static member => DeclaredReads(member).Append(NameOf(member)))
            .Distinct();

    /// <summary>Returns the properties and methods that the code uses, and the fields that can change.</summary>
    public static IEnumerable<ISymbol> MembersIn(IOperation? body) =>
        (body?.DescendantsAndSelf() ?? []).Select(static operation => operation switch
        {
            IPropertyReferenceOperation reference => reference.Property,
            IInvocationOperation { TargetMethod.MethodKind: not MethodKind.DelegateInvoke } call => call.TargetMethod,
            IMethodReferenceOperation reference => reference.Method,
            IFieldReferenceOperation { Field: var field } when IsUntracked(field) => field,
            _ => (ISymbol?)null,
        }).OfType<ISymbol>().Select(static member => (member as IMethodSymbol)?.ReducedFrom ?? member);

    public static string NameOf(ISymbol member) => $"{SymbolNames.FullName(member.ContainingType)}.{member.Name}";

    public static bool CallsDelegate(IOperation body) => body.Descendants().Any(static operation =>
        operation is IInvocationOperation { TargetMethod.MethodKind: MethodKind.DelegateInvoke });

    /// <summary>Whether the member is state of an entity that can change without reporting it.</summary>
    public static bool IsUntracked(ISymbol member) =>
        member is { IsStatic: false, IsAbstract: false, IsImplicitlyDeclared: false }
        && EntityNames.IsEntity(member.ContainingType)
        && !member.HasAttribute(EntityNames.Reads)
        && member switch
        {
            IFieldSymbol field => !field.IsReadOnly,
            IPropertySymbol { SetMethod.IsInitOnly: false } property =>
                !EntityNames.IsTracked(property) && !EntityNames.IsSignal(property.Type) && IsAuto(property),
            _ => false,
        };

    /// <summary>Returns the body of a computed property, or of a method with a result.</summary>
    public static IOperation? BodyOf(SyntaxNode member, SemanticModel model)
    {
        var body = member switch
        {
            PropertyDeclarationSyntax { ExpressionBody: { } arrow } => arrow,
            PropertyDeclarationSyntax { AccessorList.Accessors: var accessors } =>
                accessors.Where(static accessor => accessor.Keyword.Text == "get")
                    .Select(static accessor => (SyntaxNode?)accessor.ExpressionBody ?? accessor.Body)
                    .FirstOrDefault(),
            MethodDeclarationSyntax { ReturnType: not PredefinedTypeSyntax { Keyword.Text: "void" } } method =>
                (SyntaxNode?)method.ExpressionBody ?? method.Body,
            _ => null,
        };
        return body is null ? null : model.GetOperation(body);
    }

    /// <summary>Whether the member belongs to this project, or to one that exports what its members read.</summary>
    public static bool IsOurs(IAssemblySymbol? member, IAssemblySymbol assembly) =>
        member is not null
        && (SymbolEqualityComparer.Default.Equals(member, assembly) ? !IsFramework(member) : Weaved.GetValue(member, IsWeaved).Value);

    public static bool IsFramework(IAssemblySymbol assembly) => assembly.GetTypeByMetadataName(EntityNames.Entity) is not null;

    private static StrongBox<bool> IsWeaved(IAssemblySymbol assembly) => new(EntityNames.IsWeaved(assembly) && !IsFramework(assembly));

    private static bool IsAuto(IPropertySymbol property) =>
        property.DeclaringSyntaxReferences.FirstOrDefault()?.GetSyntax() is PropertyDeclarationSyntax { ExpressionBody: null } syntax
        && syntax.AccessorList!.Accessors.All(static accessor => accessor is { Body: null, ExpressionBody: null });

    private static IEnumerable<string> DeclaredReads(ISymbol member) =>
        from value in member.FindAttribute(EntityNames.Reads)?.ConstructorArguments.FirstOrDefault().Values ?? []
        select value.Value is string name && name.Contains('.') ? name : $"{SymbolNames.FullName(member.ContainingType)}.{value.Value}";
}
