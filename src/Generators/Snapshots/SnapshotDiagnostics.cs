/*
 * Defines the errors for entity classes that can't be paired or sent; EntityDeclaration supplies
 * the arguments for {0} and {1}, so their order there must match the messages here.
 */
using Microsoft.CodeAnalysis;

namespace Generators.Snapshots;

internal static class SnapshotDiagnostics
{
    public static readonly DiagnosticDescriptor NoTwin = Error("SNP001", "'{0}' has no client class with the type code {1}");

    public static readonly DiagnosticDescriptor NoCodec = Error("SNP002", "'{0}' is of type '{1}', which cannot be sent");

    public static readonly DiagnosticDescriptor SameCode = Error("SNP003", "'{0}' has the type code {1}, like another class of the same side");

    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Entity state", message, "Snapshots", DiagnosticSeverity.Error, true);
}
