/*
 * Serves as both provider and logger: GetLogger returns the same object for every type, and Log
 * writes to the standard error stream.
 */
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Visual;

/// <summary>Writes warnings and errors to the console.</summary>
internal sealed class ConsoleLog : ILoggerProvider, ILogger
{
    public ILogger GetLogger(Type type) => this;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Warning;

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        // Callers may log without asking IsEnabled first, so the level is checked here too.
        if (IsEnabled(level))
            Console.Error.WriteLine($"{formatter(state, exception)} {exception}");
    }

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;
}
