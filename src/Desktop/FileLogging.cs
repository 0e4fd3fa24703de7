/*
 * Sets up NLog for the whole process and hands out loggers that write through it. The constructor
 * installs the targets before it creates the factory, and GetLogger names each logger after the
 * type that asks for it.
 */
using Engine.Storage;
using Microsoft.Extensions.Logging;
using NLog.Config;
using NLog.Extensions.Logging;
using NLog.Targets;
using ILoggerProvider = Core.Logging.ILoggerProvider;
using LogLevel = NLog.LogLevel;

namespace Desktop;

/// <summary>Writes what happens into a file of the user's, and warnings to the console too.</summary>
internal sealed class FileLogging : ILoggerProvider, IDisposable
{
    private readonly NLogLoggerFactory _factory;

    public FileLogging()
    {
        const string Layout = "${longdate} ${level} ${logger}: ${message} ${exception:format=tostring}";
        var configuration = new LoggingConfiguration();
        var file = new FileTarget
        {
            FileName = Path.Combine(UserFolder.Path, "kroble-arena.log"),
            Layout = Layout,
            DeleteOldFileOnStartup = true,
            // The program may run twice at the same time.
            KeepFileOpen = false,
        };
        // Both rules apply to a message, so a warning reaches the file and the console, but an
        // info message only the file.
        configuration.AddRule(LogLevel.Info, LogLevel.Fatal, file);
        configuration.AddRule(LogLevel.Warn, LogLevel.Fatal, new ConsoleTarget { Layout = Layout, StdErr = true });
        NLog.LogManager.Configuration = configuration;
        _factory = new NLogLoggerFactory();
    }

    /// <summary>
    /// Joins namespace and type name with underscores: Desktop.GameAssets becomes
    /// Desktop_GameAssets.
    /// </summary>
    public ILogger GetLogger(Type type) =>
        _factory.CreateLogger(type.Namespace is { } place ? $"{place.Replace('.', '_')}_{type.Name}" : type.Name);

    public void Dispose()
    {
        _factory.Dispose();
        // Flushes and closes the targets of the whole process, so this must come after the last
        // message.
        NLog.LogManager.Shutdown();
    }
}
