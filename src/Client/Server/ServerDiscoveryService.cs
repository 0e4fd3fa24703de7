/*
 * Keeps the latest server list from the discovery endpoint and the host chosen from it.
 * RefreshServersConfig sends the request, Take copies a successful response into the properties,
 * and SelectServer then picks a host by its index. Failures reach the subscriber as a result with
 * a code, not as an error of the observable. The subscriptions to the endpoint live in a container
 * that Initialize creates and Dispose drops.
 */
using Client.App;
using Core.Client.Utilities;
using Core.Rx;
using Core.Rx.IoC;

namespace Client.Server;

/// <summary>The available game servers, and the selected one.</summary>
public interface IServerDiscoveryService : IReactiveObject<IServerDiscoveryService>, IService
{
    int BoxId { get; }

    bool IsAutoConnect { get; }

    IReadOnlyList<ConfigHost> Hosts { get; }

    ConfigHost? CurrentHost { get; }

    /// <summary>A part of the name of a server to select without asking.</summary>
    string AutoConnectServer { get; }

    /// <summary>The address of the text that players have to accept on these servers. Empty if they don't have their own.</summary>
    string PolicyUrl { get; }

    /// <inheritdoc cref="PolicyUrl"/>
    string TermsUrl { get; }

    void Initialize();

    /// <summary>Emits one result, in a later frame.</summary>
    IObservable<RefreshServersConfigResult> RefreshServersConfig();

    void SelectServer(int serverIndex);
}

/// <param name="Code"><c>None</c> if there was no error.</param>
public sealed record RefreshServersConfigResult(AppExceptionCode Code, string? Message = null, Exception? Exception = null);

public sealed partial class ServerDiscoveryService(IServerDiscoveryEndpoint serverDiscoveryEndpoint)
    : ReactiveObject<IServerDiscoveryService>, IServerDiscoveryService
{
    private ICompositeDisposable? _compositeDisposable;

    [Observable] public partial int BoxId { get; private set; }

    [Observable] public partial bool IsAutoConnect { get; private set; }

    [Observable] public partial IReadOnlyList<ConfigHost> Hosts { get; private set; } = [];

    [Observable] public partial ConfigHost? CurrentHost { get; private set; }

    public string AutoConnectServer => "";

    public string PolicyUrl { get; private set; } = "";

    public string TermsUrl { get; private set; } = "";

    /// <summary>
    /// Keeps an existing container, so a repeated call doesn't lose the subscriptions in it.
    /// </summary>
    public void Initialize() => _compositeDisposable ??= RxExtensions.CreateCompositeDisposable();

    public IObservable<RefreshServersConfigResult> RefreshServersConfig()
    {
        // Makes sure that the container exists for AddTo below, even after Dispose.
        Initialize();
        var results = RxExtensions.CreateSubject<RefreshServersConfigResult>();
        serverDiscoveryEndpoint.ServerRequest()
            .Subscribe(
                response => results.OnNext(Take(response)),
                error => results.OnNext(new(AppExceptionCode.Discovery_NetworkError, "Server discovery is failed.", error)))
            .AddTo(_compositeDisposable!);
        return results;
    }

    /// <summary>
    /// The index refers to the current Hosts. It must be from 0 to Hosts.Count - 1, or the access
    /// throws, as it does for an empty list.
    /// </summary>
    public void SelectServer(int serverIndex) => CurrentHost = Hosts[serverIndex];

    /// <summary>
    /// Drops pending refreshes, whose subscribers then get no result, but keeps the hosts and the
    /// selection.
    /// </summary>
    public void Reset()
    {
        Dispose();
        Initialize();
    }

    public void Dispose()
    {
        _compositeDisposable?.Dispose();
        _compositeDisposable = null;
    }

    private RefreshServersConfigResult Take(DiscoveryServerResponse response)
    {
        // Only Success changes the properties; after another code, the values of the last success
        // remain. CurrentHost isn't touched here, so a selection outlives a refresh.
        switch (response.ErrorCode)
        {
            case ErrorCode.Success:
                BoxId = response.BoxId;
                IsAutoConnect = response.IsAutoConnect;
                Hosts = response.Hosts ?? [];
                PolicyUrl = response.PolicyUrl ?? "";
                TermsUrl = response.TermsUrl ?? "";
                return new(AppExceptionCode.None);
            case ErrorCode.NoServers:
                return new(AppExceptionCode.Discovery_NoServersWereFound);
            case ErrorCode.OldVersion:
                return new(AppExceptionCode.Discovery_ApplicationIsOutOfDate);
            // Takes BadRequest and numbers without a name: 7 gives the message "Discovery Bad
            // Response 7".
            default:
                return new(AppExceptionCode.Discovery_BadResponse, $"Discovery Bad Response {response.ErrorCode}");
        }
    }
}
