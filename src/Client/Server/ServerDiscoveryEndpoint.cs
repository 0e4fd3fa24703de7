/*
 * Fetches the list of game servers or of regions over HTTP and hands the result to the caller as
 * an observable. Both requests go through Request, which creates a subject and starts the
 * coroutine Run; Run polls until the download is done, then parses the JSON and emits a response
 * or an error. An ErrorCode inside a parsed response is emitted as a value, so the subscriber has
 * to check it. Dispose kills the requests that are still running.
 */
using System.Globalization;
using Client.Platform;
using Core.Coroutines;
using Core.Logging;
using Core.Rx;
using Core.Rx.IoC;
using Engine.Storage;
using Microsoft.Extensions.Logging;
using Screens.Storage;

namespace Client.Server;

/// <summary>The result codes of the discovery service.</summary>
public enum ErrorCode
{
    BadRequest = -1,
    Success = 0,
    NoServers = 1,
    OldVersion = 2,
}

public sealed record DiscoveryServerResponse
{
    public int BoxId { get; init; }

    /// <summary>Whether to select a server without asking the player.</summary>
    public bool IsAutoConnect { get; init; }

    /// <summary>
    /// Stays Success, the value 0, if the reply leaves it out.
    /// </summary>
    public ErrorCode ErrorCode { get; init; }

    public ConfigHost[]? Hosts { get; init; }

    /// <summary>The address of the text that players have to accept on these servers.</summary>
    public string? PolicyUrl { get; init; }

    /// <inheritdoc cref="PolicyUrl"/>
    public string? TermsUrl { get; init; }

    /// <summary>
    /// The text generated for a record would show just the type name of the array instead of its
    /// hosts. A null array and an empty one read the same.
    /// </summary>
    public override string ToString() =>
        $"BoxId: {BoxId}, IsAutoConnect: {IsAutoConnect}, ErrorCode: {ErrorCode}, "
        + (Hosts is { Length: > 0 } ? $"Hosts: {string.Join<ConfigHost>('|', Hosts)}" : "NO HOSTS FOUND!");
}

public sealed record RegionEntry(int Id, string? Locale, string? Url);

public sealed record DiscoveryRegionResponse
{
    public int BoxId { get; init; }

    public ErrorCode ErrorCode { get; init; }

    public RegionEntry[]? Regions { get; init; }

    public override string ToString() =>
        $"BoxId: {BoxId}, ErrorCode: {ErrorCode}, "
        + (Regions is { Length: > 0 } ? $"Regions: {string.Join<RegionEntry>('|', Regions)}" : "NO HOSTS FOUND!");
}

/// <summary>Sends requests to the discovery service. Each observable emits one value or one error, in a later frame.</summary>
public interface IServerDiscoveryEndpoint : IDisposable
{
    string AutoConnectServer { get; }

    IObservable<DiscoveryServerResponse> ServerRequest();

    IObservable<DiscoveryRegionResponse> RegionRequest();
}

public sealed class ServerDiscoveryEndpoint(
    GameConfig settings, IClientIdentity clientIdentity, ICoroutineManager coroutineManager, IJsonFacade json, ILogger log) : IServerDiscoveryEndpoint
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(5);

    /// <summary>
    /// Shared by the requests of this instance, so Dispose ends them together; a request killed
    /// this way emits nothing more.
    /// </summary>
    private readonly ulong _requestTag = coroutineManager.NewCoroutineTag();

    public string AutoConnectServer => settings.AutoConnectServer;

    /// <summary>
    /// The platform is sent as its enum number, and the invariant culture keeps the text
    /// independent of the player's settings.
    /// </summary>
    public IObservable<DiscoveryServerResponse> ServerRequest() => Request<DiscoveryServerResponse>("/server", new Dictionary<string, string>
    {
        ["Protocol"] = clientIdentity.BattleProtocol,
        ["Version"] = clientIdentity.Version.ToString(CultureInfo.InvariantCulture),
        ["Platform"] = ((int)clientIdentity.Platform).ToString(CultureInfo.InvariantCulture),
    });

    public IObservable<DiscoveryRegionResponse> RegionRequest() => Request<DiscoveryRegionResponse>("/regions", null);

    public void Dispose() => coroutineManager.KillCoroutines(_requestTag);

    private ISubject<TResponse> Request<TResponse>(string path, IReadOnlyDictionary<string, string>? headers)
    {
        var subject = RxExtensions.CreateSubject<TResponse>();
        coroutineManager.RunCoroutine(Run(settings.DiscoveryUrl + path, headers, subject), _requestTag);
        return subject;
    }

    private IEnumerator<YieldData> Run<TResponse>(string url, IReadOnlyDictionary<string, string>? headers, ISubject<TResponse> subject)
    {
        // Waits a frame first, so that the caller can subscribe to the returned subject before
        // anything is emitted.
        yield return 0f;
        log.Trace($"requesting to {url}...");
        var request = DataRequest.Get(url, headers, Timeout);
        while (!request.IsDone)
            yield return 0f;
        log.Trace($"region request to {url} finish {request.IsDone}, {request.Error ?? request.Text}");
        // Ends here after an error, so that the text isn't parsed and no second result follows.
        if (request.Error is { } error)
        {
            log.Error($"Network error: {error}");
            subject.OnError(new HttpRequestException(error));
            yield break;
        }
        // The waiting is done before this block, because C# allows no yield return inside a try
        // that has a catch. An exception that comes out of OnNext is passed to OnError too.
        try
        {
            var response = json.DeserializeObject<TResponse>(request.Text);
            log.Trace($"Got server discovery response. {response}");
            subject.OnNext(response);
        }
        catch (Exception exception)
        {
            // Without the error, the subscriber would wait forever.
            log.Error($"request to {url} error {exception.Message}", exception);
            subject.OnError(exception);
        }
    }
}
