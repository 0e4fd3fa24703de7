using System.Diagnostics;
using System.Reflection;

namespace Client.Platform.Logging;

/// <param name="Namespace">Null for classes without a namespace.</param>
/// <param name="Class">The class that declares the method.</param>
public readonly record struct CallSite(string? Namespace, Type Class, MethodBase Method);

/// <summary>Distinguishes the stack frames of the code that logs from those of the logging infrastructure.</summary>
public static class StackFrameParse
{
    private const string Any = "*";

    private static readonly (string Namespace, string Class)[] Filters =
    [
        ("NLog", Any),
        ("Microsoft.Extensions.Logging", Any),
        ("Core.Logging", nameof(Core.Logging.ExtensionsLogging)),
        (typeof(StackFrameParse).Namespace!, Any),
        ("Engine", "EngineLog"),
    ];

    /// <summary>Returns false if the frame doesn't contain a method of a class.</summary>
    public static bool TryParse(StackFrame? frame, out CallSite callSite, out bool isFiltered)
    {
        (callSite, isFiltered) = (default, false);
        if (frame?.GetMethod() is not { DeclaringType: { } type } method)
            return false;
        callSite = new CallSite(type.Namespace, type, method);
        isFiltered = type.Namespace is { } typeNamespace && Array.Exists(
            Filters, filter => typeNamespace.StartsWith(filter.Namespace, StringComparison.Ordinal) && (filter.Class == Any || filter.Class == type.Name));
        return true;
    }
}
