using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Helpers;

/// <summary>Records the warnings and errors of all threads.</summary>
public sealed class TestLog : ILogger, ILoggerProvider
{
    private readonly ConcurrentQueue<string> _lines = [];

    /// <summary>The log of classes that get their logger from the log manager.</summary>
    public static TestLog Shared { get; } = new();

    public string[] Lines => [.. _lines];

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (IsEnabled(level))
            _lines.Enqueue(exception is null ? formatter(state, null) : $"{formatter(state, exception)} {exception.Message}");
    }

    public ILogger GetLogger(Type type) => this;

    public bool IsEnabled(LogLevel logLevel) => logLevel > LogLevel.Information;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    /// <summary>Returns the lines since the last call.</summary>
    public string[] Take()
    {
        var lines = new List<string>();
        while (_lines.TryDequeue(out var line))
            lines.Add(line);
        return [.. lines];
    }
}
