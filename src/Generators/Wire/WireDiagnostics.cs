/*
 * Holds the errors for declarations that can't be turned into codecs. The messages are format
 * strings, so whoever reports one must pass its arguments in the order of the placeholders, as
 * RecordDeclaration does through its Report method.
 */
using Microsoft.CodeAnalysis;

namespace Generators.Wire;

internal static class WireDiagnostics
{
    public static readonly DiagnosticDescriptor NoCodec = Error(
        "WIR001", "'{0}' is of type '{1}', which cannot be sent: use another type, mark the type as a record or the member as [NotSent]");

    public static readonly DiagnosticDescriptor ReadOnly = Error(
        "WIR002", "'{0}' cannot be set by the record's reader: give it a setter or mark it as [NotSent]");

    /// <summary>
    /// The first argument is the declaring type, which may be a base class of the record, and the
    /// second is the member found outside the first file.
    /// </summary>
    public static readonly DiagnosticDescriptor SeveralFiles = Error(
        "WIR003", "The members of '{0}' are declared in several files, so their order on the wire is undefined: move '{1}'");

    public static readonly DiagnosticDescriptor NoFamily = Error(
        "WIR004", "'{0}' has a subtype code of {1}, but belongs to no family with such codes");

    public static readonly DiagnosticDescriptor SameCode = Error(
        "WIR005", "'{0}' and '{1}' have the same subtype code {2}");

    public static readonly DiagnosticDescriptor CodeWidth = Error(
        "WIR006", "The subtype codes of '{0}' must be an enumeration over byte or int");

    public static readonly DiagnosticDescriptor NoCopy = Error(
        "WIR007", "'{0}' is of type '{1}', which cannot be copied: write DeepClone by hand or let the type implement IDeepCloneable");

    /// <summary>
    /// Gives the descriptors a common title, category and severity, and enables them by default. As
    /// errors they fail the build, so a record with a member left out is not shipped unnoticed.
    /// </summary>
    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Wire record", message, "Wire", DiagnosticSeverity.Error, true);
}
