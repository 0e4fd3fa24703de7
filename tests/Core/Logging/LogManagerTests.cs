/*
 * The test class plays both provider and logger: GetLogger returns the instance itself, and Log
 * adds to _entries, which the tests read through Entries(). xUnit creates a new instance for each
 * test, so the list starts empty each time. The installed provider, however, outlives the test
 * that set it.
 */
using Core.Logging;
using Core.Utils;
using Game.Common.Helpers;
using Microsoft.Extensions.Logging;

namespace Core.Tests.Logging;

/// <summary>The provider is global to the process, so only these tests install one.</summary>
public class LogManagerTests : Core.Logging.ILoggerProvider, ILogger
{
    /// <summary>
    /// Guarded by locking the list itself, for both adding and reading.
    /// </summary>
    private readonly List<(LogLevel Level, string Message, Exception? Error)> _entries = [];

    [Fact]
    public void GetLoggerThrowsUntilAProviderIsInstalled()
    {
        // Has to come before Initialize, since the error appears only while no provider is set.
        Assert.Equal(
            "LogManager is not initialized!", Assert.Throws<InvalidOperationException>(() => LogManager.GetLogger<string>()).Message);
        LogManager.Initialize(this);
        Assert.Same(this, LogManager.GetLogger<string>());

        // First-chance handling reports an exception when it is thrown, so the one that SafeInvoke
        // swallows below is still logged.
        AppDomainExceptionHandler.Initialize(firstChanceHandle: true);
        Action fail = static () => throw new FormatException("an error that is handled {0}");
        fail.SafeInvoke();
        // Searches by message because exceptions from tests on other threads may be in the list
        // too.
        Assert.Single(Entries(), static entry => entry.Message == "CurrentDomainOnFirstChanceException an error that is handled {0}");
    }

    [Fact]
    public void MessagesAreLoggedVerbatim()
    {
        var error = new InvalidOperationException();
        // The braces would be placeholders in a message template; here they must come through
        // untouched and without arguments.
        this.Warn("{0} {name}", error);
        ((Action)(() => throw error)).SafeInvoke(this);
        ((Action?)null).SafeInvoke(this);
        // Three calls follow one another but only two entries result: a null action neither throws
        // nor logs.
        Assert.Equal([(LogLevel.Warning, "{0} {name}", error), (LogLevel.Error, "Error on the lister's side", error)], Entries());
    }

    [Fact]
    public void EachMethodLogsAtItsOwnLevel()
    {
        var test = new LogTest(this);
        foreach (var write in new[] { test.TestTrace, test.TestDebug, test.TestInfo, test.TestWarning, test.TestError, test.TestCritical })
            write();
        // The first six values run from Trace to Critical; the range cuts off None, which is not a
        // level to write at.
        Assert.Equal(Enum.GetValues<LogLevel>()[..6], Entries().Select(static entry => entry.Level));
        Assert.Equal("This is test CRITICAL message", Entries()[^1].Message);
    }

    ILogger Core.Logging.ILoggerProvider.GetLogger(Type type) => this;

    IDisposable? ILogger.BeginScope<TState>(TState state) => null;

    bool ILogger.IsEnabled(LogLevel logLevel) => true;

    void ILogger.Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        // Throws and handles an exception, as real loggers do. Exceptions of other tests arrive on other threads meanwhile, hence the lock.
        try
        {
            // This raises another first-chance event while the handler may still be logging, so a
            // handler that logged it again would recurse without end.
            throw new NotSupportedException();
        }
        catch (NotSupportedException)
        {
            lock (_entries)
                _entries.Add((logLevel, formatter(state, exception), exception));
        }
    }

    /// <summary>
    /// Returns a copy made under the lock, so an assertion can walk it while other threads keep
    /// logging.
    /// </summary>
    private List<(LogLevel Level, string Message, Exception? Error)> Entries()
    {
        lock (_entries)
            return [.. _entries];
    }
}
