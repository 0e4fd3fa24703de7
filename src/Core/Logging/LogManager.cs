/*
 * Keeps the installed provider in static state and forwards each request to it without caching.
 * Initialize must run first: until then GetLogger throws, which in a static field initializer
 * surfaces as a TypeInitializationException.
 */
using Microsoft.Extensions.Logging;

namespace Core.Logging;

/// <summary>Creates loggers through the provider that the program installs at start-up.</summary>
public static class LogManager
{
    private static ILoggerProvider? _loggerProvider;

    public static bool IsInitialized { get; set; }

    public static void Initialize(ILoggerProvider loggerProvider)
    {
        _loggerProvider = loggerProvider;
        IsInitialized = true;
    }

    public static ILogger GetLogger<T>() => GetLogger(typeof(T));

    public static ILogger GetLogger(Type type)
    {
        if (!IsInitialized || _loggerProvider is null)
            throw new InvalidOperationException("LogManager is not initialized!");
        return _loggerProvider.GetLogger(type);
    }
}
