using Core.Logging;
using Microsoft.Extensions.Logging;

namespace Client.Server;

/// <summary>The state of the connection to the server.</summary>
public enum GameState
{
    Undefined = 0,
    Disconnected = 1,
    ConnectionFailed = 2,
    WaitForConnect = 3,
    Connected = 4,
    Authenticated = 5,
    RoomJoined = 6,
    RoomEntered = 7,
    RoomExited = 8,
}

/// <summary>The reasons why a connection has ended for good.</summary>
public enum DisconnectCodes : byte
{
    SERVER_COMMUNICATION_ERROR = 1,
    DISCONNECTED_FROM_SERVER = 2,
    DISCONNECTED_BY_PING = 4,
    AUTH_CHANGE_ACCOUNT = 5,
    REQUEST_TIMEOUT_ERROR = 6,
    OPERATION_HANDLE_FAIL = 7,
    AUTH_DELETE_ACCOUNT = 8,
}

public interface IGameStateMachine
{
    /// <summary>Raised with the final state after a change: a failed connection is reported as <c>Disconnected</c>.</summary>
    event Action<GameState>? OnStateChanged;

    event Action<DisconnectCodes>? FatalConnectionError;

    /// <summary>Setting <c>WaitForConnect</c> connects, setting <c>Disconnected</c> disconnects.</summary>
    GameState State { get; set; }

    /// <summary>Ends the connection and reports the reason, even if the connection was already lost.</summary>
    void SetDisconnectState(DisconnectCodes code);
}

public sealed class GameStateMachine(ConnectionAdapter connectionAdapter) : IGameStateMachine
{
    private GameState _currentState;

    public event Action<GameState>? OnStateChanged;

    public event Action<DisconnectCodes>? FatalConnectionError;

    public GameState State
    {
        get => _currentState;
        set
        {
            if (value == _currentState)
                return;
            Log.Info($"SM: {_currentState} => {value}");
            _currentState = value;
            Enter(value);
            OnStateChanged?.Invoke(_currentState);
        }
    }

    private static ILogger Log => field ??= LogManager.GetLogger<GameStateMachine>();

    public void SetDisconnectState(DisconnectCodes code)
    {
        State = GameState.Disconnected;
        Log.Warn($"SetDisconnectState: {code}");
        FatalConnectionError?.Invoke(code);
    }

    private void Enter(GameState state)
    {
        switch (state)
        {
            case GameState.Disconnected:
                connectionAdapter.DisconnectFromServer();
                break;
            case GameState.ConnectionFailed:
                SetDisconnectState(DisconnectCodes.SERVER_COMMUNICATION_ERROR);
                break;
            case GameState.WaitForConnect:
                Connect();
                break;
        }
    }

    /// <summary>Connects to the server. The handlers also react to a later loss of the connection.</summary>
    private void Connect()
    {
        connectionAdapter.OnConnectHandler(() => State = GameState.Connected);
        connectionAdapter.OnErrorHandler(() => State = GameState.ConnectionFailed);
        connectionAdapter.OnDisconnectHandler(HandleDisconnect);
        if (connectionAdapter.IsConnected)
            State = GameState.Connected;
        else
            connectionAdapter.TryConnectToServer();
    }

    private void HandleDisconnect()
    {
        Log.Warn($"[{_currentState}] Disconnected from server or can't connect.");
        if (_currentState != GameState.Disconnected)
            SetDisconnectState(DisconnectCodes.DISCONNECTED_FROM_SERVER);
    }
}
