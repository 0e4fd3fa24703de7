using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Generators.Common;

/// <summary>A partial property in the user's code, with the parts of its declaration that generated code must repeat.</summary>
internal sealed record PartialProperty(string Name, string ValueType, string Modifiers, string GetModifiers, string SetModifiers)
{
    public static PartialProperty Of(IPropertySymbol property, PropertyDeclarationSyntax syntax) => new(
        syntax.Identifier.Text,
        property.Type.ToDisplayString(SymbolNames.Qualified),
        string.Join(" ", syntax.Modifiers.Select(static modifier => modifier.Text)),
        ModifiersOf(syntax, SyntaxKind.GetAccessorDeclaration),
        ModifiersOf(syntax, SyntaxKind.SetAccessorDeclaration));

    /// <summary>Opens the declaration of the generated part.</summary>
    public SourceWriter.Block Open(SourceWriter writer) => writer.Open($"{Modifiers} {ValueType} {Name}");

    private static string ModifiersOf(PropertyDeclarationSyntax syntax, SyntaxKind kind)
    {
        var accessor = syntax.AccessorList?.Accessors.FirstOrDefault(accessor => accessor.IsKind(kind));
        return string.Concat(accessor?.Modifiers.Select(static modifier => modifier.Text + " ") ?? []);
    }
}
