/*
 * Turns each log entry into a JSON report and posts it over HTTP while the calling thread waits.
 * NLog passes the values of the configured parameters to DoInvoke, and CreateReport places them by
 * parameter name. Rejected reports and exceptions end up on the console instead of in the log.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using NLog.Targets;

namespace Client.Platform.Logging;

/// <summary>An NLog target that sends entries to an error tracking service. It waits for the reply, so wrap it in an asynchronous target.</summary>
[Target("ErrorReport")]
public sealed class ErrorReportTarget : MethodCallTargetBase
{
    /// <summary>
    /// Parameters with these exact names, in lower case, become top-level fields of the report.
    /// Others are collected under "extra".
    /// </summary>
    private static readonly HashSet<string> Attributes =
    [
        "event_id", "timestamp", "platform", "level", "logger", "transaction", "server_name", "release", "dist", "tags", "environment", "modules",
        "message", "exception",
    ];

    /// <summary>
    /// Shared by all instances, so that connections are reused. The timeout limits how long one
    /// entry can hold up the logging thread.
    /// </summary>
    private static readonly HttpClient Client = new() { Timeout = TimeSpan.FromSeconds(10) };

    /// <summary>The project's key for the service.</summary>
    public string Key { get; set; } = "";

    public string Url { get; set; } = "";

    protected override void DoInvoke(object?[] parameters)
    {
        ArgumentNullException.ThrowIfNull(parameters);
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, Url)
            {
                Content = new ByteArrayContent(Encoding.UTF8.GetBytes(CreateReport(parameters).ToJsonString())),
            };
            request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
            request.Headers.TryAddWithoutValidation("X-Sentry-Auth", $"Sentry sentry_version=7,sentry_client=sentry-curl/1.0,sentry_key={Key}");
            using var response = Client.Send(request);
            // Any status below 300 counts as accepted. For others, the body is printed too, since
            // it may tell the reason.
            if (response.StatusCode < HttpStatusCode.MultipleChoices)
                return;
            using var answer = new StreamReader(response.Content.ReadAsStream());
            WriteToConsole($"The error tracking service replied {response.StatusCode}\n{answer.ReadToEnd()}");
        }
        catch (Exception exception)
        {
            // Logging must never throw.
            WriteToConsole($"An error report can't be sent: {exception.Message}\n{exception.StackTrace}");
        }
    }

    /// <summary>Writes to the console, because each failure would cause another one if it were logged.</summary>
    private static void WriteToConsole(string message) => Console.Error.WriteLine(message);

    private JsonObject CreateReport(object?[] values)
    {
        var id = Guid.NewGuid().ToString("N");
        var report = new JsonObject { ["event_id"] = id, ["transaction"] = id };
        var extra = new JsonObject();
        // Names and values are paired by position, so this relies on NLog passing the values in
        // the order of Parameters.
        foreach (var (name, value) in Parameters.Select(static parameter => parameter.Name).Zip(values))
        {
            if (Attributes.Contains(name))
                report.Add(name, JsonSerializer.SerializeToNode(name == "level" ? MapLevel((string)value!) : value));
            else
                extra.Add(name, JsonSerializer.SerializeToNode(value));
        }
        if (extra.Count > 0)
            report.Add("extra", extra);
        return report;
    }

    /// <summary>
    /// Translates the two level names that differ, and passes on others such as "error" unchanged.
    /// The comparison is case-sensitive, so the configured layout must write levels in lower case:
    /// "Warn" would stay as it is.
    /// </summary>
    private static string MapLevel(string level) => level switch
    {
        "warn" => "warning",
        "trace" => "debug",
        _ => level,
    };
}
