using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace GameServer;

/// <summary>Logs to standard error, because other programs read the standard output.</summary>
internal sealed class ConsoleLogging : ILoggerProvider
{
    public LogLevel MinLevel { get; set; } = LogLevel.Warning;

    /// <summary>Writes a line with the current time, since logs may be read days later.</summary>
    public static void WriteMessage(string text) => Console.Error.WriteLine($"{DateTime.UtcNow:u} {text}");

    public ILogger GetLogger(Type type) => new Logger(this, type);

    private sealed class Logger(ConsoleLogging logging, Type type) : ILogger
    {
        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => logLevel >= logging.MinLevel;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
        {
            if (IsEnabled(logLevel))
                WriteMessage($"{logLevel} {type.Name}: {formatter(state, exception)} {exception}");
        }
    }
}
