using Microsoft.CodeAnalysis;

namespace Generators.Common;

/// <summary>A type of the user's code that generated code adds members to, with the types around it.</summary>
internal sealed record PartialType(string Namespace, EquatableArray<string> Headers, string FileName)
{
    public static PartialType Of(INamedTypeSymbol type)
    {
        var headers = new Stack<string>();
        for (var current = type; current is not null; current = current.ContainingType)
            headers.Push($"partial {Keyword(current)} {current.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat)}");
        var space = type.ContainingNamespace.IsGlobalNamespace ? "" : type.ContainingNamespace.ToDisplayString();
        return new PartialType(space, headers.ToEquatableArray(), SymbolNames.FullName(type).Replace('`', '_').Replace('+', '.'));
    }

    /// <summary>Writes the declarations around what the action writes.</summary>
    public void Write(SourceWriter writer, Action<SourceWriter> members, string attributes = "")
    {
        if (Namespace.Length > 0)
            writer.Line($"namespace {Namespace};").Line();
        Write(writer, 0, members, attributes);
    }

    /// <summary>Writes the declarations around the type; the action writes its own, with the interfaces it adds.</summary>
    public void WriteAround(SourceWriter writer, Action<SourceWriter> type)
    {
        if (Namespace.Length > 0)
            writer.Line($"namespace {Namespace};").Line();
        WriteAround(writer, 0, type);
    }

    private void WriteAround(SourceWriter writer, int level, Action<SourceWriter> type)
    {
        if (level == Headers.Count - 1)
        {
            type(writer);
            return;
        }
        using (writer.Open(Headers[level]))
            WriteAround(writer, level + 1, type);
    }

    private void Write(SourceWriter writer, int level, Action<SourceWriter> members, string attributes)
    {
        if (level == Headers.Count)
        {
            members(writer);
            return;
        }
        if (attributes.Length > 0 && level == Headers.Count - 1)
            writer.Line(attributes);
        using (writer.Open(Headers[level]))
            Write(writer, level + 1, members, attributes);
    }

    private static string Keyword(INamedTypeSymbol type) => type switch
    {
        { IsRecord: true, IsValueType: true } => "record struct",
        { IsRecord: true } => "record",
        { TypeKind: TypeKind.Struct } => "struct",
        { TypeKind: TypeKind.Interface } => "interface",
        _ => "class",
    };
}
