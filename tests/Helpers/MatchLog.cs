using System.Collections.Concurrent;
using Core.Logging;
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Helpers;

/// <summary>
/// Collects the log messages of the matches of each test, also of tests that run in parallel. Test programs use it as an assembly fixture.
/// </summary>
public sealed class MatchLog : ILoggerProvider
{
    private static readonly AsyncLocal<(LogLevel MinLevel, ConcurrentQueue<string> Lines)?> Current = new();

    public MatchLog() => LogManager.Initialize(this);

    public ILogger GetLogger(Type type) => new Logger();

    /// <summary>Starts to collect the errors of the current test.</summary>
    public static ConcurrentQueue<string> CollectErrors() => Collect(LogLevel.Error);

    public static ConcurrentQueue<string> Collect(LogLevel minLevel)
    {
        var lines = new ConcurrentQueue<string>();
        Current.Value = (minLevel, lines);
        return lines;
    }

    private sealed class Logger : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Warning || (Current.Value is { } current && logLevel >= current.MinLevel);

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            if (Current.Value is { } current && logLevel >= current.MinLevel)
                current.Lines.Enqueue($"{formatter(state, exception)} {exception}");
        }
    }
}
