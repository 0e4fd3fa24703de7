using System.Net;
using Client.Platform;
using Core.Logging;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>Receives the events of a connector, on network threads.</summary>
public interface IConnectionListener
{
    void OnConnect(CoreTcpConnector connector);

    void OnDisconnect(CoreTcpConnector connector);

    void OnError(CoreTcpConnector connector, string reason);

    void OnMessage(CoreTcpConnector connector, PlayerMessage message);
}

/// <summary>
/// The connection to the game server, independent of the current socket. Its handlers run on the main thread, except for the one for messages.
/// Events of a socket that has been replaced are ignored.
/// </summary>
public sealed class ConnectionAdapter(IUIDispatcher dispatcher) : IConnectionListener, IDisposable
{
    private volatile CoreTcpConnector? _tcpConnector;
    private ConfigHost? _host;
    private Action? _onConnect;
    private Action? _onDisconnect;
    private Action? _onError;
    private Action<PlayerMessage>? _messageHandler;

    public bool IsConnected => _tcpConnector is { IsConnected: true };

    private static ILogger Log => field ??= LogManager.GetLogger<ConnectionAdapter>();

    public void SetServerHost(ConfigHost host) => _host = host;

    /// <summary>Sets the handler, which is called on the network thread.</summary>
    public void SetMessageHandler(Action<PlayerMessage> handler) => _messageHandler = handler;

    public void OnConnectHandler(Action action) => _onConnect = action;

    public void OnErrorHandler(Action action) => _onError = action;

    public void OnDisconnectHandler(Action action) => _onDisconnect = action;

    /// <summary>Opens a new connection, and closes the previous one.</summary>
    public void TryConnectToServer()
    {
        var endpoint = (_host ?? throw new InvalidOperationException("No server has been chosen")).ToEndpoint();
        var connector = new CoreTcpConnector(new IPEndPoint(IPAddress.Parse(endpoint.Ip), endpoint.Port), this);
        _tcpConnector?.Disconnect();
        _tcpConnector = connector;
        connector.Connect();
    }

    public void DisconnectFromServer() => _tcpConnector?.Disconnect();

    /// <summary>Does nothing if there is no connection.</summary>
    public void Send(PlayerMessage message) => _tcpConnector?.Send(message);

    public void Dispose()
    {
        _onConnect = null;
        _onDisconnect = null;
        _onError = null;
        _messageHandler = null;
        DisconnectFromServer();
    }

    void IConnectionListener.OnConnect(CoreTcpConnector connector)
    {
        Log.Trace("Connected to server");
        Post(connector, () => _onConnect?.Invoke());
    }

    void IConnectionListener.OnDisconnect(CoreTcpConnector connector)
    {
        Log.Trace("Disconnected from server");
        Post(connector, () => _onDisconnect?.Invoke());
    }

    void IConnectionListener.OnError(CoreTcpConnector connector, string reason)
    {
        Log.Error($"Connection error: {reason}");
        Post(connector, () => _onError?.Invoke());
    }

    void IConnectionListener.OnMessage(CoreTcpConnector connector, PlayerMessage message)
    {
        if (connector == _tcpConnector)
            _messageHandler?.Invoke(message);
    }

    private void Post(CoreTcpConnector connector, Action action) => dispatcher.Dispatch(() =>
    {
        if (connector == _tcpConnector)
            action();
    });
}
