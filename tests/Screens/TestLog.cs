/*
 * Records messages above Information level as plain strings that tests can compare. It hands
 * itself out as the logger for any type, so one list gathers everything logged through an
 * instance.
 */
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Screens.Tests;

/// <summary>Keeps what is logged, without the traces.</summary>
internal sealed class TestLog : ILogger, ILoggerProvider
{
    /// <summary>For classes that take their logger themselves.</summary>
    public static TestLog Shared { get; } = new();

    public List<string> Lines { get; } = [];

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        // The exception's message follows the formatted text after a space.
        if (IsEnabled(level))
            Lines.Add(exception is null ? formatter(state, null) : $"{formatter(state, exception)} {exception.Message}");
    }

    public ILogger GetLogger(Type type) => this;

    public bool IsEnabled(LogLevel logLevel) => logLevel > LogLevel.Information;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    /// <summary>The lines since the last call.</summary>
    public string[] Take()
    {
        // The copy comes first, because Clear empties the very list that Lines exposes.
        string[] lines = [.. Lines];
        Lines.Clear();
        return lines;
    }
}
