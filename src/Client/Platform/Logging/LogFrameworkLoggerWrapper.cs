/*
 * Lets code that logs through ILogger write to NLog, because the wrapper is itself an NLog logger,
 * obtained by name in LogFrameworkLoggerProvider. An entry has its level mapped, is dropped if
 * that level is disabled, and is otherwise formatted and passed on as one NLog event. The explicit
 * interface members stay separate from the inherited Log and IsEnabled that they call.
 */
using Microsoft.Extensions.Logging;
using NLog;
using ILogger = Microsoft.Extensions.Logging.ILogger;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

namespace Client.Platform.Logging;

/// <summary>An NLog logger that implements <see cref="ILogger"/>.</summary>
public sealed class LogFrameworkLoggerWrapper : Logger, ILogger
{
    private const string IdKey = "EventId,Id";
    private const string NameKey = "EventId,Name";
    private const string EventKey = "EventId";

    void ILogger.Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        ArgumentNullException.ThrowIfNull(formatter);
        var level = Map(logLevel);
        // Don't format messages that aren't written.
        if (!IsEnabled(level))
            return;
        // The text is already formatted and goes in without parameters, so NLog doesn't treat
        // braces in it as placeholders.
        var line = LogEventInfo.Create(level, Name, formatter(state, exception));
        if (eventId.Id != 0 || !string.IsNullOrEmpty(eventId.Name))
        {
            line.Properties[IdKey] = eventId.Id;
            line.Properties[NameKey] = eventId.Name;
            line.Properties[EventKey] = eventId;
        }
        line.Exception = exception;
        // NLog skips stack frames up to the type given here, so that the call site is the caller
        // and not this wrapper.
        Log(typeof(LogFrameworkLoggerWrapper), line);
    }

    bool ILogger.IsEnabled(LogLevel logLevel) => IsEnabled(Map(logLevel));

    IDisposable ILogger.BeginScope<TState>(TState state) => NullScope.Instance;

    /// <summary>
    /// Critical has no arm of its own and reaches Fatal through the default.
    /// </summary>
    private static NLog.LogLevel Map(LogLevel level) => level switch
    {
        LogLevel.Trace => NLog.LogLevel.Trace,
        LogLevel.Debug => NLog.LogLevel.Debug,
        LogLevel.Information => NLog.LogLevel.Info,
        LogLevel.Warning => NLog.LogLevel.Warn,
        LogLevel.Error => NLog.LogLevel.Error,
        LogLevel.None => NLog.LogLevel.Off,
        _ => NLog.LogLevel.Fatal,
    };

    /// <summary>Does nothing, because entries don't contain scopes.</summary>
    private sealed class NullScope : IDisposable
    {
        public static NullScope Instance { get; } = new();

        public void Dispose()
        {
        }
    }
}
