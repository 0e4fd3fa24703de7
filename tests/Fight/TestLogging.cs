/*
 * Installs itself as the log provider of the whole test assembly and passes errors to the queue of
 * the test that asked for them with CollectErrors.
 */
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Core.Logging;
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Fight.Tests;

/// <summary>Keeps the errors that a match logs in place of failing.</summary>
internal sealed class TestLogging : ILoggerProvider
{
    /// <summary>
    /// The value follows the async flow, so tests that run in parallel don't see each other's
    /// errors. It is null until CollectErrors is called, and errors are dropped then.
    /// </summary>
    private static readonly AsyncLocal<ConcurrentQueue<string>?> Current = new();

    public ILogger GetLogger(Type type) => new Logger();

    /// <summary>From here on, errors of this test are kept.</summary>
    public static ConcurrentQueue<string> CollectErrors() => Current.Value = new();

    /// <summary>
    /// Runs before other code of this assembly, so no test has to set up logging.
    /// </summary>
    [ModuleInitializer]
    internal static void Install() => LogManager.Initialize(new TestLogging());

    private sealed class Logger : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Error;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            if (logLevel >= LogLevel.Error)
                Current.Value?.Enqueue($"{formatter(state, exception)} {exception}");
        }
    }
}
