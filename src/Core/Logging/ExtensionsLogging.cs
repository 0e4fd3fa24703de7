/*
 * Gives ILogger one short method per level, all ending in the same generic Log call. The finished
 * message is itself the log state, so nothing parses it as a template, and the event id stays at
 * its default.
 */
using Microsoft.Extensions.Logging;

namespace Core.Logging;

/// <summary>Logging methods for each level. Messages are logged verbatim: braces are no placeholders.</summary>
public static class ExtensionsLogging
{
    /// <summary>
    /// Ignores the exception, which reaches the logger as a separate argument; its details are not
    /// part of the formatted text.
    /// </summary>
    private static readonly Func<string, Exception?, string> Verbatim = static (message, _) => message;

    public static void Trace(this ILogger logger, string message, Exception? exception = null) =>
        logger.Log(LogLevel.Trace, default, message, exception, Verbatim);

    public static void Debug(this ILogger logger, string message, Exception? exception = null) =>
        logger.Log(LogLevel.Debug, default, message, exception, Verbatim);

    public static void Info(this ILogger logger, string message, Exception? exception = null) =>
        logger.Log(LogLevel.Information, default, message, exception, Verbatim);

    public static void Warn(this ILogger logger, string message, Exception? exception = null) =>
        logger.Log(LogLevel.Warning, default, message, exception, Verbatim);

    public static void Error(this ILogger logger, string message, Exception? exception = null) =>
        logger.Log(LogLevel.Error, default, message, exception, Verbatim);

    /// <summary>
    /// Maps to Critical, the highest level that Microsoft.Extensions.Logging writes.
    /// </summary>
    public static void Fatal(this ILogger logger, string message, Exception? exception = null) =>
        logger.Log(LogLevel.Critical, default, message, exception, Verbatim);
}
