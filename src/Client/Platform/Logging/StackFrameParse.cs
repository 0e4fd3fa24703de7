using System.Diagnostics;
using System.Reflection;

namespace Client.Platform.Logging;

/// <param name="Namespace">None for classes without one.</param>
/// <param name="Class">Where the method stands.</param>
/// <param name="Method">Itself.</param>
public readonly record struct CallSite(string? Namespace, Type Class, MethodBase Method);

/// <summary>Tells the frames of those who log from those through which every line goes.</summary>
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

    /// <summary>False for a frame that tells nothing.</summary>
    public static bool TryParse(StackFrame? frame, out CallSite callSite, out bool isFiltered)
    {
        (callSite, isFiltered) = (default, false);
        if (frame?.GetMethod() is not { DeclaringType: { } type } method)
            return false;
        callSite = new CallSite(type.Namespace, type, method);
        isFiltered = type.Namespace is { } place && Array.Exists(
            Filters, filter => place.StartsWith(filter.Namespace, StringComparison.Ordinal) && (filter.Class == Any || filter.Class == type.Name));
        return true;
    }
}
