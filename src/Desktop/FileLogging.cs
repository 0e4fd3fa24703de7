using Microsoft.Extensions.Logging;
using NLog.Config;
using NLog.Extensions.Logging;
using NLog.Targets;
using ILoggerProvider = Core.Logging.ILoggerProvider;
using LogLevel = NLog.LogLevel;

namespace Desktop;

/// <summary>Keeps warnings and errors in a file beside the program, and shows errors.</summary>
internal sealed class FileLogging : ILoggerProvider
{
    private readonly NLogLoggerFactory _factory;

    public FileLogging()
    {
        const string Layout = "${longdate} ${level} ${logger:shortName=true}: ${message} ${exception:format=tostring}";
        var configuration = new LoggingConfiguration();
        configuration.AddRule(
            LogLevel.Warn, LogLevel.Fatal, new FileTarget { FileName = "${basedir}/kroble-arena.log", Layout = Layout, DeleteOldFileOnStartup = true });
        configuration.AddRule(LogLevel.Error, LogLevel.Fatal, new ConsoleTarget { Layout = Layout, StdErr = true });
        NLog.LogManager.Configuration = configuration;
        _factory = new NLogLoggerFactory();
    }

    public ILogger GetLogger(Type type) => _factory.CreateLogger(type.FullName!);
}
