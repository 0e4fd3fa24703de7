using Microsoft.CodeAnalysis;

namespace Generators.Wire;

internal static class WireDiagnostics
{
    public static readonly DiagnosticDescriptor NoCodec = Error(
        "WIRE001", "{0} has type {1}, which cannot travel: mark that type as a wire record, or this member as not sent");

    public static readonly DiagnosticDescriptor NotSettable = Error(
        "WIRE002", "{0} cannot be set when the record is read: give it a setter, or mark it as not sent");

    public static readonly DiagnosticDescriptor DuplicateCode = Error(
        "WIRE003", "{0} has the code {1} that {2} already has");

    public static readonly DiagnosticDescriptor Scattered = Error(
        "WIRE004", "The members of {0} stand in several files, which leaves their order open");

    public static readonly DiagnosticDescriptor NoFamily = Error(
        "WIRE005", "{0} has a subtype code but no base class that is a family with such codes");

    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Wire record", message, "Wire", DiagnosticSeverity.Error, true);
}
