/*
 * Reduces a type symbol to strings that compare by value, and later writes generated members into
 * matching partial declarations. The headers are collected from the type outwards but stored from
 * the outside in, and Write opens one nested block per header before it calls back for the
 * members.
 */
using Microsoft.CodeAnalysis;

namespace Generators.Common;

/// <summary>A partial type in the user's code that gets generated members, with the types that contain it.</summary>
internal sealed record PartialType(string Namespace, EquatableArray<string> Headers, string FileName)
{
    public static PartialType Of(INamedTypeSymbol type)
    {
        // A stack enumerates the last push first: for B nested in A, B is pushed before A, and the
        // headers come out as A, B.
        var headers = new Stack<string>();
        for (var current = type; current is not null; current = current.ContainingType)
            headers.Push($"partial {Keyword(current)} {current.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat)}");
        var space = type.ContainingNamespace.IsGlobalNamespace ? "" : type.ContainingNamespace.ToDisplayString();
        return new PartialType(space, headers.ToEquatableArray(), SymbolNames.ToFileName(SymbolNames.FullName(type)));
    }

    /// <summary>Writes the members within the declarations of all containing types. Attributes and interfaces go to the type itself.</summary>
    public void Write(SourceWriter writer, Action<SourceWriter> members, string attributes = "", string interfaces = "")
    {
        if (Namespace.Length > 0)
            writer.Line($"namespace {Namespace};").Line();
        Write(writer, 0, members, attributes, interfaces);
    }

    private void Write(SourceWriter writer, int level, Action<SourceWriter> members, string attributes, string interfaces)
    {
        if (level == Headers.Count)
        {
            members(writer);
            return;
        }
        // The last header is the type itself; the ones before it are its containers.
        var isType = level == Headers.Count - 1;
        if (attributes.Length > 0 && isType)
            writer.Line(attributes);
        using (writer.Open(interfaces.Length > 0 && isType ? $"{Headers[level]} : {interfaces}" : Headers[level]))
            Write(writer, level + 1, members, attributes, interfaces);
    }

    /// <summary>
    /// The record cases come first because a record struct also has TypeKind.Struct. Declared as a
    /// plain struct, the generated part would not match the user's part.
    /// </summary>
    private static string Keyword(INamedTypeSymbol type) => type switch
    {
        { IsRecord: true, IsValueType: true } => "record struct",
        { IsRecord: true } => "record",
        { TypeKind: TypeKind.Struct } => "struct",
        { TypeKind: TypeKind.Interface } => "interface",
        _ => "class",
    };
}
