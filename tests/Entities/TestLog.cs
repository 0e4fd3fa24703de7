/*
 * Installs itself as the log provider when the module of the tests is loaded, and writes each
 * formatted message to the list that Keep placed in the current async flow.
 */
using System.Runtime.CompilerServices;
using Core.Logging;
using Microsoft.Extensions.Logging;
using ILoggerProvider = Core.Logging.ILoggerProvider;

namespace Entities.Tests;

/// <summary>Records the log messages of the current test.</summary>
public sealed class TestLog : ILoggerProvider, ILogger
{
    private static readonly AsyncLocal<List<string>?> Kept = new();

    /// <summary>Starts recording, and returns the list that receives the messages.</summary>
    public static List<string> Keep() => Kept.Value = [];

    public ILogger GetLogger(Type type) => this;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => true;

    /// <summary>
    /// Without a list in the current flow, the null-conditional call skips the message and doesn't
    /// even run the formatter.
    /// </summary>
    public void Log<TState>(
        LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
        Kept.Value?.Add(formatter(state, exception));

    [ModuleInitializer]
    internal static void Install() => LogManager.Initialize(new TestLog());
}
