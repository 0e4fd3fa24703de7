using Engine.Storage;
using NLog;
using NLog.Config;
using NLog.Layouts;
using NLog.Targets;
using NLog.Targets.Wrappers;

namespace Client.Platform;

/// <summary>Where lines go: into a file of the user's, warnings to the console too, and to a service where there is one.</summary>
public sealed class LogConfiguration : IDisposable
{
    private readonly LoggingConfiguration _configuration = new();

    public LogConfiguration()
    {
        LogManager.Setup().SetupExtensions(static extensions => extensions
            .RegisterLayoutRenderer<Logging.FormattedCallSiteLayoutRenderer>("formatedcallsite")
            .RegisterLayoutRenderer<Logging.DeviceIdLayoutRenderer>("deviceid"));
        const string Layout = "${longdate} ${level} ${logger}: ${message} ${exception:format=tostring}";
        // It speaks of each timer three times a second.
        var timers = new LoggingRule { LoggerNamePattern = "*TimerManager", Final = true };
        timers.EnableLoggingForLevels(LogLevel.Trace, LogLevel.Info);
        _configuration.LoggingRules.Add(timers);
        _configuration.AddRule(LogLevel.Info, LogLevel.Fatal, new FileTarget
        {
            FileName = File,
            Layout = Layout,
            DeleteOldFileOnStartup = true,
            // The program may run twice at the same time.
            KeepFileOpen = false,
        });
        // Services that are off say so on every start, which is nothing to worry about.
        _configuration.LoggingRules.Add(new LoggingRule("Client_Platform_*", LogLevel.Warn, LogLevel.Warn, new NullTarget()) { Final = true });
        _configuration.LoggingRules.Add(new LoggingRule("Client_App_InitStepWarmupCommonResources", LogLevel.Warn, LogLevel.Warn, new NullTarget()) { Final = true });
        // It says which offer it takes each time the lobby opens.
        _configuration.LoggingRules.Add(new LoggingRule("Lobby_TitleScreen_TitleScreenOfferSubModel", LogLevel.Warn, LogLevel.Warn, new NullTarget()) { Final = true });
        _configuration.AddRule(LogLevel.Warn, LogLevel.Fatal, new ConsoleTarget { Layout = Layout, StdErr = true });
        LogManager.Configuration = _configuration;
    }

    public static string File => Path.Combine(UserFolder.Path, "kroble-arena.log");

    /// <summary>Warnings and errors go there too, from now on.</summary>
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
        // It waits for answers, which nobody who logs should do.
        _configuration.AddRule(LogLevel.Warn, LogLevel.Fatal, new AsyncTargetWrapper(target) { OverflowAction = AsyncTargetWrapperOverflowAction.Discard });
        LogManager.ReconfigExistingLoggers();
    }

    public void Dispose() => LogManager.Shutdown();
}
