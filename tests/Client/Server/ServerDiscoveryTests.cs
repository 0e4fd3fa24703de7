/*
 * Checks how failures outside the game itself become error codes, and how server names become
 * addresses. For discovery, this class is the endpoint: a test subscribes to a refresh and then
 * pushes an answer or an error through _answers. For removal from a room, it is the error handler
 * that GlobalMessagesListener reports to. Name lookup goes through GameConfig.FindAsync, where an
 * address stays as it is, IPv6 brackets included, and a name that can't be resolved is kept.
 */
using Client.App;
using Client.Server;
using Core.Rx;
using Core.Rx.IoC;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging.Abstractions;

namespace Client.Tests.Server;

/// <summary>Tests how answers of the discovery service and errors of the server are reported.</summary>
public sealed class ServerDiscoveryTests : IServerDiscoveryEndpoint, IErrorHandler
{
    /// <summary>
    /// Shared by all requests of a test, which lets it decide when and how a request ends.
    /// </summary>
    private readonly ISubject<DiscoveryServerResponse> _answers = RxExtensions.CreateSubject<DiscoveryServerResponse>();
    private readonly List<AppExceptionCode> _errors = [];

    string IServerDiscoveryEndpoint.AutoConnectServer => "";

    [Theory]
    [InlineData(ErrorCode.Success, AppExceptionCode.None)]
    [InlineData(ErrorCode.NoServers, AppExceptionCode.Discovery_NoServersWereFound)]
    [InlineData(ErrorCode.OldVersion, AppExceptionCode.Discovery_ApplicationIsOutOfDate)]
    [InlineData(ErrorCode.BadRequest, AppExceptionCode.Discovery_BadResponse)]
    [InlineData(null, AppExceptionCode.Discovery_NetworkError)]
    public void EachDiscoveryResultHasItsOwnErrorCode(ErrorCode? verdict, AppExceptionCode expected)
    {
        using var discovery = new ServerDiscoveryService(this);
        AppExceptionCode? result = null;
        // Subscribed before the answer is pushed, so that the answer has a receiver. A network
        // failure must arrive here as a value with a code too, not as an error of the observable.
        discovery.RefreshServersConfig().Subscribe(found => result = found.Code);
        // Each answer carries a host, even those with an error, to show that hosts are taken over
        // on success alone. A null verdict stands for a request that failed without any answer.
        if (verdict is { } code)
            _answers.OnNext(new DiscoveryServerResponse { ErrorCode = code, Hosts = [new ConfigHost { Name = "here" }] });
        else
            _answers.OnError(new HttpRequestException());
        Assert.Equal(expected, result);
        Assert.Equal(expected == AppExceptionCode.None ? 1 : 0, discovery.Hosts.Count);
    }

    /// <summary>
    /// Servers tell clients to connect to the address at which they were asked, unless it was a name. Behind a router, they don't know their public
    /// address.
    /// </summary>
    [Theory]
    [InlineData("localhost:7000", "http://127.0.0.1:7000")]
    [InlineData("192.0.2.1:7000", "http://192.0.2.1:7000")]
    [InlineData("[::1]:7000", "http://[::1]:7000")]
    [InlineData("nowhere.invalid:7000", "http://nowhere.invalid:7000")]
    public async Task ServerNamesAreResolvedToAddresses(string server, string asked) =>
        Assert.Equal(asked, (await GameConfig.FindAsync(server)).DiscoveryUrl);

    [Fact]
    public void PlayersWhoAreRemovedFromARoomSeeTheReason()
    {
        var server = new FakeServer();
        using var listener = new GlobalMessagesListener(server, this, NullLogger.Instance);
        listener.Initialize();
        server.Push(new PlayerMessage.QuitRoomS2C { Reason = QuitRoomReason.CriticalPing });
        // Inactivity must not add a second error to the list.
        server.Push(new PlayerMessage.ServerErrorF2C { Code = ServerErrorCode.Inactivity });
        Assert.Equal([AppExceptionCode.ForceToDefaultRoom_CriticalPing], _errors);
    }

    IObservable<DiscoveryServerResponse> IServerDiscoveryEndpoint.ServerRequest() => _answers;

    /// <summary>
    /// No test here may ask for regions, and one that does fails loudly.
    /// </summary>
    IObservable<DiscoveryRegionResponse> IServerDiscoveryEndpoint.RegionRequest() => throw new NotSupportedException();

    void IErrorHandler.Handle(AppException exception) => _errors.Add(exception.Code);

    /// <summary>
    /// The endpoint interface is disposable, but this class holds nothing to release.
    /// </summary>
    void IDisposable.Dispose()
    {
    }
}
