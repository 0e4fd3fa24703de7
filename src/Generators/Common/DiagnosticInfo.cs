using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Common;

/// <summary>A diagnostic with value equality, so that it can be part of a generator's model.</summary>
internal sealed record DiagnosticInfo(
    DiagnosticDescriptor Descriptor, string FilePath, TextSpan Span, LinePositionSpan Lines, EquatableArray<string> Arguments)
{
    public static DiagnosticInfo At(Location location, DiagnosticDescriptor descriptor, params string[] arguments) =>
        new(descriptor, location.SourceTree?.FilePath ?? "", location.SourceSpan, location.GetLineSpan().Span, arguments.ToEquatableArray());

    public void Report(SourceProductionContext context) =>
        context.ReportDiagnostic(Diagnostic.Create(Descriptor, Location.Create(FilePath, Span, Lines), [.. Arguments]));
}
