using Microsoft.CodeAnalysis;

namespace Generators.Sync;

internal static class SyncDiagnostics
{
    public static readonly DiagnosticDescriptor NotPartial = Error(
        "ENT001", "'{0}' reports its changes and must be partial: its setter is generated");

    public static readonly DiagnosticDescriptor SeveralFiles = Error(
        "ENT002", "The synced members of '{0}' stand in several files, so their order and with it their property ids are undefined");

    public static readonly DiagnosticDescriptor MissingMember = Error(
        "ENT003", "'{0}' lacks the synced member '{1}' of its counterpart on the authoritative side");

    public static readonly DiagnosticDescriptor NotLambda = Error(
        "ENT010", "The getter of a rule must stand here as a lambda, so that the build can see what it reads");

    public static readonly DiagnosticDescriptor Captures = Error(
        "ENT011", "The getter captures '{0}': it serves all later matches and must compute the value from its entity alone");

    public static readonly DiagnosticDescriptor Untracked = Error(
        "ENT012", "A rule reads '{0}', which can change without a word: make it a partial property with [Tracked] or [Sync], or say with [Reads] on it what changes together with it");

    public static readonly DiagnosticDescriptor Opaque = Error(
        "ENT013", "'{0}' calls a delegate, and the build cannot see what that reads: say it with [Reads] on the member");

    public static readonly DiagnosticDescriptor ScatteredRules = Error(
        "ENT014", "The rules of '{0}' stand in several files, so their order and with it their names are undefined");

    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Entity declaration", message, "Entities", DiagnosticSeverity.Error, true);
}
