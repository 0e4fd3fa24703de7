using Microsoft.CodeAnalysis;

namespace Generators.Observable;

internal static class ObservableDiagnostics
{
    public static readonly DiagnosticDescriptor NotPartial = Error(
        "OBS001", "'{0}' is observable and must be partial: its accessors are generated");

    public static readonly DiagnosticDescriptor NoChange = Error(
        "OBS002", "'{0}' is observable and must be a property of an instance with get and set");

    public static readonly DiagnosticDescriptor NotReactive = Error(
        "OBS003", "'{0}' is observable, but its class does not derive from ReactiveObject");

    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Observable property", message, "Reactive", DiagnosticSeverity.Error, true);
}
