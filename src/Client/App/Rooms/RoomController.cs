using Client.Events.Analytics;
using Client.Server;
using Core.Logging;
using Game.Common.Entities.Room;
using Game.Common.Protocol;
using Microsoft.Extensions.Logging;
using Screens.Events;

namespace Client.App;

/// <summary>Holds the current room. The client can request a room, but the server decides which one it joins.</summary>
public interface IRoomController
{
    BaseRoom? Room { get; }

    /// <summary>Leaves the room and requests another one. <c>Null</c> lets the server choose.</summary>
    void RoomJoin(RoomTypeCode code);

    /// <summary>Tells the server that the client has finished loading the room.</summary>
    void RoomEnter();

    void RoomExit();
}

/// <summary>Marks the class for rooms of a type.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RoomAttribute(RoomTypeCode code) : Attribute
{
    public RoomTypeCode Code { get; } = code;
}

/// <summary>Creates the client's side of a room.</summary>
public interface IRoomFactory
{
    BaseRoom Create(RoomExtendDescriptor descriptor);
}

public sealed class RoomController : IRoomController, IDisposable
{
    private readonly IGameServerApi _gameServerApi;
    private readonly IGameStateMachine _stateMachine;
    private readonly IRoomIdentity _roomIdentity;
    private readonly IRoomFactory _roomFactory;
    private readonly Lazy<IErrorHandler> _errorHandler;
    private readonly ILogger _log;
    private readonly IDisposable _roomJoined;
    private readonly IDisposable _roomEntered;

    public RoomController(
        IGameServerApi gameServerApi,
        IGameStateMachine stateMachine,
        IRoomIdentity roomIdentity,
        IRoomFactory roomFactory,
        Lazy<IErrorHandler> errorHandler,
        ILogger log)
    {
        _gameServerApi = gameServerApi;
        _stateMachine = stateMachine;
        _roomIdentity = roomIdentity;
        _roomFactory = roomFactory;
        _errorHandler = errorHandler;
        _log = log;
        _roomJoined = gameServerApi.Subscribe<PlayerMessage.JoinRoomS2C>(OnRoomJoined);
        _roomEntered = gameServerApi.Subscribe<PlayerMessage.EnterRoomS2C>(OnRoomEntered);
    }

    public BaseRoom? Room { get; private set; }

    public void RoomJoin(RoomTypeCode code)
    {
        RoomExit();
        _gameServerApi.Message(new PlayerMessage.JoinRoomC2S { RequestedRoomType = code });
    }

    public void RoomEnter() => Room?.RoomEnter();

    public void RoomExit()
    {
        if (Room is not { } room)
            return;
        _stateMachine.State = GameState.RoomExited;
        Room = null;
        room.Dispose();
        _roomIdentity.Reset();
    }

    public void Dispose()
    {
        _roomJoined.Dispose();
        _roomEntered.Dispose();
    }

    private void OnRoomJoined(PlayerMessage.JoinRoomS2C message)
    {
        // The client was moved on before it had entered the room. Without the exit the state wouldn't change, and no view would be created.
        if (_stateMachine.State == GameState.RoomJoined)
            _stateMachine.State = GameState.RoomExited;
        var previousRoom = Room;
        Room = null;
        previousRoom?.Dispose();
        try
        {
            Join(_roomFactory.Create(message.Descriptor!));
        }
        catch (Exception exception)
        {
            // Without this the loading screen would stay forever.
            _errorHandler.Value.Handle(new AppException(AppExceptionCode.ForceToDefaultRoom_RoomInitializationFailed, exception));
        }
    }

    private void Join(BaseRoom room)
    {
        Room = room;
        _log.Info($"Room created : {room}");
        _roomIdentity.Set(room.LocationId, room.Type, room.GameMode, room.GameModeIdent);
        room.Initialize();
        new GameEventJoinedRoom((int)room.Type, (int)room.GameMode, room.LocationId).Publish();
        _stateMachine.State = GameState.RoomJoined;
    }

    private void OnRoomEntered(PlayerMessage.EnterRoomS2C message)
    {
        if (_stateMachine.State != GameState.RoomJoined || Room is not { } room)
        {
            _log.Error($"Invalid usage of Room entered! Current state: {_stateMachine.State}");
            return;
        }
        room.OnEntered();
        new GameEventEnteredRoom((int)room.Type, (int)room.GameMode, room.LocationId).Publish();
        _stateMachine.State = GameState.RoomEntered;
    }
}
