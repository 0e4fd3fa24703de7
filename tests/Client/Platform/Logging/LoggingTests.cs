/*
 * Tests the way of a log message from the client's logger through NLog, either into memory or as
 * an error report to a web service. The constructor registers the custom layout renderers, which
 * must happen before a layout that names them is parsed. Listen then sets a layout and installs
 * the configuration. That configuration is global to the process, so Dispose removes it after each
 * test.
 */
using System.Text.Json;
using Client.Platform.Logging;
using Core.Logging;
using Microsoft.Extensions.Logging;
using NLog;
using NLog.Config;
using NLog.Layouts;
using NLog.Targets;
using ILogger = Microsoft.Extensions.Logging.ILogger;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;
using LogManager = NLog.LogManager;

namespace Client.Tests.Platform.Logging;

public sealed class LoggingTests : IDisposable
{
    private readonly MemoryTarget _lines = new();
    private readonly LoggingConfiguration _configuration = new();
    /// <summary>
    /// Created before a configuration is installed, so it has to follow the one that a test sets
    /// later.
    /// </summary>
    private readonly ILogger _log = new LogFrameworkLoggerProvider().GetLogger(typeof(LoggingTests));

    public LoggingTests()
    {
        LogManager.Setup().SetupExtensions(static extensions => extensions
            .RegisterLayoutRenderer<FormattedCallSiteLayoutRenderer>("formatedcallsite").RegisterLayoutRenderer<DeviceIdLayoutRenderer>("deviceid"));
    }

    public void Dispose() => LogManager.Configuration = null;

    /// <summary>
    /// By default class and method are shown, and skipFrames=1 moves from Write to its caller. The
    /// last case shows that dots in the logger's name become underscores and that a message without
    /// arguments keeps its braces.
    /// </summary>
    [Theory]
    [InlineData("${formatedcallsite}", "Client.Tests.Platform.Logging.LoggingTests.Write(log)")]
    [InlineData("${formatedcallsite:className=false}", "Write(log)")]
    [InlineData("${formatedcallsite:className=false:skipFrames=1}", "CallSitesLeaveOutTheLoggingInfrastructure(layout, expected)")]
    [InlineData("${formatedcallsite:methodName=false:fileName=true:includeSourcePath=false}", "Client.Tests.Platform.Logging.LoggingTests(LoggingTests.cs:*)")]
    [InlineData("${logger} ${level} ${message}", "Client_Tests_Platform_Logging_LoggingTests Warn {0} stays")]
    public void CallSitesLeaveOutTheLoggingInfrastructure(string layout, string expected)
    {
        Listen(layout, NLog.LogLevel.Trace);
        Write(_log);
        // Line numbers change with every edit, so "(LoggingTests.cs:12)" is compared as
        // "(LoggingTests.cs:*)".
        var line = System.Text.RegularExpressions.Regex.Replace(Assert.Single(_lines.Logs), @":\d+\)", ":*)");
        Assert.Equal(expected, line);
    }

    [Fact]
    public void LambdasAreLoggedUnderTheNameOfTheirMethod()
    {
        Listen("${formatedcallsite:className=false:cleanNamesOfAnonymousDelegates=true}", NLog.LogLevel.Trace);
        // A lambda runs as a method with a generated name; the layout option prints the enclosing
        // method instead.
        var write = () => _log.Info("x");
        write();
        Assert.Equal([nameof(LambdasAreLoggedUnderTheNameOfTheirMethod)], _lines.Logs);
    }

    [Fact]
    public void MessagesBelowTheLogLevelAreNotFormatted()
    {
        Listen("${message}", NLog.LogLevel.Warn);
        // The formatter throws, so even asking for the text of a message that is filtered out
        // would fail the test.
        _log.Log(LogLevel.Information, default, 1, null, static (_, _) => throw new InvalidOperationException("made"));
        Assert.False(_log.IsEnabled(LogLevel.Information));
        Assert.True(_log.IsEnabled(LogLevel.Critical));
        // None has the highest number of all levels, above Critical, so a plain comparison with
        // the minimum would wrongly count it as enabled.
        Assert.False(_log.IsEnabled(LogLevel.None));
        Assert.Empty(_lines.Logs);
    }

    [Fact]
    public void EventIdsArePassedToTheLog()
    {
        Listen("${event-properties:item=EventId,Id}|${event-properties:item=EventId,Name}", NLog.LogLevel.Trace);
        // An id of 0 is still passed on if it has a name, and 5 without a name leaves the second
        // field empty. The default id sets neither property, so only the separator remains.
        _log.Log(LogLevel.Information, new EventId(0, "N"), 1, null, static (_, _) => "");
        _log.Log(LogLevel.Information, new EventId(5), 1, null, static (_, _) => "");
        _log.Log(LogLevel.Information, default, 1, null, static (_, _) => "");
        Assert.Equal(["0|N", "5|", "|"], _lines.Logs);
    }

    [Theory]
    [InlineData(200)]
    [InlineData(429)]
    public async Task ErrorsAreReported(int answer)
    {
        using var service = new HttpCollector(answer);
        using var console = new StringWriter();
        var before = Console.Error;
        // Standard error is swapped just around the logging call, so the target must take hold of
        // it during that call for its output to be captured.
        Console.SetError(console);
        try
        {
            var target = new ErrorReportTarget { Key = "abc", Url = service.Address };
            // Level and message become members of the report itself, while "user", which isn't one
            // of its known fields, ends up under "extra".
            foreach (var (name, layout) in new[] { ("level", "${level:lowercase=true}"), ("message", "${message}"), ("user", "u") })
                target.Parameters.Add(new MethodCallParameter(name, Layout.FromString(layout)));
            _configuration.AddRule(NLog.LogLevel.Warn, NLog.LogLevel.Fatal, target);
            LogManager.Configuration = _configuration;
            Write(_log);
        }
        finally
        {
            Console.SetError(before);
        }
        var (headers, body) = await service.TakeAsync();
        Assert.Contains("X-Sentry-Auth: Sentry sentry_version=7,sentry_client=sentry-curl/1.0,sentry_key=abc", headers, StringComparison.Ordinal);
        Assert.Contains("Content-Type: application/json", headers, StringComparison.Ordinal);
        using var report = JsonDocument.Parse(body);
        // Members are listed in document order, so this fixes their order as well as their names.
        // The target adds event_id and transaction without a parameter.
        Assert.Equal(["event_id", "transaction", "level", "message", "extra"], report.RootElement.EnumerateObject().Select(static member => member.Name));
        Assert.Matches("^[0-9a-f]{32}$", report.RootElement.GetProperty("event_id").GetString());
        // NLog renders this level as "warn", so the target has to translate it for the report.
        Assert.Equal("warning", report.RootElement.GetProperty("level").GetString());
        Assert.Equal("""{"user":"u"}""", report.RootElement.GetProperty("extra").GetRawText());
        // The service sends the same body with both codes, but only a refusal may be printed, with
        // the name of its status and the body.
        Assert.Equal(answer == 429, console.ToString().Contains("TooManyRequests\nnot now", StringComparison.Ordinal));
    }

    /// <summary>
    /// The call-site cases above expect the names of this method and its parameter, so renaming
    /// either breaks them.
    /// </summary>
    private static void Write(ILogger log) => log.Warn("{0} stays");

    private void Listen(string layout, NLog.LogLevel level)
    {
        // Set before the configuration is installed, because NLog initializes its targets at that
        // point.
        _lines.Layout = layout;
        _configuration.AddRule(level, NLog.LogLevel.Fatal, _lines);
        LogManager.Configuration = _configuration;
    }
}
