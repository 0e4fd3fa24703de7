using Core.Logging;
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Engine.Tests.Window;

/// <summary>Keeps what is logged while it exists.</summary>
internal sealed class CapturedLog : ILoggerProvider, ILogger, IDisposable
{
    public CapturedLog() => LogManager.Initialize(this);

    public List<string> Lines { get; } = [];

    public ILogger GetLogger(Type type) => this;

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
        Lines.Add(formatter(state, exception));

    public bool IsEnabled(LogLevel logLevel) => true;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public void Dispose() => LogManager.IsInitialized = false;
}
