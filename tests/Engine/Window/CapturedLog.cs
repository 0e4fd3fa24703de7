using Core.Logging;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Raylib_cs;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Engine.Tests.Window;

/// <summary>Collects everything that is logged during its lifetime.</summary>
internal sealed class CapturedLog : ILoggerProvider, ILogger, IDisposable
{
    public CapturedLog() => LogManager.Initialize(this);

    public List<string> Lines { get; } = [];

    // Excludes messages of Raylib: whether they are logged depends on the order of the tests.
    public ILogger GetLogger(Type type) => type == typeof(Raylib) ? NullLogger.Instance : this;

    public void Log<TState>(LogLevel level, EventId id, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
        Lines.Add(formatter(state, exception));

    public bool IsEnabled(LogLevel logLevel) => true;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public void Dispose() => LogManager.IsInitialized = false;
}
