using Microsoft.CodeAnalysis;

namespace Generators.Sync;

internal static class SyncDiagnostics
{
    public static readonly DiagnosticDescriptor NotPartial = Error(
        "ENT001", "'{0}' reports its changes and must be partial: its setter is generated");

    public static readonly DiagnosticDescriptor SeveralFiles = Error(
        "ENT002", "The synced members of '{0}' are declared in several files, so their order and their property ids are undefined");

    public static readonly DiagnosticDescriptor MissingMember = Error(
        "ENT003", "'{0}' lacks the synced member '{1}' of the server class with the same type code");

    public static readonly DiagnosticDescriptor NotLambda = Error(
        "ENT010", "The getter of a rule must be a lambda in this place, so that the source generator can see what it reads");

    public static readonly DiagnosticDescriptor Captures = Error(
        "ENT011", "The getter captures '{0}', but all later matches use it too: it must compute the value from its entity alone");

    public static readonly DiagnosticDescriptor Untracked = Error(
        "ENT012",
        "A rule reads '{0}', whose changes are not reported: make it a partial property with [Tracked] or [Sync], "
            + "or declare with [Reads] on it what changes together with it");

    public static readonly DiagnosticDescriptor Opaque = Error(
        "ENT013", "'{0}' calls a delegate, and the source generator cannot see what that reads: declare it with [Reads] on the member");

    public static readonly DiagnosticDescriptor ScatteredRules = Error(
        "ENT014", "The rules of '{0}' are declared in several files, so their order and their names are undefined");

    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Entity declaration", message, "Entities", DiagnosticSeverity.Error, true);
}
