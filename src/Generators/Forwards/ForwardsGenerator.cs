using Generators.Common;
using Microsoft.CodeAnalysis;

namespace Generators.Forwards;

/// <summary>
/// Implements the methods of an interface by calls to another object, or to the static methods of a class. For
/// <code>[Forwards(typeof(IPlayer), nameof(Current))] static partial class PlayerExtensions</code>
/// the method <c>void Play(Track track)</c> becomes <c>public static void Play(this Track track) => Current.Play(track);</c>.
/// </summary>
[Generator]
internal sealed class ForwardsGenerator : IIncrementalGenerator
{
    // The format of a method's declaration, with constraints.
    private static readonly SymbolDisplayFormat Signature = SymbolNames.Qualified
        .WithMemberOptions(SymbolDisplayMemberOptions.IncludeType | SymbolDisplayMemberOptions.IncludeParameters)
        .WithGenericsOptions(SymbolDisplayGenericsOptions.IncludeTypeParameters | SymbolDisplayGenericsOptions.IncludeTypeConstraints)
        .WithParameterOptions(
            SymbolDisplayParameterOptions.IncludeType
            | SymbolDisplayParameterOptions.IncludeName
            | SymbolDisplayParameterOptions.IncludeModifiers);

    public void Initialize(IncrementalGeneratorInitializationContext context) => context.RegisterSourceOutput(
        context.SyntaxProvider.ForAttributeWithMetadataName("Core.Rx.ForwardsAttribute", static (_, _) => true, Read),
        static (context, type) =>
        {
            var writer = new SourceWriter();
            type.Type.Write(writer, writer =>
            {
                foreach (var method in type.Methods)
                    writer.Line(method);
            });
            context.AddSource($"{type.Type.FileName}.Forwards.g.cs", writer.ToString());
        });

    private static ForwardingType Read(GeneratorAttributeSyntaxContext context, CancellationToken cancellation)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        var arguments = context.Attributes[0].ConstructorArguments;
        var methods = ((INamedTypeSymbol)arguments[0].Value!).GetMembers().OfType<IMethodSymbol>();
        var missing = type.IsStatic ? methods : methods.Where(method => type.FindImplementationForInterfaceMember(method) is null);
        return new ForwardingType(
            PartialType.Of(type), missing.Select(method => Forward(method, type.IsStatic, (string)arguments[1].Value!)).ToEquatableArray());
    }

    private static string Forward(IMethodSymbol method, bool isStatic, string target)
    {
        var signature = method.ToDisplayString(Signature);
        if (isStatic && method.Parameters.FirstOrDefault() is { IsParams: false })
            signature = signature.Insert(signature.IndexOf('(') + 1, "this ");
        var types = method.IsGenericMethod ? $"<{string.Join(", ", method.TypeParameters)}>" : "";
        var arguments = string.Join(", ", method.Parameters.Select(static parameter => parameter.Name));
        // Callers use the generated method instead of the interface, so it has to warn them.
        var obsolete = method.FindAttribute("System.ObsoleteAttribute") is { } attribute ? $"[global::{attribute}] " : "";
        return $"{obsolete}public {(isStatic ? "static " : "")}{signature} => {target}.{method.Name}{types}({arguments});";
    }

    private sealed record ForwardingType(PartialType Type, EquatableArray<string> Methods);
}
