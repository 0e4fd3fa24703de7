using Engine.Storage;
using NLog;
using NLog.Config;
using NLog.Layouts;
using NLog.Targets;
using NLog.Targets.Wrappers;

namespace Client.Platform;

/// <summary>Configures logging: to a file in the user's folder, warnings and errors also to the console and to a service if there is one.</summary>
public sealed class LogConfiguration : IDisposable
{
    private readonly LoggingConfiguration _configuration = new();

    public LogConfiguration()
    {
        LogManager.Setup().SetupExtensions(static extensions => extensions
            .RegisterLayoutRenderer<Logging.FormattedCallSiteLayoutRenderer>("formatedcallsite")
            .RegisterLayoutRenderer<Logging.DeviceIdLayoutRenderer>("deviceid"));
        const string Layout = "${longdate} ${level} ${logger}: ${message} ${exception:format=tostring}";
        // TimerManager logs every timer three times per second.
        var timers = new LoggingRule { LoggerNamePattern = "*TimerManager", Final = true };
        timers.EnableLoggingForLevels(LogLevel.Trace, LogLevel.Info);
        _configuration.LoggingRules.Add(timers);
        _configuration.AddRule(LogLevel.Info, LogLevel.Fatal, new FileTarget
        {
            FileName = File,
            Layout = Layout,
            DeleteOldFileOnStartup = true,
            // Several instances of the game may write to the file.
            KeepFileOpen = false,
        });
        // Keep these off the console and the error reports: services that are turned off log a warning at every start.
        _configuration.LoggingRules.Add(new LoggingRule("Client_Platform_*", LogLevel.Warn, LogLevel.Warn, new NullTarget()) { Final = true });
        _configuration.LoggingRules.Add(
            new LoggingRule("Client_App_InitStepWarmupCommonResources", LogLevel.Warn, LogLevel.Warn, new NullTarget()) { Final = true });
        // This class warns each time that it falls back to the first offer, which isn't an error.
        _configuration.LoggingRules.Add(
            new LoggingRule("Lobby_TitleScreen_TitleScreenOfferSubModel", LogLevel.Warn, LogLevel.Warn, new NullTarget()) { Final = true });
        _configuration.AddRule(LogLevel.Warn, LogLevel.Fatal, new ConsoleTarget { Layout = Layout, StdErr = true });
        LogManager.Configuration = _configuration;
    }

    public static string File => Path.Combine(UserFolder.Path, "kroble-arena.log");

    /// <summary>Sends warnings and errors to the service from now on.</summary>
    public void ReportTo(ErrorReportConfig service)
    {
        ArgumentNullException.ThrowIfNull(service);
        if (service.Url.Length == 0)
            return;
        var target = new Logging.ErrorReportTarget { Key = service.Key, Url = service.Url };
        (string Name, Layout Value)[] parameters =
        [
            ("timestamp", "${date:universalTime=true:format=yyyy-MM-ddTHH\\:mm\\:ss}"),
            ("platform", "csharp"),
            ("level", "${level:lowercase=true}"),
            ("logger", "${logger}"),
            ("release", "${assembly-version}"),
            ("message", "${message} ${exception:format=tostring}"),
            ("place", "${formatedcallsite}"),
            ("device", "${deviceid}"),
        ];
        foreach (var (name, value) in parameters)
            target.Parameters.Add(new MethodCallParameter(name, value));
        // The target waits for replies, which must not delay the thread that logs.
        _configuration.AddRule(LogLevel.Warn, LogLevel.Fatal, new AsyncTargetWrapper(target) { OverflowAction = AsyncTargetWrapperOverflowAction.Discard });
        LogManager.ReconfigExistingLoggers();
    }

    public void Dispose() => LogManager.Shutdown();
}
