/*
 * Defines the build errors for properties whose changes can't be generated or tracked. The
 * descriptors share a title, a category and the severity, so the id and the message tell them
 * apart. The arguments given to DiagnosticInfo.At must match the placeholders of the message in
 * number and order.
 */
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

    public static readonly DiagnosticDescriptor ViewModelNotPartial = Error(
        "OBS004", "'{0}' must be partial: the change notification of '{1}' is generated");

    /// <summary>
    /// The second argument is the text from ViewModelReads.Mistake, such as "the content of
    /// Model.Items", so that text has to fit after "reads".
    /// </summary>
    public static readonly DiagnosticDescriptor NotFollowed = Error(
        "OBS005",
        "'{0}' reads {1}, whose changes cannot be tracked: read it through the model, or mark the property with [WatchedByHand] and report its changes");

    public static readonly DiagnosticDescriptor NoSingleProperty = Error(
        "OBS006", "'{0}' must name one property, as 'model => model.Level' does");

    private static DiagnosticDescriptor Error(string id, string message) =>
        new(id, "Observable property", message, "Reactive", DiagnosticSeverity.Error, true);
}
